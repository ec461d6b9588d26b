#pragma once

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowSubject.h"
#include "UI/childWindows/childFrame.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/colours.h"
#include "UI/properties/propertyGrid.h"
#include "UI/properties/propertyPage.h"
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>
#include <wx/toolbar.h>

/// The page of a configuration node, open in the client.
class OpenPage {
public:
    OpenPage(const wxString& item, const wxString& windowName)
        : subject{.kind = eChildKind::variables, .node = configTree().findParamBlock(item, windowName)},
          window(*openWindow(subject)) {}

    /// Selects a row, so that keys act on it.
    void select(const wxString& row) {
        page().SetFocus();
        page().selectRow(row);
        settle();
        EXPECT_EQ(page().selectedRow(), row);
    }
    void clickLabel(const wxString& row) {
        const wxPGProperty* property = find(row);
        clickAt(*property->GetGrid(), {20, property->GetY() + 5});
    }
    /// Types a value over the present one.
    void enter(const wxString& row, const char* value) {
        select(row);
        typeText(value);
        pressKey(WXK_RETURN);
    }
    /// What stands beside the label; empty when the page has no such row.
    wxString shown(const wxString& row) {
        const wxPGProperty* property = find(row);
        return property ? property->GetValueAsString() : wxString();
    }
    bool isRed(const wxString& row) { return find(row)->GetCell(0).GetBgCol() == colourOf(Colours::alert); }
    /// Also while the toolkit paints each cell in its own colours, as it does beside a selected conflict.
    bool isGrey(const wxString& row) {
        const wxPGProperty* property = find(row);
        return property->GetCell(0).GetFgCol() == property->GetGrid()->GetCellDisabledTextColour();
    }
    /// Clicks a tool, counted from the left.
    void clickTool(int position) {
        auto& tools = child<wxToolBar>();
        wxCommandEvent event(wxEVT_TOOL, tools.GetToolByPos(position)->GetId());
        tools.ProcessWindowEvent(event);
        settle();
    }
    wxString notice() { return window.notice(); }

    PropertyPage& page() { return child<PropertyPage>(); }

    const WindowSubject subject;
    eChildFrame& window;

private:
    static eChildFrame* openWindow(const WindowSubject& subject) {
        windowOpener().bringToFront(subject);
        settle();
        return windowOpener().find(subject);
    }
    template <typename Window>
    Window& child() {
        for (wxWindow* each : window.GetChildren())
            if (auto* found = dynamic_cast<Window*>(each)) return *found;
        throw std::runtime_error("the page lacks a part");
    }
    wxPGProperty* find(const wxString& row) {
        auto& grid = dynamic_cast<PropertyGrid&>(*page().GetChildren().front());
        return grid.GetPropertyByLabel(row);
    }
};
