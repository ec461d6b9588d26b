#pragma once

#include "Application/liveData/fuelScale.h"
#include "Application/memoryMap/mapImages.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/link/connectionHost.h"
#include "Core/link/ecuReading.h"
#include "Core/link/valuesQuestion.h"

#include <memory>

class FrameRecorder;
enum class Text : int;
class eLogMap;
enum class Incoming;

/// What a connection works on.
struct ConnectionParts {
    eCommunication& link;
    eMemoryMap& map;
    eLogMap& liveMap;
    FrameRecorder& recorder;
    ConnectionHost& host;
};

/// Brings the client in step with the ECU that the link has just been attached to.
///
///     edition → abandoned tests → as we left it? → read → device → upgrade → password → whose values?
///
/// It goes by steps, each of which is called until it is done, and none of which takes longer than a request.
/// A step that has to wait for the user says why, and the engine is watched meanwhile: gauges, alarms,
/// recording and the emergency stop work, edits stay in the client. What happens with the values is settled
/// by `reunionFor`. Until then nothing is written to the ECU but what ends the work that another client has
/// left there (abandonedWork.h).
///
/// A locked ECU neither gives nor takes values. Only the live channels become those of its firmware; whatever
/// is open stays.
class Meeting {
public:
    explicit Meeting(const ConnectionParts& parts);
    ~Meeting();

    enum class Step {
        done, ///< the next one follows
        underWay,
        connected,
        refused, ///< the client cannot serve this ECU: the port is left alone
        failed   ///< the ECU did not answer as it should: worth another try
    };
    Step advance();
    /// Why the client only watches the ECU, in words for the user; none while it advances.
    Text watching() const { return m_watching; }
    /// Of the ECU's own settings, whoever's are open.
    FuelScale fuelScale() const;
    /// Takes "Only watch" back: the question comes again. False when that was not chosen.
    bool askAgain();

private:
    using StepFunction = Step (Meeting::*)();
    static const StepFunction steps[];

    Step checkRecord();
    Step endTests();
    Step greetOldFriend();
    Step read();
    Step selectDevice();
    LinkQuestion questionAboutName() const;
    Step finishUpgrade();
    Step unlock();
    Step settleValues();

    void valuesReplaced(ValuesHome::Successor successor);
    void onlyWatch();
    Step waitFor(Text reason);
    Step offerUpgrade(const wxString& question);
    Step offerNewerFirmware();
    Step watchLocked();
    Text obstacleTo(Incoming incoming) const;
    bool hasLostNothing() const;
    bool isRepair() const;
    bool putQuestion();
    Step askWhichToKeep();
    bool keepCopyOf(eMemoryMap& values);
    bool isCarLeft() const;
    void remindOfCarLeft();
    void remindOfLastExit();
    Step loadFromEcu();
    Step sendOpenValues();
    Step goOn();
    Step connect(bool isLocked);
    bool fitDefinitions();
    void moveIn();
    void showEngine();

    const eFirmwareInfo& record() const { return m_link.firmware(); }
    bool isLocked() const { return record().has(eFirmwareInfo::locked); }
    bool isUserBusy() const;
    bool isTheirCar() const;
    wxString serial() const;
    wxString logsFolder() const;
    ValuesHome::Car car() const;
    Arrival arrival() const;

    ConnectionParts m_parts;
    eCommunication& m_link;
    eMemoryMap& m_map;
    ConnectionHost& m_host;

    std::size_t m_next = 0;
    Text m_watching{};
    wxString m_device; ///< its name; empty until the user has named a new one
    bool m_hasTriedChannels = false;
    wxString m_refusedName;
    bool m_offersRestOfUpgrade = false;
    wxString m_mapBeforeUpgrade; ///< its file, when the user connects without the rest of the upgrade
    int m_wrongKeys = 0;
    std::chrono::steady_clock::time_point m_nextKey;
    EcuReading m_reading;
    std::unique_ptr<eMemoryMap> m_ecu;      ///< its values, under its own definitions
    std::optional<LinkQuestion> m_question; ///< whose values stay
    bool m_isAsked = false;                 ///< that; nothing but an answer that is carried out ends it
    MapImages m_asked;                      ///< the open values that it counts
    std::optional<ValuesChoice> m_choice;   ///< the answer
    ValuesHome::Listener m_listener;
};
