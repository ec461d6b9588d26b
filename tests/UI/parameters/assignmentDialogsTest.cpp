/*
 * Opens the lists of assigned outputs and inputs and the page for naming analog inputs by their
 * menu commands, and checks them against the memory map. Settings are written to the map first,
 * then the dialog is read or filled in by a handler while the command runs. Names entered on the
 * page show up in the map and in the list of inputs.
 */
#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/commandTable.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/noticeLine.h"
#include "UI/properties/propertyPage.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/listctrl.h>

namespace {

/// The lists of the ECU's outputs and inputs, and the user's names for them, as the menus open them.
class AssignmentDialogsTest : public testing::Test, protected TestClient {
protected:
    AssignmentDialogsTest() { start(); }

    struct Line {
        std::string channel, users;
        wxColour ground;
    };
    std::vector<Line> linesOf(int command) {
        std::vector<Line> lines;
        TestUser user;
        // The handler fills the lines while run() below is waiting for the dialog, so they are
        // complete when it returns. The list has to be the dialog's first child, or the cast
        // throws.
        user.works([&](wxDialog& dialog) {
            auto& list = dynamic_cast<wxListCtrl&>(*dialog.GetChildren().front());
            for (int row = 0; row < list.GetItemCount(); ++row)
                lines.push_back({list.GetItemText(row).utf8_string(), list.GetItemText(row, 1).utf8_string(),
                                 list.GetItemBackgroundColour(row)});
            press(dialog, wxID_OK);
        });
        run(command);
        return lines;
    }
};

} // namespace

TEST_F(AssignmentDialogsTest, TellWhoUsesAnOutput) {
    eMemoryMap& map = mainMemoryMap();
    map.variablesImage.fill(0); // nothing is assigned
    map.setRawValueByName("idleValveType", 5);
    map.setRawValueByName("boostControlType", 2);
    const std::vector<Line> outputs = linesOf(Command::assignedOutputs);
    ASSERT_EQ(outputs.size(), 22u);
    for (const Line& line : outputs) {
        const bool isBridge = line.channel.starts_with("HBRIDGE");
        const bool isShared = line.channel.starts_with("HBRIDGE2");
        // HBRIDGE2 also begins with HBRIDGE, so the shared case is decided first. Red marks
        // outputs with several users, green those in use and yellow the free ones.
        EXPECT_EQ(line.ground, isShared ? *wxRED : isBridge ? *wxGREEN : *wxYELLOW) << line.channel;
        EXPECT_EQ(line.users == "Unassigned output", !isBridge) << line.channel;
    }
    EXPECT_EQ(linesOf(Command::assignedInputs).size(), 77u);
}

TEST_F(AssignmentDialogsTest, UserNamesAreStoredTogether) {
    eUserNames& names = mainMemoryMap().userNames;
    constexpr int firstAnalogInput = 22;
    // Cancel comes first: after OK the name would already be stored, and the empty name expected
    // after Cancel could not be seen.
    for (const int button : {wxID_CANCEL, wxID_OK}) {
        TestUser user;
        user.works([=](wxDialog& dialog) {
            const auto& page = dynamic_cast<PropertyPage&>(*dialog.GetChildren().front());
            EXPECT_TRUE(waitFor([&] { return page.selectedRow() == "Analog input 1"; }));
            typeText("o");
            findAll<wxTextCtrl>(page).at(0)->WriteText(L"łóżko");
            // This OK must not close the dialog. The notice lists only the letters that are
            // refused, so "ó" is missing from it.
            press(dialog, wxID_OK);
            EXPECT_EQ(findAll<NoticeLine>(page).at(0)->text(), localizedText(Text::lettersNotInEcu, L"łż"));
            // The new text replaces the refused one, and only then does the button of this pass
            // end the dialog.
            typeText("Boost knob");
            press(dialog, button);
        });
        run(Command::nameAnalogInputs);
        EXPECT_EQ(names.getUserName(firstAnalogInput), button == wxID_OK ? "Boost knob" : "");
    }
    EXPECT_EQ(linesOf(Command::assignedInputs).front().channel, "Analog input 1 (Boost knob)");
}
