#include "UI/framework/changeConsent.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/runningEngine.h"
#include "Core/link/communication.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

namespace {

/// If not, the user knows why.
bool isSameEngine(wxWindow* parent, const eMemoryMap& changed) {
    const eMemoryMap& map = mainMemoryMap();
    return !showFailure(parent, runningEngineTakes(changed, map.variablesImage, map.ecu));
}

/// A page or wizard changes them before the user's eyes.
wxString otherParts(const eMemoryMap& changed, ChangeSource source) {
    if (source != ChangeSource::other || !communication().runsProject()) return {};
    wxString text;
    for (const wxString& notice : noticesOfOtherParts(changed, mainMemoryMap()))
        text += notice + "\n\n";
    return text;
}

/// If not, the user knows why.
bool ecuTakesProject(wxWindow* parent, const eMemoryMap& project) {
    if (!communication().runsProject()) return true;
    if (const auto settings = refusedByRunningEngine(project, mainMemoryMap()); !settings.empty()) {
        std::set<wxString> pages;
        for (const wxString& name : settings)
            pages.insert(configTree().variablePathText(name).BeforeLast('/'));
        showError(parent, localizedText(Text::turnOffEngineFirst) + "\n\n" +
                              localizedText(Text::isForOtherEngine, listOfNames(pages)));
        return false;
    }
    const auto now = communication().awaitLiveFrame();
    const bool isLoaded = now && isEngineLoaded(liveLogMap(), *now);
    if (isLoaded) showWarning(parent, Text::idleOrStopEngine);
    return !isLoaded;
}

} // namespace

std::vector<Fault> faultsOf(eMemoryMap& map) {
    return findFaults(map, configTree(), &projectLogMap());
}

bool acceptsFaults(wxWindow* parent, const eMemoryMap& changed, std::span<const Fault> faults,
                   ChangeSource source) {
    const wxString trouble =
        otherParts(changed, source) + describeNewFaults(faultsOf(mainMemoryMap()), faults, source);
    return trouble.empty() || confirm(parent, {.text = trouble + localizedText(Text::askChangeAllTheSame),
                                               .caption = Text::warning,
                                               .isWarning = true});
}

bool acceptsChange(wxWindow* parent, eMemoryMap& changed, ChangeSource source) {
    return isSameEngine(parent, changed) && acceptsFaults(parent, changed, faultsOf(changed), source);
}

bool mayReplaceProject(wxWindow* parent, const eMemoryMap& project, const std::function<bool()>& isWanted) {
    return ecuTakesProject(parent, project) &&
           (!isWanted || (isWanted() && ecuTakesProject(parent, project)));
}

void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before) {
    for (const auto& [variable, notice] : safetyNotices(mainMemoryMap()))
        if (!before.contains(variable)) showWarning(parent, notice.text, notice.caption);
}
