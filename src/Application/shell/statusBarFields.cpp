/*
 * Keeps the rows that the status bar is built from, and works out the factor for their widths. A
 * row has no number of its own: its index is its place in the bar, so this table and the places
 * named in StatusField must change together.
 */
#include "Application/shell/statusBarFields.h"

#include <algorithm>

namespace {

// Conditional logging is row 30 and the definition row 33, as StatusField says; a row inserted
// before them shifts every later place. Members left out keep their defaults, so a row without a
// channel follows none.
constexpr StatusFieldRow rows[] = {
    {"Connection status", "", 90},
    {.hint = "Ignition status", .label = "IS: ", .width = 110, .channel = "ignitionState", .faultState = 4},
    {"QOR state", "STATE: ", 114, "qorState"},
    {"CAN BUS state", "CAN Bus", 50, "canBUSState"},
    {"Trigger error", "TERR", 30, "triggerErrorCnt", "", faultOnColours},
    {"Check engine error codes", "CEL", 22, "cel", "", faultOnColours},
    {"Engine protection codes", "EP", 22, "engineProtection", "", faultOnColours},
    {"Launch control", "LC", 30, "lcState"},
    {"Fuel Cut", "FC", 18, "fuelCut", "", cutOnColours},
    {"Spark Cut", "SC", 18, "sparkCutPercent", "", cutOnColours},
    {"Anti lag system state", "ALS#", 38, "alsStatus", "1"},
    {"Gear cut", "GC", 18, "gearCut", "", cutOnColours},
    {"Knocking", "KS", 18, "knockCylinders", "", faultOnColours},
    {"Rolling anti lag state", "RAL", 23, "ralState"},
    {"Idle control state", "IDL", 20, "idleState"},
    {"State of Fuel Pump output", "FP", 18, "fpumpOutput"},
    {"State of Coolant Fan output", "CF", 18, "cfanOutput"},
    {"State of Fn #1", "F1", 14, "fn1"},
    {"State of Fn #2", "F2", 14, "fn2"},
    {"State of Fn #3", "F3", 14, "fn3"},
    {"State of Fn #4", "F4", 14, "fn4"},
    {"State of Fn #5", "F5", 14, "fn5"},
    {"State of Fn #6", "F6", 14, "fn6"},
    {"State of Fn #7", "F7", 14, "fn7"},
    {"State of Fn #8", "F8", 14, "fn8"},
    {"State of Fn #9", "F9", 14, "fn9"},
    {"State of Fn #10", "F10", 20, "fn10"},
    {"State of Fn #11", "F11", 20, "fn11"},
    {"State of Fn #12", "F12", 20, "fn12"},
    {"State of air condition clutch", "AC", 18, "acClutch"},
    {"Conditional logging", "CL", 18},
    {"Saving log in progress", "SL", 18},
    {"ECU board temperature", "T: ", 53, "qorTemp"},
    {"Project definition loaded on PC", "XML: ", 96},
};

} // namespace

std::span<const StatusFieldRow> statusFieldTable() {
    return rows;
}

double statusFieldScale(int room, double displayScale) {
    // A double, so that the division below keeps its fraction.
    double total = 0;
    for (const StatusFieldRow& row : rows)
        total += row.width;
    // The widths add up to 1046. At a display scale of 2, a room of 1569 pixels gives 1.5 and one
    // of 3000 gives 2; a room of 800 still gives 1, and the fields then need more than there is.
    return std::min(displayScale, std::max(1.0, room / total));
}
