#include "UI/commands/toolCommands.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/wiringReport.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/device/vehicleDialogs.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/mainFrame/mainFrame.h"

void writeWiringTable(QorFrame& frame) {
    constexpr int failedText = 150, writtenText = 151;
    const wxString path = askFileToSave(
        &frame, {.title = "Generate wiring table",
                 .filters = "HTML files (*.html)|*.html",
                 .fileName = isVetrano() ? "qor_vetrano_wiring.html" : "qor_nerox_wiring.html"});
    if (path.empty()) return;
    const bool isWritten = writeWiringReport(path, mainMemoryMap(), configTree());
    localizedMessageBox(localizedText(isWritten ? writtenText : failedText), programTitle(),
                        wxOK | (isWritten ? wxICON_INFORMATION : wxICON_ERROR), &frame);
}

void openVwTrace(QorFrame& frame) {
    const wxString path = askFileToOpen(&frame, {.title = "Load trace file",
                                                 .filters = "CAN trace files (*.trace,*.trc)|*.trace;*.trc",
                                                 .folder = documentPaths().productFolder()});
    if (!path.empty()) decodeVwCoding(&frame, path);
}
