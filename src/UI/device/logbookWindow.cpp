/*
 * Shows one logbook record as a striped property list and lets the user erase parts of it in the
 * ECU. showLogbookWindow() reads the record before there is a window, so the window starts with
 * valid data. Both buttons run through erase(), which sends a command, reads the logbook again and
 * replaces m_record. The page then asks rows() for its content anew.
 */
#include "UI/device/logbookWindow.h"

#include "Application/liveData/liveData.h"
#include "Application/vehicle/logbookRecord.h"
#include "Core/link/communication.h"
#include "Core/link/ecuCommands.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/measureRow.h"
#include "UI/properties/propertyWindow.h"

namespace {

constexpr Rgb evenRow{248, 248, 248}, oddRow{239, 239, 255}, highlightedRow{64, 240, 64};

class ePropertyWindowLogBook : public ePropertyWindow {
public:
    // The base class receives the callback before m_record and m_highlightWbo are constructed, so
    // it must not call it from its own constructor.
    ePropertyWindowLogBook(wxWindow* parent, const eLogbookRecord& record, bool highlightWbo)
        : ePropertyWindow(parent, localizedText(Text::logbook), [this] { return rows(); },
                          {.ok = localizedText(Text::close), .cancel = {}}),
          m_record(record), m_highlightWbo(highlightWbo) {
        // Evaluated once: the buttons keep this state while the window is open, even if the lock
        // changes.
        const bool mayChange = !communication().isLocked();
        addButton(localizedText(Text::reset), [this] {
            erase(Text::askResetLogbook, resetLogbook);
        })->Enable(mayChange);
        addButton(localizedText(Text::resetErrors), [this] {
            erase(Text::askClearErrorCodes, clearErrorCodes);
        })->Enable(mayChange);
    }

private:
    // Builds all rows afresh from m_record, so a refresh needs no other update than a new record.
    PropertyRows rows() const {
        const auto number = [](const char* label, int value) {
            return infoRow(label, std::to_string(value));
        };
        const wxString errors = m_record.errorText(liveLogMap().findChannel("cel"));
        PropertyRows rows{number("Maximum RPM", m_record.maximumRpm),
                          measureRow("Maximum MAP", "MAP", m_record.maximumMap),
                          measureRow("Maximum CLT", "CLT", m_record.maximumClt),
                          measureRow("Maximum IAT", "IAT", m_record.maximumIat),
                          number("Time on full throttle (s)", m_record.fullThrottleSeconds),
                          measureRow("Maximum EGT", "Egt1", m_record.maximumEgt),
                          measureRow("Maximum VSS", "vssSpeed", m_record.maximumVss),
                          infoRow("Error codes", errors).hinted(errors),
                          number("WDR cntr", m_record.watchdogResets),
                          number("WBO cal", m_record.wboCalibration),
                          infoRow("Last make permanent", m_record.lastPermanentText())};
        // The highlight goes before the stripes. "WBO cal" has index 9, so it is an odd row unless
        // highlighted. It is found by its label, so the text here and in the row above must stay
        // the same.
        for (std::size_t row = 0; row < rows.size(); ++row)
            rows[row].tint = m_highlightWbo && rows[row].label == "WBO cal" ? highlightedRow
                             : row % 2                                      ? oddRow
                                                                            : evenRow;
        return rows;
    }

    // Each step depends on the one before: a refusal or an unconfirmed command leaves the record
    // as it was. If the command succeeds but reading fails, the window still shows the old values
    // and the message tells so.
    void erase(Text question, bool (*command)(eCommunication&)) {
        if (!confirm(this, {.text = question, .caption = Text::pleaseConfirm})) return;
        if (!command(communication())) return showError(this, Text::ecuDidNotConfirm, Text::information);
        const auto bytes = receiveLogbook(communication());
        if (!bytes) return showInformation(this, Text::logbookNotRead, Text::information);
        // Must precede the refresh, which gets its rows from this record.
        m_record = eLogbookRecord(*bytes);
        page().refresh();
    }

    eLogbookRecord m_record;
    bool m_highlightWbo;
};

} // namespace

void showLogbookWindow(wxWindow* parent, bool highlightWbo) {
    if (!communication().isConnected())
        return showInformation(parent, Text::logbookNeedsConnection, Text::information);
    const auto bytes = receiveLogbook(communication());
    if (!bytes) return showInformation(parent, Text::logbookNotRead, Text::information);
    // The window is a temporary that is destroyed at the end of this statement, so layoutAndShow()
    // has to last until the user closes it.
    ePropertyWindowLogBook(parent, eLogbookRecord(*bytes), highlightWbo).layoutAndShow(380, 190);
}
