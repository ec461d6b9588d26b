#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

/// The name of the running edition: the base of the main window's title and the caption of most messages.
inline wxString programTitle() {
    return isVetrano() ? "QOR VETRANO" : "QOR NEROX";
}
