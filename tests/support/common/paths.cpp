#include "support/common/paths.h"

wxString sourceFolder() {
    return QOR_SOURCE_DIR;
}

wxString programFolder() {
    return QOR_BUILD_DIR;
}
