#pragma once

#include <wx/string.h>

/// The developer's trace: diagnostics that no user needs to see. It goes to the standard error output in
/// developer mode, and to the print file while one is set. Used on the GUI thread only.
void traceText(const wxString& text);
bool isTracing();

/// Traces a text with placeholders; nothing is formatted while nobody listens.
template <typename... Arguments>
void printfToFile(const wxString& format, const Arguments&... arguments) {
    if (isTracing()) traceText(wxString::Format(format, arguments...));
}

/// Starts a new print file, in UTF-8; an empty path ends it. False when the file cannot be created.
bool setPrintFile(const wxString& path);
