/*
 * Writes the link's state, the firmware version and the newest live values into the status bar. A
 * refresh sets the link and definition fields first, then the live fields if an engine is in
 * sight; otherwise it resets the colours. A row's number in the status field table is also the
 * field's number in the bar, and its position decides how the value is shown.
 */
#include "UI/mainFrame/linkDisplay.h"

#include "Application/liveData/channelChoices.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/logs/frameRecorder.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/settings/appSettings.h"
#include "UI/framework/iconStore.h"
#include "UI/mainFrame/statusBar.h"

namespace {

struct LinkLook {
    const char* text;
    FieldColours colours;
};
/// By `LinkState`.
constexpr LinkLook linkLooks[] = {{"OFFLINE", offColours},
                                  {"CONNECTING", offColours},
                                  {"CONNECTED", functionOnColours},
                                  {"LOGGING", functionOnColours}};

// Locked is tested first, so an ECU with both flags shows the password icon and not the unlocked
// one. Without either flag there is no picture.
const wxBitmap* padlockOf(const eFirmwareInfo& ecu) {
    if (ecu.has(eFirmwareInfo::locked)) return &iconStore().getBitmap("password");
    if (ecu.has(eFirmwareInfo::passwordSet)) return &iconStore().getBitmap("unlocked");
    return nullptr;
}

} // namespace

void LinkDisplay::refresh(const wxString& portProblem) {
    showLink(portProblem);
    if (communication().isEngineInSight())
        showLiveValues();
    else
        m_bar.resetColours();
}

// Update paints the field without waiting for the event loop, which the work announced may hold
// up. The next refresh overwrites the text.
void LinkDisplay::announce(const wxString& text) {
    m_bar.setField(StatusField::link, text, inverseColours);
    m_bar.Update();
}

void LinkDisplay::showLink(const wxString& portProblem) {
    const eCommunication& link = communication();
    // The state is the index, so linkLooks must keep the order of LinkState and have a row for
    // each state.
    const LinkLook& look = linkLooks[static_cast<int>(link.state())];
    eStatusBarField field = m_bar.field(StatusField::link);
    field.text = look.text;
    field.hint = portProblem.empty() ? wxString(statusFieldTable()[StatusField::link].hint) : portProblem;
    field.colours = look.colours;
    field.bitmap = link.isConnected() ? padlockOf(link.firmware()) : nullptr;
    m_bar.setField(StatusField::link, field);

    const int version = mainMemoryMap().firmwareVersion();
    eStatusBarField definition = m_bar.field(StatusField::definition);
    definition.label = link.isConnected() ? "FW: " : "XML: ";
    definition.text = link.isConnected() ? link.firmware().versionText() : firmwareVersionText(version);
    // Everything above the last three digits goes before the underscore: 6123 gives
    // version6_123.xml, and 6007 gives version6_007.xml.
    definition.hint = wxString::Format("Project definition loaded on PC: version%d_%03d.xml", version / 1000,
                                       version % 1000);
    m_bar.setField(StatusField::definition, definition);
}

void LinkDisplay::showLiveValues() {
    if (!liveData().hasValues()) return;
    const auto& newest = liveData().newestFrame().bytes;
    const eLogMap& map = liveLogMap();
    const auto rows = statusFieldTable();

    for (int i = 0; i < std::ssize(rows); ++i) {
        // A row without a channel name, or whose channel the log map lacks, leaves its field
        // untouched.
        const int index = *rows[i].channel ? map.findChannelIndex(rows[i].channel) : noChannel;
        if (index == noChannel) continue;
        const eLogMapEntry& channel = map.entryAt(index);
        const int raw = channel.rawValueIn(newest);
        // Temperature keeps the colours its field has. Other fields before firstFlag show the
        // value's text, and a raw value equal to faultState takes precedence over the ECU state's
        // colours. From firstFlag on the text is fixed and the colour tells the value: raw 0 is
        // off, anything else takes the row's own colours.
        if (i == StatusField::temperature)
            m_bar.setField(i, formatValue(map.entryAt(index), raw), m_bar.field(i).colours);
        else if (i < StatusField::firstFlag)
            m_bar.setField(i, channel.getValueText(raw),
                           raw == rows[i].faultState    ? faultOnColours
                           : i == StatusField::ecuState ? inverseColours
                                                        : offColours);
        else
            m_bar.setField(i, rows[i].text, raw == 0 ? offColours : rows[i].on);
    }

    const auto light = [this](int field, bool on) {
        m_bar.setField(field, "", on ? functionOnColours : offColours);
    };
    light(StatusField::conditionalLogging,
          appSettings().getValue(Option::conditionalLoggingEnabled) && frameRecorder().isFiltering());
    light(StatusField::savingLog, frameRecorder().isAutosaving());
}
