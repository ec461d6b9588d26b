/*
 * Connects the ECU link with the program: the constructor hands the link to the memory map and
 * recovers logs, and the connection then calls back through the host methods. Those turn its
 * questions into message boxes and its results into log lines or a loading of definitions.
 */
#include "UI/shell/clientLink.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/converter/converterList.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/texts/localizedTexts.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/programTitle.h"
#include "UI/shell/definitionSwitch.h"

#include <wx/log.h>

ClientLink::ClientLink()
    : m_recorder(frameStore()),
      m_link(mainMemoryMap(),
             static_cast<std::uint8_t>(userRegistry().number(StoredValue::customCommandMarker))),
      m_connection({m_link, mainMemoryMap(), liveLogMap(), m_recorder, *this}, wantedPorts()) {
    mainMemoryMap().ecu = &m_link;
    m_recorder.recoverLogs(documentPaths().productFolder());
}

ClientLink::~ClientLink() {
    // This body runs before the members are destroyed, so the map lets go of m_link while it still
    // exists.
    mainMemoryMap().ecu = nullptr;
}

void ClientLink::refuse(Refusal reason, const eFirmwareInfo& ecu) {
    wxLogStatus("The ECU with firmware %s is left alone", ecu.versionText());
    wxString text;
    // The version is one number with the minor part in the last three digits: 2050 gives 2 and 50.
    if (reason == Refusal::newerThanClient)
        text = wxString::Format(localizedText(54), ecu.version / 1000, ecu.version % 1000);
    if (reason == Refusal::noDefinitions) text = localizedText(176);
    if (reason == Refusal::projectNotWritten) text = localizedText(178);
    // A reason without a text of its own shows no box and leaves only the line in the log.
    if (!text.empty()) localizedMessageBox(text, programTitle(), wxOK | wxICON_ERROR);
}

bool ClientLink::needsDefinitionSwitch(int firmwareVersion) const {
    return firmwareVersion != mainMemoryMap().firmwareVersion();
}

bool ClientLink::setFirmwareVersion(int firmwareVersion) {
    return static_cast<bool>(loadDefinitions(firmwareVersion));
}

ImageChoice ClientLink::askWhichImagesWin() {
    LocalizedMessageDialog question(nullptr, localizedText(312), programTitle(),
                                    wxYES_NO | wxCANCEL | wxCANCEL_DEFAULT | wxICON_QUESTION);
    question.SetYesNoLabels(localizedText(313), localizedText(314));
    const int answer = question.ShowModal();
    // Cancel is the default button, and an answer other than yes or no chooses neither image.
    return answer == wxID_YES  ? ImageChoice::project
           : answer == wxID_NO ? ImageChoice::ecu
                               : ImageChoice::neither;
}

bool ClientLink::askToDropProject() {
    const wxString text = wxString::Format(localizedText(315), m_link.firmware().versionText());
    return localizedMessageBox(text, programTitle(), wxYES_NO | wxNO_DEFAULT | wxICON_QUESTION) == wxYES;
}

void ClientLink::linkChanged() {
    // The number of the state is the index here, so the names must keep the order of its
    // enumeration.
    static constexpr const char* names[] = {"offline", "connecting", "connected", "logging"};
    wxLogStatus("ECU: %s", names[static_cast<int>(m_link.state())]);
}
