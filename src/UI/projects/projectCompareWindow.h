#pragma once

#include "Project/files/projectCompare.h"
#include "UI/childWindows/childFrame.h"

#include <array>

struct WindowSubject;
class wxTreeListCtrl;
class wxTreeListItem;

/// Lists every difference between the open project and a project file, and follows the edits of the open one.
/// It only reads: "Import selected data" takes values over.
class eProjectCompare : public eChildFrame {
public:
    explicit eProjectCompare(MdiArea& area);
    ~eProjectCompare() override;

    void askForFile();
    /// A file that cannot be read is told of, and the window keeps what it shows.
    bool openFile(const wxString& path);

    void rebuild() override;

private:
    void enableEditing(bool enabled) override;
    /// Changes only the lines that differ, so that selection and open branches stay.
    void show(const wxTreeListItem& branch, const std::vector<eProjectDifference>& lines);
    /// Notes how wide the columns have to be for these lines.
    void measure(const std::vector<eProjectDifference>& lines, int depth = 1);
    void fitColumns();

    wxWindow* m_open;
    wxTreeListCtrl* m_list;
    ComparedProject m_compared; ///< without a map until a file was opened
    std::vector<eProjectDifference> m_shown;
    std::array<int, 3> m_needed{};
};

/// Opens the window, which asks for a file unless a desktop brings it back.
eChildFrame* openProjectComparator(MdiArea& area, const WindowSubject& subject);
