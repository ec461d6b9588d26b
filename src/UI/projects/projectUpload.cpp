#include "UI/projects/projectUpload.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"

#include <wx/progdlg.h>

bool writeProjectToEcu(wxWindow* parent) {
    eCommunication& link = communication();
    if (!link.isConnected()) return true;
    const eCommunication::Pause pause(link); // the progress window lets timers run
    const eMemoryMap& map = mainMemoryMap();
    constexpr int steps = 4;
    wxProgressDialog progress("Writing to ECU", localizedText(Text::pleaseWait), steps, parent,
                              wxPD_APP_MODAL);
    progress.Update(1);
    if (!link.writeVariables(0, map.variableSize())) return false;
    progress.Update(2);
    if (!link.writeTables(0, map.tablesSize())) return false;
    progress.Update(3);
    return link.writeInitMask(eCommunication::allInitMasks);
}
