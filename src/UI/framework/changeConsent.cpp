#include "UI/framework/changeConsent.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/runningEngine.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

namespace {

/// If not, the user knows why.
bool isSameEngine(wxWindow* parent, const eMemoryMap& changed) {
    const eMemoryMap& map = mainMemoryMap();
    return !showFailure(parent, runningEngineTakes(changed, map.variablesImage, map.ecu));
}

} // namespace

std::vector<Fault> faultsOf(eMemoryMap& map) {
    return findFaults(map, configTree(), &projectLogMap());
}

bool acceptsFaults(wxWindow* parent, std::span<const Fault> faults, ChangeSource source) {
    const wxString trouble = describeNewFaults(faultsOf(mainMemoryMap()), faults, source);
    return trouble.empty() || confirm(parent, {.text = trouble + localizedText(Text::askChangeAllTheSame),
                                               .caption = Text::warning,
                                               .isWarning = true});
}

bool acceptsChange(wxWindow* parent, eMemoryMap& changed, ChangeSource source) {
    return isSameEngine(parent, changed) && acceptsFaults(parent, faultsOf(changed), source);
}

bool mayReplaceProject(wxWindow* parent, const eMemoryMap& project) {
    if (!communication().runsProject()) return true;
    if (showFailure(parent, runningEngineTakesProject(project, mainMemoryMap()))) return false;
    const auto now = communication().awaitLiveFrame();
    const bool isLoaded = now && isEngineLoaded(liveLogMap(), *now);
    if (isLoaded) showWarning(parent, Text::idleOrStopEngine);
    return !isLoaded;
}

void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before) {
    for (const auto& [variable, notice] : safetyNotices(mainMemoryMap()))
        if (!before.contains(variable)) showWarning(parent, notice.text, notice.caption);
}
