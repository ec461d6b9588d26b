/*
 * Drives the client's connection on the test's own thread, by calling tick() in a loop while the
 * simulated ECU runs beside it. ScriptedHost answers what the connection asks from the values that
 * the test has set. A test calls start() first, since the other steps use the ECU and the
 * connection that it creates.
 */
#include "support/endToEnd/linkTest.h"

#include "Project/files/fileCiphers.h"
#include "Project/files/quickSaves.h"
#include "support/common/paths.h"

#include <wx/filefn.h>

#include <thread>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

wxString definitionFile(const char* kind, int version) {
    // Version 3075 of kind "project" gives data/XML/project/version3_075.xml.
    return wxString::Format("%s/data/XML/%s/version%d_%03d.xml", sourceFolder(), kind, version / 1000,
                            version % 1000);
}

} // namespace

bool ScriptedHost::setFirmwareVersion(int version) {
    const wxString file = definitionFile("project", version);
    // Without a file for this version nothing changes, neither the map nor the live version.
    return wxFileExists(file) && m_map.parseXMLFile(file, version) && setLiveVersion(version);
}

bool ScriptedHost::setLiveVersion(int version) {
    if (!m_liveMap.parseXMLFile(definitionFile("log", version))) return false;
    m_liveVersion = version;
    return true;
}

std::optional<LinkAnswer> ScriptedHost::ask(const LinkQuestion& question) {
    // The first call only notes the question and leaves it open; an answer can come when the same
    // question is asked again. The flag is tested before questions.back(), which needs a noted
    // question. A different question counts as new, and so does the same one after an answer or a
    // withdrawal.
    if (std::exchange(m_isAsked, true) && question == questions.back()) {
        auto answer = answerTo(question);
        // Without an answer the question stays open, so a choice that the test sets later still
        // counts.
        m_isAsked = !answer;
        return answer;
    }
    questions.push_back(question);
    whileAsked();
    return std::nullopt;
}

std::optional<LinkAnswer> ScriptedHost::answerTo(const LinkQuestion& question) {
    if (question.field == LinkQuestion::Field::password) {
        if (passwords.empty()) return LinkAnswer{1};
        LinkAnswer answer{0, {}, hexToKeyBytes(passwords.front())};
        passwords.pop();
        return answer;
    }
    if (question.field == LinkQuestion::Field::name) return LinkAnswer{0, "Golf"};
    return choice ? std::optional(LinkAnswer{static_cast<int>(*choice)}) : std::nullopt;
}

bool ScriptedHost::selectDevice(const wxString& number, const eFirmwareInfo&, const wxString& newName, bool) {
    serial = number;
    if (!newName.empty()) device = newName;
    documentPaths().setDeviceName(device);
    return true;
}

LinkTest::LinkTest() {
    map.ecu = &link;
    map.home.keepCopy = [](eMemoryMap& values) -> Result<void> {
        // A copy that cannot be written fails the test, but the connection is told of success and
        // goes on.
        EXPECT_TRUE(writeQuickSaveCopy(values, CopyReason::replaced));
        return {};
    };
    EXPECT_TRUE(host.setFirmwareVersion(3075));
}

void LinkTest::start(const std::vector<std::string>& switches) {
    std::vector<std::string> all{"--engine=idle"}; // under load it takes no project
    all.insert(all.end(), switches.begin(), switches.end());
    ecu.emplace(all);
    // The ECU's constructor returns only when its port is there, so the connection can look for it
    // at once.
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, ecu->port());
}

bool LinkTest::tickUntil(const std::function<bool()>& done, int milliseconds) {
    const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
    // Looks at `done` about every 2 ms, but ticks only when the pause that the last tick returned
    // is over: with a pause of 20 ms, up to ten looks fall between two ticks. `done` is asked
    // before the time is checked, so what is already true succeeds even with no time left.
    for (auto nextTick = Clock::now(); !done(); std::this_thread::sleep_for(2ms)) {
        if (Clock::now() >= end) return false;
        if (Clock::now() >= nextTick) nextTick = Clock::now() + connection->tick();
    }
    return true;
}

void LinkTest::tickFor(int milliseconds) {
    tickUntil([] { return false; }, milliseconds);
}

bool LinkTest::connect() {
    return tickUntil([this] { return link.isConnected() && !live.history.empty(); });
}

bool LinkTest::reconnectAfter(const std::string& fault) {
    ecu->setFault(fault);
    // The old line must be gone first, or connect() could take the old connection for the new one.
    return tickUntil([this] { return !link.line(); }) && connect();
}

bool LinkTest::sidesAreEqual() {
    // The comparison uses the images that receiveImages() has just fetched, so the order matters.
    return link.receiveImages() && !map.differsFromEcuImage();
}
