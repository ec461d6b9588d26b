/*
 * Lists which function opens each kind of child window; the table is static because the returned
 * factories refer to it and the caller gets only a reference.
 */
#include "UI/shell/clientWindows.h"

#include "UI/explorer/windowFactories.h"
#include "UI/gauges/gaugeChild.h"
#include "UI/gauges/logGroupWindow.h"
#include "UI/parameters/variablesWindow.h"
#include "UI/tables/tableWindows.h"

const WindowFactories& clientWindows() {
    static constexpr ChildFactory children[] = {
        {eChildKind::variables, openParameterPage},
        {eChildKind::table, openTable},
        {eChildKind::gauge, openGauge},
        {eChildKind::logGroup, openLogGroup},
    };
    static constexpr WindowFactories factories{.children = children};
    return factories;
}
