/*
 * Decides whether a command may run by looking up its row and testing the row's need against the
 * given situation. It keeps no state, so the answer is only as fresh as that situation.
 */
#include "Application/shell/commandGate.h"

#include "Application/shell/commandTable.h"

namespace {

// Firmware versions are compared as whole numbers of thousandths: 3039 is 3.039.
constexpr int firstVersionWithVehicleNumber = 3039;

} // namespace

bool isCommandEnabled(int command, const CommandSituation& now) {
    const CommandRow* row = findCommand(command);
    switch (row ? row->needs : Needs::nothing) {
    case Needs::nothing:
        return true;
    case Needs::changeableEcu:
        // Holds offline too, unless logging mode is set, because a locked ECU blocks only while
        // connected.
        return !now.isBlocked();
    case Needs::connection:
        return now.isConnected;
    case Needs::connectedChangeableEcu:
        return !now.isBlocked() && now.isConnected;
    case Needs::vehicleNumber:
        return !now.isBlocked() && now.isConnected && now.firmwareVersion >= firstVersionWithVehicleNumber;
    case Needs::liveFrames:
        return !now.isBlocked() && now.hasLiveFrames;
    case Needs::noConnection:
        return !now.isConnected && !now.isUpgradeRunning;
    case Needs::noUpgrade:
        return !now.isUpgradeRunning;
    case Needs::doneStep:
        return !now.isBlocked() && now.canUndo;
    case Needs::undoneStep:
        return !now.isBlocked() && now.canRedo;
    }
    return true;
}
