#pragma once

#include <wx/utils.h>

#include <functional>

/// Opens an address in the user's browser; false when none starts. A test puts a function in its place.
using WebBrowser = std::function<bool(const wxString& address)>;
inline WebBrowser& webBrowser() {
    static WebBrowser browser = [](const wxString& address) { return wxLaunchDefaultBrowser(address); };
    return browser;
}
