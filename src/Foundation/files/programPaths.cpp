/*
 * Puts together the names of delivered files; firmware 2174 gives version2_174.xml, with the last
 * three digits padded by zeros.
 */
#include "Foundation/files/programPaths.h"

#include "Foundation/files/fileNames.h"

wxString ProgramPaths::versionFile(int firmware) {
    return wxString::Format("version%d_%03d.xml", firmware / 1000, firmware % 1000);
}

wxString ProgramPaths::defaultLayout() const {
    return below("XML/programDefault" + getLayoutExtension());
}
