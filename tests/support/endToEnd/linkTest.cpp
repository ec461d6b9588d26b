#include "support/endToEnd/linkTest.h"

#include "Project/files/fileCiphers.h"
#include "support/common/paths.h"

#include <wx/filefn.h>

#include <thread>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

namespace {

wxString definitionFile(const char* kind, int version) {
    return wxString::Format("%s/data/XML/%s/version%d_%03d.xml", sourceFolder(), kind, version / 1000,
                            version % 1000);
}

} // namespace

bool ScriptedHost::setFirmwareVersion(int version) {
    const wxString file = definitionFile("project", version);
    return wxFileExists(file) && m_map.parseXMLFile(file, version) && setLiveVersion(version);
}

bool ScriptedHost::setLiveVersion(int version) {
    return bool(m_liveMap.parseXMLFile(definitionFile("log", version)));
}

std::optional<SecretBytes> ScriptedHost::askDevicePassword(int wrongKeys) {
    if (wrongKeys >= std::ssize(passwords)) return std::nullopt;
    return hexToKeyBytes(passwords[wrongKeys]);
}

LinkTest::LinkTest() {
    map.ecu = &link;
    EXPECT_TRUE(host.setFirmwareVersion(3075));
}

void LinkTest::start(const std::vector<std::string>& switches) {
    ecu.emplace(switches);
    connection.emplace(ConnectionParts{link, map, live.liveMap, recorder, host}, ecu->port());
}

bool LinkTest::tickUntil(const std::function<bool()>& done, int milliseconds) {
    const auto end = Clock::now() + std::chrono::milliseconds(milliseconds);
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
    return tickUntil([this] { return !link.line(); }) && connect();
}

bool LinkTest::sidesAreEqual() {
    return link.receiveImages() && !map.differsFromEcuImage();
}
