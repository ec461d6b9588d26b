/*
 * Assigns to each kind of child window, and to each tree node that opens a dialog, the function
 * that opens it. The assignments stand in two constant tables, which clientWindows hands out
 * together by reference. Functions that already have the signature of a row are entered as they
 * are; the others are adapted, child windows by the template `open` and dialogs by small lambdas.
 */
#include "UI/commands/clientWindows.h"

#include "Foundation/helpers/completeTable.h"
#include "UI/autotune/autotuneCommands.h"
#include "UI/dyno/dynoWindow.h"
#include "UI/explorer/windowFactories.h"
#include "UI/gauges/gaugeChild.h"
#include "UI/gauges/logGroupWindow.h"
#include "UI/logGraph/graphLogWindow.h"
#include "UI/parameters/variablesWindow.h"
#include "UI/projects/projectComment.h"
#include "UI/projects/projectCompareWindow.h"
#include "UI/quickTune/quickTuneDisplay.h"
#include "UI/scatter/scatterPlotWindow.h"
#include "UI/scope/scopeWindow.h"
#include "UI/tables/tableWindows.h"
#include "UI/userLogic/userCanStreamWindow.h"
#include "UI/userLogic/userFunctionsWindow.h"
#include "UI/wizards/sensorWizards.h"
#include "UI/wizards/throttleTunerDialog.h"
#include "UI/wizards/triggerWizard.h"

namespace {

/// A window that needs to know no more of its subject than this.
template <typename Window, auto... facts>
eChildFrame* open(MdiArea& area, [[maybe_unused]] const WindowSubject& subject) {
    // `facts` are pointers to members of the subject, and each becomes one argument:
    // open<eGaugeChild, &WindowSubject::number> calls openChild<eGaugeChild>(area,
    // subject.number). open<eScopeWindow> names none and passes the area alone, which leaves
    // `subject` unused.
    return openChild<Window>(area, subject.*facts...);
}

} // namespace

const WindowFactories& clientWindows() {
    static constexpr ChildFactory children[] = {
        {eChildKind::variables, openParameterPage},
        {eChildKind::table, openTable},
        {eChildKind::autotune, openAutotuneWindow},
        {eChildKind::gauge, open<eGaugeChild, &WindowSubject::number>},
        {eChildKind::logGroup, open<eLogGroupWindow, &WindowSubject::name>},
        {eChildKind::dyno, openDynoWindow},
        {eChildKind::scatter, openScatterWindow},
        {eChildKind::graphLog, open<eGraphLogWindow, &WindowSubject::number>},
        {eChildKind::projectComparator, openProjectComparator},
        {eChildKind::scope, open<eScopeWindow>},
        {eChildKind::tuneDisplay, open<eQuickTuneDisplay>},
    };
    // Checked at compile time, so a new kind of child window needs its row above before the
    // program builds again.
    static_assert(isComplete(children, &ChildFactory::kind, eChildKind::none), "an eChildKind lacks its row");
    // The lambdas wrap functions that need only the parent: they accept the parameter block that
    // every row is given and drop it. No compile-time check covers this table.
    static constexpr DialogFactory dialogs[] = {
        {NodeWindow::autotune, [](wxWindow* parent, const eParamBlock&) { runAutotune(parent); }},
        {NodeWindow::injectorsWizard, showInjectorsWizard},
        {NodeWindow::coilsWizard, showCoilsWizard},
        {NodeWindow::pressureWizard, showPressureWizard},
        {NodeWindow::temperatureWizard, showTemperatureWizard},
        {NodeWindow::triggerWizard, showTriggerWizard},
        {NodeWindow::throttleCalibration,
         [](wxWindow* parent, const eParamBlock&) { calibrateThrottle(parent); }},
        {NodeWindow::userFunction, editUserFunction},
        {NodeWindow::canStream, [](wxWindow* parent, const eParamBlock&) { editUserCanStream(parent); }},
        {NodeWindow::projectComment,
         [](wxWindow* parent, const eParamBlock&) { editProjectComment(parent); }},
    };
    // Static like the tables, so the returned reference stays valid after the call, and every call
    // returns the same object.
    static constexpr WindowFactories factories{.children = children, .dialogs = dialogs};
    return factories;
}
