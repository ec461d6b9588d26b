#include "UI/wizards/actuatorGuard.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"

#include <wx/app.h>

#include <csignal>

namespace {

constexpr int endingSignals[] = {SIGTERM, SIGINT, SIGHUP};

} // namespace

ActuatorParts actuatorParts() {
    return {communication(), mainMemoryMap(), liveData(), frameRecorder()};
}

StopBeforeSignals::StopBeforeSignals(std::function<void()> stop) : m_stop(std::move(stop)) {
    for (const int signal : endingSignals)
        wxTheApp->SetSignalHandler(signal, onSignal);
}

StopBeforeSignals::~StopBeforeSignals() {
    // Asked for the default, the toolkit keeps its own handler, which then swallows the signal.
    for (const int signal : endingSignals)
        std::signal(signal, SIG_DFL);
}

/// The toolkit calls this from its event loop, where all is allowed.
void StopBeforeSignals::onSignal(int signal) {
    ProgramObject<StopBeforeSignals>::get().m_stop();
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}
