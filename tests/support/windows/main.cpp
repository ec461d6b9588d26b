#include "support/common/missingNames.h"
#include "support/windows/windowTest.h"

#include "Foundation/helpers/textHelpers.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/toolkitSetup.h"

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
        wxInitAllImageHandlers();
        setUpToolkit();
        return true;
    }

private:
    DialogPlacer m_dialogPlacer;
};

/// A broken rule of the toolkit would open a box that nobody closes.
void failTest(const wxString& file, int line, const wxString&, const wxString& condition,
              const wxString& text) {
    ADD_FAILURE_AT(file.utf8_str(), line) << condition << " " << text;
}

/// What GTK complains of is mostly a window that is laid out too early or too small.
GLogWriterOutput failTest(GLogLevelFlags level, const GLogField* fields, gsize count, gpointer) {
    if (level & (G_LOG_LEVEL_CRITICAL | G_LOG_LEVEL_WARNING)) {
        char* const text = g_log_writer_format_fields(level, fields, count, FALSE);
        ADD_FAILURE() << text;
        g_free(text);
    }
    return g_log_writer_default(level, fields, count, nullptr);
}

} // namespace

wxIMPLEMENT_APP_NO_MAIN(TestApp);

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    g_log_set_writer_func(failTest, nullptr, nullptr);
    failForMissingNames();
    learnAllLetters();
    gdk_set_allowed_backends("x11");
    wxEntryStart(argc, argv);
    wxSetAssertHandler(failTest);
    delete wxLog::SetActiveTarget(new wxLogStderr);
    wxTheApp->CallOnInit();

    int result = 0;
    {
        wxGUIEventLoop loop;
        const wxEventLoopActivator active(&loop);
        const DialogWatch dialogs;
        result = RUN_ALL_TESTS();
    }
    wxTheApp->OnExit();
    wxEntryCleanup();
    return result;
}
