#include "UI/preferences/keysWizard.h"

#include "Foundation/helpers/trace.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/rowTints.h"

eKeysWizard::eKeysWizard(wxWindow* parent, const wxString& title)
    : ePropertyWindow(parent, title, [this] { return rows(); }) {
    addButton(localizedText(Text::assignKey), [this] { beginCapture(); });
    Bind(wxEVT_CHAR_HOOK, &eKeysWizard::onKey, this);
}

PropertyRows eKeysWizard::rows() {
    ePropertyEnumList functions;
    for (const eShortcut& shortcut : m_shortcuts.entries())
        functions.push_back({shortcut.functionName, static_cast<int>(functions.size())});
    const wxString keys = m_capture ? m_capture->prompt() : m_shortcuts.entries()[m_selected].keys.text();
    return {choiceRow("Function", m_selected, functions).tinted(Tints::lime), infoRow("Shortcut", keys)};
}

void eKeysWizard::beginCapture() {
    if (m_capture) return;
    m_capture.emplace(m_shortcuts, m_selected);
    letUserAssignKey(*this, true);
    page().setEditable(false);
    page().refresh();
}

/// During a capture no key does anything else: Return presses no button, and Escape closes nothing.
void eKeysWizard::onKey(wxKeyEvent& event) {
    printfToFile("keyCode = %i\n", event.GetKeyCode());
    if (!m_capture) return event.Skip();
    if (m_capture->press(keysOf(event))) m_capture.reset();
    letUserAssignKey(*this, m_capture.has_value());
    page().setEditable(!m_capture);
    page().refresh();
}

void eKeysWizard::onOk() {
    shortcutTable() = m_shortcuts;
    showFailure(this, saveConfig());
    ePropertyWindow::onOk();
}
