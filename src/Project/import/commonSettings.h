#pragma once

#include <optional>

class eProjectImporterBase;

/// Settings that come over from both earlier generations in the same way.

void copySoftRevLimiter(eProjectImporterBase& importer);
/// All but its output.
void copyShiftLight(eProjectImporterBase& importer);
/// Fail-safe values, failure reports, the speed of the CAN bus and the dyno's settings.
void copyFailSafeAndDyno(eProjectImporterBase& importer);
/// Today's defaults have an idle valve, and hold the idling engine at another angle than its ignition table.
void switchIdleOff(eProjectImporterBase& importer);
/// Today's defaults have a boost valve.
void switchBoostOff(eProjectImporterBase& importer);

/// What both earlier generations fire at one ignition event: no output (0), one, or two at once.
struct IgnitionOutputs {
    int first = 0;
    int second = 0;

    bool isPair() const { return second != 0; }
    /// Of a pair, the first output belongs to the first half of the events, the second to the others.
    int ofEvent(int event, int eventCount) const {
        return isPair() && event >= eventCount / 2 ? second : first;
    }
};

/// Aborts the import for a code outside 0 … 15.
IgnitionOutputs decodeIgnitionOutputs(int code);

/// Today's pattern for a type of the first cam trigger that both earlier generations number alike; none for a
/// type that has no such equal.
std::optional<int> camPatternOf(int oldType);

/// Two types became a general pattern with certain settings.
void setCamPatternDetails(eProjectImporterBase& importer, int oldType);
