#include "Core/link/meeting.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/runningEngine.h"
#include "Application/tables/fuelSettings.h"
#include "Application/wizards/throttleBench.h"
#include "Core/converter/serialConverter.h"
#include "Core/link/abandonedWork.h"
#include "Core/link/carriedProject.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/ecuLine.h"
#include "Core/link/upgradeBackup.h"
#include "Core/link/valuesQuestion.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/quickSaves.h"

#include <wx/filename.h>
#include <wx/log.h>

#include <algorithm>

namespace {

constexpr int namePages = eUserNames::imageSize / eUserNames::pageSize;
constexpr int keyAttempts = 3;
constexpr std::chrono::seconds betweenKeys{1};

using NamePages = std::bitset<eUserNames::pageCount>;

/// The pages whose names read differently. Their bytes do not tell: behind the end of a name, and where none
/// was ever written, anything may stand.
NamePages differingPages(const eUserNames& a, const eUserNames& b) {
    NamePages pages;
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        if (a.getUserName(slot) != b.getUserName(slot))
            pages.set(slot * eUserNames::nameLength / eUserNames::pageSize);
    return pages;
}

using Bytes = std::span<const std::uint8_t>;

/// Each byte stands at the same place in one of the others.
bool isMadeOf(Bytes image, std::initializer_list<Bytes> others) {
    for (std::size_t i = 0; i < image.size(); ++i)
        if (std::ranges::none_of(others, [&](Bytes other) { return other[i] == image[i]; })) return false;
    return true;
}

} // namespace

const Meeting::StepFunction Meeting::steps[] = {
    &Meeting::checkRecord, &Meeting::endTests,     &Meeting::greetOldFriend,
    &Meeting::read,        &Meeting::selectDevice, &Meeting::finishUpgrade,
    &Meeting::unlock,      &Meeting::read,         &Meeting::settleValues};

Meeting::Meeting(const ConnectionParts& parts)
    : m_parts(parts), m_link(parts.link), m_map(parts.map), m_host(parts.host),
      m_device(parts.host.deviceName(serial(), record())),
      m_listener(parts.map.home, [this](auto successor) { valuesReplaced(successor); }) {}

Meeting::~Meeting() {
    m_host.withdrawQuestion();
}

Meeting::Step Meeting::advance() {
    m_watching = Text::none;
    if (m_link.isPaused()) return waitFor(Text::watchesWhileUserIsBusy);
    const StepFunction step = steps[m_next];
    const Step outcome = (this->*step)();
    m_next += outcome == Step::done;
    return outcome;
}

FuelScale Meeting::fuelScale() const {
    return m_ecu ? fuelScaleOf(*m_ecu) : FuelScale::notYetRead();
}

/// Whoever opens another project is asked anew, about that one. A new project and the defaults leave the ECU
/// watched: it may hold the same, and would go on with every edit. Undo and redo leave it watched or asked
/// about; but the question is put anew, and no answer was meant for what they bring.
void Meeting::valuesReplaced(ValuesHome::Successor successor) {
    const bool isWatched = m_question || m_choice == ValuesChoice::onlyWatch;
    m_question.reset();
    if (successor == ValuesHome::Successor::former) {
        if (m_choice != ValuesChoice::onlyWatch) m_choice.reset();
        return;
    }
    m_choice.reset();
    m_isAsked = false;
    if (isWatched && m_map.home.areNobodys()) onlyWatch();
}

void Meeting::onlyWatch() {
    m_choice = ValuesChoice::onlyWatch;
    m_host.withdrawQuestion();
}

bool Meeting::askAgain() {
    if (m_choice != ValuesChoice::onlyWatch) return false;
    m_choice.reset();
    m_isAsked = putQuestion();
    return true;
}

Meeting::Step Meeting::waitFor(Text reason) {
    m_watching = reason;
    // What is edited with another engine in sight may be meant for that: no car gets it unasked.
    if (!m_link.identity().empty() && !isTheirCar()) m_map.home.lostTrack();
    // Other live channels need other windows.
    const int version = record().version;
    if (m_host.liveVersion() != version && !isUserBusy() && !record().has(eFirmwareInfo::bootloaderOnly) &&
        !std::exchange(m_hasTriedChannels, true))
        m_host.setLiveVersion(version);
    showEngine();
    return Step::underWay;
}

bool Meeting::isUserBusy() const {
    return m_link.isPaused() || m_host.isUserBusy();
}

/// Until the user has named a new ECU, its drive is nobody's.
wxString Meeting::logsFolder() const {
    DocumentPaths paths = documentPaths();
    paths.setDeviceName(m_device.empty() ? wxString(DocumentPaths::defaultDeviceName) : m_device);
    return paths.logsFolder();
}

void Meeting::showEngine() {
    const bool isVisible =
        m_host.liveVersion() == record().version && !record().has(eFirmwareInfo::bootloaderOnly);
    if (m_link.isEngineInSight() || !isVisible) return;
    m_link.line()->worker().startLive(m_parts.liveMap.frameSize());
    m_parts.recorder.beginLiveLog(logsFolder());
    m_link.setEngineInSight();
    m_host.linkChanged();
}

wxString Meeting::serial() const {
    return m_link.line()->port().info().serial;
}

Meeting::Step Meeting::checkRecord() {
    const auto edition = static_cast<Edition>(record().edition);
    if (edition != runMode().edition) {
        wxString text =
            localizedText(edition == Edition::vetrano ? Text::restartsForVetrano : Text::restartsForNerox);
        if (!m_map.home.isSafe() && !m_map.home.needCopy())
            text += "\n" + localizedText(Text::askRestartWithUnsavedChanges);
        if (m_host.ask({text, {localizedText(Text::restartApplication)}})) m_host.startEdition(edition);
        m_watching = Text::watchesUntilAnswer;
        return Step::underWay;
    }
    const int version = record().version;
    if (version <= newestFirmwareVersion || record().has(eFirmwareInfo::bootloaderOnly)) return Step::done;
    m_host.warn(localizedText(Text::ecuNeedsNewerClient, version / 1000, version % 1000));
    return Step::refused;
}

Meeting::Step Meeting::endTests() {
    return endAbandonedTests(m_link, m_host) ? Step::done : Step::failed;
}

bool Meeting::isTheirCar() const {
    const ValuesHome& home = m_map.home;
    return home.isFromCar() && !m_link.identity().empty() && home.car().identity == m_link.identity();
}

/// The cable was out, or the ignition: both sides know each other, and nothing has to be read.
Meeting::Step Meeting::greetOldFriend() {
    const ValuesHome& home = m_map.home;
    if (!isTheirCar() || isLocked() || home.car().name != documentPaths().deviceName() ||
        m_host.needsDefinitionSwitch(record().version) || hasUpgradeBackup())
        return Step::done;
    const std::vector<std::uint8_t> checks = m_link.request("gcr", {}, 2).payload;
    if (checks.size() != 4) return Step::failed;
    const auto memory = home.recognise(readLittleEndian<std::uint16_t>(checks, 0),
                                       readLittleEndian<std::uint16_t>(checks, 2));
    const bool goesOn =
        memory == ValuesHome::Memory::asLeft || (memory == ValuesHome::Memory::permanent && home.isInFlash());
    if (!goesOn || (m_map.differsFromEcuImage() && obstacleTo(Incoming::edits) != Text::none))
        return Step::done;
    if (memory == ValuesHome::Memory::permanent) m_map.home.restarted();
    return goOn();
}

Meeting::Step Meeting::read() {
    if (isLocked() || record().has(eFirmwareInfo::bootloaderOnly) || m_ecu) return Step::done;
    showEngine();
    const auto progress = m_reading.step(*m_link.line());
    if (progress == EcuReading::Progress::failed) return Step::failed;
    if (progress == EcuReading::Progress::underWay) return Step::underWay;

    const int version = record().version;
    auto ecu = version == m_map.firmwareVersion() ? std::make_unique<eMemoryMap>(m_map)
                                                  : std::make_unique<eMemoryMap>(eMemoryMap::Use::scratch);
    if (version != ecu->firmwareVersion() &&
        !ecu->parseXMLFile(programPaths().projectDefinition(version), version))
        return Step::done; // the client does not know this firmware
    if (std::ssize(m_reading.variables()) != ecu->variableSize() ||
        std::ssize(m_reading.tables()) != ecu->tablesSize())
        return Step::failed;
    std::ranges::copy(m_reading.variables(), ecu->variablesImage.begin());
    std::ranges::copy(m_reading.tables(), ecu->tablesImage.begin());
    if (!endAbandonedCalibration(m_link, *ecu, m_host)) return Step::failed;
    const auto pages = m_link.eeprom().readPages(0, namePages);
    if (!pages) return Step::failed;
    std::ranges::copy(*pages, ecu->userNames.image.begin());
    ecu->userNames.clearInvalidNames();
    ecu->userNames.dirtyPages.reset();
    m_ecu = std::move(ecu);
    return Step::done;
}

Meeting::Step Meeting::selectDevice() {
    if (!m_device.empty()) {
        // Its own desktops come with it.
        if (m_device != documentPaths().deviceName() && isUserBusy())
            return waitFor(Text::watchesWhileUserIsBusy);
        m_host.selectDevice(serial(), record(), {}, false);
        return Step::done;
    }
    const auto answer = m_host.ask(questionAboutName());
    if (!answer) return waitFor(Text::watchesUntilAnswer);
    const bool replacesOther = answer->choice == 1;
    const wxString name = replacesOther ? m_refusedName : answer->typed;
    if (!m_host.selectDevice(serial(), record(), name, replacesOther)) {
        m_refusedName = name;
        return waitFor(Text::watchesUntilAnswer);
    }
    m_device = documentPaths().deviceName();
    m_parts.recorder.moveLiveLog(logsFolder());
    m_map.home.metNewEcu(m_link.identity(), m_device);
    return Step::done;
}

/// A name that another ECU has goes to this one when it takes that one's place.
LinkQuestion Meeting::questionAboutName() const {
    LinkQuestion question{.text = localizedText(Text::askEcuName),
                          .answers = {localizedText(Text::ok)},
                          .field = LinkQuestion::Field::name,
                          .proposal = m_link.identity()};
    if (m_refusedName.empty()) return question;
    const bool isTaken = m_host.isDevice(m_refusedName);
    question.text =
        localizedText(isTaken ? Text::nameIsTaken : Text::nameNotUsable, m_refusedName) + " " + question.text;
    question.proposal = m_refusedName;
    if (isTaken) question.answers.push_back(localizedText(Text::ecuWasReplaced, m_refusedName));
    return question;
}

Meeting::Step Meeting::offerUpgrade(const wxString& question) {
    if (m_host.ask({question, {localizedText(Text::upgradeNow)}})) m_host.upgradeFirmware();
    return waitFor(Text::watchesUntilAnswer);
}

/// The client has no definitions for this one.
Meeting::Step Meeting::offerNewerFirmware() {
    return offerUpgrade(localizedText(Text::askUpgradeOldFirmware, firmwareVersionText(record().version)));
}

Meeting::Step Meeting::finishUpgrade() {
    if (record().has(eFirmwareInfo::bootloaderOnly))
        return offerUpgrade(localizedText(Text::askFinishUpgrade));
    if (record().version < oldestFirmwareVersion || (!isLocked() && !m_ecu)) return offerNewerFirmware();
    if (!hasUpgradeBackup()) return Step::done;
    if (!m_link.isEngineInSight() || !isEngineStopped(m_parts.recorder.live())) {
        if (std::exchange(m_offersRestOfUpgrade, false)) m_host.withdrawQuestion(); // and what was answered
        return waitFor(Text::turnOffEngineFirst);
    }
    m_offersRestOfUpgrade = true;
    const auto answer =
        m_host.ask({localizedText(Text::askFinishUpgrade),
                    {localizedText(Text::upgradeNow), localizedText(Text::connectWithoutUpgrade)}});
    if (answer && answer->choice == 0) m_host.upgradeFirmware();
    if (answer && answer->choice == 1) m_mapBeforeUpgrade = retireUpgradeBackup();
    return answer && answer->choice == 1 ? Step::done : waitFor(Text::watchesUntilAnswer);
}

Meeting::Step Meeting::unlock() {
    if (!isLocked()) return Step::done;
    if (m_wrongKeys == keyAttempts) return watchLocked();
    if (std::chrono::steady_clock::now() < m_nextKey) return waitFor(Text::watchesUntilAnswer);
    const auto answer = m_host.ask({m_wrongKeys ? localizedText(Text::passwordNotCorrect)
                                                : localizedText(Text::carIsProtected, m_device),
                                    {localizedText(Text::unlock), localizedText(Text::loggingMode)},
                                    LinkQuestion::Field::password});
    if (!answer) return waitFor(Text::watchesUntilAnswer);
    if (answer->choice == 1) {
        m_wrongKeys = keyAttempts;
        return watchLocked();
    }
    const Unlocking result = ::unlock(m_link, answer->key);
    if (result == Unlocking::unlocked) return Step::done;
    if (result == Unlocking::noAnswer) return Step::failed;
    ++m_wrongKeys;
    m_nextKey = std::chrono::steady_clock::now() + betweenKeys;
    return Step::underWay;
}

Meeting::Step Meeting::watchLocked() {
    const int version = record().version;
    if (m_host.liveVersion() != version) {
        if (isUserBusy()) return waitFor(Text::watchesWhileUserIsBusy);
        if (!m_host.setLiveVersion(version)) {
            m_host.warn(localizedText(Text::definitionUnavailable));
            return Step::refused;
        }
    }
    return connect(true);
}

Meeting::Step Meeting::connect(bool isLocked) {
    showEngine();
    m_link.setConnected(isLocked);
    return Step::connected;
}

// Whose values

Arrival Meeting::arrival() const {
    const ValuesHome& home = m_map.home;
    Arrival arrival{.isTheirCar = isTheirCar(),
                    .areNobodys = home.isNothingOpen(),
                    .areFromCar = home.isFromCar(),
                    .areSafe = home.isSafe()};
    if (m_map.firmwareVersion() != record().version) return arrival;
    arrival.memory = home.recognise(*m_ecu);
    if (arrival.memory == ValuesHome::Memory::permanent && hasLostNothing())
        arrival.memory = ValuesHome::Memory::other; // nobody knows whether it has restarted
    // Names go into the ECU with the next "Make permanent": these only wait for it.
    const NamePages waiting = arrival.isTheirCar ? m_map.userNames.dirtyPages : NamePages();
    arrival.holdsOpenValues = m_map.compareImages(m_map.variablesImage, m_map.tablesImage,
                                                  m_ecu->variablesImage, m_ecu->tablesImage) &&
                              (differingPages(m_map.userNames, m_ecu->userNames) & ~waiting).none();
    return arrival;
}

/// Why the engine cannot go on with the open values, if so.
Text Meeting::obstacleTo(Incoming incoming) const {
    const auto engine = [&] {
        return m_link.isEngineInSight() ? engineState(m_parts.recorder.live()) : engineOfEcu(m_link);
    };
    if (m_ecu) return engineObstacle(m_map, *m_ecu, incoming, engine);
    eMemoryMap asLeft(m_map);
    asLeft.variablesImage = m_map.ecuVariables;
    return engineObstacle(m_map, asLeft, incoming, engine);
}

/// The car holds what it confirmed last.
bool Meeting::hasLostNothing() const {
    return m_map.compareImages(m_ecu->variablesImage, m_ecu->tablesImage, m_map.ecuVariables,
                               m_map.ecuTables);
}

/// The car lacks what it ran on: a write broke off, or it has restarted. Its memory then holds nothing that
/// this client does not know. Other maps were left there by somebody else, and settings that it never had are
/// no repair.
bool Meeting::isRepair() const {
    if (!isTheirCar() || m_map.firmwareVersion() != record().version) return false;
    const eMemoryMap& open = m_map;
    const ValuesHome::Copy& flash = open.home.state().flash;
    const bool isFlashKnown = flash.firmwareVersion == open.firmwareVersion();
    eMemoryMap::VariablesImage variables = m_ecu->variablesImage;
    open.copyEcuOnlyVariables(open.variablesImage, variables);
    const bool isKnown = isMadeOf(variables, {open.variablesImage, open.ecuVariables,
                                              isFlashKnown ? flash.variables : open.ecuVariables}) &&
                         isMadeOf(m_ecu->tablesImage, {open.tablesImage, open.ecuTables,
                                                       isFlashKnown ? flash.tables : open.ecuTables});
    const bool areTablesAlone =
        open.compareImages(variables, open.tablesImage, open.variablesImage, open.tablesImage);
    return isKnown && (!hasLostNothing() || areTablesAlone);
}

Meeting::Step Meeting::settleValues() {
    if (!m_ecu) return offerNewerFirmware(); // it was locked until now
    if (m_choice == ValuesChoice::onlyWatch) return waitFor(Text::watchesByChoice);
    if (m_choice == ValuesChoice::loadFromEcu) return loadFromEcu();
    if (m_isAsked && (!m_choice || m_map.home.isNothingOpen())) return askWhichToKeep();
    const Reunion reunion = reunionFor(arrival());
    if (!m_choice && reunion == Reunion::loadFromEcu) return loadFromEcu();
    if (reunion == Reunion::goOn ||
        (reunion == Reunion::sendEdits && obstacleTo(Incoming::edits) == Text::none))
        return sendOpenValues();
    if (!m_choice) return askWhichToKeep();
    if (m_link.isEngineInSight() && m_parts.recorder.live().history.empty()) return Step::underWay; // soon
    const Text obstacle = obstacleTo(isRepair() ? Incoming::edits : Incoming::settings);
    if (obstacle == Text::none) return sendOpenValues();
    m_choice.reset();
    m_host.warn(localizedText(obstacle));
    return Step::underWay;
}

/// About what is open now. False when nothing is, or when nothing differs.
bool Meeting::putQuestion() {
    m_question.reset();
    m_asked = MapImages(m_map);
    if (!m_map.home.isNothingOpen())
        m_question = questionAboutValues(reunionFor(arrival()), m_map, *m_ecu, car());
    return m_question.has_value();
}

Meeting::Step Meeting::askWhichToKeep() {
    // It names what is edited while it waits, too, but does not change at each key.
    const bool isOutdated = !isUserBusy() && m_asked != MapImages(m_map);
    if ((!m_question || isOutdated || m_map.home.isNothingOpen()) && !putQuestion()) {
        if (!m_isAsked) return loadFromEcu();
        onlyWatch(); // an undo has settled it, and connects to no car
        return Step::underWay;
    }
    m_isAsked = true;
    const auto answer = m_host.ask(*m_question);
    if (!answer) return waitFor(Text::watchesUntilAnswer);
    m_choice = static_cast<ValuesChoice>(answer->choice);
    m_question.reset();
    return Step::underWay;
}

ValuesHome::Car Meeting::car() const {
    return {m_link.identity(), documentPaths().deviceName(), record().has(eFirmwareInfo::passwordSet)};
}

/// What is not the project's comes from the ECU, whoever's values stay.
void Meeting::moveIn() {
    const Arrival now = arrival();
    m_map.ecuVariables = m_ecu->variablesImage;
    m_map.ecuTables = m_ecu->tablesImage;
    m_map.copyEcuOnlyVariables(m_map.ecuVariables, m_map.variablesImage);
    m_map.userNames.dirtyPages = differingPages(m_map.userNames, m_ecu->userNames);
    if (m_map.userNames.dirtyPages.none()) m_ecu->userNames.image = m_map.userNames.image;
    if (now.isTheirCar && now.memory == ValuesHome::Memory::asLeft) return; // its flash is known, too
    m_map.home.movedTo(car(), m_ecu->areChecksumsCurrent() ? m_ecu.get() : nullptr);
}

/// Makes sure that the ECU runs on what the client shows.
Meeting::Step Meeting::goOn() {
    m_map.home.goOnIn(car());
    const Step result = connect(false);
    if (!m_map.differsFromEcuImage()) return result;
    (void)repairEcuImages(m_map, m_link); // the check tells
    return m_link.verifyImages() ? result : Step::failed;
}

/// Another car takes the place of one that was not made permanent. That one starts without its last changes
/// the next time, when nobody remembers them.
bool Meeting::isCarLeft() const {
    return m_map.home.isMissingInFlash() && !isTheirCar() && m_map.home.car() != car();
}

void Meeting::remindOfCarLeft() {
    if (!isCarLeft() || !m_map.home.isInFile()) return; // a password protects them
    if (const wxString notice = noticeOfMissingChanges(m_map); !notice.empty()) m_host.remind(notice);
}

/// What the client had last, and was never made permanent, went with the ignition. It is told once: then the
/// newest copy is that of the values which the car has now.
void Meeting::remindOfLastExit() {
    const wxString last = copyOfLastExit(m_map.home.folders());
    if (last.empty() || car().isSecret) return;
    const auto present = writeQuickSaveCopy(m_map, CopyReason::loaded);
    if (!present || *present == last) return;
    m_host.remind(localizedText(Text::clientHadOtherValues, m_device,
                                wxFileName(last).GetModificationTime().Format("%Y-%m-%d %H:%M"),
                                documentPaths().nameWithCar(last)));
}

/// What the user gives up is copied first. Where that fails, it stays, and the question stands again.
bool Meeting::keepCopyOf(eMemoryMap& values) {
    const auto kept = values.home.giveWay();
    if (kept || !m_choice) return true; // without a question nothing can be lost
    m_choice.reset();
    m_host.warn(kept.error());
    return false;
}

Meeting::Step Meeting::loadFromEcu() {
    if (isUserBusy()) return waitFor(Text::watchesWhileUserIsBusy);
    if (!keepCopyOf(m_map)) return Step::underWay;
    remindOfCarLeft();
    if (!fitDefinitions()) return Step::refused;
    replaceSafeProject(m_map, ValuesHome::Origin::noFile(), [this] {
        m_map.variablesImage = m_ecu->variablesImage;
        m_map.tablesImage = m_ecu->tablesImage;
        m_map.userNames.image = m_ecu->userNames.image;
    });
    moveIn();
    remindOfLastExit();
    if (!m_mapBeforeUpgrade.empty())
        m_host.remind(localizedText(Text::upgradeLeftDefaults, m_device,
                                    documentPaths().nameWithCar(m_mapBeforeUpgrade)));
    return connect(false);
}

Meeting::Step Meeting::sendOpenValues() {
    const int version = record().version, versionBefore = m_map.firmwareVersion();
    const bool replacesEcus = m_choice.has_value();
    wxString notice;
    const bool needsSwitch = m_host.needsDefinitionSwitch(version);
    if (needsSwitch && isUserBusy()) return waitFor(Text::watchesWhileUserIsBusy);
    // They leave their form, or their car. The user is told last where the ECU's map is.
    if ((version != versionBefore || isCarLeft()) && !keepCopyOf(m_map)) return Step::underWay;
    if (replacesEcus) {
        m_ecu->home.movedTo(car(), nullptr);
        m_ecu->home.keepCopy = m_map.home.keepCopy;
        if (!keepCopyOf(*m_ecu)) return Step::underWay;
    }
    remindOfCarLeft();
    if (needsSwitch) {
        const CarriedProject project(m_map);
        if (!fitDefinitions()) return Step::refused;
        if (version != versionBefore) {
            const auto converted = project.putInto(m_map);
            if (!converted) return Step::failed; // which the question has tried
            notice = converted->notice;
        }
    }
    if (isThrottleCalibrationUnderWay(m_map)) clearThrottleOverrides(m_map); // saved during a run
    moveIn();
    if (!notice.empty()) m_host.warn(notice);
    return goOn();
}

/// Frames in the new layout begin a new log.
bool Meeting::fitDefinitions() {
    const int version = record().version;
    if (!m_host.needsDefinitionSwitch(version)) return true;
    m_link.disconnect();
    return m_host.setFirmwareVersion(version);
}
