#pragma once

#include "UI/mainFrame/mainFrame.h"
#include "UI/shell/clientRun.h"
#include "support/common/tempFolder.h"
#include "support/windows/windowTest.h"

#include <memory>
#include <optional>

/// The whole client in a test: it runs on the delivered data, and the user's files lie in a folder that ends
/// with the test.
///
///     TestClient client;
///     client.start();
///     client.run(Command::showEventLog);
class TestClient {
public:
    explicit TestClient(RunMode mode = {});
    ~TestClient();

    /// `ports` leads to a simulated ECU, see SimulatedEcu. Its device is known already, as "Test car".
    void start(const wxString& ports = {});
    void stop() { m_run.reset(); }

    QorFrame& frame() { return m_run->frame(); }
    /// What a menu item with this command does.
    void run(int command);

    /// The edition's folder in the user's documents.
    wxString file(const wxString& name) const;

    const TempFolder folder;
    /// Else the desktops are empty at the start, and a test sees only the windows that it opens.
    bool startsWithDeliveredWindows = false;

private:
    std::unique_ptr<ClientRun> m_run;
};
