/*
 * Checks which commands may run in which situation, and that the command and tool tables agree.
 * The gate is a plain function of a command number and a situation, so one table of rows covers
 * it. Each situation names just the flags that differ from the default.
 */
#include "Application/shell/commandGate.h"
#include "Application/shell/commandTable.h"

#include <gtest/gtest.h>

#include <set>

TEST(CommandGate, LetsACommandThroughWhenItMayRun) {
    const CommandSituation offline;
    const CommandSituation online{.isConnected = true, .firmwareVersion = 3075};
    const CommandSituation older{.isConnected = true, .firmwareVersion = 3038};
    const CommandSituation logging{.isConnected = true, .isLoggingMode = true, .hasLiveFrames = true};
    const CommandSituation blocked{.isLoggingMode = true, .canUndo = true, .canRedo = true};
    const CommandSituation locked{.isConnected = true, .isEcuLocked = true};
    const CommandSituation liveLog{.hasLiveFrames = true};
    const CommandSituation upgrade{.isUpgradeRunning = true};

    struct Case {
        int command;
        CommandSituation situation;
        bool passes;
    };
    // Rows for one command differ in the condition that decides. Autotune wants live frames but no
    // logging mode, so liveLog passes and logging, which has both, does not. The VIN wants a
    // connection and firmware newer than 3038. Undo and redo are refused in logging mode even when
    // there is something to undo or redo. The bare number 4711 shows that a command without a rule
    // passes.
    const Case cases[] = {
        {Command::makePermanent, offline, true},
        {Command::makePermanent, online, true},
        {Command::makePermanent, logging, true}, // it answers
        {Command::saveProject, logging, true},
        {Command::vehicleVin, older, false},
        {Command::vehicleVin, online, true},
        {Command::vehicleVin, offline, false},
        {Command::autotune, offline, false},
        {Command::autotune, liveLog, true},
        {Command::autotune, logging, false},
        {Command::devicePassword, offline, false},
        {Command::devicePassword, online, true},
        {Command::devicePassword, locked, false},
        {Command::newProject, offline, true},
        {Command::newProject, online, false},
        {Command::newProject, upgrade, false},
        {Command::openPackage, upgrade, false},
        {Command::upgradeFirmware, offline, false},
        {Command::resetEcu, online, true},
        {Command::undo, offline, false},
        {Command::undo, {.canUndo = true}, true},
        {Command::redo, {.canUndo = true}, false},
        {Command::killEngine, logging, true},
        {4711, logging, true},
        {Command::undo, blocked, false},
        {Command::redo, blocked, false},
    };
    for (const Case& row : cases)
        EXPECT_EQ(isCommandEnabled(row.command, row.situation), row.passes)
            << row.command << " connected " << row.situation.isConnected;
}

TEST(CommandTable, HasEveryToolAndNoNumberTwice) {
    std::set<int> numbers;
    // This loop must come first, since the tools are looked up in the numbers it gathers. Rows
    // with id 0 carry no command and may repeat.
    for (const CommandRow& row : commandTable())
        if (row.id) {
            // The second member of the result is false when the number was already in the set.
            EXPECT_TRUE(numbers.insert(row.id).second) << row.id;
        }
    for (const ToolRow& tool : toolTable())
        if (tool.id) {
            EXPECT_TRUE(numbers.contains(tool.id)) << tool.id;
        }
}
