/*
 * Checks, row by row, what the client does with its open values when a car connects: go on, send
 * the edits, load from the ECU or ask. Each row describes one situation as an Arrival and names
 * the Reunion it must lead to.
 */
#include "Core/link/arrival.h"

#include <gtest/gtest.h>

namespace {

using enum ValuesHome::Memory;

struct Case {
    const char* situation;
    Arrival arrival;
    Reunion reunion;
};

// Fields that a row leaves out keep their defaults. Neighbours often differ in one field that
// decides: after the ignition was off, holdsOpenValues separates goOn from askAfterRestart, and
// for the next customer's car areSafe separates loading from asking. In the last row areNobodys
// outweighs holdsOpenValues, so the values are loaded although they are equal.
const Case cases[] = {
    {"the cable was out while he tuned",
     {.isTheirCar = true, .memory = asLeft, .areFromCar = true},
     Reunion::sendEdits},
    {"the ignition was off, and all was permanent",
     {.holdsOpenValues = true, .isTheirCar = true, .memory = permanent, .areFromCar = true, .areSafe = true},
     Reunion::goOn},
    {"the ignition was off, and something was not", // also when a file has it: the car runs without
     {.isTheirCar = true, .memory = permanent, .areFromCar = true, .areSafe = true},
     Reunion::askAfterRestart},
    {"somebody else has tuned the car meanwhile",
     {.isTheirCar = true, .memory = other, .areFromCar = true, .areSafe = true},
     Reunion::askWhichToKeep},
    {"a file was opened before the car came", {.areSafe = true}, Reunion::askWhichToKeep},
    {"a project was written without a car", {}, Reunion::askWhichToKeep},
    {"it equals the car's", {.holdsOpenValues = true}, Reunion::goOn},
    {"the next customer's car, and the first one's is safe",
     {.areFromCar = true, .areSafe = true},
     Reunion::loadFromEcu},
    {"the next customer's car, and the first one's would be lost",
     {.areFromCar = true},
     Reunion::askWhichToKeep},
    {"nothing was opened yet", {.areNobodys = true, .areSafe = true}, Reunion::loadFromEcu},
    {"a new ECU, which has the defaults, too",
     {.holdsOpenValues = true, .areNobodys = true, .areSafe = true},
     Reunion::loadFromEcu},
};

} // namespace

TEST(Arrival, NobodyIsAskedWhereNothingCanBeLost) {
    for (const Case& row : cases)
        EXPECT_EQ(reunionFor(row.arrival), row.reunion) << row.situation;
}
