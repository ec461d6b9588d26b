// help-book-maker HELP-FOLDER ARCHIVE: makes the book that F1 opens of the general help.

#include "Application/help/helpBook.h"
#include "Foundation/helpers/textHelpers.h"

#include <wx/init.h>
#include <wx/log.h>

int main(int argc, char** argv) {
    learnAllLetters();
    const wxInitializer toolkit(argc, argv);
    if (argc != 3) {
        wxLogError("usage: help-book-maker HELP-FOLDER ARCHIVE");
        return 2;
    }
    const auto written = writeHelpBook(wxString::FromUTF8(argv[1]), wxString::FromUTF8(argv[2]));
    if (!written) wxLogError("%s", written.error());
    return written ? 0 : 1;
}
