/*
 * Lists what the loaded definitions contain in one virtual list, and writes source files generated
 * from them. A tool button builds a DefinitionList from the current maps and hands it to the list
 * control, which keeps it and answers the toolkit's requests for cells and row colours out of it.
 * Generating goes through headers() and write(), which the window's build button shares with
 * buildMemoryMap(); the latter adds the language data.
 */
#include "UI/developer/memoryMapView.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/export/definitionLists.h"
#include "Core/export/sourceExport.h"
#include "Foundation/files/userRegistry.h"
#include "UI/childWindows/childFrame.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/mainFrame/mainFrame.h"

#include <wx/listctrl.h>

#include <set>

namespace {

class DefinitionListCtrl : public wxListCtrl {
public:
    explicit DefinitionListCtrl(wxWindow* parent)
        : wxListCtrl(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                     wxLC_REPORT | wxLC_VIRTUAL | wxLC_SINGLE_SEL | wxLC_HRULES | wxLC_VRULES) {}

    // Clears the control before m_list is replaced, so that no row of the old list is looked up in
    // a new one that may be shorter. The item count comes last, when the rows and columns it
    // refers to exist.
    void show(DefinitionList list) {
        ClearAll();
        m_list = std::move(list);
        // GetColumnCount() is read before the column is appended, so it is the index of the new
        // one: 0 for the first. A width of 0 stays 0, any other is a minimum that longer texts
        // widen.
        for (const DefinitionList::Column& column : m_list.columns)
            AppendColumn(column.heading, wxLIST_FORMAT_LEFT,
                         column.width ? std::max(scaled(column.width), fittingWidth(GetColumnCount())) : 0);
        SetItemCount(m_list.rows.size());
    }

private:
    // The set drops repeated texts, so that a value found in many rows is measured once.
    int fittingWidth(int column) const {
        constexpr int margins = 14;
        std::set<wxString> texts{m_list.columns[column].heading};
        for (std::size_t row = 0; row < m_list.rows.size(); ++row)
            texts.insert(OnGetItemText(row, column));
        int widest = 0;
        for (const wxString& text : texts)
            widest = std::max(widest, GetTextExtent(text).x);
        return widest + scaled(margins);
    }

    // A row may have fewer cells than the list has columns; the rest are shown blank.
    wxString OnGetItemText(long row, long column) const override {
        const std::vector<wxString>& cells = m_list.rows.at(row).cells;
        return column < std::ssize(cells) ? cells[column] : wxString();
    }

    wxItemAttr* OnGetItemAttr(long row) const override {
        return m_list.rows.at(row).isHeading ? &m_heading : nullptr;
    }

    DefinitionList m_list;
    static constexpr Rgb headingGround{255, 255, 128};
    // Mutable because the const OnGetItemAttr() has to return a non-const pointer. The control
    // does not take ownership of it, so one attribute serves every heading row.
    mutable wxItemAttr m_heading{*wxBLACK, colourOf(headingGround), wxNullFont};
};

GeneratedFiles headers() {
    GeneratedFiles files = buildCMemoryMap(mainMemoryMap());
    append(files, buildCMemoryMap(liveLogMap(), userRegistry()));
    return files;
}

// The event log is toggled after a failure if it is hidden; toggling it while shown would close
// it.
void write(QorFrame& frame, const GeneratedFiles& files) {
    if (!writeGeneratedFiles(files, userRegistry()) && !frame.isEventLogShown()) frame.toggleEventLog();
}

class eMemoryDumpWindow : public eChildFrame {
public:
    eMemoryDumpWindow(MdiArea& area, std::function<void()> buildHeaders)
        : eChildFrame(area, {.title = "Memory map view", .icon = "table", .size = {675, 400}}),
          m_list(new DefinitionListCtrl(this)) {
        setTools(
            {{"View variables", "variableView", [this] { m_list->show(listVariables(mainMemoryMap())); }},
             {"View tables", "tableView", [this] { m_list->show(listTables(mainMemoryMap())); }},
             {"View structures", "structure", [this] { m_list->show(listStructures(mainMemoryMap())); }},
             {"View log structures", "logCategory", [this] { m_list->show(listChannels(liveLogMap())); }},
             {"Build memory map", "build", std::move(buildHeaders)}});
        m_list->show(listVariables(mainMemoryMap()));
    }

private:
    DefinitionListCtrl* m_list;
};

} // namespace

void showMemoryMapView(QorFrame& frame) {
    // The lambda keeps a reference to the frame, which therefore has to outlive the child window.
    if (frame.desktops().confirmDesktopUnlocked(nullptr))
        openChild<eMemoryDumpWindow>(frame.area(), [&frame] { write(frame, headers()); });
}

void buildMemoryMap(QorFrame& frame) {
    GeneratedFiles files = headers();
    append(files, exportLanguageData());
    write(frame, files);
}
