#include "UI/mainFrame/unsavedWork.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"

namespace {

wxString sentence(bool applies, Text text) {
    return applies ? localizedText(text) + "\n\n" : wxString();
}

} // namespace

wxString lossOfValues() {
    return sentence(!mainMemoryMap().compareImageWithBackup(), Text::valuesWillBeLost);
}

wxString lossOfAllWork() {
    return lossOfValues() + sentence(frameStore().hasUnsavedFrames, Text::recordingWillBeLost);
}

Result<void> keepAllWork() {
    frameRecorder().saveUnsavedFrames();
    eMemoryMap& map = mainMemoryMap();
    const bool isSecret = communication().firmware().has(eFirmwareInfo::passwordSet);
    return isSecret || map.compareImageWithBackup() ? Result<void>() : writeQuickSaveCopy(map);
}
