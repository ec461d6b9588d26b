#include "UI/framework/changeConsent.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/parameters/missingChannels.h"
#include "Application/parameters/pinConflicts.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

namespace {

/// The lines that are new.
wxString linesSince(const std::set<wxString>& before, const std::set<wxString>& now) {
    wxString lines;
    for (const wxString& line : now)
        if (!before.contains(line)) lines += line + "\n";
    return lines;
}

} // namespace

bool acceptsTrouble(wxWindow* parent, eMemoryMap& changed, const std::set<wxString>& lostChannels,
                    ChangeSource source) {
    const wxString clashes =
        PinConflicts(changed, configTree()).newSince(PinConflicts(mainMemoryMap(), configTree()));
    wxString missing;
    for (const wxString& channel : lostChannels)
        missing += channel + "\n";
    missing += linesSince(missingChannels(mainMemoryMap(), projectLogMap()),
                          missingChannels(changed, projectLogMap()));
    const wxString refused = linesSince(findVetoes(mainMemoryMap(), configTree(), source),
                                        findVetoes(changed, configTree(), source));

    wxString trouble;
    if (!clashes.empty()) trouble += localizedText(Text::pinsWouldClash, clashes) + "\n";
    if (!missing.empty()) trouble += localizedText(Text::channelsWouldBeMissing, missing) + "\n";
    if (!refused.empty()) trouble += localizedText(Text::settingsWouldContradict, refused) + "\n";
    return trouble.empty() || confirm(parent, {.text = trouble + localizedText(Text::askChangeAllTheSame),
                                               .caption = Text::warning,
                                               .preset = Answer::no,
                                               .isWarning = true});
}

void warnOfDangers(wxWindow* parent, const std::map<wxString, ParameterNotice>& before) {
    for (const auto& [variable, notice] : safetyNotices(mainMemoryMap()))
        if (!before.contains(variable)) showWarning(parent, notice.text, notice.caption);
}
