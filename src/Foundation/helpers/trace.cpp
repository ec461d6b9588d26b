/*
 * Sends trace text to standard error, the print file or both, depending on the run mode and on
 * whether the file is open.
 */
#include "Foundation/helpers/trace.h"

#include "Foundation/helpers/runMode.h"

#include <wx/ffile.h>

#include <cstdio>

namespace {

wxFFile& printFile() {
    static wxFFile file;
    return file;
}

} // namespace

bool isTracing() {
    return runMode().developer || printFile().IsOpened();
}

void traceText(const wxString& text) {
    if (runMode().developer) std::fputs(text.utf8_str(), stderr);
    if (printFile().IsOpened()) printFile().Write(text, wxConvUTF8);
}

bool setPrintFile(const wxString& path) {
    // The old file is closed first, so a failed open leaves no print file.
    if (printFile().IsOpened()) printFile().Close();
    return path.empty() || printFile().Open(path, "w");
}
