/*
 * Starts a whole client in a folder of its own, optionally connected to a simulated ECU, and turns
 * the GTK loop for it. The folder is a member ahead of the run, so the list of known devices is
 * written before the client starts.
 */
#include "client.h"

#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "UI/desktops/tabbedView.h"
#include "clocks.h"

#include <gtk/gtk.h>

Home::Home() {
    const wxString devices = path(getProductFolderName()) + "/devices.xml";
    const char* known = R"(<devices><device id="514f5253494d000000000001" name="Car"/></devices>)";
    if (!ensureFolder(wxPathOnly(devices)) || !writeWholeFile(devices, known)) std::abort();
}

Client::Client(const wxString& port)
    : run({.programFolder = QOR_BUILD_DIR,
           .userValuesFile = folder.path("values.conf"),
           .documentsFolder = folder.path(),
           .wantedPorts = port}) {
    run.show();
    untilPainted(run.frame());
}

void Client::showDesktop(int desktop) {
    run.frame().desktopBar().selectTab(desktop);
    untilPainted(run.frame());
}

void Client::showEmptyDesktop() {
    showDesktop(run.frame().desktopBar().tabCount() - 1);
}

// The simulated ECU is the first base, so its port exists before the client is started with it,
// and the client is destroyed before the ECU.
DrivingClient::DrivingClient() : SimulatedEcu({"--engine=drive"}), Client(port()) {
    while (!communication().isConnected() || frameStore().storedFrameCount() < 5 * logFrameRate)
        gtk_main_iteration();
    showEmptyDesktop();
}

double loadDuring(double seconds) {
    const double start = wallSeconds(), worked = workingSeconds();
    while (wallSeconds() < start + seconds)
        gtk_main_iteration();
    // Waiting for events takes next to no processor time: 0.75 s of work in 5 s gives 0.15.
    return (workingSeconds() - worked) / (wallSeconds() - start);
}
