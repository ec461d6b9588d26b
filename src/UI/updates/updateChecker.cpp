/*
 * Fetches a feed of releases over HTTPS and tells the user about those newer than the running
 * build. A start fills `m_download` and sets the timer going; each tick looks whether the answer
 * is there and the moment is quiet, and then passes the body to `report`. `m_userRequested` goes
 * along with the download and decides whether ignored builds are left out and whether an empty
 * result is spoken of. Builds ticked in the dialog go to the user registry, where the next unasked
 * check finds them.
 */
#include "UI/updates/updateChecker.h"

#include "Core/link/communication.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/typing.h"
#include "UI/updates/updateDialog.h"

namespace {

// Asked only when there is no release to offer. Whatever is neither of the two named results
// counts as a feed that could not be read.
Text messageFor(UpdateCheckResult result) {
    if (result == UpdateCheckResult::noneNewer) return Text::noNewerVersion;
    return result == UpdateCheckResult::notDownloaded ? Text::updateInfoNotDownloaded
                                                      : Text::updateInfoNotRead;
}

} // namespace

SoftwareUpdateChecker::SoftwareUpdateChecker(wxTopLevelWindow& parent, long runningBuild,
                                             std::string trustedCertificates)
    : m_parent(&parent), m_runningBuild(runningBuild), m_trustedCertificates(std::move(trustedCertificates)) {
    m_pollTimer.Bind(wxEVT_TIMER, [this](wxTimerEvent&) { onTimer(); });
    startDownload();
}

void SoftwareUpdateChecker::checkNow() {
    // A check already under way is taken over instead of started again: its answer then counts as
    // asked for, so it also offers ignored builds.
    m_userRequested = isChecking() || startDownload();
    if (!m_userRequested) showInformation(m_parent, Text::noUpdateServer, Text::softwareUpdate);
}

bool SoftwareUpdateChecker::startDownload() {
    const std::string host = userRegistry().text(StoredValue::updateHost).utf8_string();
    if (host.empty()) return false;
    m_download.emplace(HttpsRequest{.url = "https://" + host + "/files/QOR_NEROX_V3/updates.xml",
                                    .userAgent = "VARNOSTEK V3 Update Check/1",
                                    .largestBody = largestUpdateFeed,
                                    .trustedCertificates = m_trustedCertificates});
    m_pollTimer.Start(500);
    return true;
}

void SoftwareUpdateChecker::onTimer() {
    // A finished answer stays in `m_download` while the user is busy, and the tick half a second
    // later tries again.
    if (!m_download->isDone() || !isQuietMoment()) return;
    // The timer has to stop before `report` opens its dialog: the dialog handles events too, and a
    // further tick would reach into the emptied `m_download`.
    m_pollTimer.Stop();
    const std::string feed = m_download->body();
    m_download.reset();
    report(feed, std::exchange(m_userRequested, false));
}

bool SoftwareUpdateChecker::isQuietMoment() const {
    // The weak reference becomes null once the window is destroyed, so it is asked first. A modal
    // dialog disables its parent, which `IsEnabled` then tells.
    return m_parent && m_parent->IsShown() && m_parent->IsEnabled() && !m_parent->IsIconized() &&
           !isInputGrabbed() && !isUserTyping() && !communication().isPaused();
}

void SoftwareUpdateChecker::report(const std::string& feed, bool userRequested) {
    const UpdateOffer offer = evaluateUpdateFeed(feed, m_runningBuild, [=](long build) {
        return !userRequested && userRegistry().number(ignoredBuildKey(build)) != 0;
    });
    if (offer.releases.empty()) {
        if (userRequested) showInformation(m_parent, messageFor(offer.result), Text::softwareUpdate);
        return;
    }
    UpdateDialog dialog(m_parent, m_runningBuild, offer.releases, userRequested);
    dialog.ShowModal();
    for (const long build : dialog.ignoredBuilds())
        if (const auto saved = userRegistry().setNumber(ignoredBuildKey(build), 1); !saved)
            wxLogError("%s", saved.error());
}
