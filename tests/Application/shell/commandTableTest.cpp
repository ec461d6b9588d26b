/*
 * Checks that a command's title is the given English text until another language is set, and then
 * the localized one.
 */
#include "Application/shell/commandTable.h"

#include "Foundation/texts/localizedTexts.h"

#include <gtest/gtest.h>

TEST(CommandTitle, SaysWhatTheMenuSaysInEachLanguageButEnglish) {
    EXPECT_EQ(commandTitle(Command::testOutputs, "Output test"), "Output test");

    initLanguage([] { return 4; });
    EXPECT_EQ(commandTitle(Command::testOutputs, "Output test"), L"Ausgänge testen");
    EXPECT_EQ(commandTitle(Command::openProject, "Open Project"), L"Projekt öffnen");
    EXPECT_EQ(commandTitle(Command::customizeKeys, "Customize keys"), "Tasten anpassen");
    EXPECT_EQ(commandTitle(Command::nameOutputs, "User names - outputs"),
              L"Benutzerdefinierte Namen - Ausgänge");
    // The language is global state, so it is reset here; otherwise tests that run later would see
    // German texts.
    initLanguage(nullptr);
}
