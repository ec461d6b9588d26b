/*
 * Checks engine settings that are only valid together and words the problem for the user. Each
 * check reads raw values from the map and returns an empty text when it finds nothing. The table
 * `validators` ties a check to the variables that take part in it: `validateParameter` runs those
 * that name the given variable, `findInvalidParameters` runs them all. A further check needs a
 * function and an entry in the table.
 */
#include "Application/parameters/parameterValidators.h"

#include "Application/memoryMap/memoryMap.h"

#include <algorithm>
#include <array>

namespace {

wxString checkInjectionTiming(const eMemoryMap& map) {
    if (map.getRawValueByName("injAngleCtrl") <= 0 || map.getRawValueByName("fireInjectorTwicePerCycle") == 0)
        return {};
    return "For Injection Timing Control using Start of Injection or End of Injection, the Squirt Twice Per "
           "Cycle option must not be enabled.\nPlease disable this option.\n";
}

wxString checkTriggerAngle(const eMemoryMap& map) {
    // At least 1, because the next line divides by it.
    const int cylinders = std::max(map.getRawValueByName("numCylinders"), 1);
    // A four-stroke cycle has 720 degrees, so 4 cylinders allow up to 180, the limit included. The
    // division drops the rest: 7 cylinders give 102.
    const int limit = 720 / cylinders;
    if (map.getRawValueByName("triggerAngle") <= limit) return {};
    return wxString::Format(
        "The trigger angle value is too high. The maximum valid value for %d cylinders is "
        "%d degrees! \n\n",
        cylinders, limit);
}

const char* const noTeeth = "The number of primary trigger teeth and cylinders must be greater than zero.\n";

wxString checkTriggerTeeth(const eMemoryMap& map) {
    const int teeth = map.getRawValueByName("numTeeth");
    const int cylinders = map.getRawValueByName("numCylinders");
    // Comes before the remainders below, as a divisor of zero would be undefined.
    if (teeth <= 0 || cylinders <= 0) return noTeeth;
    // 60 teeth suit 8 cylinders, since 360 % 60 and 120 % 8 are both 0. 36 teeth do not suit 5,
    // since 72 % 5 is 2.
    if (360 % teeth == 0 && 2 * teeth % cylinders == 0) return {};
    return "The declared number of primary trigger teeth is incorrect. Their number multiplied by 2 "
           "should be divisible without remainder by the number of cylinders, and 360 should be "
           "divisible by the number of teeth without remainder. Typical numbers of teeth are 60, 36, "
           "24, 12, (number of cylinders), (number of cylinders divided by 2).\n";
}

/// How many teeth the wheels of the trigger types lack at the end of the cycle.
int missingTeeth(int triggerType) {
    // Types not listed lack no teeth. The gap in `checkFirstTriggerTooth` is then empty and no
    // tooth can fall into it.
    switch (triggerType) {
    case 0:
        return 2;
    case 1:
        return 1;
    case 18:
        return 3;
    default:
        return 0;
    }
}

wxString checkFirstTriggerTooth(const eMemoryMap& map) {
    const int teeth = map.getRawValueByName("numTeeth");
    const int cylinders = map.getRawValueByName("numCylinders");
    if (teeth <= 0 || cylinders <= 0) return noTeeth;
    // Teeth are counted over two turns of the wheel, and the missing ones are the last numbers of
    // that count.
    const int cycle = 2 * teeth;
    const int gap = cycle - missingTeeth(map.getRawValueByName("primTrigerType"));
    int tooth = map.getRawValueByName("firstTriggerTooth");
    // Steps from one ignition event to the next. With 60 teeth, 4 cylinders and 2 missing teeth
    // the gap starts at 118 and the step is 30: a first tooth of 28 reaches 118 and is refused,
    // while 20 ends at 110 and passes.
    for (int event = 0; event < cylinders; ++event, tooth += cycle / cylinders)
        if (tooth >= gap && tooth < cycle)
            return "The first trigger tooth value is invalid, as the ignition event would occur at "
                   "the missing tooth gap. Please adjust the first trigger tooth value!\n\n";
    return {};
}

wxString checkCam2Inputs(const eMemoryMap& map) {
    constexpr int cam2Input = 4;
    wxString problem;
    // Without a pattern for the second cam its input is free for the axles. Otherwise both are
    // checked, and both texts may come back together.
    if (map.getRawValueByName("cam2Pattern") == 0) return problem;
    if (map.getRawValueByName("drivenAxleSource") == cam2Input)
        problem += "CAM 2 input selected for driven axle speed and CAM 2 trigger! \n\n";
    if (map.getRawValueByName("nonDrivenAxleSource") == cam2Input)
        problem += "CAM 2 input selected for non-driven axle speed and CAM 2 trigger! \n\n";
    return problem;
}

// Unfilled places in `variables` are null, so a search has to test the pointer before it compares.
struct Validator {
    wxString (*check)(const eMemoryMap&);
    std::array<const char*, 3> variables; ///< that take part, first the one that it is about
};
constexpr Validator validators[] = {
    {checkInjectionTiming, {"injAngleCtrl", "fireInjectorTwicePerCycle"}},
    {checkTriggerAngle, {"triggerAngle", "numCylinders"}},
    {checkTriggerTeeth, {"numTeeth", "numCylinders"}},
    {checkFirstTriggerTooth, {"firstTriggerTooth", "numTeeth", "numCylinders"}},
    {checkCam2Inputs, {"cam2Pattern", "drivenAxleSource", "nonDrivenAxleSource"}},
};

} // namespace

wxString validateParameter(const eMemoryMapEntry& variable, const eMemoryMap& map) {
    // The order of the table decides which text wins: for `numTeeth` the check of the teeth comes
    // before that of the first tooth.
    for (const Validator& validator : validators) {
        const auto isVariable = [&](const char* name) { return name && variable.name == name; };
        if (std::ranges::none_of(validator.variables, isVariable)) continue;
        if (const wxString problem = validator.check(map); !problem.empty()) return problem;
    }
    return {};
}

std::map<wxString, wxString> findInvalidParameters(const eMemoryMap& map) {
    // The text is the key, and `emplace` keeps the first entry. When both tooth checks return
    // `noTeeth`, one entry stays, under `numTeeth`.
    std::map<wxString, wxString> problems;
    for (const Validator& validator : validators)
        if (const wxString problem = validator.check(map); !problem.empty())
            problems.emplace(problem, validator.variables[0]);
    return problems;
}
