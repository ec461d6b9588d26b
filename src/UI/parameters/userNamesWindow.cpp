#include "UI/parameters/userNamesWindow.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/settings/appSettings.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

namespace {

struct Group {
    const char* title;
    int firstSlot;
    int count;
};
constexpr Group groups[] = {
    {"User names - outputs", 0, 22},
    {"User names - analog inputs", 22, 18},
    {"User names - switches", 40, 23},
    {"User names - CAN switches", 63, 24},
};

/// Light pages tell neighbours apart by their ground.
Rgb tintOf(int row) {
    const bool isGrey = row % 2 == 0 && !appSettings().darkModeActive;
    return isGrey ? Tints::grey : Tints::none;
}

} // namespace

void editUserNames(wxWindow* parent, UserNameGroup which) {
    const Group& group = groups[static_cast<int>(which)];
    eUserNames& userNames = mainMemoryMap().userNames;
    std::vector<wxString> names;
    for (int i = 0; i < group.count; ++i)
        names.push_back(userNames.getUserName(group.firstSlot + i));

    const int command = Command::nameOutputs + static_cast<int>(which);
    ePropertyWindow window(parent, commandTitle(command, group.title), [&] {
        PropertyRows rows;
        for (int i = 0; i < group.count; ++i)
            rows.push_back(
                textRow(eUserNames::defaultLabels()[group.firstSlot + i], names[i], eUserNames::nameLength)
                    .tinted(tintOf(i)));
        return rows;
    });
    if (!window.layoutAndShow(0)) return;
    // Nothing is sent: names reach the ECU when the maps are made permanent.
    const Result<void> edited = editMap(mainMemoryMap(), noUndoStep, [&](EcuSender&) {
        for (int i = 0; i < group.count; ++i)
            userNames.setUserName(group.firstSlot + i, names[i]);
    });
    showFailure(parent, edited);
}
