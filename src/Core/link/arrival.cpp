/*
 * Picks the reunion by a chain of tests in which the first match decides, and asking is what
 * remains.
 */
#include "Core/link/arrival.h"

Reunion reunionFor(const Arrival& arrival) {
    using enum ValuesHome::Memory;
    if (arrival.holdsOpenValues && !arrival.areNobodys) return Reunion::goOn;
    if (arrival.isTheirCar && arrival.memory == asLeft) return Reunion::sendEdits;
    if (arrival.isTheirCar && arrival.memory == permanent) return Reunion::askAfterRestart;
    // Values from a file fail here even when safe, unless they are defaults.
    const bool nothingIsLost = arrival.areNobodys || (arrival.areFromCar && arrival.areSafe);
    return nothingIsLost && !arrival.isTheirCar ? Reunion::loadFromEcu : Reunion::askWhichToKeep;
}
