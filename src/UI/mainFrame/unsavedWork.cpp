/*
 * Words the warnings about open values that may be lost, and saves what needs saving when the
 * client ends. The texts follow from the state of the map's home and, in two of them, from whether
 * the project runs in the connected ECU. Each text that is not empty ends in a blank line, so that
 * the question can follow directly.
 */
#include "UI/mainFrame/unsavedWork.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/quickSaves.h"

namespace {

wxString noticeOfCopy() {
    const ValuesHome& home = mainMemoryMap().home;
    if (home.isSafe()) return {};
    if (!home.needCopy()) return localizedText(Text::valuesWillBeLost) + "\n\n";
    const DocumentPaths folders = home.folders();
    return localizedText(Text::valuesGoToQuickSaves, folders.nameWithCar(folders.quickSaveFolder())) + "\n\n";
}

} // namespace

wxString lossAtRestart() {
    const ValuesHome& home = mainMemoryMap().home;
    if (!home.isMissingInFlash()) return {};
    wxString loss = localizedText(Text::flashLacksValues, home.car().name);
    if (communication().runsProject()) loss += " " + localizedText(Text::makePermanentStores);
    return loss + "\n\n";
}

wxString lossAtExit() {
    return noticeOfCopy() + lossAtRestart();
}

wxString lossOfValues() {
    const ValuesHome& home = mainMemoryMap().home;
    // Asked first, because the later notices speak of copies and this case has none.
    if (home.isOnlyInSecretCar() && communication().runsProject())
        return localizedText(Text::mapWithoutCopy, home.car().name) + "\n\n";
    // He may be about to get rid of them: nothing invites him to make them permanent.
    if (home.isInFile() && home.isMissingInFlash())
        return localizedText(Text::copyIsKept, documentPaths().nameWithCar(home.keptIn())) + "\n\n";
    return noticeOfCopy();
}

Result<void> keepWork() {
    // Comes before the early return and the copy, so the log is kept even when no copy is needed
    // or writing one fails.
    frameRecorder().keepLog();
    eMemoryMap& map = mainMemoryMap();
    const ValuesHome& home = map.home;
    const bool isLostWithIgnition = home.isMissingInFlash() && !home.car().isSecret;
    // Values that the flash of a car without a secret lacks are copied even if the home counts as
    // safe. Otherwise a copy is written only when the home is not safe and asks for one.
    if (!isLostWithIgnition && (home.isSafe() || !home.needCopy())) return {};
    const auto copy = writeQuickSaveCopy(map, CopyReason::exit);
    return copy ? Result<void>() : Failure{copy.error()};
}
