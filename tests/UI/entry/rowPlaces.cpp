/*
 * Puts three number rows on the screen in two settings, a page among the child windows and a
 * dialog, so that the same entry tests can run against either. The row builder gets the place's
 * own array by reference, and values() reads that array back. begin() has to run before a round:
 * it sets the array, refreshes the page from it and selects the first row, where clickFirst() then
 * finds its text control.
 */
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/entry/entryPlaces.h"
#include "UI/framework/noticeLine.h"
#include "UI/properties/propertyWindow.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <wx/propgrid/propgrid.h>

namespace {

// begin() selects the first row by its label, so the labels have to differ from one another.
constexpr const char* labels[] = {"First", "Second", "Third"};

PropertyRows rowsOf(EntryPlace::Values& values) {
    PropertyRows rows{categoryRow("Speeds")};
    for (int i = 0; i < 3; ++i)
        rows.push_back(numberRow(labels[i], values[i], {.maximum = 2000}));
    return rows;
}

class RowsPlace : public EntryPlace {
public:
    void begin(const Values& values) override {
        // Escape comes before the new values, so that an entry left from the round before is given
        // up and cannot end up in them.
        pressKey(WXK_ESCAPE);
        m_values = values;
        m_page->refresh();
        m_page->SetFocus();
        m_page->selectRow(labels[0]);
        settle();
    }
    Values values() const override { return m_values; }
    int keyToNext() const override { return WXK_DOWN; }
    void clickFirst() override {
        const wxPropertyGrid& grid = *findAll<wxPropertyGrid>(*m_page).at(0);
        // The text control exists just while a row is selected. The click therefore relies on the
        // selection that begin() has made.
        clickAt(*grid.GetEditorTextCtrl(), {20, 8});
    }
    void clickElsewhere() override {
        clickAt(*findAll<wxPropertyGrid>(*m_page).at(0), {20, 5}); // the title
    }
    wxString complaint() const override {
        const auto notices = findAll<NoticeLine>(*m_page);
        return notices.empty() ? wxString() : notices[0]->text();
    }

protected:
    Values m_values{};
    // Null until the constructor of the derived class has built its window; the methods here use
    // it unchecked.
    PropertyPage* m_page = nullptr;
};

class PageRowsPlace : public RowsPlace {
public:
    PageRowsPlace() {
        MdiArea& area = *findAll<MdiArea>(*wxTheApp->GetTopWindow()).at(0);
        m_page = openChild<Page>(area, m_values)->page;
    }

private:
    struct Page : eChildFrame {
        Page(MdiArea& area, Values& values)
            : eChildFrame(area, {.title = "Speeds"}),
              page(new PropertyPage(this, [&values] { return rowsOf(values); })) {
            page->refresh();
        }
        PropertyPage* page;
    };
};

/// The dialog stays, whatever it is answered.
class DialogRowsPlace : public RowsPlace {
public:
    DialogRowsPlace() { m_page = &m_dialog.page(); }

private:
    struct Dialog : ePropertyWindow {
        explicit Dialog(Values& values)
            : ePropertyWindow(nullptr, "Speeds", [&values] { return rowsOf(values); }) {
            auto* const content = new wxBoxSizer(wxVERTICAL);
            content->Add(&page(), wxSizerFlags(1).Expand());
            content->Add(FindWindow(wxID_OK)->GetContainingSizer());
            SetSizer(content);
            page().refresh();
            SetClientSize(300, 300);
            Show();
            // Simulated keys go to the active window, so the constructor returns after the desktop
            // has activated the dialog or the wait has run out.
            waitFor([&] { return IsActive(); });
        }
        void onOk() override {}
        void onCancel() override {}
    };
    // The dialog's row builder keeps a reference to m_values. That array is in the base class, so
    // it is built before the dialog and destroyed after it.
    Dialog m_dialog{m_values};
};

} // namespace

std::unique_ptr<EntryPlace> openPageRows() {
    return std::make_unique<PageRowsPlace>();
}

std::unique_ptr<EntryPlace> openDialogRows() {
    return std::make_unique<DialogRowsPlace>();
}
