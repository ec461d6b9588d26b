#pragma once

#include <wx/toolbar.h>

#include <functional>
#include <vector>

/// One tool of a child window. An empty row, `{}`, is a separator.
struct ChildTool {
    wxString label{}; ///< shown while the mouse rests on it
    wxString icon{};  ///< name in the icon store
    std::function<void()> run{};
    std::function<bool()> isOn{};             ///< makes it a switch, which `run` turns
    std::function<bool()> isPossible{};       ///< none: always
    bool edits = false;                       ///< off while the ECU must not be written to
    std::function<wxString()> changingIcon{}; ///< in place of `icon`
    /// Makes the row a line of text in place of a tool. It has the room that the tools before it leave.
    std::function<wxString()> text{};
};

/// The toolbar below a child window's caption, see `eChildFrame::setTools`.
///
/// It keeps no state of its own: whenever the program is idle, it asks its rows whether they are on and
/// possible. So these questions have to be cheap.
class ChildToolBar : public wxToolBar {
public:
    explicit ChildToolBar(wxWindow* parent);

    void setTools(std::vector<ChildTool> tools);
    void allowEdits(bool allowed);

private:
    void OnInternalIdle() override;
    void addText();
    void showStates();
    bool isUsable(const ChildTool& tool) const;
    void onTool(wxCommandEvent& event);

    std::vector<ChildTool> m_rows; ///< by position
    bool m_allowsEdits = true;
};
