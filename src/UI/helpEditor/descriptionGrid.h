#pragma once

#include "Application/help/helpItemTexts.h"

#include <wx/grid.h>

/// The rows of an item's table, for writing their descriptions. A stripe before each is red while it has
/// none, yellow while it differs from the stored one, and else green.
class DescriptionGrid : public wxGrid {
public:
    explicit DescriptionGrid(wxWindow* parent);

    void show(const HelpRows& rows, const HelpRows& stored);
    HelpRows rows() const;
    /// Takes over what is being typed into a cell.
    void finishEditing() { DisableCellEditControl(); }
    void setPointSize(int points);

    std::function<void()> onChanged = [] {};

private:
    void showStates();

    HelpRows m_stored;
};
