/*
 * Opens a file given at program start, in a way that depends on its kind. Projects are opened at
 * once, while imports and packages wait until the link has had its first look for an ECU. Logs and
 * scope files are read at once by load, but their window and any report wait for that first look.
 */
#include "UI/commands/fileOpening.h"

#include "Application/scope/scopeData.h"
#include "Core/logs/scopeFile.h"
#include "UI/commands/importCommand.h"
#include "UI/commands/packageCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/messageBoxes.h"
#include "UI/logGraph/logCommands.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/projects/selectedData.h"

#include <wx/utils.h>

namespace {

/// What there is to tell the user afterwards; empty when all went well.
wxString load(QorFrame& frame, const CommandLine::File& file) {
    const wxBusyCursor busy;
    switch (file.kind) {
    case CommandLine::FileKind::log:
    case CommandLine::FileKind::loggerLog: {
        const Result<LoadedLog> log = readLog(&frame, file.path, false);
        // A log that was read may still carry a warning, which takes the same way to the user as
        // an error.
        return log ? log->warning : log.error();
    }
    case CommandLine::FileKind::scope: {
        const auto loaded = loadScopeFile(scopeData(), file.path);
        return loaded ? wxString() : loaded.error();
    }
    // The kinds with their own branch in openFile do not get here; others load nothing and report
    // nothing.
    default:
        break;
    }
    return {};
}

} // namespace

void openFile(QorFrame& frame, const CommandLine::File& file) {
    if (file.kind == CommandLine::FileKind::project) {
        openProjectFile(frame, file.path, file.original);
        return;
    }
    // These are meant for the values of the ECU, if there is one.
    if (file.kind == CommandLine::FileKind::oldProject)
        return frame.link().afterFirstLook([&frame, file] { importOldProject(frame, file.path); });
    // The lambdas copy `file` because they may run after this function has returned. The frame is
    // held by reference and has to exist until then.
    if (file.kind == CommandLine::FileKind::partialProject)
        return frame.link().afterFirstLook([&frame, file] { importSelectedDataFile(&frame, file.path); });
    if (file.kind == CommandLine::FileKind::package)
        return frame.link().afterFirstLook([&frame, file] { openPackageFile(frame, file.path); });
    const wxString report = load(frame, file);
    frame.updateTitle();
    // An ECU brings its own desktops, which would sweep the window away.
    frame.link().afterFirstLook([&frame, report, file] {
        const bool isScope = file.kind == CommandLine::FileKind::scope;
        // The window comes up even when loading failed, with the message after it.
        windowOpener().bringToFront(isScope ? WindowSubject{.kind = eChildKind::scope}
                                            : WindowSubject{.kind = eChildKind::graphLog, .number = 1});
        if (!report.empty()) showWarning(&frame, report);
    });
}
