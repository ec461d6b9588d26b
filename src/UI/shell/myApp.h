#pragma once

#include <wx/app.h>

#include <memory>

class ClientRun;

/// The client's application object: its start-up builds the run, in order, and its exit takes it down in
/// reverse.
class MyApp : public wxApp {
public:
    MyApp();
    ~MyApp() override;

    bool OnInit() override;
    int OnExit() override;

private:
    std::unique_ptr<ClientRun> m_run;
};
