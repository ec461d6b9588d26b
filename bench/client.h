#pragma once

#include "UI/mainFrame/mainFrame.h"
#include "UI/shell/clientRun.h"
#include "support/common/tempFolder.h"
#include "toolkit.h"

/// The whole client without an ECU, with what a call paints included.
struct Client {
    TempFolder folder;
    ClientRun run{{.programFolder = QOR_BUILD_DIR,
                   .userValuesFile = folder.path("values.conf"),
                   .documentsFolder = folder.path(),
                   .wantedPorts = {}}};

    Client() {
        run.show();
        untilPainted(run.frame());
    }
    eMainTreeView& explorer() { return run.frame().explorer(); }
};
