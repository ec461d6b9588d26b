/*
 * Runs the requests to the ECU over one line and keeps the client's copies of the ECU's images in
 * step with what it has confirmed. `attach` brings the line and `setConnected` the access; after
 * that, image writes pass through `writeRange` and `request`, and a copy changes there only once
 * the ECU has acknowledged the bytes. `m_imagesInDoubt` records that the two sides may differ: a
 * failed write sets it, `verifyImages` settles it, and `detach` passes it on to the map's home.
 * Several failures also disconnect, so a caller must expect to have lost access after a false.
 */
#include "Core/link/communication.h"

#include "Application/memoryMap/ecuSender.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/runningEngine.h"
#include "Core/link/abandonedWork.h"
#include "Core/link/commThread.h"
#include "Core/link/ecuLine.h"
#include "Foundation/helpers/littleEndian.h"

#include <wx/log.h>

#include <algorithm>

namespace {

/// Larger ranges are sent in several blocks, so that one lost byte costs little.
constexpr int largestBlock = 1024;

} // namespace

eCommunication::eCommunication(eMemoryMap& map, std::uint8_t customMarker)
    : m_map(map), m_customMarker(customMarker) {}

eCommunication::~eCommunication() = default;

LinkState eCommunication::state() const {
    if (!m_line) return LinkState::offline;
    if (!isEngineInSight()) return LinkState::connecting;
    return runsProject() ? LinkState::connected : LinkState::logging;
}

// Asks for a fresh live frame, which can take a second; one that is merely late counts as running.
bool eCommunication::isEngineRunning() {
    return m_line && engineOfEcu(*this) != EngineState::stopped;
}

bool eCommunication::isLocked() const {
    return isLoggingMode() || (isConnected() && m_firmware.has(eFirmwareInfo::locked));
}

void eCommunication::attach(std::unique_ptr<EcuLine> line, const eFirmwareInfo& ecu) {
    m_line = std::move(line);
    const wxString previous = std::exchange(m_identity, m_line->identityOf(ecu));
    // Pending masks belong to the ECU they were meant for: they survive a reconnection to the same
    // identity and are dropped for another.
    if (previous.empty() || previous != m_identity) m_pendingInitMasks = 0;
    m_firmware = ecu;
}

void eCommunication::setConnected(bool loggingMode) {
    m_access = loggingMode ? Access::logging : Access::whole;
}

void eCommunication::detach() {
    m_line.reset();
    m_eeprom.forget();
    disconnect();
    // The exchange clears the flag, so the home hears of one loss once.
    if (std::exchange(m_imagesInDoubt, false)) m_map.home.lostTrack();
}

EcuReply eCommunication::request(std::string_view letters, std::span<const std::uint8_t> block,
                                 int attempts) {
    if (!m_line) return {};
    EcuReply reply = m_line->exchange(letters, block, attempts);
    m_imagesInDoubt |= reply.doubtful && mayChange();
    if (reply.status == AckStatus::locked) m_firmware.flags |= eFirmwareInfo::locked;
    // Otherwise a series of edits would freeze the client.
    if (reply.outcome == EcuReply::Outcome::noAnswer && attempts >= defaultAttempts) disconnect();
    return reply;
}

bool eCommunication::receiveFirmware() {
    const auto ecu = eFirmwareInfo::decode(request("gfv").payload);
    if (ecu) m_firmware = *ecu;
    return ecu.has_value();
}

// The images

bool eCommunication::writeVariables(int byteOffset, int byteCount) {
    return writeRange("wvr", std::span(m_map.variablesImage).first(m_map.variableSize()), m_map.ecuVariables,
                      byteOffset, byteCount);
}

bool eCommunication::writeTables(int byteOffset, int byteCount) {
    return writeRange("wtb", std::span(m_map.tablesImage).first(m_map.tablesSize()), m_map.ecuTables,
                      byteOffset, byteCount);
}

/// `ecu` is the copy of what the ECU has confirmed.
bool eCommunication::writeRange(std::string_view letters, std::span<const std::uint8_t> image,
                                std::span<std::uint8_t> ecu, int offset, int count) {
    const int size = static_cast<int>(image.size());
    if (!mayChange() || offset < 0 || offset >= size || count <= 0) return false;
    // Subtracting first keeps a huge `count` from overflowing: size 3000, offset 2500 and count
    // 1000 end at 3000.
    const int end = offset + std::min(count, size - offset);
    for (int length = 0; offset < end; offset += length) {
        length = std::min(end - offset, largestBlock);
        const EcuReply reply = request(letters, eWireFormat::encodeRange(image, offset, length));
        if (!reply) {
            m_imagesInDoubt = true;
            return false;
        }
        // Copied block by block, so that after a failure the copy still shows which blocks
        // arrived: 2500 bytes go as 1024, 1024 and 452.
        std::ranges::copy(image.subspan(offset, length), ecu.begin() + offset);
    }
    return true;
}

bool eCommunication::writeInitMask(std::uint32_t mask) {
    // Masks pile up until the ECU confirms them: 1 left over and a new 4 go out as 5. A mask of 0
    // just repeats what is pending.
    m_pendingInitMasks |= mask;
    m_lastInitMask = std::chrono::steady_clock::now();
    std::array<std::uint8_t, 4> block{};
    writeLittleEndian(block, 0, m_pendingInitMasks);
    if (!mayChange() || !request("wim", block)) return false;
    const std::uint32_t sent = std::exchange(m_pendingInitMasks, 0);
    if (sent != 0) wxLogStatus("Init mask sent: %u (0x%08X)", sent, sent);
    return true;
}

void eCommunication::repeatInitMasks() {
    constexpr std::chrono::seconds pause{1};
    if (m_pendingInitMasks != 0 && mayChange() && std::chrono::steady_clock::now() - m_lastInitMask > pause)
        writeInitMask(0);
}

bool eCommunication::writeImages(const std::function<void(int step)>& progress) {
    if (!mayChange()) return false;
    // Set before the first request, so that an early way out leaves the doubt standing;
    // `verifyImages` takes it back.
    m_imagesInDoubt = true;
    progress(1);
    if (!receiveImages() || !runningEngineTakes(m_map, m_map.ecuVariables, this)) {
        disconnect(); // which side is right has to be settled anew
        return false;
    }
    progress(2);
    (void)repairEcuImages(m_map, *this); // the check tells
    progress(3);
    // Matching images are not enough while init masks are still unconfirmed.
    return verifyImages() && m_pendingInitMasks == 0;
}

bool eCommunication::receiveImages() {
    return receiveImage("gvr", std::span(m_map.ecuVariables).first(m_map.variableSize())) &&
           receiveImage("gtb", std::span(m_map.ecuTables).first(m_map.tablesSize()));
}

bool eCommunication::receiveImage(std::string_view letters, std::span<std::uint8_t> copy) {
    const EcuReply reply = request(letters, {}, 2);
    // An answer of another length leaves the old copy untouched.
    if (reply.payload.size() != copy.size()) return false;
    std::ranges::copy(reply.payload, copy.begin());
    return true;
}

/// The checksums decide when they agree. They also cover bytes that are no settings, so otherwise the images
/// do. Nothing when the ECU does not tell.
std::optional<bool> eCommunication::holdsImages() {
    const std::vector<std::uint8_t> checks = request("gcr").payload;
    if (checks.size() == 4 && readLittleEndian<std::uint16_t>(checks, 0) == m_map.variablesChecksum() &&
        readLittleEndian<std::uint16_t>(checks, 2) == m_map.tablesChecksum())
        return true;
    // `receiveImages` refreshes both copies as a side effect, so a repair that follows starts from
    // what the ECU holds now.
    if (!isConnected() || !receiveImages()) return std::nullopt;
    return !m_map.differsFromEcuImage();
}

bool eCommunication::verifyImages() {
    for (int round = 0; round < 3 && mayChange(); ++round) {
        // Cleared before the check and not after it, so that a doubtful request within the check
        // can set the flag again.
        m_imagesInDoubt = false;
        const auto isWhole = holdsImages();
        if (isWhole == true) return true;
        if (isWhole == false) (void)repairEcuImages(m_map, *this); // the next round tells
    }
    m_imagesInDoubt = true;
    disconnect();
    return false;
}

bool eCommunication::storeInFlash() {
    if (!mayChange()) return false;
    // Never repeated: it may be a reset that cost the answer.
    const EcuReply reply = request("mkp", {}, 1);
    // An acknowledge alone does not count: the images must still agree afterwards.
    const bool isStored = reply && holdsImages() == true;
    m_imagesInDoubt |= !isStored;
    // After a refusal, what is known of the flash still stands; any other failure leaves it open.
    if (!isStored && reply.outcome != EcuReply::Outcome::refused) m_map.home.lostFlash();
    return isStored;
}

std::optional<eLogFrame> eCommunication::awaitLiveFrame() {
    if (!isConnected()) return std::nullopt;
    return m_line->worker().waitForLiveFrame(std::chrono::seconds(1));
}

void eCommunication::owe(std::string_view letters, std::vector<std::uint8_t> block,
                         std::optional<int> onlyWhileSet) {
    // Without a line there is no ECU at hand to owe it to, so nothing is kept.
    if (m_line) m_owed.add(m_identity, m_firmware.version, letters, std::move(block), onlyWhileSet);
    disconnect();
}
