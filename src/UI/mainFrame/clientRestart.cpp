#include "UI/mainFrame/clientRestart.h"

#include "Application/liveData/liveData.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programRestart.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/runState.h"

#include <wx/filefn.h>

void restartClient(QorFrame& frame) {
    const auto state = stateOfRun(frame);
    if (showFailure(&frame, state)) return;
    showFailure(&frame, frame.saveSettings()); // the new client may read them before this one has closed
    if (!restartProgram(runMode().edition, state->toBytes()) && !state->recording.empty())
        wxRemoveFile(state->recording);
}

void restartForEdition(QorFrame& frame, Edition edition) {
    if (liveData().recording().unsavedFrames > 0 && showFailure(&frame, stateOfRun(frame))) return;
    showFailure(&frame, frame.saveSettings());
    restartProgram(edition);
}
