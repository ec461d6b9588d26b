/*
 * Checks which key combinations are reserved and so cannot be given to a function. Some are
 * reserved for every function, being used by the menu or the frame; others only for functions of a
 * window that uses the key itself. The last argument of isSystemKey is the function's index in the
 * shortcut table, which is also its KeyFunction value. Combinations that come from an options file
 * are sorted out afterwards by takeSystemKeysBack.
 */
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
        EXPECT_TRUE(isSystemKey(keys, shortcuts, 0)) << keys.text();
    // Modifiers count: 5 and Ctrl+5 are reserved, but 5 with the third field set is free. The
    // empty combination is never a system key.
    for (const KeyCombination& keys : {KeyCombination{}, {WXK_F11}, {'Z', true, true}, {'5', false, true}})
        EXPECT_FALSE(isSystemKey(keys, shortcuts, 0)) << keys.text();
    // No default shortcut may be reserved for its own function, or it would be taken back at once.
    for (std::size_t i = 0; i < shortcuts.entries().size(); ++i)
        EXPECT_FALSE(isSystemKey(shortcuts.entries()[i].keys, shortcuts, i)) << i;
}

TEST(SystemKeys, AreThoseOfAWindowForItsFunctionsAlone) {
    const struct {
        KeyFunction function;
        KeyCombination keys;
        bool isKept;
    } cases[] = {
        {KeyFunction::setLogMarker, {'C'}, true}, // clears the log
        {KeyFunction::toggleLog, {'S'}, true},
        {KeyFunction::applyAutotune, {'S'}, false},
        {KeyFunction::zoomIn, {WXK_PAGEUP, false, true}, true},
        {KeyFunction::increaseValue, {WXK_PAGEUP}, false},
        {KeyFunction::increaseValue, {'V', true}, true},
        {KeyFunction::increaseValue, {WXK_DOWN}, true},
        {KeyFunction::increaseValue, {WXK_NUMPAD5}, true},
    };
    for (const auto& [function, keys, isKept] : cases)
        EXPECT_EQ(isSystemKey(keys, {}, static_cast<std::size_t>(function)), isKept) << keys.text();
}

TEST(SystemKeys, StandInTheMenuAlsoForItsFunctions) {
    const eShortcutTable shortcuts;
    for (const KeyFunction function : {KeyFunction::nextDesktop, KeyFunction::previousDesktop}) {
        const eShortcut& shortcut = shortcuts.get(function);
        const CommandRow* command = findCommand(shortcut.menuCommandId);
        ASSERT_TRUE(command);
        // The menu text carries its keys after a tab, so a changed default shortcut must be
        // changed in every translation too.
        EXPECT_EQ(localizedText(command->text).AfterFirst('\t'), shortcut.keys.text());
    }
}

TEST(SystemKeys, AreTakenBackFromTheFunctionsOfAnOptionsFile) {
    eShortcutTable shortcuts;
    shortcuts.set("Set log marker", {WXK_F12});
    shortcuts.set("Toggle log", {'Z', true});
    shortcuts.set("Log Zoom In", {' '});
    // A name that the table does not know is ignored and does not show up in the report.
    shortcuts.set("From a newer version", {WXK_F12});
    // The report follows the order of the table, not that of the calls above. The marker returns
    // to M, while the log toggle ends up without keys, shown as a dash. The space bar is not
    // reserved and stays.
    EXPECT_EQ(takeSystemKeysBack(shortcuts), L"Toggle log: Ctrl+Z → –\nSet log marker: F12 → M\n");
    EXPECT_TRUE(shortcuts.matches(KeyFunction::setLogMarker, {'M'}));
    // A function without keys must not answer to an empty combination.
    EXPECT_FALSE(shortcuts.matches(KeyFunction::toggleLog, {}));
    EXPECT_EQ(takeSystemKeysBack(shortcuts), "");
}
