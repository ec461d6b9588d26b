#pragma once

#include "UI/framework/dialogFitting.h"
#include "UI/framework/wheelGuard.h"

#include <wx/app.h>

#include <memory>

class ClientRun;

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

    DialogPlacer m_dialogPlacer;
    WheelGuard m_wheelGuard;
    std::unique_ptr<ClientRun> m_run;
};
