/*
 * Runs one firmware upgrade as a chain of steps that return false to stop it. Until the ECU is
 * asked to enter its bootloader, a stop leaves its firmware and the open windows as they were.
 * From replaceFirmwareAndProject on, the windows are closed, and afterwards the link is detached
 * whatever the outcome. The steps share the saved project, the firmware image and the note whether
 * the link was connected at the start, and these decide which questions and steps are left out.
 */
#include "UI/connection/firmwareUpgrade.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Core/link/abandonedWork.h"
#include "Core/link/carriedProject.h"
#include "Core/link/commThread.h"
#include "Core/link/communication.h"
#include "Core/link/connectionHost.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/ecuLine.h"
#include "Core/link/firmwareFlashing.h"
#include "Core/link/makePermanent.h"
#include "Core/link/upgradeBackup.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/desktopCommands.h"
#include "UI/device/devicePasswordDialog.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/log.h>
#include <wx/progdlg.h>

namespace {

class FirmwareUpgrade {
public:
    FirmwareUpgrade(QorFrame& frame, ConnectionHost& host) : m_frame(frame), m_host(host) {}

    void run(const wxString& path) {
        if (!mayBegin()) return;
        // A backup is looked for only without a connection. With one, the open project is the
        // ECU's, and secureProject writes a fresh backup from it.
        if (!m_wasConnected && hasUpgradeBackup() && showFailure(&m_frame, readBackup())) return;
        // mayBegin stands here a second time because the dialogs before it may have been open for
        // long: the engine may run by now, or the ECU may be gone.
        if (!needsOnlyItsProject() &&
            !(chooseImage(path) && confirmImage() && mayBegin() && secureProject() && enter()))
            return;

        const bool isDone = replaceFirmwareAndProject();
        m_link.detach();
        // The definition has to be the one of the project that was put aside before its values go
        // back into the map, so a failed change of version leaves them out.
        if (m_putAside && m_host.setFirmwareVersion(m_putAside->firmwareVersion()))
            m_putAside->putBack(m_map);
        m_frame.desktopCommands().loadDesktops();
        m_host.linkChanged();
        // Returning before dropBackup keeps the saved project on the disk, where the next run
        // finds it.
        if (!isDone) return showError(&m_frame, Text::upgradeFailed);
        dropBackup();
        showInformation(&m_frame, localizedText(Text::upgradeDone, firmwareVersionText(ecu().version)));
        if (!m_notice.empty()) m_host.warn(m_notice);
    }

private:
    const eFirmwareInfo& ecu() const { return m_link.firmware(); }

    /// Says what stands in the way, if anything does.
    bool isFreeOf(Text obstacle) {
        if (obstacle != Text::none) showWarning(&m_frame, obstacle);
        return obstacle == Text::none;
    }

    bool mayBegin() { return isFreeOf(findObstacle()); }

    // The first obstacle found is the one reported, so the order counts: receiveFirmware renews
    // what ecu() tells, and the lines below it rely on that. An ECU that has only its bootloader
    // is not asked for a password.
    Text findObstacle() {
        if (!m_link.line() || m_link.line()->worker().isGone()) return Text::ecuNotConnected;
        if (!mayFlash(m_link)) return Text::upgradeRefusedOnRealEcu;
        if (m_link.isLocked()) return Text::ecuIsLocked;
        if (!m_link.receiveFirmware()) return Text::passwordStateUnknown;
        if (!ecu().has(eFirmwareInfo::bootloaderOnly) && !unlock()) return Text::ecuIsLocked;
        return engineOfEcu(m_link) == EngineState::stopped ? Text::none : Text::turnOffEngineFirst;
    }

    bool unlock() {
        // An ECU that is not locked passes without a dialog. Otherwise the dialog comes back after
        // each wrong key, now with the text for a wrong password, until the lock is gone, the user
        // cancels or the ECU gives no answer.
        for (Text text = Text::ecuIsProtected; ecu().has(eFirmwareInfo::locked);
             text = Text::passwordNotCorrect) {
            eSetPasswordDialog dialog(&m_frame, localizedText(text), eSetPasswordDialog::Mode::enter);
            if (dialog.ShowModal() != wxID_OK || ::unlock(m_link, dialog.key()) == Unlocking::noAnswer)
                return false;
        }
        return true;
    }

    // The document is created before it is read, so m_project is set even when reading fails. Both
    // callers end the run in that case, and a new caller must do so too.
    Result<void> readBackup() { return readCryptedProject(upgradeBackupFile(), m_project.emplace()); }

    /// The run before broke off when the new firmware was there.
    bool needsOnlyItsProject() const {
        // The saved project still bears the version it was made with. If it says 100 and the ECU
        // reports 110, the new firmware is in place and only the project is lacking; if both say
        // 100, the whole upgrade is done again.
        return m_project && !ecu().has(eFirmwareInfo::bootloaderOnly) &&
               projectDocumentVersion(*m_project) != ecu().version;
    }

    bool chooseImage(wxString path) {
        if (path.empty())
            path =
                askFileToOpen(&m_frame, {.title = commandTitle(Command::upgradeFirmware, "Upgrade firmware"),
                                         .filters = "Firmware files (*.bin)|*.bin",
                                         .folder = documentPaths().firmwareFolder()});
        if (path.empty()) return false;
        const auto image = readFirmwareImage(path, runMode().edition);
        if (showFailure(&m_frame, image)) return false;
        m_image = *image;
        // Without a definition for the new version the project could not be loaded after flashing,
        // so this is tested while the old firmware is still there.
        return isFreeOf(m_frame.definitions().test(m_image->head.version) ? Text::none
                                                                          : Text::definitionUnavailable);
    }

    /// Whoever goes on with a broken-off upgrade has agreed already.
    bool confirmImage() {
        // At this point m_project can only come from an earlier run, as secureProject follows
        // later. A bootloader without such a project means that the ECU will get defaults, and
        // that has to be agreed to.
        if (m_project || ecu().has(eFirmwareInfo::bootloaderOnly)) return m_project || confirmDefaults();
        const wxString question = localizedText(Text::askChangeFirmware, firmwareVersionText(ecu().version),
                                                firmwareVersionText(m_image->head.version));
        // Without a connection at the start there is no project to carry over, so a second
        // question covers the loss of the settings.
        return confirm(&m_frame, {.text = question}) && (m_wasConnected || confirmDefaults());
    }

    bool confirmDefaults() {
        return confirm(&m_frame,
                       {.text = Text::askRestoreDefaults, .caption = Text::pleaseConfirm, .isWarning = true});
    }

    /// Nothing is erased before the project lies on the disk and is known to fit the new firmware.
    bool secureProject() {
        if (m_wasConnected) {
            ensureFolder(documentPaths().deviceFolder());
            if (showFailure(&m_frame, writeProjectFile(m_map, upgradeBackupFile(), false))) return false;
            // Reading the file back proves that it can be restored from, and fills m_project with
            // what lies on the disk rather than with what is in memory.
            if (showFailure(&m_frame, readBackup())) return giveUp();
        }
        // Without a saved project there is nothing to fit, and restoreProject loads defaults
        // later.
        return !m_project || fitsNewFirmware() || giveUp();
    }

    bool fitsNewFirmware() {
        // The values are tried in a map of their own, so that the open project stays untouched if
        // the user declines.
        eMemoryMap trial(eMemoryMap::Use::scratch);
        const auto tried = tryProjectValues(*m_project, m_image->head.version, trial);
        if (showFailure(&m_frame, tried)) return false;
        return tried->lacking.empty() ||
               confirm(&m_frame,
                       {.text = localizedText(Text::askLoseLackingSettings, listOfEntries(tried->lacking)),
                        .caption = Text::pleaseConfirm,
                        .isWarning = true});
    }

    /// False when the ECU has refused, and goes on as it was.
    bool enter() {
        // isFreeOf shows the warning and returns false here, so giveUp runs in any case and ends
        // the step.
        if (m_link.line()->worker().isGone()) return isFreeOf(Text::ecuNotConnected) || giveUp();
        const BootloaderEntry entry = enterBootloader(m_link);
        // An unknown outcome goes on as if entered, because the ECU may be in its bootloader
        // already and giveUp would then drop the backup it needs. If it is not there,
        // replaceFirmwareAndProject stops before flashing.
        if (entry == BootloaderEntry::entered || entry == BootloaderEntry::unknown) return true;
        showWarning(&m_frame, entry == BootloaderEntry::engineRunning ? Text::turnOffEngineFirst
                                                                      : Text::ecuDidNotConfirm);
        return giveUp();
    }

    /// A backup that this run has made is not needed; one of an earlier run still is.
    bool giveUp() {
        if (m_wasConnected) dropBackup();
        return false;
    }

    /// What the ECU keeps behind its password does not stay on the PC.
    void dropBackup() {
        if (!hasUpgradeBackup()) return;
        if (ecu().has(eFirmwareInfo::passwordSet)) {
            wxRemoveFile(upgradeBackupFile());
            return;
        }
        // The home is compared with the backup's path before the backup is retired. If the open
        // values are kept there, the home has to learn the new path, or it would go on naming the
        // old one.
        const bool holdsOpenValues = m_map.home.keptIn() == upgradeBackupFile();
        const wxString copy = retireUpgradeBackup();
        if (holdsOpenValues) m_map.home.copied(copy);
    }

    bool replaceFirmwareAndProject() {
        const eCommunication::Pause pause(m_link, eCommunication::Pause::For::log); // there are no frames
        m_link.disconnect(); // no window writes to the bootloader
        m_host.linkChanged();
        frameRecorder().endLiveLog();
        // This must come before closeAllChildren, which leaves no windows whose layout could be
        // kept.
        if (!m_frame.area().children().empty()) m_frame.desktopCommands().keepDesktops();
        m_frame.desktops().closeAllChildren(true);
        // Taken before flashing, since ecu() is read as the new version afterwards. loadDefaults
        // needs the old one to know how the user names are laid out.
        const int oldVersion = ecu().version;
        if (m_image) {
            // The dialog is modal for the whole program, so it lives only in this block and is
            // gone before unlock may ask for a password.
            wxProgressDialog progress(programTitle(), localizedText(Text::pleaseWait), 100, &m_frame,
                                      wxPD_APP_MODAL);
            if (!ecu().has(eFirmwareInfo::bootloaderOnly) ||
                !flashFirmware(m_link, *m_image, [&](int percent) { progress.Update(percent); }))
                return false;
        }
        // The firmware that runs now may be locked again, so the password can be asked for a
        // second time in one run.
        return unlock() && restoreProject(oldVersion);
    }

    bool restoreProject(int oldVersion) {
        const wxBusyCursor busy;
        const wxString backup = upgradeBackupFile();
        // The open project is the ECU's if the link was connected, or if it was opened from the
        // backup file itself. Any other open project is put aside.
        const bool isEcus = m_wasConnected || (m_map.home.isInFile() && m_map.home.keptIn() == backup);
        if (!isEcus && !m_map.home.isNothingOpen()) {
            (void)m_map.home.giveWay(); // the ECU needs its project now
            m_putAside.emplace(m_map);
        }
        // Read before load replaces the contents of the map, and put back below only if the open
        // project was the ECU's.
        const ePasswordSettings password = m_map.getPasswordSettings();
        if (!m_host.setFirmwareVersion(ecu().version) || !m_link.receiveImages()) return false;
        const auto load = [&] { return m_project ? loadBackup() : loadDefaults(oldVersion); };
        const auto origin = ValuesHome::Origin::fromFile(backup, ecu().version, false);
        if (!replaceSafeProject(m_map, origin, load)) return false;
        // This has its place between load, which fills the map anew, and writeImages, which sends
        // it to the ECU.
        m_map.copyEcuOnlyVariables(m_map.ecuVariables, m_map.variablesImage);
        if (m_wasConnected) m_map.setPasswordSettings(password);

        m_link.setConnected(false);
        if (!m_putAside) // also when it breaks off now: a password still protects them
            m_map.home.movedTo(
                {m_link.identity(), documentPaths().deviceName(), ecu().has(eFirmwareInfo::passwordSet)},
                nullptr);
        if (!m_link.writeImages()) return false;
        const PermanentResult result = makeMapsPermanent(m_link, m_map);
        // Stored maps with pages left over count as a failure: with three pages left the run
        // reports that it failed and keeps the backup.
        return result.stored && result.pagesLeft == 0;
    }

    bool loadBackup() {
        wxLogStatus("Start parsing memory map");
        const auto loaded = loadProjectValues(m_map, *m_project);
        if (showFailure(&m_frame, loaded)) return false;
        // Held back until run has announced the success, then shown as a warning.
        m_notice = loaded->notice;
        return true;
    }

    /// The ECU keeps its user names, which old firmware has in other places.
    bool loadDefaults(int oldVersion) {
        // The names are read before the defaults are set, so a failed read leaves the map's values
        // as they are.
        const auto pages = m_link.eeprom().readPages(0, eUserNames::imageSize / eUserNames::pageSize);
        if (!pages) return false;
        m_map.setDefaults();
        eUserNames& names = m_map.userNames;
        std::ranges::copy(*pages, names.image.begin());
        names.clearInvalidNames();
        names.dirtyPages.reset();
        // A version of 0 or below converts nothing. After a conversion the names lie in other
        // places than in the ECU, so all pages are marked to be written.
        if (oldVersion > 0 && oldVersion < oldestFirmwareVersion) {
            names.convertLayout();
            names.dirtyPages.set();
        }
        return true;
    }

    QorFrame& m_frame;
    ConnectionHost& m_host;
    // Must stay above m_pause and m_wasConnected: members are initialised in the order of their
    // declaration, and both use it.
    eCommunication& m_link = communication();
    /// Nobody else closes the line. The engine stays in sight until the firmware goes.
    eCommunication::Pause m_pause{m_link, eCommunication::Pause::For::upgrade};
    eMemoryMap& m_map = mainMemoryMap();
    // Fixed when the object is built, because the link is disconnected on the way and later steps
    // still need the answer.
    const bool m_wasConnected = m_link.isConnected(); ///< the open project is this ECU's
    // Stays empty when only the project is lacking, and then nothing is flashed.
    std::optional<FirmwareImage> m_image;
    std::optional<wxXmlDocument> m_project; ///< what the ECU is to get
    std::optional<CarriedProject> m_putAside;
    wxString m_notice;
};

} // namespace

void upgradeFirmware(QorFrame& frame, ConnectionHost& host, const wxString& path) {
    // The object lives until this statement ends, so its pause of the link covers the closing
    // messages too.
    FirmwareUpgrade(frame, host).run(path);
}
