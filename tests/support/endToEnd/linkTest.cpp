#include "support/endToEnd/linkTest.h"

#include "Project/files/fileCiphers.h"
#include "support/common/paths.h"

#include <wx/filefn.h>

#include <thread>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

bool ScriptedHost::setFirmwareVersion(int version) {
    const wxString file = wxString::Format("version%d_%03d.xml", version / 1000, version % 1000);
    const wxString folder = sourceFolder() + "/data/XML/";
    return wxFileExists(folder + "project/" + file) &&
           m_map.parseXMLFile(folder + "project/" + file, version) &&
           m_liveMap.parseXMLFile(folder + "log/" + file);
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
    return tickUntil([this] { return link.isConnected(); });
}

bool LinkTest::reconnectAfter(const std::string& fault) {
    ecu->setFault(fault);
    return tickUntil([this] { return !link.line(); }) && connect();
}

bool LinkTest::sidesAreEqual() {
    return link.receiveImages() && !map.differsFromEcuImage();
}
