#include "UI/device/vehicleDialogs.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/vehicle/vwCodingDecoder.h"
#include "Core/link/communication.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"

#include <wx/textdlg.h>

#include <algorithm>
#include <array>

namespace {

constexpr int numberPage = 57; ///< of the ECU's EEPROM
constexpr int notConfirmedText = 345, badNumberText = 341;

bool isVehicleNumber(const wxString& text) {
    constexpr std::size_t length = 17;
    const auto isAllowed = [](wxUniChar character) {
        return character.IsAscii() && wxIsalnum(character) && !wxString("IOQ").Contains(character);
    };
    return text.empty() || (text.length() == length && std::all_of(text.begin(), text.end(), isAllowed));
}

bool writeNumber(const wxString& number) {
    std::array<std::uint8_t, 32> page{};
    std::ranges::copy(number.utf8_string(), page.begin());
    return communication().writeEepromPage(numberPage, page);
}

void tell(wxWindow* parent, const wxString& text, const wxString& caption) {
    localizedMessageBox(text, caption, wxOK | wxICON_WARNING, parent);
}

} // namespace

void editVehicleVin(wxWindow* parent) {
    const auto page = communication().readEepromPages(numberPage, 1);
    if (!page) return tell(parent, localizedText(notConfirmedText), programTitle());
    wxString number;
    for (const std::uint8_t byte : *page) {
        if (byte <= ' ' || byte > '~') break; // the number ends, or there was none
        number += static_cast<char>(byte);
    }

    wxTextEntryDialog dialog(parent, "VIN:", "Vehicle VIN", number);
    dialog.ForceUpper();
    translateButtons(dialog);
    while (dialog.ShowModal() == wxID_OK) {
        if (!isVehicleNumber(dialog.GetValue()))
            tell(parent, localizedText(badNumberText), dialog.GetTitle());
        else if (!writeNumber(dialog.GetValue()))
            tell(parent, localizedText(notConfirmedText), dialog.GetTitle());
        else
            return;
    }
}

void decodeVwCoding(wxWindow* parent, const wxString& tracePath) {
    const wxString caption = localizedText(352);
    const auto coding = readVwCoding(tracePath, programPaths().vwCodingFile());
    if (!coding) return tell(parent, coding.error(), caption);
    if (!*coding) return tell(parent, localizedText(351), caption);

    eMemoryMap& map = mainMemoryMap();
    const auto sent = editMap(map, "Decode VW coding", [&](EcuSender& ecu) {
        for (const VwCoding::Setting& setting : (*coding)->settings) {
            eMemoryMapEntry* variable = map.getVariable(setting.variable);
            if (!variable) continue;
            variable->setRawValue(setting.raw);
            ecu.sendVariable(*variable);
        }
    });
    localizedMessageBox(sent ? (*coding)->platform : sent.error(), caption, wxOK | wxICON_INFORMATION,
                        parent);
}
