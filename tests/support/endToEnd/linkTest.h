#pragma once

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/connection.h"
#include "Core/logs/frameRecorder.h"
#include "support/common/foundation.h"
#include "support/endToEnd/simulatedEcu.h"

#include <gmock/gmock.h>

#include <functional>
#include <optional>
#include <queue>

/// Answers for the user as a test has set it, and notes what the connection asked.
class ScriptedHost : public ConnectionHost {
public:
    explicit ScriptedHost(eMemoryMap& map, eLogMap& liveMap) : m_map(map), m_liveMap(liveMap) {}

    bool userBusy = false;
    std::optional<ValuesChoice> choice;       ///< whose values stay; nothing: he leaves the question open
    std::queue<wxString> passwords;           ///< what he enters, one after the other, then Logging mode
    wxString device = "Golf";                 ///< the name of the ECU; empty: it is new
    std::function<void()> whileAsked = [] {}; ///< runs with each question

    std::vector<LinkQuestion> questions;
    std::vector<wxString> warnings;
    std::vector<wxString> reminders;
    int withdrawn = 0;
    std::optional<Edition> startedEdition;
    int upgrades = 0;
    wxString serial;

    bool isUserBusy() const override { return userBusy; }
    std::optional<LinkAnswer> ask(const LinkQuestion& question) override;
    void withdrawQuestion() override { withdrawn += std::exchange(m_isAsked, false); }
    void warn(const wxString& text) override { warnings.push_back(text); }
    void remind(const wxString& text) override { reminders.push_back(text); }
    wxString deviceName(const wxString&, const eFirmwareInfo&) const override { return device; }
    bool selectDevice(const wxString& number, const eFirmwareInfo&, const wxString& newName, bool) override;
    bool isDevice(const wxString&) const override { return false; }
    bool needsDefinitionSwitch(int version) const override { return version != m_map.firmwareVersion(); }
    bool setFirmwareVersion(int version) override;
    bool setLiveVersion(int version) override;
    int liveVersion() const override { return m_liveVersion; }
    void startEdition(Edition edition) override { startedEdition = edition; }
    void upgradeFirmware() override { ++upgrades; }
    void linkChanged() override {}
    void ticked() override {}

private:
    std::optional<LinkAnswer> answerTo(const LinkQuestion& question);

    eMemoryMap& m_map;
    eLogMap& m_liveMap;
    int m_liveVersion = 0;
    bool m_isAsked = false;
};

/// The client's own link without its windows, to be connected with a simulated ECU.
class LinkTest : public testing::Test {
protected:
    LinkTest();

    /// Starts an ECU with these switches and lets the client look for it.
    void start(const std::vector<std::string>& switches = {});
    /// Lets the connection tick until `done` says so or the time is over; returns what `done` said last.
    bool tickUntil(const std::function<bool()>& done, int milliseconds = 120000);
    /// Ticks until everything has arrived that the ECU sends meanwhile.
    void tickFor(int milliseconds);
    bool connect();

    /// Lets a fault end the connection, and waits for the next one.
    bool reconnectAfter(const std::string& fault);

    /// Reads the ECU's images through a healthy line and compares them with the client's.
    bool sidesAreEqual();

    TestFoundation foundation;
    LiveData live;
    eMemoryMap map;

    FrameRecorder recorder{live};
    ScriptedHost host{map, live.liveMap};
    eCommunication link{map};
    std::optional<SimulatedEcu> ecu;
    std::optional<Connection> connection;
};
