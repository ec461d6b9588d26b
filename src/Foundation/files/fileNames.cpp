/*
 * Picks folder names and file extensions by edition; the partial and package extensions are built
 * on the project extension, so a change to that one reaches them too.
 */
#include "Foundation/files/fileNames.h"

wxString getProductFolderName(Edition edition) {
    return edition == Edition::vetrano ? "QOR_V3" : "QOR_NEROX_V3";
}

wxString getProjectExtension() {
    return isVetrano() ? ".qor3" : ".qorn3";
}

wxString getPartialProjectExtension() {
    return getProjectExtension() + "part";
}

wxString getPackageExtension() {
    return getProjectExtension() + "package";
}

wxString getLayoutExtension() {
    return isVetrano() ? ".qorvlayout" : ".qornlayout";
}
