/*
 * Sets up a client run inside a temporary folder and drives it by menu commands. The constructor
 * sets the global run mode and writes a device list, start() adds a layout and builds the run, and
 * the destructor takes the run down before it resets the mode. The waits in start() and run()
 * leave the client at rest for the test's next look.
 */
#include "support/windows/testClient.h"

#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "support/common/paths.h"

#include <gtest/gtest.h>

namespace {

/// The delivered tabs and graph pages.
void writeLayoutWithoutWindows(const wxString& path) {
    const auto layout = loadXmlFile(programFolder() + "/XML/programDefault" + getLayoutExtension());
    ASSERT_TRUE(layout);
    wxXmlNode* windows = findXmlChild(layout->GetRoot(), "windows");
    // RemoveChild only unlinks the node, so it has to be deleted here. Taking the first child each
    // time avoids stepping on from a deleted one.
    while (wxXmlNode* window = windows->GetChildren()) {
        windows->RemoveChild(window);
        delete window;
    }
    EXPECT_TRUE(writeXmlFile(path, *layout));
}

} // namespace

TestClient::TestClient(RunMode mode) {
    runMode() = mode;
    // The empty name yields the folder itself, which must exist before the device list is written
    // into it.
    ensureFolder(file(wxString()));
    const auto written = writeWholeFile(file("devices.xml"),
                                        "<devices version=\"1.0\"><device id=\"514f5253494d000000000001\" "
                                        "name=\"Test car\"/></devices>");
    EXPECT_TRUE(written);
}

TestClient::~TestClient() {
    // Explicit, because members are destroyed only after this body, and the client would then
    // outlive its run mode.
    m_run.reset();
    runMode() = {};
}

wxString TestClient::file(const wxString& name) const {
    return folder.path(getProductFolderName()) + "/" + name;
}

void TestClient::start(const wxString& ports) {
    // The flag is read here alone, so a test has to set it before start(). The layout is written
    // before the run is created.
    if (!startsWithDeliveredWindows) writeLayoutWithoutWindows(file("userDefault" + getLayoutExtension()));
    m_run = std::make_unique<ClientRun>(ClientSurroundings{.programFolder = programFolder(),
                                                           .userValuesFile = folder.path("values.conf"),
                                                           .documentsFolder = folder.path(),
                                                           .wantedPorts = ports});
    m_run->show();
    settle();
}

// Needs a start() before it, since frame() reaches through m_run. The event is handled before
// ProcessWindowEvent returns; settle() then delivers what it set off.
void TestClient::run(int command) {
    wxCommandEvent event(wxEVT_MENU, command);
    event.SetEventObject(&frame());
    frame().ProcessWindowEvent(event);
    settle();
}
