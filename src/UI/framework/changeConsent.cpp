/*
 * Stands between a changed copy of the project and the open one. `mayReplaceProject` sets the
 * order: first the running engine, then the user, then the engine again. `acceptsChange` fills in
 * the user's part with the faults that `acceptsFaults` compares and asks about. Nothing here
 * writes to the project; that is left to the caller after a yes.
 */
#include "UI/framework/changeConsent.h"

#include "Application/liveData/liveData.h"
#include "Core/link/abandonedWork.h"
#include "Core/link/communication.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

namespace {

/// A page or wizard changes them before the user's eyes.
wxString otherParts(const eMemoryMap& changed, ChangeSource source) {
    if (source != ChangeSource::other || !communication().runsProject()) return {};
    wxString text;
    for (const wxString& notice : noticesOfOtherParts(changed, mainMemoryMap()))
        text += notice + "\n\n";
    return text;
}

/// If not, the user knows why.
bool engineTakes(wxWindow* parent, const eMemoryMap& changed, Incoming incoming) {
    // Without an ECU that runs the project there is no engine to object.
    if (!communication().runsProject()) return true;
    const eMemoryMap& map = mainMemoryMap();
    const Text obstacle = engineObstacle(changed, map, incoming, [] { return engineOfEcu(communication()); });
    if (obstacle == Text::none) return true;
    wxString text = localizedText(obstacle);
    if (obstacle == Text::turnOffEngineFirst && incoming == Incoming::settings) {
        // Several settings can lie on one page, and the set names it once. A path such as
        // "Fuel/Injectors/Delay" is cut to "Fuel/Injectors".
        std::set<wxString> pages;
        for (const wxString& name : settingsOfOtherEngine(changed, map))
            pages.insert(configTree().variablePathText(name).BeforeLast('/'));
        text += "\n\n" + localizedText(Text::isForOtherEngine, listOfNames(pages));
    }
    showWarning(parent, text);
    return false;
}

} // namespace

std::vector<Fault> faultsOf(eMemoryMap& map) {
    return findFaults(map, configTree(), &projectLogMap());
}

bool acceptsFaults(wxWindow* parent, const eMemoryMap& changed, std::span<const Fault> faults,
                   ChangeSource source) {
    // The faults of the open project serve as the base, so old ones raise no question. If no text
    // comes together, the answer is yes without a dialog.
    const wxString trouble =
        otherParts(changed, source) + describeNewFaults(faultsOf(mainMemoryMap()), faults, source);
    return trouble.empty() || confirm(parent, {.text = trouble + localizedText(Text::askChangeAllTheSame),
                                               .caption = Text::warning,
                                               .isWarning = true});
}

bool acceptsChange(wxWindow* parent, eMemoryMap& changed, ChangeSource source, Incoming incoming) {
    // Passed as a function, so the faults are searched and shown only after the engine has agreed.
    return mayReplaceProject(
        parent, changed, [&] { return acceptsFaults(parent, changed, faultsOf(changed), source); }, incoming);
}

bool mayReplaceProject(wxWindow* parent, const eMemoryMap& project, const std::function<bool()>& isWanted,
                       Incoming incoming) {
    // The engine may have started or stopped while the question was open, hence the second check.
    // A refusal by either side ends the chain at once.
    return engineTakes(parent, project, incoming) && isWanted() && engineTakes(parent, project, incoming);
}

void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before) {
    // `before` has to be collected ahead of the change, and this called after it. Only variables
    // new to the list are reported, each in a box of its own.
    for (const auto& [variable, notice] : safetyNotices(mainMemoryMap()))
        if (!before.contains(variable)) showWarning(parent, notice.text, notice.caption);
}
