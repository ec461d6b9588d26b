/*
 * Repairs stored preferences before they are shown and, after a change, settles the help's
 * language and whether a restart is due.
 */
#include "Foundation/settings/preferences.h"

#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/localizedTexts.h"

void mendPreferences(eAppSettings& settings) {
    // A choice out of range falls back to the first one, not the nearest: axes position 7 becomes
    // 0.
    for (const auto& [option, count] :
         {std::pair{Option::uiLanguage, languageCount}, {Option::table3dAxesPosition, 3}})
        if (const int choice = settings.getValue(option); choice < 0 || choice >= count)
            settings.setValue(option, 0);
    int& algorithm = settings.option(Option::realTimeAutotuneAlgorithm);
    // Values 0 and 2 mean the same algorithm, so they share one choice.
    algorithm = algorithm == 0 || algorithm == 2 ? 0 : 1;
    for (const Option option : {Option::table3dHistoryLineTime, Option::realTimeAutotuneLockTime})
        settings.setValue(option, rangeOf(option).nearest(settings.getValue(option)));
}

bool needsRestart(eAppSettings& settings, const eAppSettings& before) {
    const int language = settings.getValue(Option::uiLanguage), former = before.getValue(Option::uiLanguage);
    // The help speaks the program's language, unless the user has chosen another one for it.
    if (before.getValue(Option::helpLanguage) == former) settings.setValue(Option::helpLanguage, language);
    // Going back to the language that this run already shows needs no restart, even if another one
    // was stored meanwhile.
    return (language != former && language != currentLanguage()) || settings.isDarkMode != before.isDarkMode;
}
