#pragma once

#include <wx/string.h>

#include <map>
#include <set>
#include <span>
#include <vector>

class eConfigTreeStructure;
class eLogMap;
class eMemoryMap;
class eMemoryMapEntry;

/// Something that is wrong with the values of a project.
///
/// `findFaults` is the one check of what may run an engine. Pages show its findings in red. Whoever writes
/// settings, functions, messages or a whole project compares those from after with those from before, and
/// asks the user about the new ones (`UI/framework/changeConsent.h`).
struct Fault {
    enum class Kind {
        pin,      ///< several who do not go together share an output or an input
        channel,  ///< a function or a message names a live channel that the firmware lacks
        limit,    ///< a rule of the page refuses the value
        conflict, ///< the ECU cannot run these settings together
        lack,     ///< it is on, but has no sensor, switch, output or dwell of its own
    };
    Kind kind = Kind::conflict;
    wxString place;                      ///< the pin, or the page of a setting
    std::set<wxString> details;          ///< who is at the pin, or what is wrong on the page
    std::map<wxString, wxString> rows{}; ///< the variables whose rows are red, each with the reason
};

/// Live channels only count with `channels`, those of the map's firmware.
std::vector<Fault> findFaults(eMemoryMap& map, const eConfigTreeStructure& tree,
                              const eLogMap* channels = nullptr);

// Its two largest parts, each in a file of its own:

/// Outputs and inputs that belong to several who do not go together.
///
/// The fan on the injector of cylinder 5 holds it open, and a pedal whose two signals come over one wire
/// checks nothing. Functions and messages count like settings, and what is switched off has no pin.
std::vector<Fault> findPinFaults(eMemoryMap& map, const eConfigTreeStructure& tree);
/// Settings that the ECU cannot run together, and functions that are on but lack their sensor, switch or
/// output. What is switched off has no faults.
std::vector<Fault> findSettingFaults(const eMemoryMap& map, const eConfigTreeStructure& tree);

/// Why the row of this variable is red; empty when all is well.
wxString faultOf(const eMemoryMapEntry& variable, std::span<const Fault> faults);

/// The first one, and how many others there are, in a line for the user. Empty when there are none.
wxString firstOf(std::span<const Fault> faults);

/// A page lets the user go on until all fits, and shows in red what does not yet. A wizard leaves a part that
/// runs, and other things for later. Files bring all of it into the engine at once.
enum class ChangeSource { page, wizard, other };

/// The faults that were not there before, in words for a question. Empty when there are none.
wxString describeNewFaults(std::span<const Fault> before, std::span<const Fault> now,
                           ChangeSource source = ChangeSource::other);
