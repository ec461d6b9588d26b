#include "UI/commands/editCommands.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/localizedTexts.h"
#include "Project/files/projectFile.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/linkDisplay.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/projects/projectUpload.h"

#include <wx/log.h>
#include <wx/utils.h>

namespace {

constexpr int confirmText = 24, notWrittenText = 178, restoreText = 181, namesLeftText = 329,
              notConfirmedText = 345;

void showError(QorFrame& frame, const wxString& text) {
    localizedMessageBox(text, programTitle(), wxOK | wxICON_ERROR, &frame);
}

/// What went wrong; empty when all is well.
wxString storeMaps(QorFrame& frame) {
    const wxBusyCursor busy;
    eCommunication& link = communication();
    eMemoryMap& map = mainMemoryMap();
    const bool isConnected = link.isConnected();
    if (isConnected) frame.linkDisplay().announce("MAKE PERM.");
    const PermanentResult result = makeMapsPermanent(link, map);
    frame.linkDisplay().refresh();
    if (isConnected && !result.stored) return localizedText(notConfirmedText);

    wxLogStatus("Tables made permanent!");
    frame.desktops().updateAllChildren(); // no cell counts as edited any more
    // What the ECU keeps behind its password does not lie open on the PC.
    if (!link.firmware().has(eFirmwareInfo::passwordSet))
        if (const auto copied = writeQuickSaveCopy(map); !copied) return copied.error();
    return result.pagesLeft ? localizedText(namesLeftText) : wxString();
}

} // namespace

void makePermanent(QorFrame& frame) {
    if (const wxString problem = storeMaps(frame); !problem.empty()) showError(frame, problem);
}

void restoreDefaults(QorFrame& frame) {
    if (localizedMessageBox(localizedText(restoreText), localizedText(confirmText),
                            wxYES_NO | wxNO_DEFAULT | wxICON_EXCLAMATION, &frame) == wxYES)
        resetProject(frame);
}

void resetProject(QorFrame& frame) {
    eMemoryMap& map = mainMemoryMap();
    replaceProject(map, [&] { map.setDefaults(); });
    if (!writeProjectToEcu(&frame)) showError(frame, localizedText(notWrittenText));
}

void undoEdit(QorFrame& frame) {
    if (const auto sent = mainMemoryMap().undo.undo(); !sent) showError(frame, sent.error());
}

void redoEdit(QorFrame& frame) {
    if (const auto sent = mainMemoryMap().undo.redo(); !sent) showError(frame, sent.error());
}
