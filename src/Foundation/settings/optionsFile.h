#pragma once

#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/shortcuts/shortcutTable.h"

/// The options file `config.xml` keeps the settings and the keyboard shortcuts between runs, for each
/// edition.
///
///     Configuration version="1.0"
///         config colorScheme="0"                one element for each plain field of eAppSettings,
///         config autopositionWindows="1"        then for each option,
///         config name= key= isCtrl= isAlt= isShift=    then for each shortcut
///         userLogPresets
///             preset name=
///                 symbol name=                  16 times; empty for a free place
///         userQuickTuneSettings
///             gridSize w= h=
///             channel guid=                     25 times; -1 for none
///
/// All numbers are decimal integers, switches 0 or 1. The reader takes what it knows and leaves the rest at
/// its value, so files of other versions load as well. A number beyond its range becomes the nearest in it.

/// Fills the settings and the shortcuts. Without a readable file they keep their defaults.
void loadConfig();

/// Writes what has changed since this client read or wrote the file. All else stays as another running client
/// may have put it there. Whoever acts on a user's OK shows a failure, all others log it.
Result<void> saveConfig();

/// What this client had when it last read or wrote the file.
struct StoredOptions {
    eAppSettings settings;
    eShortcutTable shortcuts;
};

inline StoredOptions& storedOptions() {
    return ProgramObject<StoredOptions>::get();
}
