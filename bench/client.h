#pragma once

#include "UI/mainFrame/mainFrame.h"
#include "UI/shell/clientRun.h"
#include "support/common/tempFolder.h"
#include "support/endToEnd/simulatedEcu.h"
#include "toolkit.h"

/// A user's folder in which the simulated ECU has a name already, so that no client asks for one.
struct Home : TempFolder {
    Home();
};

/// The whole client, with what a call paints included.
struct Client {
    Home folder;
    ClientRun run;

    /// Without a port it stays offline.
    explicit Client(const wxString& port = {});
    eMainTreeView& explorer() { return run.frame().explorer(); }
    void showDesktop(int desktop);
    void showEmptyDesktop();
};

/// The client five seconds into a drive of the simulated car, on an empty desktop.
struct DrivingClient : private SimulatedEcu, Client {
    DrivingClient();
};

/// Lets the client work, and tells for which part of that time the GUI thread was busy.
double loadDuring(double seconds);
