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
#include "Foundation/texts/textNames.h"

bool endAbandonedTests(eCommunication& link, const eLogMap& channels, ConnectionHost& host) {
    if (link.firmware().has(eFirmwareInfo::locked)) return true; // by a reset, which has stopped everything
    eCommThread& worker = link.line()->worker();
    worker.startLive(channels.frameSize());
    const auto frame = worker.waitForLiveFrame(std::chrono::seconds(1));
    if (!frame) return true; // an ECU that stays silent is soon given up
    const eLogMapEntry* const test = channels.findChannel("outputTestActive");
    if (test && test->rawValueIn(frame->bytes) != 0) {
        host.warn(localizedText(Text::outputTestAbandoned));
        return stopOutputTest(link);
    }
    return !isEngineStopped(channels, *frame) || stopActuatorTest(link);
}

bool endAbandonedCalibration(eCommunication& link, eMemoryMap& map, ConnectionHost& host) {
    eMemoryMap ecu(map);
    ecu.variablesImage = map.ecuVariables;
    if (!isThrottleCalibrationUnderWay(ecu) && !isThrottleCalibrationUnderWay(map)) return true;
    clearThrottleOverrides(map);
    for (const eMemoryMapEntry* variable : clearThrottleOverrides(ecu)) {
        auto block =
            eWireFormat::encodeRange(ecu.variablesImage, variable->byteOffset, variable->getStorageSize());
        if (link.request("wvr", block)) continue;
        link.owe("wvr", std::move(block));
        return false;
    }
    map.ecuVariables = ecu.variablesImage;
    host.warn(localizedText(Text::dbwCalibrationAbandoned));
    return true;
}
