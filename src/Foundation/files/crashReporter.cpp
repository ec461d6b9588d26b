#include "Foundation/files/crashReporter.h"

#include <wx/datetime.h>

#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

#include <csignal>
#include <cstring>
#include <string>

namespace {

constexpr int fatalSignals[] = {SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL};
constexpr int maxCalls = 64;

// Prepared beforehand: in a crashed program nothing may be allocated.
std::string reportHead;
std::string reportFile;
char reporterStack[256 << 10]; ///< the program's own may be what ran out

void writeReport(int file, int signal) {
    const auto write = [file](const char* text) { (void)!::write(file, text, std::strlen(text)); };
    write(reportHead.c_str());
    write(sigabbrev_np(signal));
    write("\n");
    void* calls[maxCalls];
    backtrace_symbols_fd(calls, backtrace(calls, maxCalls), file);
}

void onCrash(int signal) {
    writeReport(STDERR_FILENO, signal);
    if (!reportFile.empty()) {
        const int file = open(reportFile.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
        if (file >= 0) writeReport(file, signal);
    }
    raise(signal); // the handler is gone by now, so the system ends the program as usual
}

} // namespace

void installCrashReporter(const wxString& programName) {
    reportHead = (programName + " ended by the signal ").utf8_string();
    void* first;
    backtrace(&first, 1); // loads what the next call needs

    const stack_t stack{.ss_sp = reporterStack, .ss_flags = 0, .ss_size = sizeof reporterStack};
    sigaltstack(&stack, nullptr);
    struct sigaction action {};
    action.sa_handler = onCrash;
    action.sa_flags = SA_RESETHAND | SA_NODEFER | SA_ONSTACK;
    for (const int signal : fatalSignals)
        sigaction(signal, &action, nullptr);
}

void setCrashReportFolder(const wxString& folder) {
    const wxString name = wxDateTime::Now().Format("/crash-%Y%m%d-%H%M%S.txt");
    reportFile = (folder + name).utf8_string();
}
