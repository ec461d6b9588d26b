#include "UI/mainFrame/unsavedWork.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"

#include <algorithm>

namespace {

wxString sentence(bool applies, Text text) {
    return applies ? localizedText(text) + "\n\n" : wxString();
}

/// The car has something else in its flash.
wxString sentence(bool applies, const ValuesHome::Car& car) {
    return applies ? localizedText(Text::flashLacksValues, car.name) + "\n\n" : wxString();
}

/// Of a running engine, among the frames that no file holds.
int unsavedMinutes(const eFrameStore& log) {
    const eLogMapEntry* const speed = liveLogMap().findChannel("RPM");
    const auto runs = [&](const eLogFrame& frame) { return speed && speed->rawValueIn(frame.bytes) > 0; };
    int frames = 0;
    for (int first = log.recordedFrameCount() - log.unsavedFrames; first < log.recordedFrameCount();) {
        const auto run = log.recordedRun(first);
        frames += static_cast<int>(std::ranges::count_if(run, runs));
        first += static_cast<int>(run.size());
    }
    return frames / (60 * logFrameRate);
}

} // namespace

wxString lossOfValues() {
    const ValuesHome& home = mainMemoryMap().home;
    if (home.isSafe()) return sentence(home.isMissingInFlash(), home.car());
    return sentence(true, home.needCopy() ? Text::valuesGoToQuickSaves : Text::valuesWillBeLost);
}

std::vector<wxString> lossesAtExit() {
    const ValuesHome& home = mainMemoryMap().home;
    std::vector<wxString> losses;
    if (!home.isSafe())
        losses.push_back(lossOfValues());
    else if (home.isMissingInFlash())
        losses.push_back(sentence(true, home.car()));
    if (const int minutes = unsavedMinutes(liveData().recording()))
        losses.push_back(localizedText(Text::recordingWillBeLost) +
                         wxString::Format(" (%d min)\n\n", minutes));
    return losses;
}

Result<void> keepAllWork() {
    frameRecorder().saveUnsavedFrames();
    eMemoryMap& map = mainMemoryMap();
    const bool keepsValues = !map.home.isSafe() && map.home.needCopy();
    return keepsValues ? writeQuickSaveCopy(map) : Result<void>();
}
