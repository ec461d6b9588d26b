#include "UI/mainFrame/unsavedWork.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/texts/textNames.h"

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
