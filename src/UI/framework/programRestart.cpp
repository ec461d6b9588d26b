/*
 * Starts the same executable again and hands it a state through standard input. The state is
 * written to a memory file that becomes the new process's input, where `stateOfClientBefore` picks
 * it up. The old window closes only after the start has succeeded.
 */
#include "UI/framework/programRestart.h"

#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

#include <fcntl.h>
#include <glib.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>
#include <wx/app.h>
#include <wx/stdpaths.h>
#include <wx/window.h>

namespace {

/// A file that lies in memory and goes with the last process that has it open.
struct MemoryFile {
    explicit MemoryFile(const std::string& content) : descriptor(memfd_create("state", MFD_CLOEXEC)) {
        // The child shares the file offset, so it is set back to the start. If no file could be
        // created, the write fails and `isWritten` is false.
        isWritten = write(descriptor, content.data(), content.size()) == std::ssize(content) &&
                    lseek(descriptor, 0, SEEK_SET) == 0;
    }
    ~MemoryFile() { close(descriptor); }
    MemoryFile(const MemoryFile&) = delete;
    MemoryFile& operator=(const MemoryFile&) = delete;

    int descriptor;
    bool isWritten;
};

bool startProgram(const std::vector<wxString>& switches, const std::string& input) {
    std::vector<std::string> words = {wxStandardPaths::Get().GetExecutablePath().utf8_string()};
    for (const wxString& word : switches)
        words.push_back(word.utf8_string());
    // These point into `words`, which must not change from here on. The list has to end with a
    // null.
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    const MemoryFile file(input);
    const auto leaveTerminal = [](gpointer) { setpgid(0, 0); }; // whose keys are meant for this process
    return file.isWritten &&
           g_spawn_async_with_fds(nullptr, arguments.data(), nullptr, G_SPAWN_DEFAULT, leaveTerminal, nullptr,
                                  nullptr, file.descriptor, -1, -1, nullptr);
}

} // namespace

ProgramStarter& programStarter() {
    static ProgramStarter starter = startProgram;
    return starter;
}

bool restartProgram(Edition edition, const std::string& state) {
    std::vector<wxString> switches = {edition == Edition::vetrano ? "-vetrano" : "-nerox"};
    if (runMode().developer) switches.push_back("-dev");
    if (!state.empty()) switches.push_back("-restart");
    wxWindow* frame = wxTheApp->GetTopWindow();
    if (!programStarter()(switches, state)) {
        showError(frame, Text::restartFailed, Text::information);
        return false;
    }
    // Closing waits for the event loop, so the caller can still finish; `true` means that the
    // close cannot be vetoed.
    frame->CallAfter([frame] { frame->Close(true); });
    return true;
}

std::string stateOfClientBefore() {
    struct stat file;
    // A terminal or a pipe is not a regular file and yields an empty state, as does a short read.
    if (fstat(STDIN_FILENO, &file) != 0 || !S_ISREG(file.st_mode)) return {};
    std::string state(file.st_size, 0);
    if (pread(STDIN_FILENO, state.data(), state.size(), 0) != std::ssize(state)) return {};
    // What it holds may be secret, and is not needed any more.
    const int nothing = open("/dev/null", O_RDONLY);
    // Replacing descriptor 0 lets go of the memory file, and keeps the number taken so that no
    // file opened later becomes standard input.
    dup2(nothing, STDIN_FILENO);
    close(nothing);
    return state;
}
