/*
 * Shows the help window, optionally at the pinout, and runs the help editor. The editor needs the
 * help database in edit mode and ends with a fresh look at the selected help.
 */
#include "UI/commands/helpCommands.h"

#include "Application/help/helpDatabase.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/help/generalHelpWindow.h"
#include "UI/help/singleWindow.h"
#include "UI/helpEditor/helpEditor.h"
#include "UI/mainFrame/mainFrame.h"

void showGeneralHelp(QorFrame& frame) {
    showSingleWindow<eCustomHelpWindow>(frame);
}

void showPinout(QorFrame& frame) {
    showSingleWindow<eCustomHelpWindow>(frame).selectTopic(pinoutItem);
}

void editHelp(QorFrame& frame) {
    if (!helpDatabase().editMode()) {
        showWarning(&frame, Text::helpEditorNeedsSwitch);
        return;
    }
    const ExplorerRecord* const entry = frame.explorer().selectedEntry();
    // Without a selection the pointer is null and the editor starts with no topic.
    eHelpEditor(&frame, entry ? std::optional(HelpTopic{entry->helpScope, entry->helpId}) : std::nullopt)
        .ShowModal();
    frame.showHelpOfSelection();
}
