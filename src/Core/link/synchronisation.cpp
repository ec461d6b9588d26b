/*
 * Takes an attached ECU to a full connection in one blocking pass: `run` goes through its steps in
 * a fixed order, and the first that does not clear the way ends the pass with its result. Password
 * and definitions come before `settleValues`, which compares the ECU's values with the open map
 * and needs both in the same layout. Around several questions to the user an `EngineInSight` on
 * the stack keeps live data running, and its end disconnects the link again. A project taken out
 * for conversion belongs to the caller and outlives the pass.
 */
#include "Core/link/synchronisation.h"

#include "Application/liveData/logMap.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisSources.h"
#include "Application/wizards/throttleBench.h"
#include "Core/converter/serialConverter.h"
#include "Core/link/abandonedWork.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/ecuLine.h"
#include "Core/link/upgradeBackup.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <bitset>
#include <thread>

namespace {

constexpr int namePages = eUserNames::imageSize / eUserNames::pageSize;
constexpr int keyAttempts = 3;
constexpr std::chrono::seconds betweenKeys{1};

// The edition is judged first, so an ECU of another edition is reported as such whatever its
// version. One that has only its bootloader passes with any version, since `run` offers it an
// upgrade.
std::optional<Refusal> reasonAgainst(const eFirmwareInfo& ecu) {
    if (static_cast<Edition>(ecu.edition) != runMode().edition) return Refusal::otherEdition;
    if (ecu.version > newestFirmwareVersion && !ecu.has(eFirmwareInfo::bootloaderOnly))
        return Refusal::newerThanClient;
    return std::nullopt;
}

using NamePages = std::bitset<eUserNames::pageCount>;

/// The pages whose names read differently. Their bytes do not tell: behind the end of a name, and where none
/// was ever written, anything may stand.
NamePages differingPages(const eUserNames& a, const eUserNames& b) {
    NamePages pages;
    // A name is charged to the page in which it begins, so this counts on no name crossing a page
    // border.
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        if (a.getUserName(slot) != b.getUserName(slot))
            pages.set(slot * eUserNames::nameLength / eUserNames::pageSize);
    return pages;
}

/// Shows the engine behind a question: the user may take minutes for his answer.
class EngineInSight {
public:
    explicit EngineInSight(const ConnectionParts& parts,
                           const wxString& logsFolder = documentPaths().logsFolder())
        : m_link(parts.link), m_pause(parts.link) {
        showEngine(parts, logsFolder);
    }
    // The body runs before the members are destroyed, so the link is disconnected while `m_pause`
    // still holds.
    ~EngineInSight() { m_link.disconnect(); }
    EngineInSight(const EngineInSight&) = delete;
    EngineInSight& operator=(const EngineInSight&) = delete;

private:
    eCommunication& m_link;
    eCommunication::Pause m_pause;
};

class Synchronisation {
public:
    Synchronisation(const ConnectionParts& parts, std::optional<CarriedProject>& carried)
        : m_parts(parts), m_link(parts.link), m_map(parts.map), m_host(parts.host), m_carried(carried) {}
    // Clears the progress display on every way out of `run`, early returns included.
    ~Synchronisation() { m_host.showProgress(0); }

    SyncResult run() {
        if (const auto reason = reasonAgainst(m_link.firmware())) return refuse(*reason);
        if (!endAbandonedTests(m_link, m_host)) return SyncResult::failed;
        m_host.showProgress(1);
        const wxString serial = m_link.line()->port().info().serial;
        const bool isNew = m_host.isNewDevice(serial, m_link.firmware());
        // A new device leads to a question in `selectDevice` that may stay open for minutes, so
        // its calibration is ended beforehand. Other devices come to this at the backup check or
        // in `settleValues`.
        if (isNew && !endAbandonedCalibration(m_link, m_host)) return SyncResult::failed;
        if (!selectDevice(serial, isNew)) return SyncResult::lost;

        m_host.showProgress(2);
        // Tested before the version, so that an ECU with nothing but its bootloader is offered the
        // upgrade as an unfinished one, whatever version it reports.
        if (m_link.firmware().has(eFirmwareInfo::bootloaderOnly))
            return offerUpgrade(Refusal::unfinishedUpgrade);
        if (m_link.firmware().version < oldestFirmwareVersion)
            return offerUpgrade(Refusal::olderThanSupported);
        // A backup means that an upgrade broke off. It is looked for again after the offer,
        // because the user may have given it up there; only then does the pass go on to the
        // password.
        if (hasUpgradeBackup()) {
            if (!endAbandonedCalibration(m_link, m_host)) return SyncResult::failed;
            if (!isEngineOfEcuStopped(m_link)) return waitForEngine();
            if (m_host.offerUpgrade(Refusal::unfinishedUpgrade)) return SyncResult::failed;
            if (hasUpgradeBackup()) // the user has not given it up, or has started the engine
                return isEngineOfEcuStopped(m_link) ? SyncResult::refused : waitForEngine();
        }

        m_host.showProgress(3);
        // `connected` means only that the ECU still answers. It may have stayed locked, so the
        // flag is read anew below and decides whether values are exchanged at all.
        if (const SyncResult unlocked = unlock(); unlocked != SyncResult::connected) return unlocked;
        const bool isLocked = m_link.firmware().has(eFirmwareInfo::locked);

        m_host.showProgress(4);
        const SyncResult switched = isLocked ? switchLiveChannels() : switchDefinitions();
        if (switched != SyncResult::connected) return switched;
        if (!isLocked) { // it hands out no values
            m_host.showProgress(5);
            if (const SyncResult settled = settleValues(); settled != SyncResult::connected) return settled;
        }

        m_host.showProgress(8);
        showEngine(m_parts);
        m_link.setConnected(isLocked);
        m_host.connected();
        return SyncResult::connected;
    }

private:
    /// Until the user has named a new one, its drive is nobody's.
    bool selectDevice(const wxString& serial, bool isNew) {
        DocumentPaths nobodys = documentPaths();
        nobodys.setDeviceName(DocumentPaths::defaultDeviceName);
        std::optional<EngineInSight> engine;
        // Live frames can be shown only if the loaded definitions fit this firmware. Otherwise the
        // question is asked without the engine behind it, and no loss is looked for afterwards.
        if (isNew && !m_host.needsDefinitionSwitch(m_link.firmware().version))
            engine.emplace(m_parts, nobodys.logsFolder());
        m_host.selectDevice(serial, m_link.firmware());
        return !engine || m_link.isEngineInSight();
    }

    SyncResult refuse(Refusal reason) {
        m_host.refuse(reason, m_link.firmware());
        return SyncResult::refused;
    }

    SyncResult offerUpgrade(Refusal reason) {
        // Either answer ends this pass; the host's yes gives `failed`, its no `refused`.
        return m_host.offerUpgrade(reason) ? SyncResult::failed : SyncResult::refused;
    }

    /// An upgrade that broke off cannot go on while somebody drives.
    SyncResult waitForEngine() {
        const int version = m_link.firmware().version;
        // The engine is to be watched while waiting, which takes the live channels of its
        // firmware. Where those cannot be had, the result is `refused` instead of `waiting`.
        if (m_host.needsDefinitionSwitch(version) && !m_host.setLiveVersion(version))
            return SyncResult::refused;
        m_host.warn(localizedText(Text::upgradeFailed) + "\n\n" + localizedText(Text::turnOffEngineFirst));
        return SyncResult::waiting;
    }

    SyncResult unlock() {
        if (!m_link.firmware().has(eFirmwareInfo::locked)) return SyncResult::connected;
        std::optional<EngineInSight> engine;
        if (!m_host.needsDefinitionSwitch(m_link.firmware().version)) engine.emplace(m_parts);
        const bool isAnswering = unlockEcu(m_link, m_host);
        // Looked at before `isAnswering`, so that an ECU lost during the question is reported as
        // lost and not as failed.
        if (engine && !m_link.isEngineInSight()) return SyncResult::lost;
        return isAnswering ? SyncResult::connected : SyncResult::failed;
    }

    SyncResult switchLiveChannels() {
        return m_host.setLiveVersion(m_link.firmware().version) ? SyncResult::connected
                                                                : offerUpgrade(Refusal::noDefinitions);
    }

    /// Loads the definitions of the ECU's firmware, and the open project into them.
    SyncResult switchDefinitions() {
        m_projectOpen = m_map.isProjectOpen();
        const int version = m_link.firmware().version;
        if (!m_host.needsDefinitionSwitch(version)) return SyncResult::connected;
        // Has to happen before `setFirmwareVersion`, while the map still has the definitions under
        // which the project was made. If the versions agree, there is nothing to convert.
        if (m_projectOpen && version != m_map.firmwareVersion()) m_carried.emplace(m_map);
        if (!m_host.setFirmwareVersion(version)) {
            m_carried.reset(); // nothing has changed
            return offerUpgrade(Refusal::noDefinitions);
        }
        if (!m_carried) return SyncResult::connected;
        // A project that the caller handed in already carried is put in here as well. If it cannot
        // be converted, the user either drops it or the connection is refused.
        if (const auto converted = m_carried->putInto(m_map)) {
            m_notice = converted->notice;
            m_lacking = converted->lacking;
        } else {
            const EngineInSight engine(m_parts);
            if (!m_host.askToDropProject(converted.error())) return SyncResult::refused;
            m_projectOpen = false;
        }
        return SyncResult::connected;
    }

    SyncResult settleValues() {
        if (!m_link.receiveImages()) return SyncResult::failed;
        // The calibration is ended on a scratch map that holds the ECU's variables, so the open
        // project's stay untouched. What comes out is then taken back as the ECU's image.
        eMemoryMap ecu(m_map);
        ecu.variablesImage = m_map.ecuVariables;
        if (!endAbandonedCalibration(m_link, ecu, m_host)) return SyncResult::failed;
        m_map.ecuVariables = ecu.variablesImage;
        if (isThrottleCalibrationUnderWay(m_map)) clearThrottleOverrides(m_map); // saved during a run
        m_host.showProgress(6);
        const auto pages = m_link.eeprom().readPages(0, namePages);
        if (!pages) return SyncResult::failed;
        m_host.showProgress(7);
        m_map.compareTablesFromMemory();
        // Kept because the next line overwrites part of the open variables before anybody has
        // chosen; `neither` and a lost ECU put them back.
        const auto projectVariables = m_map.variablesImage;
        m_map.copyEcuOnlyVariables(m_map.ecuVariables, m_map.variablesImage);
        eUserNames names(false);
        std::ranges::copy(*pages, names.image.begin());
        names.clearInvalidNames();

        const NamePages otherNames = differingPages(names, m_map.userNames);
        // Names go into the ECU with the next "Make permanent": these only wait for it.
        const NamePages waiting = m_link.hasReturned() ? m_map.userNames.dirtyPages : NamePages();
        // If the names on pages 0 and 1 differ and page 0 is waiting since before the link broke,
        // page 1 alone raises the question. If only page 0 differs, the names raise none.
        const bool differs =
            m_map.differsFromEcuImage() || (otherNames & ~waiting).any() || !m_lacking.empty();
        if (!differs) { // nor is there anything to replace, such as half a number that somebody has typed
            m_map.userNames.dirtyPages = otherNames;
            if (!m_projectOpen) m_map.saveReferenceCopy();       // the old one may have another layout
            if (m_link.hasReplacedAnother()) m_map.undo.clear(); // these edits were made for that one
            if (m_map.areChecksumsCurrent() && otherNames.none())
                m_map.markSaved(); // the ECU's flash holds them
            else if (!m_projectOpen)
                m_map.markUnsaved();
            return SyncResult::connected;
        }
        if (m_projectOpen && !m_lacking.empty())
            m_host.warn(localizedText(Text::ecuLacksSettings, listOfEntries(m_lacking)));
        // Without an open project there is nothing of the user's to keep, so the ECU's values are
        // taken unasked.
        const auto choice = m_projectOpen ? askWhichImagesWin() : ImageChoice::ecu;
        // A lost ECU has no choice and shares the path of `neither`: both restore the variables,
        // and only the result below tells them apart.
        switch (choice.value_or(ImageChoice::neither)) {
        case ImageChoice::ecu:
            takeEcuValues(names);
            return SyncResult::connected;
        case ImageChoice::project:
            return sendProject(otherNames);
        case ImageChoice::neither:
            break;
        }
        m_map.variablesImage = projectVariables;
        return choice ? SyncResult::refused : SyncResult::lost;
    }

    /// Nothing when the ECU was lost meanwhile.
    std::optional<ImageChoice> askWhichImagesWin() {
        const EngineInSight engine(m_parts);
        const ImageChoice choice = m_host.askWhichImagesWin();
        // The result is worked out before `engine` is destroyed and disconnects the link, so the
        // check still sees whether the ECU was lost during the question.
        return m_link.isEngineInSight() ? std::optional(choice) : std::nullopt;
    }

    void takeEcuValues(const eUserNames& names) {
        replaceProject(m_map, [&] {
            m_map.applyEcuImage();
            m_map.userNames.image = names.image;
            // The names now are those just read from the ECU, so none waits to be written.
            m_map.userNames.dirtyPages.reset();
            m_map.saveReferenceCopy();
            selectFuelTrimAxes(m_map);
            m_map.projectTitle.clear();
        });
        m_map.setProjectOpen(false);
        // What was never made permanent would be lost on both sides with the ECU's next reset.
        if (!m_map.areChecksumsCurrent()) m_map.markUnsaved();
    }

    SyncResult sendProject(const NamePages& otherNames) {
        // The argument says that the ECU is not locked, as in `run`, which repeats the call at the
        // end.
        m_link.setConnected(false);
        if (!m_link.writeImages()) {
            const EngineInSight engine(m_parts);
            m_host.refuse(Refusal::projectNotWritten, m_link.firmware());
            return SyncResult::failed;
        }
        // `writeImages` is not followed by any writing of names here: the differing pages are only
        // marked, to go out later.
        m_map.userNames.dirtyPages = otherNames;
        if (!m_notice.empty()) m_host.warn(m_notice);
        return SyncResult::connected;
    }

    const ConnectionParts& m_parts;
    eCommunication& m_link;
    eMemoryMap& m_map;
    ConnectionHost& m_host;
    std::optional<CarriedProject>& m_carried;
    // Becomes false when the user drops a project that cannot be converted, and `settleValues`
    // then takes the ECU's values without asking.
    bool m_projectOpen = false;
    wxString m_notice;            ///< of the open project's conversion
    std::set<wxString> m_lacking; ///< what the project has lost in it
};

} // namespace

void showEngine(const ConnectionParts& parts, const wxString& logsFolder) {
    // The frame size comes from the live map, so its channels must already be those of the ECU's
    // firmware.
    parts.link.line()->worker().startLive(parts.liveMap.frameSize());
    parts.recorder.beginLiveLog(logsFolder);
    parts.link.setEngineInSight();
}

SyncResult synchronise(const ConnectionParts& parts, std::optional<CarriedProject>& carried) {
    return Synchronisation(parts, carried).run();
}

// True means that the ECU still answers, not that it is open: a cancelled question and three wrong
// keys (`wrongKeys` 0, 1, 2) also return true. The caller has to read the locked flag itself.
bool unlockEcu(eCommunication& link, ConnectionHost& host) {
    std::chrono::steady_clock::time_point nextKey;
    for (int wrongKeys = 0; wrongKeys < keyAttempts && link.firmware().has(eFirmwareInfo::locked);
         ++wrongKeys) {
        const auto key = host.askDevicePassword(wrongKeys);
        if (!key) return true;
        // `nextKey` starts at the clock's epoch, so the first key goes out at once. Later the
        // user's typing counts towards the second: after 0.3 s the wait is 0.7 s, after 3 s there
        // is none.
        std::this_thread::sleep_until(nextKey);
        const auto result = unlock(link, *key);
        nextKey = std::chrono::steady_clock::now() + betweenKeys;
        // Only a wrong key leads to another question. Any result other than that or `unlocked`
        // returns false, which `unlock` above turns into `failed`.
        if (result != Unlocking::wrongKey) return result == Unlocking::unlocked;
    }
    return true;
}
