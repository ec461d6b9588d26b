#include "UI/mainFrame/unsavedWork.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/quickSaves.h"

#include <algorithm>

namespace {

wxString lossOfClient() {
    const ValuesHome& home = mainMemoryMap().home;
    if (home.isSafe()) return lossAtRestart();
    return localizedText(home.needCopy() ? Text::valuesGoToQuickSaves : Text::valuesWillBeLost) + "\n\n";
}

/// Of a running engine, among the frames that no file holds.
int unsavedSeconds(const eFrameStore& log) {
    const eLogMapEntry* const speed = liveLogMap().findChannel("RPM");
    const auto runs = [&](const eLogFrame& frame) { return speed && speed->rawValueIn(frame.bytes) > 0; };
    int frames = 0;
    for (int first = log.recordedFrameCount() - log.unsavedFrames; first < log.recordedFrameCount();) {
        const auto run = log.recordedRun(first);
        frames += static_cast<int>(std::ranges::count_if(run, runs));
        first += static_cast<int>(run.size());
    }
    return frames / logFrameRate;
}

} // namespace

wxString lossAtRestart() {
    const ValuesHome& home = mainMemoryMap().home;
    if (!home.isMissingInFlash()) return {};
    wxString loss = localizedText(Text::flashLacksValues, home.car().name);
    if (communication().runsProject()) loss += " " + localizedText(Text::makePermanentStores);
    return loss + "\n\n";
}

wxString lossOfValues() {
    const ValuesHome& home = mainMemoryMap().home;
    if (!home.isOnlyInSecretCar() || !communication().runsProject()) return lossOfClient();
    return localizedText(Text::mapWithoutCopy, home.car().name) + "\n\n";
}

std::vector<wxString> lossesAtExit() {
    std::vector<wxString> losses;
    if (const wxString loss = lossOfClient(); !loss.empty()) losses.push_back(loss);
    if (const int minutes = unsavedSeconds(liveData().recording()) / 60)
        losses.push_back(localizedText(Text::recordingWillBeLost) +
                         wxString::Format(" (%d min)\n\n", minutes));
    return losses;
}

Result<void> keepUnasked() {
    if (const int seconds = unsavedSeconds(liveData().recording()); seconds >= 10 && seconds < 60)
        frameRecorder().saveUnsavedFrames();
    eMemoryMap& map = mainMemoryMap();
    if (map.home.isSafe() || !map.home.needCopy()) return {};
    const auto copy = writeQuickSaveCopy(map, CopyReason::exit);
    return copy ? Result<void>() : Failure{copy.error()};
}

Result<void> keepAllWork() {
    frameRecorder().saveUnsavedFrames();
    return keepUnasked();
}
