#include "UI/shell/myApp.h"

#include "UI/shell/clientRun.h"

#include <wx/image.h>
#include <wx/log.h>
#include <wx/stdpaths.h>

MyApp::MyApp() = default;
MyApp::~MyApp() = default;

bool MyApp::OnInit() {
    // By itself the toolkit shows every logged error in a box.
    delete wxLog::SetActiveTarget(new wxLogStderr);
    wxInitAllImageHandlers();

    const wxString programFolder = wxPathOnly(wxStandardPaths::Get().GetExecutablePath());
    m_run = std::make_unique<ClientRun>(ClientSurroundings::ofSystem(programFolder));
    m_run->show();
    return true;
}

int MyApp::OnExit() {
    m_run.reset();
    return wxApp::OnExit();
}
