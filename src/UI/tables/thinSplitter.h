#pragma once

#include <wx/splitter.h>

/// The splitter between the grid and the graph of a table: a plain line to drag.
class eThinTableSplitter : public wxSplitterWindow {
public:
    explicit eThinTableSplitter(wxWindow* parent);

private:
    void DrawSash(wxDC& dc) override;
};
