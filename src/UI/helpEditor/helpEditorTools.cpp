/*
 * Builds the help editor's row of tools and carries out those that insert text, copy a link or
 * tidy the help files. tools() describes them as closures over the editor, and buildToolBar()
 * hands that list to the bar. Inserted text goes through writeAtCaret() into the body field, and
 * the writing tools are possible while m_topic holds an item. Removing dead items needs the drafts
 * saved first, since it works on the files.
 */
#include "Application/configTree/configTree.h"
#include "Application/help/helpBodyParts.h"
#include "Application/help/helpDatabase.h"
#include "Application/help/helpSkeletons.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/runMode.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/helpTree.h"
#include "UI/helpEditor/deadItemsOverview.h"
#include "UI/helpEditor/descriptionGrid.h"
#include "UI/helpEditor/helpEditor.h"
#include "UI/helpEditor/markupText.h"

#include <wx/clipbrd.h>
#include <wx/sizer.h>
#include <wx/spinctrl.h>

namespace {

/// What is selected stays: the writer may have marked a sentence before he reached for the tool.
void writeAtCaret(MarkupText& body, const wxString& text, const wxString& behindCaret = wxString()) {
    // insertText() replaces the selection, so without this line the marked sentence would be lost.
    body.SetEmptySelection(body.GetCurrentPos());
    body.insertText(text, behindCaret);
}

} // namespace

wxSizer* eHelpEditor::buildToolBar() {
    auto* const bar = new ChildToolBar(this);
    bar->setTools(tools());
    auto* const fontSize = new wxSpinCtrl(this, wxID_ANY, wxString(), wxDefaultPosition, wxDefaultSize,
                                          wxSP_ARROW_KEYS, 1, 100, GetFont().GetPointSize());
    // The two fields are looked up when the number changes, not here, so this row can be built
    // before they exist.
    fontSize->Bind(wxEVT_SPINCTRL, [this](wxSpinEvent& event) {
        m_body->setPointSize(event.GetPosition());
        m_grid->setPointSize(event.GetPosition());
    });
    auto* const row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(bar, wxSizerFlags().Centre());
    row->Add(fontSize, wxSizerFlags().Centre().Border(wxALL, scaled(5)));
    return row;
}

std::vector<ChildTool> eHelpEditor::tools() {
    // m_topic is asked at the time of the call, so these tools follow the selection without a new
    // list.
    const auto writing = [this](const wxString& label, const char* icon, std::function<void()> run) {
        return ChildTool{
            .label = label, .icon = icon, .run = run, .isPossible = [this] { return !!m_topic; }};
    };
    const auto editionPart = [&](const char* word) {
        // For the word "x" the tool writes "{{x:}}" and leaves the caret before the closing
        // braces. The closure outlives tools(), so it copies the pointer, and the word itself has
        // to last as long as the tool.
        return writing(wxString("Insert ") + word, word,
                       [=, this] { writeAtCaret(*m_body, wxString("{{") + word + ":", "}}"); });
    };
    const auto toggleSymbols = [this] {
        m_symbols->Show(!m_symbols->IsShown());
        // The neighbours of a pane that is shown or hidden stay where they are until the sizers
        // run again.
        Layout();
    };
    const auto showReport = [this] {
        showInformation(this, helpReport(editorEntries(m_files, helpDatabase().subjects())),
                        Text::elementsByPercent);
    };
    std::vector<ChildTool> rows{
        {"Save help (Ctrl + Shift + S)", "save", [this] { saveChanges(); }},
        {"Save single help file (Ctrl + S)", "saveSingle", [this] { saveSelected(); }},
        {},
        {"Revert all changes", "restoreHelp", [this] { revertAll(); }},
        {"Revert changes in file", "restoreHelpSingle", [this] { revertSelected(); }},
        {},
        writing("Bold (Ctrl + B)", "bold", [this] { m_body->toggleMarker("**"); }),
        writing("Italic (Ctrl + I)", "italic", [this] { m_body->toggleMarker("__"); }),
        writing("Insert link", "link",
                [this] {
                    writeAtCaret(*m_body, HelpAddress{"scope ID", "item ID"}.automaticLink() + "\n");
                }),
        writing("Insert image", "image", [this] { onInsertImage(); }),
        {"Insert symbol", "omega", toggleSymbols, [this] { return m_symbols->IsShown(); }},
        {localizedText(Text::helpMarkupLegend), "help",
         [this] { showInformation(this, Text::helpMarkupLegend); }},
        {"Generate HTML help", "htmlHelp", [] {}, {}, [] { return false; }}, // the build makes the book
        {"Show help report", "log", showReport},
    };
    if (runMode().developer)
        rows.insert(rows.end(), {{},
                                 {"Upgrade help", "upgrade", [this] { onUpgradeHelp(); }},
                                 {"Remove dead items", "deadItems", [this] { onRemoveDeadItems(); }}});
    // Appended behind the developer's rows, so these two come last in either mode.
    rows.insert(rows.end(), {editionPart(neroxWord), editionPart(vetranoWord)});
    return rows;
}

void eHelpEditor::onInsertImage() {
    const HelpFolders& folders = m_files.folders();
    const wxString path = askFileToOpen(
        this,
        {.title = "Insert image", .filters = "PNG files (*.png)|*.png", .folder = folders.imageFolder()});
    // A cancelled dialog gives an empty path.
    if (path.empty()) return;
    // No page shows a picture from elsewhere until the writer has put it among the others.
    wxString name = folders.pictureName(path);
    if (name.empty()) name = wxFileName(path).GetFullName();
    // For a.png this writes "![](a.png width x height)" and a line feed; the words width and
    // height are left for the writer to replace.
    writeAtCaret(*m_body, "![](" + name + " width x height)\n");
}

/// What is dead is judged by the newest firmware: an older one that is loaded lacks nodes that are alive.
void eHelpEditor::onRemoveDeadItems() {
    // The comparison reads the files, not the drafts, so it does not begin while a draft is left.
    if (!saveChanges()) return;
    const wxString definition = programPaths().projectDefinition(newestFirmwareVersion);
    eMemoryMap map(eMemoryMap::Use::scratch);
    eConfigTreeStructure newest;
    Result<void> loaded = map.parseXMLFile(definition, newestFirmwareVersion);
    // The tree is read with the help of the map, so it has to wait until the map has been filled
    // from the same definition. A failure of either step ends up in the same result.
    if (loaded) loaded = newest.parseXMLFile(definition, map);
    // A tree that was not read completely lacks nodes, and living items would be offered as dead.
    if (showFailure(this, loaded)) return;
    reviewDeadItems(this, m_files, collectDeadItems(m_files, newest),
                    configurationEntries(m_files, helpDatabase().subjects()));
    // The review may have taken items away, so the tree is filled again from what is there now.
    populateTree();
}

void eHelpEditor::onUpgradeHelp() {
    // Each problem gets a message of its own; an upgrade without problems ends silently.
    for (const wxString& problem : upgradeHelp(m_files, helpDatabase().subjects()))
        showWarning(this, problem, Text::message);
}

void eHelpEditor::copyLinkTo(const std::optional<HelpTopic>& topic) {
    // The locker keeps the clipboard open until the end of this statement. The clipboard takes
    // ownership of the data object, so nothing deletes it here.
    if (const wxClipboardLocker clipboard; topic && !!clipboard)
        wxTheClipboard->SetData(new wxTextDataObject(HelpAddress::of(*topic).automaticLink()));
    if (m_beforePress.topic) {
        m_tree->selectTopic(*m_beforePress.topic);
        // The caret counts in the text of that item, so the item has to be selected first.
        m_body->GotoPos(m_beforePress.caret);
    }
    m_body->SetFocus();
}
