#include "UI/mainFrame/unsavedWork.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"

namespace {

wxString sentence(bool applies, Text text) {
    return applies ? localizedText(text) + "\n\n" : wxString();
}

/// The car has something else in its flash.
wxString sentence(bool applies, const ValuesHome::Car& car) {
    return applies ? localizedText(Text::flashLacksValues, car.name) + "\n\n" : wxString();
}

} // namespace

wxString lossOfValues() {
    const ValuesHome& home = mainMemoryMap().home;
    if (home.isSafe()) return sentence(home.isMissingInFlash(), home.car());
    return sentence(true, home.needCopy() ? Text::valuesGoToQuickSaves : Text::valuesWillBeLost);
}

wxString lossOfAllWork() {
    const ValuesHome& home = mainMemoryMap().home;
    return sentence(!home.isSafe(), Text::valuesWillBeLost) +
           sentence(home.isSafe() && home.isMissingInFlash(), home.car()) +
           sentence(liveData().recording().unsavedFrames > 0, Text::recordingWillBeLost);
}

Result<void> keepAllWork() {
    frameRecorder().saveUnsavedFrames();
    eMemoryMap& map = mainMemoryMap();
    const bool keepsValues = !map.home.isSafe() && map.home.needCopy();
    return keepsValues ? writeQuickSaveCopy(map) : Result<void>();
}
