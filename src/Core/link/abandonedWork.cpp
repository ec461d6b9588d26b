/*
 * Finds out from a fresh live frame, or from the variables just read, whether an ECU is still busy
 * with a test or a throttle calibration, and stops it. `lookAtEngine` supplies the frame together
 * with the channel map that explains it, both to `endAbandonedTests` and to `engineOfEcu`.
 * `endAbandonedCalibration` looks at no frame; it goes by the variables and writes back those that
 * `clearThrottleOverrides` returns.
 */
#include "Core/link/abandonedWork.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/wizards/throttleBench.h"
#include "Core/link/commThread.h"
#include "Core/link/communication.h"
#include "Core/link/connectionHost.h"
#include "Core/link/ecuCommands.h"
#include "Core/link/ecuLine.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

struct EngineView {
    eLogMap channels;
    eLogFrame frame;
};

/// The next live frame, by the definition of the ECU's own firmware. Nothing from one that stays silent, or
/// that the client does not know.
std::optional<EngineView> lookAtEngine(eCommunication& link) {
    eLogMap channels;
    if (!channels.parseXMLFile(programPaths().liveDefinition(link.firmware().version))) return std::nullopt;
    eCommThread& worker = link.line()->worker();
    // While no engine is in sight the worker may not be keeping live frames yet, so they are
    // switched on for this one look. Otherwise the call is left out, since it would empty the
    // queue.
    if (!link.isEngineInSight()) worker.startLive(channels.frameSize());
    const auto frame = worker.waitForLiveFrame(std::chrono::seconds(1));
    if (!link.isEngineInSight()) worker.startLive(0); // no log has begun that could take them
    if (!frame) return std::nullopt;
    return EngineView{std::move(channels), *frame};
}

/// After a reset, which has stopped everything.
bool isAtRest(const eFirmwareInfo& ecu) {
    return ecu.has(eFirmwareInfo::locked) || ecu.has(eFirmwareInfo::bootloaderOnly);
}

} // namespace

bool endAbandonedTests(eCommunication& link, ConnectionHost& host) {
    const auto engine = isAtRest(link.firmware()) ? std::nullopt : lookAtEngine(link);
    if (!engine) return true; // an ECU that stays silent is soon given up
    const auto& [channels, frame] = *engine;
    const eLogMapEntry* const test = channels.findChannel("outputTestActive");
    if (test && test->rawValueIn(frame.bytes) != 0) {
        host.warn(localizedText(Text::outputTestAbandoned));
        return stopOutputTest(link);
    }
    // With the engine not stopped nothing is sent, and that counts as success.
    return !isEngineStopped(channels, frame) || stopActuatorTest(link);
}

bool endAbandonedCalibration(eCommunication& link, eMemoryMap& ecu, ConnectionHost& host) {
    if (!isThrottleCalibrationUnderWay(ecu)) return true;
    for (const eMemoryMapEntry* variable : clearThrottleOverrides(ecu)) {
        auto block =
            eWireFormat::encodeRange(ecu.variablesImage, variable->byteOffset, variable->getStorageSize());
        if (link.request("wvr", block)) continue;
        // `owe` files the block under this ECU's identity and then disconnects, so the loop cannot
        // go on.
        link.owe("wvr", std::move(block));
        return false;
    }
    host.warn(localizedText(Text::dbwCalibrationAbandoned));
    return true;
}

EngineState engineOfEcu(eCommunication& link) {
    if (link.firmware().has(eFirmwareInfo::bootloaderOnly)) return EngineState::stopped;
    if (const auto engine = lookAtEngine(link)) return engineState(engine->channels, engine->frame);
    // A frame that is merely late gives the cautious `loaded`, which `isEngineRunning` takes for a
    // running engine.
    const bool isLate = link.isConnected() && !link.holdsFrames();
    return isLate ? EngineState::loaded : EngineState::stopped;
}
