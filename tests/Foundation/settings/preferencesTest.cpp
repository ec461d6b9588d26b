/*
 * Checks how stored options are mended when the preferences have no row for them, and which
 * changes call for a restart. Mending changes the settings in place, while the question of a
 * restart compares them with a copy taken before the change.
 */
#include "Foundation/settings/preferences.h"

#include "Foundation/settings/appSettings.h"

#include <gtest/gtest.h>

#include <functional>

TEST(Preferences, MendStoredValuesThatNoRowCanShow) {
    // Each case holds an option, its stored value and the value after mending. This is no plain
    // cut to a range: for the same option 2 becomes 0 but 7 becomes 1. The last case is valid and
    // stays.
    const std::tuple<Option, int, int> cases[] = {{Option::realTimeAutotuneAlgorithm, 2, 0},
                                                  {Option::realTimeAutotuneAlgorithm, 7, 1},
                                                  {Option::table3dHistoryLineTime, 25, 10},
                                                  {Option::realTimeAutotuneLockTime, 50, 200},
                                                  {Option::table3dAxesPosition, 3, 0},
                                                  {Option::uiLanguage, 9, 0},
                                                  {Option::gaugesStyle, 0, 0}};
    for (const auto& [option, stored, saved] : cases) {
        eAppSettings settings;
        settings.setValue(option, stored);
        mendPreferences(settings);
        EXPECT_EQ(settings.getValue(option), saved) << static_cast<int>(option);
    }
}

TEST(Preferences, AskForARestartOnlyWhenOneWouldShowSomethingNew) {
    eAppSettings settings;
    // The changes add up from one call to the next, so the order of the expectations matters.
    const auto isNeededAfter = [&](const std::function<void()>& change) {
        const eAppSettings before = settings;
        change();
        return needsRestart(settings, before);
    };
    EXPECT_FALSE(isNeededAfter([&] { settings.setValue(Option::usedUnits, 1); }));
    EXPECT_TRUE(isNeededAfter([&] { settings.setValue(Option::uiLanguage, 4); }));
    // Setting the language of the interface also sets that of the help.
    EXPECT_EQ(settings.getValue(Option::helpLanguage), 4);
    // The value differs from the copy, which holds 4, but 0 is what the program is running with,
    // so a restart would show nothing new.
    EXPECT_FALSE(isNeededAfter([&] { settings.setValue(Option::uiLanguage, 0); })) << "the language in use";
    EXPECT_TRUE(isNeededAfter([&] { settings.isDarkMode = !settings.isDarkMode; }));
}
