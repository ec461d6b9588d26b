/*
 * Sets alarms that go off at once in a client connected to a simulated ECU, then checks that the
 * info panel names them in full, is large enough for its text and does not cover the area of the
 * child windows.
 */
#include "Application/channels/logChannelSettings.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/connection/infoPanel.h"
#include "support/endToEnd/connectedClient.h"

#include <wx/dcclient.h>

/// What warns of a dying engine has to be read at once.
TEST(AlarmPanelTest, NamesEveryAlarmWholeAndHidesNoWindow) {
    SimulatedEcu ecu;
    TestClient client;
    client.start(ecu.port());
    std::vector<wxString> names;
    for (const char* name : {"oilPressure", "oilTemperature", "CLT", "IAT", "RPM", "MAP"})
        if (eLogMapEntry* const channel = liveLogMap().findChannel(name)) {
            channel->display.alarmEnabled = true;
            channel->display.alarmCondition = AlarmCondition::greater;
            // Together with the condition "greater", a limit this low is exceeded by ordinary
            // readings.
            channel->display.alarm = -1000;
            names.push_back(channel->userName);
        }
    // Names without a channel were skipped above; one of the six may be missing.
    ASSERT_GE(names.size(), 5u);

    const auto* const panel = [&]() -> const InfoPanel* {
        for (const wxWindow* child : client.frame().GetChildren())
            if (const auto* found = dynamic_cast<const InfoPanel*>(child)) return found;
        return nullptr;
    }();
    ASSERT_TRUE(panel);
    ASSERT_TRUE(waitFor([&] { return panel->IsShown(); }));
    settle();
    for (const wxString& name : names)
        EXPECT_TRUE(panel->text().Contains(name)) << name;
    // The cast is needed because wxClientDC takes a non-const window; the text is just measured.
    wxClientDC dc(const_cast<InfoPanel*>(panel));
    const wxSize needed = dc.GetMultiLineTextExtent(panel->text()), given = panel->GetClientSize();
    EXPECT_TRUE(given.x >= needed.x && given.y >= needed.y);
    EXPECT_FALSE(panel->GetScreenRect().Intersects(client.frame().area().GetScreenRect()));
}
