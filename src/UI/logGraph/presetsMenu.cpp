#include "UI/logGraph/presetsMenu.h"

#include "Application/desktops/sharedChannels.h"
#include "Application/liveData/liveData.h"
#include "Application/logView/logPresets.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/messageBoxes.h"
#include "UI/logGraph/presetManager.h"

namespace {

MenuRows rowsOf(const std::vector<PresetMenuItem>& items, int page) {
    MenuRows rows;
    for (const PresetMenuItem& item : items) {
        rows.push_back({.label = menuLabelOf(item.label), .submenu = rowsOf(item.submenu, page)});
        if (item.preset < 0) continue;
        rows.back().run = [page, preset = appSettings().logPresets()[item.preset]] {
            graphPages().pages[page].channels = pageOfPreset(preset, liveLogMap());
        };
    }
    return rows;
}

void savePreset(int page) {
    const wxString name = askPresetName(nullptr, "Preset name: ", "Save Preset", {});
    if (name.empty()) return;
    appSettings().addLogPreset(presetOfPage(name, graphPages().pages[page].channels, liveLogMap()));
    showFailure(nullptr, saveConfig());
}

void managePresets() {
    eManagePresetsDialog(nullptr).ShowModal();
    showFailure(nullptr, saveConfig());
}

} // namespace

MenuRows presetsMenu(int page) {
    const std::vector<eLogPreset>& presets = appSettings().logPresets();
    if (presets.empty())
        for (const eLogPreset& preset : liveLogMap().presets())
            appSettings().addLogPreset(preset);

    MenuRows rows = rowsOf(presetMenuTree(presets), page);
    rows.emplace_back();
    rows.push_back(
        {localizedText(Text::presetSave), [=] { savePreset(page); }, presets.size() < mostPresetsInMenu});
    rows.push_back({localizedText(Text::presetManage), managePresets});
    return rows;
}
