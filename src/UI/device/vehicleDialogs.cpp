/*
 * Two dialogs that change data held by the ECU. The vehicle number is read from one EEPROM page,
 * edited, checked and written back as a whole page. The coding takes another path: it is decoded
 * from a trace file into settings, which go into the memory map and to the ECU within a single
 * edit that needs the user's consent.
 */
#include "UI/device/vehicleDialogs.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Application/vehicle/vwCodingDecoder.h"
#include "Core/link/communication.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/textField.h"

#include <algorithm>
#include <array>

namespace {

constexpr int numberPage = 57; ///< of the ECU's EEPROM

// Expects upper case, since just the capitals I, O and Q are refused. Empty text is valid and
// clears the number. The ASCII test keeps out accented letters, which wxIsalnum() may accept and
// which would take more than one byte in UTF-8.
bool isVehicleNumber(const wxString& text) {
    constexpr std::size_t length = 17;
    const auto isAllowed = [](wxUniChar character) {
        return character.IsAscii() && wxIsalnum(character) && !wxString("IOQ").Contains(character);
    };
    return text.empty() || (text.length() == length && std::all_of(text.begin(), text.end(), isAllowed));
}

// The number must have passed isVehicleNumber(), as the copy does not check the length. Its 17
// bytes leave 15 zeros in the page, and the first of them ends the number when it is read again.
bool writeNumber(const wxString& number) {
    std::array<std::uint8_t, 32> page{};
    std::ranges::copy(number.utf8_string(), page.begin());
    return communication().eeprom().writePage(numberPage, page);
}

} // namespace

void editVehicleVin(wxWindow* parent) {
    const auto page = communication().eeprom().readPages(numberPage, 1);
    if (!page) return showWarning(parent, Text::ecuDidNotConfirm);
    wxString number;
    for (const std::uint8_t byte : *page) {
        // A byte of 0 or 255 stops the loop; at the start of the page it leaves the number empty.
        if (byte <= ' ' || byte > '~') break; // the number ends, or there was none
        number += static_cast<char>(byte);
    }

    // Made outside the loop so that the user's text survives a refused number or a failed write.
    // Cancelling leaves without writing.
    TextDialog dialog(parent, "VIN:", commandTitle(Command::vehicleVin, "Vehicle VIN"), number);
    while (dialog.ShowModal() == wxID_OK) {
        if (!isVehicleNumber(dialog.GetValue().Upper()))
            showWarning(parent, Text::vinInvalid, dialog.GetTitle());
        else if (!writeNumber(dialog.GetValue().Upper()))
            showWarning(parent, Text::ecuDidNotConfirm, dialog.GetTitle());
        else
            return;
    }
}

void decodeVwCoding(wxWindow* parent) {
    const wxString tracePath =
        askFileToOpen(parent, {.title = commandTitle(Command::decodeVwCoding, "Load trace file"),
                               .filters = "CAN trace files (*.trace,*.trc)|*.trace;*.trc",
                               .folder = documentPaths().productFolder()});
    if (tracePath.empty()) return;
    const wxString caption = localizedText(Text::vwCodingTitle);
    const auto coding = readVwCoding(tracePath, programPaths().vwCodingFile());
    if (!coding) return showWarning(parent, coding.error(), caption);
    // The outer result tells whether the file could be read, the inner value whether a coding was
    // in it.
    if (!*coding) return showWarning(parent, Text::noVwCodingFound, caption);

    const auto sent = changeWithConsent(parent, [&](eMemoryMap& map) {
        return editMap(map, "Decode VW coding", [&](EcuSender& ecu) {
            for (const VwCoding::Setting& setting : (*coding)->settings) {
                eMemoryMapEntry* variable = map.getVariable(setting.variable);
                // Definitions that lack the variable are no error; the other settings are still
                // applied.
                if (!variable) continue;
                variable->setRawValue(setting.raw);
                ecu.sendVariable(*variable);
            }
        });
    });
    // Nothing is shown if `sent` is empty, which means that no edit took place.
    if (sent) showInformation(parent, *sent ? (*coding)->platform : sent->error(), caption);
}
