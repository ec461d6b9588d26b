/*
 * Holds two dialogs about the axes of a table: one places the breakpoints anew, the other lists
 * which tables share them. The wizard works on its own copy of the axis ends and spacing and tries
 * them out before it accepts OK. The table changes after the dialog has closed, through its edits,
 * and its window is told of the result.
 */
#include "UI/tables/binsWizard.h"

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/cellText.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"
#include "UI/tables/editedTable.h"

#include <algorithm>

namespace {

constexpr char usersTitle[] = "Other tables which uses same Axis definition:";

void addUsers(PropertyRows& rows, const wxString& title, const std::vector<wxString>& users) {
    // Without users there is no heading either.
    if (users.empty()) return;
    rows.push_back(categoryRow(title));
    for (const wxString& user : users)
        rows.push_back(noteRow(user));
}

std::vector<wxString> usersOfAxis(const EditedTable& table, TableSide side) {
    const eMemoryMapTblEntry* axis = table.model.axis(side);
    // A table may have no axis on this side; it then has no users to list.
    return axis ? axisUserPaths(*axis, table.model.map(), configTree()) : std::vector<wxString>();
}

class BinsWizard : public ePropertyWindow {
public:
    // The table must have an axis on this side, as the pointer to it is followed without a check.
    BinsWizard(wxWindow* parent, const EditedTable& table, TableSide side)
        : ePropertyWindow(parent, table.model.axis(side)->desc + " Bins Wizard", [this] { return rows(); }),
          m_axis(*table.model.axis(side)), m_users(otherUsersOfAxis(table, side)),
          m_bins(AxisBins::of(m_axis)) {
        m_bins.spacing = BinSpacing::present;
        // Copied after the spacing is set, so that this setting does not count as a change by the
        // user.
        m_untouched = m_bins;
    }

    const AxisBins& bins() const { return m_bins; }
    // Compares values, not keystrokes: a number changed and then set back counts as untouched.
    bool isTouched() const { return m_bins != m_untouched; }

private:
    PropertyRows rows() {
        // The decimals follow the text of the first breakpoint: "12.50" gives 2, and a text
        // without a point gives 0.
        const NumberRules rules{.minimum = m_axis.getMinDisplay(),
                                .maximum = m_axis.getMaxDisplay(),
                                .decimals = static_cast<int>(exactText(m_axis, 0).AfterFirst('.').length()),
                                .units = m_axis.getUnitText()};
        const auto spacing = static_cast<int>(m_bins.spacing);
        // The list works with plain numbers; the cast turns the chosen one back into its spacing.
        const auto setSpacing = [this](int choice) { m_bins.spacing = static_cast<BinSpacing>(choice); };
        PropertyRows rows{numberRow(m_axis.desc + " min value", m_bins.lowest, rules),
                          numberRow(m_axis.desc + " max value", m_bins.highest, rules),
                          choiceRow("Interpolation type", {spacing, setSpacing}, spacings())};
        addUsers(rows, usersTitle, m_users);
        return rows;
    }

    static ePropertyEnumList spacings() {
        return {{"As it is", static_cast<int>(BinSpacing::present)},
                {"Linear interpolation", static_cast<int>(BinSpacing::linear)},
                {"Exponential interpolation #1", static_cast<int>(BinSpacing::exponential1)},
                {"Exponential interpolation #2", static_cast<int>(BinSpacing::exponential2)}};
    }

    // Bins that cannot be generated are reported and the base class does not get the OK, so the
    // user can correct them. Untouched ones skip the trial.
    void onOk() override {
        if (!isTouched() || !showFailure(this, generateBins(m_axis, m_bins), Text::error))
            ePropertyWindow::onOk();
    }

    // A reference into the memory map, which has to outlive the dialog.
    const eMemoryMapTblEntry& m_axis;
    std::vector<wxString> m_users;
    AxisBins m_bins;
    AxisBins m_untouched;
};

} // namespace

std::vector<wxString> otherUsersOfAxis(const EditedTable& table, TableSide side) {
    std::vector<wxString> paths = usersOfAxis(table, side);
    // The separator must be the one in the listed paths, or the table's own path would not match
    // and would stay in the list.
    std::erase(paths, configTree().findTablePath(table.model.table().name, " / "));
    return paths;
}

void showBinsWizard(wxWindow* parent, EditedTable& table, TableSide side) {
    BinsWizard wizard(parent, table, side);
    // Untouched values make no edit, even after OK.
    if (wizard.layoutAndShow() && wizard.isTouched())
        table.window.tableEdited(table.edits.setBins(side, wizard.bins()));
}

void showAxisUsage(wxWindow* parent, const EditedTable& table) {
    const std::vector<wxString> overX = usersOfAxis(table, TableSide::x);
    std::vector<wxString> overY = usersOfAxis(table, TableSide::y);
    // A table that has the axes in common on both sides is listed once, under X.
    std::erase_if(overY, [&](const wxString& path) { return std::ranges::count(overX, path) > 0; });
    ePropertyWindow window(parent, localizedText(Text::axisUsageTitle),
                           [&] {
                               PropertyRows rows;
                               addUsers(rows, wxString("( X Axis ) ") + usersTitle, overX);
                               addUsers(rows, wxString("( Y Axis ) ") + usersTitle, overY);
                               return rows;
                           },
                           {.cancel = ""});
    // There is nothing to accept here, so the answer is not used.
    window.layoutAndShow();
}
