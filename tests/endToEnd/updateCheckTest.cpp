/*
 * Checks the HTTPS fetch and the update check built on it against servers that give a prepared
 * answer. The fetch tests go through requestTo() and fetched(), where an empty body stands for
 * failure. The UpdateCheck tests store the server's host and run a checker of their own, with the
 * user's part queued beforehand. A fetch succeeds only if the request names the server's
 * certificate as trusted.
 */
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/webBrowser.h"
#include "UI/updates/updateChecker.h"
#include "UI/updates/updateDialog.h"
#include "support/endToEnd/httpsServer.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

const std::string feed = "<updates formatVersion='1' product='QOR_NEROX_V3'><release channel='master'>"
                         "<build>3076</build><version>3.076</version><url>https://example.org/get</url>"
                         "</release></updates>";

std::string redirectTo(const std::string& url) {
    return "HTTP/1.1 302 Found\r\nContent-Length: 0\r\nLocation: " + url + "\r\n\r\n";
}

HttpsRequest requestTo(const HttpsServer& server) {
    return {.url = "https://" + server.host(),
            .largestBody = largestUpdateFeed,
            .trustedCertificates = server.certificateFile(),
            .longestStep = std::chrono::seconds(30),
            .longestTransfer = std::chrono::seconds(30)};
}

// Waits for the end, good or bad, so a request needs limits short enough for waitFor.
std::string fetched(const HttpsRequest& request) {
    const HttpsFetch fetch(request);
    EXPECT_TRUE(waitFor([&] { return fetch.isDone(); }));
    return fetch.body();
}

TEST(HttpsFetch, TakesAWholeDocumentFromATrustedServerAndNothingElse) {
    // A body of exactly the largest size is taken, and one byte more is refused below.
    const HttpsServer good(HttpsServer::document(std::string(largestUpdateFeed, 'x')));
    EXPECT_EQ(fetched(requestTo(good)).size(), largestUpdateFeed);

    const std::string document = HttpsServer::document(feed);
    // The temporary server lives until the end of the full expression, and so still answers while
    // fetched() waits.
    EXPECT_EQ(fetched(requestTo(HttpsServer(HttpsServer::document(std::string(largestUpdateFeed + 1, 'x'))))),
              "");
    EXPECT_EQ(fetched(requestTo(HttpsServer("HTTP/1.1 404 No\r\nContent-Length: 1\r\n\r\nx"))), "");
    EXPECT_EQ(fetched(requestTo(HttpsServer(document, "example.org"))), "") << "another server's certificate";
    EXPECT_EQ(fetched({.url = "https://" + good.host(), .largestBody = largestUpdateFeed}), "")
        << "not trusted";

    const HttpsServer target(document);
    // A redirect to plain http is not followed: the target sees no connection at all.
    EXPECT_EQ(fetched(requestTo(HttpsServer(redirectTo("http://" + target.host())))), "");
    EXPECT_EQ(target.connections(), 0);
    // A redirect to https is followed, but the request trusts only the certificate of the first
    // server. The target therefore counts one connection and its document is not taken.
    EXPECT_EQ(fetched(requestTo(HttpsServer(redirectTo("https://" + target.host())))), "") << "not trusted";
    EXPECT_EQ(target.connections(), 1);
}

TEST(HttpsFetch, GivesUpASilentServerAndIsNotWaitedFor) {
    const HttpsServer silent("");
    HttpsRequest request = requestTo(silent);
    request.longestStep = request.longestTransfer = std::chrono::hours(1);
    {
        const HttpsFetch abandoned(request); // waiting for it would take that hour
        // Leaves only once the server has been reached, so that a transfer in progress is given
        // up.
        EXPECT_TRUE(waitFor([&] { return silent.connections() == 1; }));
    }
    // longestStep is still an hour, so only the limit on the whole transfer can end this.
    request.longestTransfer = std::chrono::seconds(1);
    EXPECT_EQ(fetched(request), "");
}

struct UpdateCheck : testing::Test, TestClient {
    UpdateCheck() { start(); }

    void check(bool userRequested) {
        ASSERT_TRUE(userRegistry().setText(StoredValue::updateHost, server.host()));
        // The feed offers build 3076, one above the 3075 given here, so there is a release to
        // offer. Without checkNow() the checker looks by itself.
        SoftwareUpdateChecker checker(frame(), 3075, server.certificateFile());
        if (userRequested) checker.checkNow();
        EXPECT_TRUE(waitFor([&] { return !checker.isChecking(); }));
    }

    HttpsServer server{HttpsServer::document(feed)};
    TestUser user;
};

TEST_F(UpdateCheck, WithoutAServerTheMenuSaysSo) {
    EXPECT_FALSE(updateChecker().isChecking());
    user.answers(wxOK);
    run(Command::checkForUpdates);
    EXPECT_EQ(user.messages().back(), localizedText(Text::noUpdateServer));
}

TEST_F(UpdateCheck, AnIgnoredReleaseIsOfferedOnlyOnRequest) {
    wxString opened;
    // Puts a recorder in place of the browser, which reports success. It refers to a local
    // variable, so the usual one has to be back before the test ends.
    const auto usual = std::exchange(webBrowser(), [&](const wxString& url) { return opened = url, true; });
    const auto skipBox = [](wxDialog& dialog) {
        return dynamic_cast<wxCheckBox*>(
            wxWindow::FindWindowByLabel(localizedText(Text::skipThisVersion), &dialog));
    };
    user.works([&](wxDialog& dialog) {
        skipBox(dialog)->SetValue(true);
        press(dialog, wxWindow::FindWindowByLabel(localizedText(Text::visitWebpage), &dialog)->GetId());
    });
    check(false);
    webBrowser() = usual;
    EXPECT_EQ(opened, "https://example.org/get");

    // No work is queued, since the ignored release must open no dialog.
    check(false);
    user.works([&](wxDialog& dialog) {
        EXPECT_FALSE(skipBox(dialog));
        press(dialog, wxID_CANCEL);
    });
    check(true);
    // Each of the three checks asked the server, so the release is passed over only after the feed
    // has been read.
    EXPECT_EQ(server.connections(), 3);
}

} // namespace
