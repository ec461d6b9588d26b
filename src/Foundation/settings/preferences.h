#pragma once

class eAppSettings;

/// Brings stored values that no row of the Preferences could show into its range.
void mendPreferences(eAppSettings& settings);

/// After the user has changed the preferences: lets the help's language follow, and answers whether language
/// or appearance changed, which only a new start shows.
bool needsRestart(eAppSettings& settings, const eAppSettings& before);
