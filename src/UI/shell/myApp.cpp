#include "UI/shell/myApp.h"

#include <wx/frame.h>

bool MyApp::OnInit() {
    auto* frame = new wxFrame(nullptr, wxID_ANY, "Qor", wxDefaultPosition, wxSize(1000, 700));
    frame->Show();
    return true;
}
