#include "UI/projects/projectUpload.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"

#include <wx/progdlg.h>

bool writeProjectToEcu(wxWindow* parent, bool isPromised) {
    eCommunication& link = communication();
    if (!link.runsProject() && !isPromised) return true;
    mainMemoryMap().outdateChecksums();      // files and defaults bring their own
    const eCommunication::Pause pause(link); // the progress window lets timers run
    constexpr int steps = 4;
    wxProgressDialog progress("Writing to ECU", localizedText(Text::pleaseWait), steps, parent,
                              wxPD_APP_MODAL);
    const bool isWritten = link.writeImages([&](int step) { progress.Update(step); });
    if (!link.runsProject()) mainMemoryMap().home.missedCar();
    return isWritten;
}
