/*
 * Small commands that ask for a file or show a dialog, hand the work to another module and then
 * refresh whatever part of the frame depends on the result. They keep no state of their own.
 */
#include "UI/commands/toolCommands.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/wiringReport.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/device/vehicleDialogs.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/preferences/keysWizard.h"
#include "UI/preferences/strategiesWindow.h"

void writeWiringTable(QorFrame& frame) {
    // The suggested name depends on the edition, so the tables of both can lie in one folder.
    const wxString path = askFileToSave(
        &frame, {.title = commandTitle(Command::wiringTable, "Generate wiring table"),
                 .filters = "HTML files (*.html)|*.html",
                 .fileName = isVetrano() ? "qor_vetrano_wiring.html" : "qor_nerox_wiring.html"});
    if (path.empty()) return;
    if (writeWiringReport(path, mainMemoryMap(), configTree()))
        showInformation(&frame, Text::wiringTableWritten);
    else
        showError(&frame, Text::wiringTableFailed);
}

void customizeKeys(QorFrame& frame) {
    // The labels are renewed only when the wizard reports that it was confirmed.
    if (eKeysWizard(&frame, commandTitle(Command::customizeKeys, "Customize keys")).layoutAndShow(460, 100))
        frame.commands().relabel();
}

void chooseStrategies(QorFrame& frame) {
    // The explorer tree is built anew only if the window returns true.
    if (showAvailableStrategiesWindow(&frame)) frame.explorer().build();
}

void openVwTrace(QorFrame& frame) {
    // A cancelled dialog gives an empty path, and nothing is decoded.
    const wxString path =
        askFileToOpen(&frame, {.title = commandTitle(Command::decodeVwCoding, "Load trace file"),
                               .filters = "CAN trace files (*.trace,*.trc)|*.trace;*.trc",
                               .folder = documentPaths().productFolder()});
    if (!path.empty()) decodeVwCoding(&frame, path);
}
