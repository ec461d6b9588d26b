#pragma once

#include "Application/desktops/graphPages.h"
#include "Foundation/settings/logPreset.h"

#include <span>
#include <vector>

class eLogMap;

/// A page's channels under a name.
eLogPreset presetOfPage(const wxString& name, const GraphPages::Channels& channels, const eLogMap& map);
/// The way back. A channel that the log map lacks leaves its slot empty.
GraphPages::Channels pageOfPreset(const eLogPreset& preset, const eLogMap& map);

/// A line of the presets menu: a preset, or a submenu of them.
struct PresetMenuItem {
    wxString label;
    int preset = -1; ///< its place in the list; −1 for a submenu
    std::vector<PresetMenuItem> submenu{};
};

inline constexpr int mostPresetsInMenu = 100;

/// "/" and "\" in a name lead into submenus, which are shared whatever the case of their letters. An empty
/// part ends the splitting.
std::vector<PresetMenuItem> presetMenuTree(std::span<const eLogPreset> presets);
