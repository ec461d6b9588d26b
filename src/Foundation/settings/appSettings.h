#pragma once

#include "Foundation/helpers/programObject.h"
#include "Foundation/settings/colourSchemes.h"
#include "Foundation/settings/logPreset.h"
#include "Foundation/settings/optionList.h"

#include <functional>
#include <vector>

/// The user's preferences for the whole run: numbered options, plain fields for the look of the windows, the
/// colour scheme, the log graph's presets and the quick-tune display.
///
/// The start-up fills them from the options file (settings/optionsFile.h). Windows read them whenever they
/// paint, and the owner of a setting writes it here and saves the file.
class eAppSettings {
public:
    eAppSettings();

    int getValue(Option option) const { return m_options[static_cast<int>(option)]; }
    void setValue(Option option, int value) { this->option(option) = value; }
    int& option(Option option) { return m_options[static_cast<int>(option)]; }
    bool imperialUnits() const { return getValue(Option::usedUnits) != 0; }

    /// The plain fields. Their names are also their keys in the options file.
    bool squareTables = true; ///< 3D tables have square cells
    bool loadOnYAxis = false;
    bool onlyTableOnOpen = true; ///< only kept in the file
    bool darkModeActive = true;  ///< the appearance of this run
    bool isDarkMode = true;      ///< the appearance of the next run
    int language = 0;            ///< of the compiled help: 0 English, 1 Polish
    bool windowsSnap = false;
    bool panelAutohide = false;
    int panelSize = 220; ///< width of the parameters panel; the start-up scales it before the file is read
    int tablesApperance = 0;   ///< of a new 3D table: 0 table and graph, 1 table only
    int tablesDefaultSize = 2; ///< of a new 3D table: 0 small, 1 medium, 2 big
    int helpPanelWidth = 400;
    bool helpPanelShow = true;
    bool displayAFRGauge = false; ///< in the quick-tune display

    static constexpr int quickTuneCells = 25;
    std::array<int, quickTuneCells> quickTuneChannels; ///< channel ids, -1 for none
    int quickTuneGridWidth = 3;
    int quickTuneGridHeight = 3;

    /// The options file comes from a version without dark mode: the user is told of it once.
    bool darkModeNoticePending = false;

    /// Old options files hold indexes into the live channels in place of ids. They wait here until the first
    /// live channels are known, whose loader then calls this with the way from an index to an id.
    void translateOldQuickTuneChannels(const std::function<int(int index)>& channelId);
    std::array<int, quickTuneCells> oldQuickTuneIndexes{}; ///< 0 where nothing waits

    int colourScheme() const { return m_colourScheme; }
    void applyColourScheme(int scheme);
    const ColourRamp& ramp() const { return m_ramp; }

    Rgb backgroundColour() const;
    Rgb foregroundColour() const;

    /// The tint of a parameter or channel in lists, by the colour code in its definition.
    Rgb schemeColour(int role) const;
    /// The colour of a channel's row in log groups, by its colour code.
    Rgb lineColour(int code) const;

    const std::vector<eLogPreset>& logPresets() const { return m_logPresets; }
    void clearLogPresets() { m_logPresets.clear(); }
    /// A preset whose name is taken changes nothing.
    void addLogPreset(const eLogPreset& preset);

private:
    std::array<int, static_cast<int>(Option::end)> m_options{};
    int m_colourScheme = 0;
    ColourRamp m_ramp;
    std::vector<eLogPreset> m_logPresets;
};

inline eAppSettings& appSettings() {
    return ProgramObject<eAppSettings>::get();
}
