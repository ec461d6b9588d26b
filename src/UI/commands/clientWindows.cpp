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

const WindowFactories& clientWindows() {
    static constexpr ChildFactory children[] = {
        {eChildKind::variables, openParameterPage},
        {eChildKind::table, openTable},
        {eChildKind::autotune, openAutotuneWindow},
        {eChildKind::gauge, openGauge},
        {eChildKind::logGroup, openLogGroup},
        {eChildKind::dyno, openDynoWindow},
        {eChildKind::scatter, openScatterWindow},
        {eChildKind::graphLog, openGraphLog},
        {eChildKind::projectComparator, openProjectComparator},
        {eChildKind::scope, openScope},
        {eChildKind::tuneDisplay, openTuneDisplay},
    };
    static_assert(isComplete(children, &ChildFactory::kind, eChildKind::none), "an eChildKind lacks its row");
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
    static constexpr WindowFactories factories{.children = children, .dialogs = dialogs};
    return factories;
}
