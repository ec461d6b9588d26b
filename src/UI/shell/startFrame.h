#pragma once

#include <wx/frame.h>

/// A plain window that shows the client's icons with their names.
class StartFrame : public wxFrame {
public:
    StartFrame();
};
