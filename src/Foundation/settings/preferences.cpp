#include "Foundation/settings/preferences.h"

#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/localizedTexts.h"

namespace {

constexpr std::pair<Option, int Preferences::*> numbers[] = {
    {Option::uiLanguage, &Preferences::language},
    {Option::usedUnits, &Preferences::units},
    {Option::table2dDefaultSize, &Preferences::table2dSize},
    {Option::table3dAxesPosition, &Preferences::axesPosition},
    {Option::table3dHistoryLineTime, &Preferences::historyTime},
    {Option::gaugesSize, &Preferences::gaugeSize},
    {Option::defaultGaugeType, &Preferences::gaugeType},
    {Option::gaugesStyle, &Preferences::gaugeStyle},
    {Option::realTimeAutotuneAlgorithm, &Preferences::autotuneAlgorithm},
    {Option::realTimeAutotuneDelay, &Preferences::autotuneDelay},
    {Option::realTimeKpower, &Preferences::autotunePower},
    {Option::realTimeAutotuneLockTime, &Preferences::autotuneLockTime},
};

constexpr std::pair<Option, bool Preferences::*> switches[] = {
    {Option::enableToolbar, &Preferences::showToolbar},
    {Option::markModifiedCells, &Preferences::markModifiedCells},
    {Option::loadECUDesktops, &Preferences::loadEcuDesktops},
    {Option::autopositionWindows, &Preferences::autoposition},
    {Option::filled2DTables, &Preferences::filledTables},
    {Option::qubic3DGraph, &Preferences::cubicGraph},
    {Option::stopLoggingWhenPaused, &Preferences::stopLoggingWhenPaused},
    {Option::autosaveLog, &Preferences::autosaveLogs},
    {Option::displaySystemTime, &Preferences::systemTime},
    {Option::logDisplayMinMark, &Preferences::minMarks},
    {Option::logDisplayMaxMark, &Preferences::maxMarks},
    {Option::logDisplayFrequency, &Preferences::channelFrequency},
    {Option::dontAskOnExit, &Preferences::dontAskOnExit},
};

int choiceOrFirst(int choice, int count) {
    return choice >= 0 && choice < count ? choice : 0;
}

} // namespace

Preferences::Preferences(const eAppSettings& settings) {
    for (const auto& [option, field] : numbers)
        this->*field = settings.getValue(option);
    for (const auto& [option, field] : switches)
        this->*field = settings.getValue(option) != 0;
    table2dColour = Rgb::fromPacked(settings.getValue(Option::table2dColour));
    appearance = settings.isDarkMode;
    windowsSnap = settings.windowsSnap;
    panelSize = settings.panelSize;
    colourScheme = settings.colourScheme();
    loadOnYAxis = settings.loadOnYAxis;
    squareTables = settings.squareTables;
    table3dAppearance = settings.tablesApperance;
    table3dSize = settings.tablesDefaultSize;

    language = choiceOrFirst(language, languageCount);
    axesPosition = choiceOrFirst(axesPosition, 3);
    historyTime = rangeOf(Option::table3dHistoryLineTime).nearest(historyTime);
    autotuneAlgorithm = autotuneAlgorithm == 0 || autotuneAlgorithm == 2 ? 0 : 1;
    autotuneLockTime = rangeOf(Option::realTimeAutotuneLockTime).nearest(autotuneLockTime);
}

bool Preferences::storeIn(eAppSettings& settings) const {
    const bool newLanguage =
        language != settings.getValue(Option::uiLanguage) && language != currentLanguage();
    const bool newAppearance = settings.isDarkMode != (appearance != 0);
    // The help speaks the program's language, unless the user has chosen another one for it.
    if (settings.getValue(Option::helpLanguage) == settings.getValue(Option::uiLanguage))
        settings.setValue(Option::helpLanguage, language);
    for (const auto& [option, field] : numbers)
        settings.setValue(option, this->*field);
    for (const auto& [option, field] : switches)
        settings.setValue(option, this->*field);
    settings.setValue(Option::table2dColour, table2dColour.packed());
    settings.isDarkMode = appearance != 0;
    settings.windowsSnap = windowsSnap;
    settings.panelSize = panelSize;
    settings.applyColourScheme(colourScheme);
    settings.loadOnYAxis = loadOnYAxis;
    settings.squareTables = squareTables;
    settings.tablesApperance = table3dAppearance;
    settings.tablesDefaultSize = table3dSize;
    return newLanguage || newAppearance;
}
