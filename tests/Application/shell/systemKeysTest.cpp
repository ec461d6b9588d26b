#include "Application/shell/systemKeys.h"

#include "Application/shell/commandTable.h"
#include "Foundation/texts/localizedTexts.h"

#include <gtest/gtest.h>
#include <wx/defs.h>

TEST(SystemKeys, AreThoseOfTheMenuAndTheFrame) {
    const eShortcutTable shortcuts;
    for (const KeyCombination& keys : {KeyCombination{WXK_F12},
                                       {'Z', true},
                                       {WXK_TAB},
                                       {'5'},
                                       {'5', true},
                                       {WXK_F1, false, false, true},
                                       {'\\', true}})
        EXPECT_TRUE(isSystemKey(keys, shortcuts)) << keys.text();
    for (const KeyCombination& keys : {KeyCombination{}, {WXK_F11}, {'Z', true, true}, {'5', false, true}})
        EXPECT_FALSE(isSystemKey(keys, shortcuts)) << keys.text();
    for (const eShortcut& function : shortcuts.entries())
        EXPECT_FALSE(isSystemKey(function.keys, shortcuts)) << function.functionName;
}

TEST(SystemKeys, StandInTheMenuAlsoForItsFunctions) {
    const eShortcutTable shortcuts;
    for (const KeyFunction function : {KeyFunction::nextDesktop, KeyFunction::previousDesktop}) {
        const eShortcut& shortcut = shortcuts.get(function);
        const CommandRow* command = findCommand(shortcut.menuCommandId);
        ASSERT_TRUE(command);
        EXPECT_EQ(localizedText(command->text).AfterFirst('\t'), shortcut.keys.text());
    }
}

TEST(SystemKeys, AreTakenBackFromTheFunctionsOfAnOptionsFile) {
    eShortcutTable shortcuts;
    shortcuts.set("Set log marker", {WXK_F12});
    shortcuts.set("Toggle log", {'Z', true});
    shortcuts.set("Log Zoom In", {' '});
    shortcuts.set("From a newer version", {WXK_F12});
    EXPECT_EQ(takeSystemKeysBack(shortcuts), L"Toggle log: Ctrl+Z → –\nSet log marker: F12 → M\n");
    EXPECT_TRUE(shortcuts.matches(KeyFunction::setLogMarker, {'M'}));
    EXPECT_FALSE(shortcuts.matches(KeyFunction::toggleLog, {}));
    EXPECT_EQ(takeSystemKeysBack(shortcuts), "");
}
