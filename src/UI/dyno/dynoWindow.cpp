/*
 * Connects the shared dyno run with a child window. createDynoGraph() replaces the run and asks
 * for the window, update() passes the run on to the graph and the title, and savePicture() writes
 * the chart to a PNG file. Both ways in first check that the definitions support the dyno.
 */
#include "UI/dyno/dynoWindow.h"

#include "Application/configTree/windowSubject.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/dyno/dynoGraph.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/showHelp.h"

#include <wx/datetime.h>

namespace {

/// With `tell`, the user learns when it has not.
bool firmwareHasDyno(bool tell) {
    // Support is recognised by a variable in the loaded definitions, not by a version number.
    if (mainMemoryMap().getVariable("dynoShowMixture")) return true;
    if (tell)
        showErrorWindow(nullptr, "Error!", "To use dyno tool youe ECU should have firmware 3.055 or higher!");
    return false;
}

} // namespace

eDynoWindow::eDynoWindow(MdiArea& area)
    : eChildFrame(area, {.size = {620, 460}, .minimumSize = {500, 400}}), m_graph(new eDynoGraph(this)) {
    setTools({{.label = "Save dyno", .icon = "save", .run = [this] { savePicture(); }},
              {.label = "Help", .icon = "help", .run = [] { showHelp(ToolHelp::dyno); }}});
    // A run may have been taken before the window was opened, so chart and title are filled at
    // once.
    update();
}

void eDynoWindow::update() {
    m_graph->update();
    const wxString& log = dynoRun().log;
    // A log "drive" adds " - [drive]"; without a log the title stands alone.
    SetTitle(localizedText(Text::dynoTitle) + (log.empty() ? log : " - [" + log + "]"));
}

void eDynoWindow::savePicture() {
    // Drawn before the file dialog, so that a chart that cannot be drawn is reported before the
    // user picks a name.
    const Result<wxImage> picture = m_graph->picture();
    if (showFailure(nullptr, picture)) return;
    const wxDateTime::Tm now = wxDateTime::Now().GetTm();
    // wxDateTime counts months from 0, hence the added 1.
    const wxString name =
        wxString::Format("dyno_%d%d%d_%d%d", now.year, now.mon + 1, now.mday, now.hour, now.min);
    const wxString path = askFileToSave(nullptr, {.title = localizedText(Text::saveDynoTitle),
                                                  .filters = "PNG|*.png",
                                                  .folder = documentPaths().deviceFolder(),
                                                  .fileName = name});
    if (path.empty()) return;
    showFailure(nullptr, replaceFile(path, [&](wxOutputStream& file) {
                    return picture->SaveFile(file, wxBITMAP_TYPE_PNG);
                }));
}

eChildFrame* openDynoWindow(MdiArea& area, const WindowSubject&) {
    // While desktops are loading, a missing dyno is passed over silently, as the user did not ask
    // for the window then.
    return firmwareHasDyno(!area.desktops().desktopsLoading()) ? openChild<eDynoWindow>(area) : nullptr;
}

void createDynoGraph(int firstFrame, int endFrame) {
    if (!firmwareHasDyno(true)) return;
    auto samples = collectDynoSamples(liveData(), firstFrame, endFrame);
    // On failure the previous run stays in place.
    if (showFailure(nullptr, samples)) return;
    // The revision has to rise with every new run, say from 4 to 5: eDynoGraph compares it and
    // would otherwise keep the old curves. The old value is read before the assignment replaces
    // it.
    dynoRun() = {std::move(*samples), liveData().logTitle(), dynoRun().revision + 1};
    windowOpener().bringToFront({.kind = eChildKind::dyno});
}
