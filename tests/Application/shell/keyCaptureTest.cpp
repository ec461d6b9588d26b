/*
 * Checks the dialog logic that waits for a new key combination for one shortcut. A press returns
 * false while the capture goes on, with the prompt telling why, and true when it is over.
 */
#include "Application/shell/keyCapture.h"

#include <gtest/gtest.h>

TEST(KeyCapture, TakesOnlyAFreeAndCompleteCombination) {
    eShortcutTable table;
    const KeyCombination before = table.entries()[0].keys;
    KeyCapture capture(table, 0);
    const std::pair<KeyCombination, const char*> unfinished[] = {
        {{WXK_BACK}, "Press new key seqence"},
        {{.keyCode = WXK_CONTROL, .ctrl = true}, "Ctrl+???"},
        {{'1'}, "Already used for system function"},
        {{WXK_F12}, "Already used for system function"},
        {{'M'}, "Already used for Set log marker"}};
    for (const auto& [keys, prompt] : unfinished) {
        EXPECT_FALSE(capture.press(keys));
        EXPECT_EQ(capture.prompt(), prompt);
    }
    // Escape ends a capture without storing anything. It gets a capture of its own so that the
    // first one can go on to Ctrl+K.
    EXPECT_TRUE(KeyCapture(table, 0).press({WXK_ESCAPE}));
    EXPECT_EQ(table.entries()[0].keys, before);

    EXPECT_TRUE(capture.press({.keyCode = 'K', .ctrl = true}));
    EXPECT_EQ(table.entries()[0].keys.text(), "Ctrl+K");
}
