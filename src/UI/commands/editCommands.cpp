/*
 * Acts on the values of the open project as a whole: storing them in the ECU, resetting them to
 * defaults, and stepping through the edit history. makePermanent sorts out the cases in which
 * nothing can or need be stored and leaves the rest to storeMaps; both may end in clearMarks.
 * restoreDefaults gets the consent and resetProject does the replacing and sending. undoEdit and
 * redoEdit share mayStep, which stands between a running engine and older settings.
 */
#include "UI/commands/editCommands.h"

#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/link/makePermanent.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/quickSaves.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/typedEntry.h"
#include "UI/framework/typing.h"
#include "UI/mainFrame/frameLink.h"
#include "UI/mainFrame/linkDisplay.h"
#include "UI/mainFrame/mainFrame.h"
#include "UI/mainFrame/statusBar.h"
#include "UI/mainFrame/unsavedWork.h"
#include "UI/projects/projectUpload.h"
#include "UI/undo/undoGuard.h"

#include <wx/log.h>
#include <wx/utils.h>

namespace {

// The reference copy is renewed first, because the windows updated next compare the values with it
// to show what was edited.
void clearMarks(QorFrame& frame, Text answer, const wxString& problem = {}) {
    eMemoryMap& map = mainMemoryMap();
    map.saveReferenceCopy();
    frame.desktops().updateAllChildren();
    // The engine runs with what is red on closed pages, and nothing else tells of it.
    wxString text = localizedText(answer);
    // Texts that are not empty are appended, the caller's problem before the first fault: "Stored"
    // with problem "X" and fault "Y" becomes "Stored. X. Y".
    for (const wxString& warning : {problem, firstOf(faultsOf(map))})
        if (!warning.empty()) text += ". " + warning;
    frame.statusBar().say(text);
}

/// An ECU that has just lost its power is waited for, and meanwhile the user goes on: no box may take his
/// keys.
void storeMaps(QorFrame& frame) {
    const wxBusyCursor busy;
    eCommunication& link = communication();
    eMemoryMap& map = mainMemoryMap();
    // Kept from before the storing, so that a connection lost meanwhile still counts as a failed
    // store and not as work offline.
    const bool isConnected = link.isConnected();
    if (isConnected) frame.linkDisplay().announce("MAKE PERM.");
    const PermanentResult result = makeMapsPermanent(link, map);
    // Takes the announcement off the display again, ahead of the return below, so that it
    // disappears after a failure too.
    frame.linkDisplay().refresh();
    // On this path the marks stay, since the ECU did not keep the values. Offline the result is
    // not looked at.
    if (isConnected && !result.stored) return frame.statusBar().say(localizedText(Text::notMadePermanent));

    wxLogStatus("Tables made permanent!");
    wxString problem = result.pagesLeft ? localizedText(Text::userNamesNotWritten) : wxString();
    // What an ECU keeps behind its password does not lie open on the PC.
    if (isConnected && !map.home.car().isSecret)
        if (const auto copy = writeQuickSaveCopy(map, CopyReason::permanent); !copy) problem = copy.error();
    clearMarks(frame, isConnected ? Text::madePermanent : Text::onlyMarksCleared, problem);
}

/// Whether the running engine may get this step; the user decides about older settings.
bool mayStep(QorFrame& frame, UndoGuard::Way way, Text question, const wxString& step) {
    // A stopped engine or a missing connection lets the step pass without a question, before the
    // guard is even consulted.
    const bool isRunning = communication().isConnected() && !isEngineStopped(liveData());
    if (!isRunning || !undoGuard().needsConsent(mainMemoryMap(), way, isEngineLoaded(liveData())))
        return true;
    if (!confirm(&frame, {.text = localizedText(question, step), .isWarning = true})) return false;
    // The consent is noted for this direction alone, and not when the user declines.
    undoGuard().agree(way);
    return true;
}

} // namespace

void makePermanent(QorFrame& frame) {
    const eMemoryMap& map = mainMemoryMap();
    const eCommunication& link = communication();
    if (link.isLocked()) return frame.statusBar().say(localizedText(Text::ecuIsLocked));
    if (link.isOnlyWatched()) {
        if (frame.link().askAgain()) return; // the question answers, or the car that has nothing to ask
        return frame.statusBar().say(frame.statusBar().field(StatusField::link).hint); // which knows why
    }
    // Nothing is left to write when the maps are stored and no page of user names is dirty, so
    // clearing the marks is enough. Offline this test fails and storeMaps takes over.
    if (link.isConnected() && map.home.isStored() && map.userNames.dirtyPages.none())
        return clearMarks(frame, Text::alreadyPermanent);
    storeMaps(frame);
}

void restoreDefaults(QorFrame& frame) {
    // Read before the questions: if the ECU goes while the user is answering, resetProject still
    // knows that one was expected.
    const bool isForEcu = communication().runsProject();
    // The defaults are tried on a copy, so their faults can be shown while the open project is
    // still unchanged.
    eMemoryMap defaults(mainMemoryMap());
    defaults.setDefaults();
    // Handed over as a function, so mayReplaceProject decides whether and when to ask. The faults
    // come up after the first question is answered with yes.
    const auto isWanted = [&] {
        return confirm(&frame, {.text = lossOfValues() + localizedText(Text::askRestoreDefaults),
                                .caption = Text::pleaseConfirm,
                                .isWarning = true}) &&
               acceptsFaults(&frame, defaults, faultsOf(defaults));
    };
    if (mayReplaceProject(&frame, defaults, isWanted)) resetProject(frame, isForEcu);
}

void resetProject(QorFrame& frame, bool isForEcu) {
    eMemoryMap& map = mainMemoryMap();
    const auto replaced = replaceProject(map, ValuesHome::Origin::defaults(), [&] { map.setDefaults(); });
    // showFailure returns true when there was a failure; then nothing is sent to the ECU.
    if (showFailure(&frame, replaced)) return;
    if (writeProjectToEcu(&frame, isForEcu)) return;
    showError(&frame, Text::ecuWriteFailed);
}

void undoEdit(QorFrame& frame) {
    eMemoryMap& map = mainMemoryMap();
    if (isKeyRepeating() || !map.undo.canUndo()) return;
    if (cancelTypedEntries(frame)) return; // nothing later can be meant
    if (undoGuard().takeRefusal()) return frame.statusBar().say(localizedText(Text::nothingToUndo));
    // The name is read before the step moves the position. With position 3 the step to undo is
    // number 2.
    const wxString step = map.undo.stepName(map.undo.position() - 1);
    if (!mayStep(frame, UndoGuard::Way::back, Text::askUndoSettings, step)) return;
    if (showFailure(&frame, map.undo.undo())) return;
    frame.statusBar().say(localizedText(Text::stepUndone, step));
}

void redoEdit(QorFrame& frame) {
    eUndo& undo = mainMemoryMap().undo;
    if (isKeyRepeating() || !undo.canRedo()) return;
    // Here the position itself is the index: after an undo from 3 to 2, redo names step 2, the
    // same one.
    const wxString step = undo.stepName(undo.position());
    if (!mayStep(frame, UndoGuard::Way::forth, Text::askRedoSettings, step)) return;
    if (showFailure(&frame, undo.redo())) return;
    frame.statusBar().say(localizedText(Text::stepRedone, step));
}
