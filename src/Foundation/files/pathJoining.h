#pragma once

#include <wx/string.h>

/// Puts a relative path below a folder. The relative path may be written with "\" or "/". Where an entry of
/// the same name exists in other letter case, that one is meant: names in data files and folders of documents
/// that moved here from elsewhere don't always agree in case.
wxString pathBelow(const wxString& folder, const wxString& relative);
