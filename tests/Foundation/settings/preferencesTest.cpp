#include "Foundation/settings/preferences.h"

#include "Foundation/settings/appSettings.h"

#include <gtest/gtest.h>

TEST(Preferences, MendStoredValuesThatNoRowCanShow) {
    const std::tuple<Option, int, int> cases[] = {{Option::realTimeAutotuneAlgorithm, 2, 0},
                                                  {Option::realTimeAutotuneAlgorithm, 7, 1},
                                                  {Option::table3dHistoryLineTime, 25, 10},
                                                  {Option::realTimeAutotuneLockTime, 50, 200},
                                                  {Option::table3dAxesPosition, 3, 0},
                                                  {Option::autopositionWindows, 5, 1},
                                                  {Option::uiLanguage, 9, 0},
                                                  {Option::gaugesStyle, 0, 0}};
    for (const auto& [option, stored, saved] : cases) {
        eAppSettings settings;
        settings.setValue(option, stored);
        Preferences(settings).storeIn(settings);
        EXPECT_EQ(settings.getValue(option), saved) << static_cast<int>(option);
    }
}

TEST(Preferences, AskForARestartOnlyWhenOneWouldShowSomethingNew) {
    eAppSettings settings;
    Preferences values(settings);
    values.units = 1;
    EXPECT_FALSE(values.storeIn(settings));
    values.language = 4;
    EXPECT_TRUE(values.storeIn(settings));
    values.language = 0;
    EXPECT_FALSE(values.storeIn(settings)) << "the language in use";
    values.appearance = !values.appearance;
    EXPECT_TRUE(values.storeIn(settings));
}
