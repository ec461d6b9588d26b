/*
 * Checks how keys are matched with functions, how entries are changed by name and how a
 * combination is written as text. An entry links a function's name with its keys and its menu
 * command, and changing the keys must leave the rest intact.
 */
#include "Foundation/shortcuts/shortcutTable.h"

#include <gtest/gtest.h>
#include <wx/defs.h>

TEST(ShortcutTable, OneKeyServesSeveralFunctionsByItsModifiers) {
    eShortcutTable shortcuts;
    EXPECT_TRUE(shortcuts.matches(KeyFunction::zoomOut, {.keyCode = 'A'}));
    EXPECT_FALSE(shortcuts.matches(KeyFunction::selectAllCells, {.keyCode = 'A'}));
    EXPECT_TRUE(shortcuts.matches(KeyFunction::selectAllCells, {.keyCode = 'A', .ctrl = true}));

    const auto found = shortcuts.findByKey({.keyCode = 'A', .ctrl = true});
    ASSERT_TRUE(found);
    EXPECT_EQ(shortcuts.entries()[*found].functionName, "Select all cells");
    // Modifiers have to match exactly: Ctrl+A has a function, but Ctrl+Shift+A does not find it.
    EXPECT_FALSE(shortcuts.findByKey({.keyCode = 'A', .ctrl = true, .shift = true}));

    // The function now has no key. A key press without a code equals that empty combination and
    // still must not trigger it.
    shortcuts.set("Next desktop", {});
    EXPECT_FALSE(shortcuts.findByKey({})) << "a Cyrillic letter has no code";
}

TEST(ShortcutTable, NewKeysKeepTheFunctionsMenuCommand) {
    eShortcutTable shortcuts;
    const size_t count = shortcuts.entries().size();
    shortcuts.set("Next desktop", {.keyCode = 'N'});
    EXPECT_EQ(shortcuts.entries().size(), count);
    EXPECT_EQ(shortcuts.get(KeyFunction::nextDesktop).menuCommandId, 8358);
    EXPECT_EQ(shortcuts.get(KeyFunction::nextDesktop).keys.text(), "N");

    // An unknown name is kept as an additional entry at the end, with -1 in place of a menu
    // command.
    shortcuts.set("From a newer version", {.keyCode = 'X'});
    EXPECT_EQ(shortcuts.entries().size(), count + 1);
    EXPECT_EQ(shortcuts.entries().back().menuCommandId, -1);
}

TEST(KeyCombination, HasATextThatMenusCanShow) {
    const std::pair<KeyCombination, const char*> cases[] = {
        {{.keyCode = 'O', .ctrl = true, .shift = true}, "Ctrl+Shift+O"},
        {{.keyCode = WXK_F3, .alt = true}, "Alt+F3"},
        {{.keyCode = WXK_F12}, "F12"},
        {{.keyCode = WXK_NUMPAD9}, "Numpad9"},
        {{.keyCode = WXK_NUMPAD_SUBTRACT}, "SUB"},
        {{.keyCode = WXK_SPACE}, "Space"},
        {{.keyCode = 0, .ctrl = true}, "Ctrl+???"},
        {{.keyCode = 400}, "???"},
    };
    for (const auto& [keys, text] : cases)
        EXPECT_EQ(keys.text(), text);
}
