/*
 * Types settings into parameter pages and reads them back from a simulated ECU. inEcu() fetches
 * the images anew, so a value that stayed on the PC is not mistaken for a sent one. Some entries
 * change other fields, are marked red or are limited.
 */
#include "Core/link/communication.h"
#include "Foundation/texts/localizedTexts.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/parameterPages.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

/// Settings typed into their pages, as the ECU has them afterwards.
class ParameterEditsTest : public testing::Test, protected TestClient {
protected:
    ParameterEditsTest() {
        // The ECU is a member and exists only after the base classes, so the client is started
        // here.
        start(ecu.port());
        EXPECT_TRUE(waitFor([] { return communication().isConnected(); }, 10000));
    }

    /// The value in the ECU, read anew.
    static int inEcu(const char* name) {
        eMemoryMap& map = mainMemoryMap();
        // Overwrites the map with the ECU's images, and the value is then taken from there.
        EXPECT_TRUE(communication().receiveImages());
        EXPECT_FALSE(map.differsFromEcuImage());
        return map.getRawValueByName(name);
    }

    SimulatedEcu ecu;
};

} // namespace

TEST_F(ParameterEditsTest, TheEcuHasWhatThePageShows) {
    OpenPage trigger("Ignition", "Primary trigger");
    trigger.enter("Number of teeth", "36");
    EXPECT_EQ(inEcu("numTeeth"), 36);

    // The type "60 teeth and a reference pin" brings its teeth along.
    trigger.select("Trigger type");
    // Return opens the list, three steps down lead to type 3, and Return takes it.
    for (const int key : {WXK_RETURN, WXK_DOWN, WXK_DOWN, WXK_DOWN, WXK_RETURN})
        pressKey(key);
    EXPECT_EQ(inEcu("primTrigerType"), 3);
    EXPECT_EQ(inEcu("numTeeth"), 60);
    EXPECT_EQ(trigger.shown("Number of teeth"), "60");
}

TEST_F(ParameterEditsTest, ImpossibleValuesAreTold) {
    OpenPage trigger("Ignition", "Primary trigger");
    {
        TestUser user;
        user.works([](wxDialog& report) { report.Close(); });
        trigger.enter("Trigger angle", "181");
        EXPECT_TRUE(trigger.isRed("Trigger angle"));
        // Red is a mark and no refusal: 181 is sent all the same, while 180 is still in range.
        EXPECT_EQ(inEcu("triggerAngle"), 181);
    }
    trigger.enter("Trigger angle", "180");
    EXPECT_FALSE(trigger.isRed("Trigger angle"));

    mainMemoryMap().setRawValueByName("dsgEnable", 16);
    communication().writeVariables(mainMemoryMap().getVariable("dsgEnable")->byteOffset, 1);
    OpenPage gearbox("DSG Gearbox", "DSG parameters");
    TestUser user;
    user.answers(wxOK);
    gearbox.enter("Nominal gearbox torque", "600");
    EXPECT_EQ(user.messages().back(), localizedText(307));
    // 600 is told as too high and replaced by 509, on the page as in the ECU.
    EXPECT_EQ(gearbox.shown("Nominal gearbox torque"), "509");
    EXPECT_EQ(inEcu("dsgMDNorm"), 509);
}
