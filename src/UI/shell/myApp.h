#pragma once

#include <wx/app.h>

/// The client's application object: its start-up builds the run, in order, and its exit takes it down in
/// reverse.
class MyApp : public wxApp {
public:
    bool OnInit() override;
};
