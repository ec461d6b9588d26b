#pragma once

#include <wx/app.h>

#include <memory>

class ClientRun;
struct CommandLine;

/// The client's application object. Its start settles the edition, builds the run and opens the files that
/// the program was started with.
class MyApp : public wxApp {
public:
    MyApp();
    ~MyApp() override;

    bool OnInit() override;
    int OnExit() override;

private:
    void endSession();

    std::unique_ptr<ClientRun> m_run;
};
