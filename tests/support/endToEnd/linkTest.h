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

/// Answers for the user as a test has set it, and notes what the connection asked.
class ScriptedHost : public ConnectionHost {
public:
    explicit ScriptedHost(eMemoryMap& map, eLogMap& liveMap) : m_map(map), m_liveMap(liveMap) {}

    bool userBusy = false;
    ImageChoice choice = ImageChoice::neither;
    std::vector<wxString> passwords; ///< what the user enters, one after the other

    int questions = 0; ///< which images win
    std::function<void()> whileAsked = [] {};
    int droppedQuestions = 0;
    bool isNew = false;
    std::function<void()> whileNamed = [] {}; ///< a new ECU, the first thing that a user is asked
    std::optional<Refusal> refusal;
    std::vector<wxString> warnings;
    wxString serial;

    bool isUserBusy() const override { return userBusy; }
    bool isUserTyping() const override { return false; }
    void refuse(Refusal reason, const eFirmwareInfo&) override { refusal = reason; }
    bool offerUpgrade(Refusal reason) override { return refusal = reason, false; }
    bool isNewDevice(const wxString&, const eFirmwareInfo&) override { return isNew; }
    void selectDevice(const wxString& number, const eFirmwareInfo&) override {
        serial = number;
        whileNamed();
    }
    bool needsDefinitionSwitch(int version) const override { return version != m_map.firmwareVersion(); }
    bool setFirmwareVersion(int version) override;
    bool setLiveVersion(int version) override;
    std::optional<SecretBytes> askDevicePassword(int wrongKeys) override;
    ImageChoice askWhichImagesWin() override { return ++questions, whileAsked(), choice; }
    bool askToDropProject(const wxString&) override { return false; }
    void dropQuestion() override { ++droppedQuestions; }
    void warn(const wxString& text) override { warnings.push_back(text); }
    void showProgress(int) override {}
    void connected() override {}
    void linkChanged() override {}
    void ticked() override {}

private:
    eMemoryMap& m_map;
    eLogMap& m_liveMap;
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
