#include "support/windows/windowTest.h"

#include <wx/evtloop.h>
#include <wx/stopwatch.h>

void settle() {
    wxEventLoopBase* loop = wxEventLoopBase::GetActive();
    for (int quiet = 0; quiet < 3;) {
        if (loop->Pending()) {
            loop->Dispatch();
            quiet = 0;
            continue;
        }
        wxTheApp->ProcessPendingEvents();
        if (!loop->ProcessIdle()) ++quiet;
        wxMilliSleep(2);
    }
}

bool waitFor(const std::function<bool()>& done, int milliseconds) {
    const wxStopWatch watch;
    do {
        settle();
        if (done()) return true;
    } while (watch.Time() < milliseconds);
    return false;
}
