/*
 * Makes a map that differs from its starting state throughout, and compares two maps after one has
 * gone through a file. changeEverything reads the project definition for the map's firmware
 * version, then changes variables, tables, user names and user functions in turn, working on the
 * values the map holds at that moment. expectEqualProjects goes through the same kinds of data and
 * reports differences as non-fatal failures, so that one run shows them together.
 */
#include "Project/changedProject.h"

#include "Application/configTree/configTree.h"
#include "Application/userLogic/userFunctions.h"
#include "Application/wizards/throttleBench.h"
#include "Foundation/files/programPaths.h"
#include "Project/files/projectFile.h"

#include <gtest/gtest.h>

namespace {

void changeVariable(eMemoryMapEntry& variable) {
    if (variable.isString()) {
        variable.setStringValue("12 \"<&>\" 34");
    } else if (variable.isStructure()) {
        std::vector<std::uint8_t> bytes(variable.elementBytes().begin(), variable.elementBytes().end());
        // The addition wraps within a byte, so 0x80 becomes 0x1B. As 0x9B is not a multiple of
        // 256, no byte can keep its value.
        for (std::uint8_t& byte : bytes)
            byte += 0x9B;
        variable.setElementBytes(bytes);
    } else {
        const int old = variable.getRawValue();
        for (const ValueListItem& item : variable.values.items)
            if (item.value != old && item.isAvailable()) return variable.setRawValue(item.value);
        // Raw values lie offset above min and max. With min 0, max 10 and offset 5, a raw 15 goes
        // to 5 and any other value goes to 15. Without a range, the value flips between zero and
        // one.
        const int highest = variable.max + variable.offset;
        variable.setRawValue(variable.min < variable.max && old == highest ? variable.min + variable.offset
                             : variable.min < variable.max                 ? highest
                                                                           : !old);
    }
}

void changeFunctions(eMemoryMap& map) {
    eUserFunctions functions(map);
    for (int n = 0; n < eUserFunctionsTable::functionCount; ++n) {
        functions.setFunctionName(n, wxString::Format("<&\"%d\">", n));
        functions.function(n).output = n + 1;
        functions.function(n).value = -n - 1;
        functions.function(n).invert = 1;
        functions.function(n).action = 1 + n % 4;
        for (int i = 0; i <= n % 4; ++i) {
            eUserOperatorRecord added{};
            added.value = -1000 * i - n;
            added.channel = 100 + n;
            added.trueDelay = 1023 - i;
            added.operation = n + i;
            ASSERT_TRUE(functions.insertOperator(n, i, added));
        }
    }
}

} // namespace

void changeEverything(eMemoryMap& map) {
    eConfigTreeStructure tree;
    ASSERT_TRUE(tree.parseXMLFile(programPaths().projectDefinition(map.firmwareVersion()), map));
    for (eMemoryMapEntry& variable : map.variables())
        if (!tree.isOfOtherEdition(variable.name)) changeVariable(variable);
    // This has to follow the loop above, which may have changed the overrides as well.
    clearThrottleOverrides(map); // no file holds them
    for (eMemoryMapTblEntry& table : map.tables()) {
        // Arbitrary numbers would not make valid function records, so changeFunctions fills this
        // table through its own interface.
        if (table.name == "userFunctions") continue;
        if (table.isAxis) {
            // One step for the whole axis keeps the distances between its cells. The last cell
            // picks the direction: up while it is below its highest raw value, otherwise down.
            const int change = table.getRawCell(table.width - 1, 0) < table.max + table.offset ? 1 : -1;
            for (int x = 0; x < table.width; ++x)
                table.setRawCell(x, 0, table.getRawCell(x, 0) + change);
            continue;
        }
        for (int y = 0; y < table.height; ++y) {
            for (int x = 0; x < table.width; ++x) {
                const int old = int(table.getRawCell(x, y));
                // Adds 1 to 7 depending on the place, for example 1 + (2 + 3) % 7 = 6 at x 2, y 1,
                // so that swapped cells are more likely to show. A cell that still reads its old
                // value afterwards goes down by one instead.
                table.setRawCell(x, y, old + 1 + (x + 3 * y) % 7);
                if (table.getRawCell(x, y) == old) table.setRawCell(x, y, old - 1);
                EXPECT_NE(table.getRawCell(x, y), old) << table.name;
            }
        }
    }
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        map.userNames.setUserName(slot, wxString::Format(L"<€ & \"%02d\"> name", slot));
    changeFunctions(map);
}

void expectEqualProjects(const eMemoryMap& map, const eMemoryMap& expected) {
    const auto variables = copyVariablesForFile(map), expectedVariables = copyVariablesForFile(expected);
    for (const eMemoryMapEntry& variable : map.variables()) {
        eMemoryMapEntry loaded = variable, saved = variable;
        // The copies read their bytes from the images made for a file, not from the live map, so
        // what those images leave out cannot cause a difference.
        loaded.setReadOnlyImage(variables);
        saved.setReadOnlyImage(expectedVariables);
        EXPECT_TRUE(std::ranges::equal(loaded.elementBytes(), saved.elementBytes()))
            << variable.name << " " << loaded.getRawValue() << " instead of " << saved.getRawValue();
    }
    EXPECT_EQ(variables, expectedVariables);
    for (const eMemoryMapTblEntry& table : map.tables())
        EXPECT_TRUE(std::ranges::equal(table.bytes(), expected.getTable(table.name)->bytes())) << table.name;
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        EXPECT_EQ(map.userNames.getUserName(slot), expected.userNames.getUserName(slot));
}
