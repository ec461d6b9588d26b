#include <gdk/gdk.h>
#include <gtest/gtest.h>
#include <wx/evtloop.h>
#include <wx/wx.h>

namespace {

/// The tests run inside the application, with an event loop that they turn themselves (see windowTest.h).
class TestApp : public wxApp {
public:
    bool OnInit() override {
        SetExitOnFrameDelete(false);
        return true;
    }
};

} // namespace

wxIMPLEMENT_APP_NO_MAIN(TestApp);

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    gdk_set_allowed_backends("x11");
    wxEntryStart(argc, argv);
    delete wxLog::SetActiveTarget(new wxLogStderr);
    wxTheApp->CallOnInit();

    int result = 0;
    {
        wxGUIEventLoop loop;
        wxEventLoopActivator active(&loop);
        result = RUN_ALL_TESTS();
    }
    wxTheApp->OnExit();
    wxEntryCleanup();
    return result;
}
