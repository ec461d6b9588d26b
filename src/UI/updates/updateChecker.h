#pragma once

#include "Foundation/files/httpsFetch.h"
#include "Foundation/helpers/programObject.h"

#include <wx/timer.h>
#include <wx/toplevel.h>
#include <wx/weakref.h>

#include <optional>

/// Asks the maker's server for newer releases: once by itself when it is built, and whenever the user wants.
///
/// The answer waits until no dialog and no work of the link is in the way. A check that nobody asked for
/// speaks only of a newer release; one that the user asked for always answers. The server is the stored value
/// `updateHost`: while that is empty, nothing is ever requested.
class SoftwareUpdateChecker {
public:
    /// `trustedCertificates`: see `HttpsRequest`.
    SoftwareUpdateChecker(wxTopLevelWindow& parent, long runningBuild, std::string trustedCertificates = {});

    void checkNow();
    bool isChecking() const { return m_download.has_value(); }

private:
    /// False when no server is set.
    bool startDownload();
    void onTimer();
    bool isQuietMoment() const;
    void report(const std::string& feed, bool userRequested);

    wxWeakRef<wxTopLevelWindow> m_parent;
    long m_runningBuild;
    std::string m_trustedCertificates;
    bool m_userRequested = false;
    std::optional<HttpsFetch> m_download;
    wxTimer m_pollTimer;
};

inline SoftwareUpdateChecker& updateChecker() {
    return ProgramObject<SoftwareUpdateChecker>::get();
}
