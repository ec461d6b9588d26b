#pragma once

#include "support/common/tempFolder.h"

#include <wx/utils.h>

#include <cstdlib>

/// While one lives, the user's system writes numbers with a decimal comma. The process keeps its own format.
class DecimalComma {
public:
    explicit DecimalComma(const TempFolder& folder) {
        const wxString source = folder.write(
            "source", "LC_NUMERIC\ndecimal_point \",\"\nthousands_sep \".\"\ngrouping 3;3\nEND LC_NUMERIC\n");
        const wxString command =
            "localedef -c -i " + source + " -f UTF-8 " + folder.path("comma") + " 2>/dev/null";
        (void)std::system(command.utf8_str());
        wxGetEnv("LC_ALL", &m_before);
        wxSetEnv("LOCPATH", folder.path());
        wxSetEnv("LC_ALL", "comma");
    }
    ~DecimalComma() {
        wxUnsetEnv("LOCPATH");
        m_before.empty() ? wxUnsetEnv("LC_ALL") : wxSetEnv("LC_ALL", m_before);
    }
    DecimalComma(const DecimalComma&) = delete;
    DecimalComma& operator=(const DecimalComma&) = delete;

private:
    wxString m_before;
};
