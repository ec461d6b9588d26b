/*
 * Runs a property window over a private copy of the shortcut table. Assign starts a capture,
 * `onKey` feeds key presses to it until `press` returns true, and the rows are rebuilt after each
 * step to show either the capture's prompt or the stored keys. OK writes the copy back and saves
 * the options.
 */
#include "UI/preferences/keysWizard.h"

#include "Application/shell/commandTable.h"
#include "Application/shell/keyCapture.h"
#include "Foundation/helpers/trace.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/inputGrab.h"
#include "UI/framework/menuShortcuts.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

namespace {

class eKeysWizard : public ePropertyWindow {
public:
    explicit eKeysWizard(wxWindow* parent)
        : ePropertyWindow(parent, commandTitle(Command::customizeKeys, "Customize keys"),
                          [this] { return rows(); }) {
        addButton(localizedText(Text::assignKey), [this] { beginCapture(); });
        Bind(wxEVT_CHAR_HOOK, &eKeysWizard::onKey, this);
    }

private:
    PropertyRows rows() {
        const wxString keys = m_capture ? m_capture->prompt() : m_shortcuts.entries()[m_selected].keys.text();
        return {choiceRow("Function", m_selected, choicesOf(m_shortcuts.entries(), &eShortcut::functionName))
                    .tinted(Tints::lime),
                infoRow("Shortcut", keys)};
    }

    void beginCapture() {
        if (m_capture) return;
        m_capture.emplace(m_shortcuts, m_selected);
        letUserAssignKey(*this, true);
        // The page is locked so that the chosen function stays the same until the capture ends.
        page().setEditable(false);
        page().refresh();
    }

    /// During a capture no key does anything else: Return presses no button, and Escape closes nothing.
    void onKey(wxKeyEvent& event) {
        printfToFile("keyCode = %i\n", event.GetKeyCode());
        if (!m_capture) return event.Skip();
        if (m_capture->press(keysOf(event))) m_capture.reset();
        // Both this call and the page's lock follow `m_capture`, so one path serves a capture that
        // goes on and one that has just ended.
        letUserAssignKey(*this, m_capture.has_value());
        page().setEditable(!m_capture);
        page().refresh();
    }

    void onOk() override {
        // The shared table changes here and not before; if saving fails, the user is told but the
        // new shortcuts stay in force.
        shortcutTable() = m_shortcuts;
        showFailure(this, saveConfig());
        ePropertyWindow::onOk();
    }

    eShortcutTable m_shortcuts = shortcutTable();
    int m_selected = 0;
    std::optional<KeyCapture> m_capture;
};

} // namespace

bool editShortcuts(wxWindow* parent) {
    return eKeysWizard(parent).layoutAndShow(460, 100);
}
