#pragma once

#include <wx/string.h>

struct ScopeData;
class wxDateTime;

/// The title of the scope window: the trigger set-up and firing order of the capture, and its file.
wxString scopeTitle(const ScopeData& scope);

/// What is proposed for a scope file that is saved at this time, without the extension.
wxString scopeFileName(const wxDateTime& time);
