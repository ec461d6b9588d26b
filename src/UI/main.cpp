#include "Foundation/helpers/textHelpers.h"
#include "UI/shell/myApp.h"

#include <gdk/gdk.h>

#include <span>

wxIMPLEMENT_APP_NO_MAIN(MyApp);

namespace {

/// The toolkit reads arguments in the language of the user's system, which need not be installed, and leaves
/// out those that are no text. As names of files they are whatever a folder holds.
std::vector<std::wstring> readArguments(std::span<char* const> arguments) {
    const wxMBConvUTF8 names(wxMBConvUTF8::MAP_INVALID_UTF8_TO_PUA); // as all other names of files are read
    std::vector<std::wstring> texts;
    for (const char* argument : arguments)
        texts.push_back(wxString(argument, names).ToStdWstring());
    return texts;
}

} // namespace

int main(int argc, char** argv) {
    learnAllLetters();
    // Child windows need native X11 windows of their own; Wayland desktops serve them through XWayland.
    gdk_set_allowed_backends("x11");
    // A broken rule of the toolkit must not open a box over a running engine.
    wxDisableAsserts();
    std::vector<std::wstring> texts = readArguments({argv, static_cast<std::size_t>(argc)});
    std::vector<wchar_t*> arguments;
    for (std::wstring& text : texts)
        arguments.push_back(text.data());
    arguments.push_back(nullptr);
    return wxEntry(argc, arguments.data());
}
