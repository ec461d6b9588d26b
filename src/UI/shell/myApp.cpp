#include "UI/shell/myApp.h"

#include "UI/shell/clientRun.h"
#include "UI/shell/startFrame.h"

#include <wx/filename.h>
#include <wx/image.h>
#include <wx/log.h>
#include <wx/stdpaths.h>

MyApp::MyApp() = default;
MyApp::~MyApp() = default;

bool MyApp::OnInit() {
    // By itself the toolkit shows every logged error in a box.
    delete wxLog::SetActiveTarget(new wxLogStderr);
    wxInitAllImageHandlers();

    m_run = std::make_unique<ClientRun>(wxPathOnly(wxStandardPaths::Get().GetExecutablePath()));
    if (!m_run->start()) return false;
    (new StartFrame)->Show();
    return true;
}

int MyApp::OnExit() {
    m_run.reset();
    return wxApp::OnExit();
}
