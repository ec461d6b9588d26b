#include "UI/framework/changeConsent.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/parameters/missingChannels.h"
#include "Application/parameters/pinConflicts.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

bool acceptsTrouble(wxWindow* parent, eMemoryMap& changed, const std::set<wxString>& lostChannels) {
    const wxString clashes =
        PinConflicts(changed, configTree()).newSince(PinConflicts(mainMemoryMap(), configTree()));
    wxString missing;
    for (const wxString& channel : lostChannels)
        missing += channel + "\n";
    const std::set<wxString> missingBefore = missingChannels(mainMemoryMap(), projectLogMap());
    for (const wxString& line : missingChannels(changed, projectLogMap()))
        if (!missingBefore.contains(line)) missing += line + "\n";

    wxString trouble;
    if (!clashes.empty()) trouble += localizedText(Text::pinsWouldClash, clashes) + "\n";
    if (!missing.empty()) trouble += localizedText(Text::channelsWouldBeMissing, missing) + "\n";
    return trouble.empty() || confirm(parent, {.text = trouble + localizedText(Text::askChangeAllTheSame),
                                               .caption = Text::warning,
                                               .preset = Answer::no,
                                               .isWarning = true});
}
