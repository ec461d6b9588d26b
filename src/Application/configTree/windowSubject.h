#pragma once

#include "Application/desktops/childState.h"

#include <wx/string.h>

struct eParamBlock;

/// A child window, by what it shows. Of every subject there is one window at most.
struct WindowSubject {
    eChildKind kind = eChildKind::none;
    const eParamBlock* node = nullptr; ///< of a parameter page or table
    int number = 0;                    ///< live channel of a gauge; graph log or scatter plot, from 1
    wxString name{};                   ///< of a gauge's channel or a log group

    bool operator==(const WindowSubject&) const = default;
};
