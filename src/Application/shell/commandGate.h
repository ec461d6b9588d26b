#pragma once

/// What decides whether a command may run: the state of link and undo history.
struct CommandSituation {
    bool isConnected = false;
    bool isLoggingMode = false; ///< connected read-only, since the device password was not given
    bool isEcuLocked = false;   ///< by its device password
    bool isUpgradeRunning = false;
    bool hasLiveFrames = false;
    bool canUndo = false;
    bool canRedo = false;
    int firmwareVersion = 0; ///< of the ECU, × 1000

    /// Nothing may be edited: changes would be lost or would not reach the ECU.
    bool isBlocked() const { return isLoggingMode || (isConnected && isEcuLocked); }

    bool operator==(const CommandSituation&) const = default;
};

/// Whether a command may run now. Menus and toolbar show it, and a refused command reaches no handler, from
/// wherever it comes. Numbers that the command table lacks always pass.
bool isCommandEnabled(int command, const CommandSituation& situation);
