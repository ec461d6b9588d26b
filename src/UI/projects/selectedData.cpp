#include "UI/projects/selectedData.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/userFunctions.h"
#include "Core/link/communication.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/selectedDataTransfer.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/projects/projectUpload.h"
#include "UI/projects/selectionDialog.h"

#include <wx/utils.h>

namespace {

/// What listens to a function may get another one with the same number.
bool confirmFunctions(wxWindow* parent, ImportSource& source, const ProjectSelection& selection) {
    const auto accepts = [&](Text question, const std::set<wxString>& names) {
        return names.empty() || confirm(parent, {.text = localizedText(question, listOfNames(names)),
                                                 .caption = Text::importSelectedData,
                                                 .isWarning = true});
    };
    std::set<wxString> functions, settings;
    for (const int n : functionsLeftBehind(source, selection, liveData().liveMap))
        functions.insert(eUserFunctions(source.map).functionLabel(n));
    for (const wxString& name : settingsOfReplacedFunctions(mainMemoryMap(), selection))
        settings.insert(configTree().variablePathText(name));
    return accepts(Text::askImportFunctionsAlone, functions) &&
           accepts(Text::askReplaceUsedFunctions, settings);
}

/// False when the user or a rule has refused, and nothing has changed.
bool importSelection(wxWindow* parent, ImportSource& source, const ProjectSelection& selection) {
    const bool isForEcu = communication().runsProject();
    if (!confirmFunctions(parent, source, selection)) return false;
    const auto dangers = safetyNotices(mainMemoryMap());
    const bool areTablesAlone = selection.variables.empty() && selection.functions.empty();
    const auto triggerNotice = changeWithConsent(
        parent,
        [&](eMemoryMap& target) { return applySelectedData(target, configTree(), source, selection); },
        ChangeSource::other, areTablesAlone ? Incoming::edits : Incoming::settings);
    if (!triggerNotice || showFailure(parent, *triggerNotice, Text::importSelectedData)) return false;

    // A car that is away gets settings of another one only when the user is asked again.
    if (!isForEcu && !areTablesAlone) mainMemoryMap().home.lostTrack();
    const bool sent = writeProjectToEcu(parent, isForEcu);
    warnOfDangers(parent, dangers);
    if (!(*triggerNotice)->empty()) showWarning(parent, **triggerNotice, Text::important);
    if (!sent) showError(parent, Text::selectedDataNotSent, Text::importSelectedData);
    return true;
}

} // namespace

void exportSelectedData(wxWindow* parent, const eTreeNode* node) {
    eExportSelectedDataDialog dialog(parent);
    dialog.preselect(node);
    if (dialog.ShowModal() != wxID_OK) return;

    const wxString pattern = "*" + getPartialProjectExtension();
    const wxString path =
        askFileToSave(parent, {.title = commandTitle(Command::exportSelectedData, "Export selected data"),
                               .filters = "Partial project files (" + pattern + ")|" + pattern});
    if (path.empty()) return;
    eMemoryMap& map = mainMemoryMap();
    ProjectSelection selection = dialog.selection();
    addAxes(map, configTree(), selection);
    showFailure(parent, writePartialProjectFile(map, selection, path));
}

void importSelectedData(wxWindow* parent, const eTreeNode* node) {
    constexpr char filters[] =
        "Supported project files "
        "(*.qor3part;*.qorn3part;*.qor3;*.qorn3)|*.qor3part;*.qorn3part;*.qor3;*.qorn3|"
        "Partial project files (*.qor3part;*.qorn3part)|*.qor3part;*.qorn3part|"
        "V3 project files (*.qor3;*.qorn3)|*.qor3;*.qorn3";
    const wxString path =
        askFileToOpen(parent, {.title = localizedText(Text::importSelectedData), .filters = filters});
    if (!path.empty()) importSelectedDataFile(parent, path, node);
}

void importSelectedDataFile(wxWindow* parent, const wxString& path, const eTreeNode* node) {
    const auto source = readImportSource(path, mainMemoryMap());
    if (showFailure(parent, source, Text::importSelectedData)) return;
    const LoadedProject& loaded = (*source)->loaded;
    if (!loaded.damaged.empty())
        showWarning(parent, localizedText(Text::damagedEntriesNotTaken, listOfEntries(loaded.damaged)),
                    Text::importSelectedData);
    if (!loaded.lacking.empty())
        showWarning(parent, localizedText(Text::lackingSettingsNotTaken, listOfEntries(loaded.lacking)),
                    Text::importSelectedData);
    if (!loaded.notice.empty()) showWarning(parent, loaded.notice, Text::importSelectedData);

    eExportSelectedDataDialog dialog(parent, **source);
    dialog.preselect(node);
    while (dialog.ShowModal() == wxID_OK && !importSelection(parent, **source, dialog.selection())) {
        // what was refused is ticked still
    }
}

std::vector<ChildTool> partialProjectTools(wxWindow* window, const eTreeNode& node) {
    return {{.label = "Import partial project",
             .icon = "open",
             .run = [window, &node] { importSelectedData(window, &node); },
             .edits = true},
            {.label = "Export partial project", .icon = "save", .run = [window, &node] {
                 exportSelectedData(window, &node);
             }}};
}
