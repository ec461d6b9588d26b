#include "UI/projects/selectedData.h"

#include "Foundation/files/fileNames.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/selectedDataTransfer.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/projects/projectUpload.h"
#include "UI/projects/selectionDialog.h"

#include <wx/utils.h>

namespace {

std::set<wxString> allTables(const eMemoryMap& map) {
    std::set<wxString> names;
    for (const eMemoryMapTblEntry& table : map.tables())
        names.insert(table.name);
    return names;
}

} // namespace

void exportSelectedData(wxWindow* parent, const eTreeNode* node) {
    eExportSelectedDataDialog dialog(parent);
    dialog.preselect(node);
    if (dialog.ShowModal() != wxID_OK) return;

    const wxString pattern = "*" + getPartialProjectExtension();
    const wxString path =
        askFileToSave(parent, {.title = "Export selected data",
                               .filters = "Partial project files (" + pattern + ")|" + pattern});
    if (path.empty()) return;
    const eMemoryMap& map = mainMemoryMap();
    ProjectSelection selection = dialog.selection();
    addAxisTables(map, selection.tables, allTables(map));
    showFailure(parent, writePartialProjectFile(map, selection, path));
}

void importSelectedData(wxWindow* parent, const eTreeNode* node) {
    constexpr char filters[] =
        "Supported project files "
        "(*.qor3part;*.qorn3part;*.qor3;*.qorn3)|*.qor3part;*.qorn3part;*.qor3;*.qorn3|"
        "Partial project files (*.qor3part;*.qorn3part)|*.qor3part;*.qorn3part|"
        "V3 project files (*.qor3;*.qorn3)|*.qor3;*.qorn3";
    const wxString path = askFileToOpen(parent, {.title = "Import selected data", .filters = filters});
    if (!path.empty()) importSelectedDataFile(parent, path, node);
}

void importSelectedDataFile(wxWindow* parent, const wxString& path, const eTreeNode* node) {
    eMemoryMap& map = mainMemoryMap();
    const auto source = readImportSource(path, map.firmwareVersion());
    if (showFailure(parent, source, Text::importSelectedData)) return;
    const LoadedProject& loaded = (*source)->loaded;
    if (!loaded.damaged.empty())
        showWarning(parent, localizedText(Text::damagedEntriesNotTaken, listOfEntries(loaded.damaged)),
                    Text::importSelectedData);

    eExportSelectedDataDialog dialog(parent, **source);
    dialog.preselect(node);
    if (dialog.ShowModal() != wxID_OK) return;
    const ProjectSelection selection = dialog.selection();
    if (showFailure(parent, applySelectedData(map, **source, selection), Text::importSelectedData)) return;

    const bool sent = writeProjectToEcu(parent);
    if (!loaded.triggerNotice.empty() && selection.variables.contains("triggerAngle"))
        showWarning(parent, loaded.triggerNotice, Text::important);
    if (!sent) showError(parent, Text::selectedDataNotSent, Text::importSelectedData);
}
