/*
 * Holds the start values of the settings and answers which colour to draw with. The colour getters
 * look at the scheme and dark mode on each call, so a change shows at the next question. The ramp
 * is different: it is computed ahead and has to be rebuilt with the scheme.
 */
#include "Foundation/settings/appSettings.h"

#include "Foundation/settings/namedColours.h"
#include "Foundation/texts/systemLanguage.h"

#include <algorithm>
#include <span>

namespace {

constexpr SchemeColour roleColours[] = {
    {{255, 255, 255}, {255, 80, 80}}, {{254, 236, 226}, {32, 255, 32}}, {{234, 254, 226}, {255, 64, 187}},
    {{226, 247, 254}, {0, 255, 255}}, {{233, 255, 164}, {255, 96, 16}}, {{254, 254, 226}, {0, 128, 255}},
    {{254, 226, 252}, {255, 255, 0}},
};

constexpr SchemeColour lineColours[] = {
    {{255, 255, 255}, {255, 32, 32}},  {{255, 226, 216}, {255, 80, 80}},  {{204, 255, 206}, {32, 255, 32}},
    {{226, 231, 255}, {255, 64, 187}}, {{233, 255, 164}, {255, 129, 64}}, {{254, 254, 226}, {96, 128, 192}},
    {{254, 226, 252}, {0, 128, 255}},  {{30, 72, 30}, {255, 255, 0}},
};

/// A code without a colour of its own gets the first one.
Rgb colourOf(std::span<const SchemeColour> colours, int code, const eAppSettings& settings) {
    // The plain scheme gives black for every code, in dark mode too.
    if (settings.colourScheme() == plainColourScheme) return {};
    // With seven role colours, role 6 is the last known one; 7 or -1 gets the colour of role 0.
    const bool known = code >= 0 && code < static_cast<int>(colours.size());
    return colours[known ? code : 0].in(settings.darkModeActive);
}

} // namespace

eAppSettings::eAppSettings()
    : language(detectSystemLanguage() == SystemRegion::polish ? 1 : 0), m_ramp(makeColourRamp(0)) {
    quickTuneChannels.fill(-1);
    // The option defaults come last, so a row overrides what was set above for the same option.
    for (const OptionRow& row : optionList())
        setValue(row.id, row.defaultValue);
}

void eAppSettings::translateOldQuickTuneChannels(const std::function<int(int)>& channelId) {
    for (int cell = 0; cell < quickTuneCells; ++cell) {
        // The exchange clears the old index, so a second call changes nothing. A cell whose old
        // index is 0 keeps its channel.
        const int index = std::exchange(oldQuickTuneIndexes[cell], 0);
        if (index > 0) quickTuneChannels[cell] = channelId(index);
    }
}

void eAppSettings::applyColourScheme(int scheme) {
    m_colourScheme = scheme;
    // Scheme and ramp change together; setting only one would leave them out of step.
    m_ramp = makeColourRamp(scheme);
}

Rgb eAppSettings::backgroundColour() const {
    return Colours::ground.in(darkModeActive);
}

Rgb eAppSettings::foregroundColour() const {
    return Colours::text.in(darkModeActive);
}

Rgb eAppSettings::schemeColour(int role) const {
    return colourOf(roleColours, role, *this);
}

Rgb eAppSettings::lineColour(int code) const {
    return colourOf(lineColours, code, *this);
}

void eAppSettings::addLogPreset(const eLogPreset& preset) {
    // The name is the key: a preset with a known name is dropped silently, and the earlier one
    // stays.
    if (std::ranges::find(m_logPresets, preset.name, &eLogPreset::name) == m_logPresets.end())
        m_logPresets.push_back(preset);
}
