/*
 * Checks that a change which would put two uses on one output pin is made only with the user's
 * consent. The same rule is tried through the trigger wizard, the function editor, the import of
 * selected data and the opening of a project. In each test the dialogs' steps and answers are
 * lined up first, in the order in which the dialogs will appear, and then the command runs through
 * them. Afterwards the last message must name the pin, and hasChanged() tells whether the map was
 * touched.
 */
#include "UI/framework/changeConsent.h"

#include "Application/configTree/configTree.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/partialProject.h"
#include "Project/files/projectFile.h"
#include "Project/presets/triggerPreset.h"
#include "UI/commands/projectCommands.h"
#include "UI/projects/selectedData.h"
#include "UI/properties/propertyGrid.h"
#include "UI/userLogic/userFunctionsWindow.h"
#include "UI/wizards/triggerWizard.h"
#include "support/windows/controls.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

namespace {

constexpr int aux1 = 1, injector5 = 11; ///< the fuel pump's output, and the fan's

class ChangeConsent : public testing::Test, protected TestClient {
protected:
    ChangeConsent() {
        start();
        map().setRawValueByName("coolantFanOutput", injector5);
        // The values get a copy on disk, so that they count as safe and hasChanged() starts out
        // false.
        map().home.copied(folder.write("copy.qorn3", ""));
    }

    static const eParamBlock& node(const char* item, const char* window) {
        return *configTree().findParamBlock(item, window);
    }
    static eMemoryMap& map() { return mainMemoryMap(); }
    // Either sign is enough: values that are not kept anywhere yet, or a step that could be
    // undone.
    static bool hasChanged() { return !map().home.isSafe() || map().undo.canUndo(); }

    TestUser user;
};

} // namespace

TEST_F(ChangeConsent, ATriggerPresetDoesNotTakeTheFansOutput) {
    const auto presets = listTriggerPresets(programPaths().triggersFolder());
    // The position in the list serves as the value of the wizard's choice, so the wizard has to
    // offer the presets in this same order.
    const long sixCylinders =
        std::ranges::find(presets, "6 cyl 60-2 with cam", &TriggerPreset::name) - presets.begin();
    // No comes first because it must leave the map as it was; the Yes then starts from the same
    // values.
    for (const int answer : {wxNO, wxYES}) {
        user.works([&](wxDialog& wizard) {
            PropertyGrid& grid = *findAll<PropertyGrid>(wizard).front();
            grid.ChangePropertyValue(grid.GetPropertyByLabel("Predefined triggers"), sixCylinders);
            settle();
            press(wizard, wxID_OK);
            // After a No the wizard is still open with its choices and has to be cancelled here,
            // or its modal loop would not end. After a Yes it has closed itself and a summary
            // follows.
            EXPECT_EQ(wizard.IsModal(), answer == wxNO);
            if (answer == wxNO) press(wizard, wxID_CANCEL);
        });
        user.answers(answer);
        if (answer == wxYES) user.works([](wxDialog& summary) { press(summary, wxID_OK); });
        showTriggerWizard(&frame(), node("Ignition", "Trigger wizard"));
        EXPECT_TRUE(user.messages().back().Contains(
            "Injector 5: Fueling/Injectors/Injectors phase/Cylinder 5, Outputs/Coolant fan/Output\n"));
        EXPECT_EQ(hasChanged(), answer == wxYES);
    }
}

TEST_F(ChangeConsent, AUserFunctionDoesNotTakeTheFuelPumpsOutput) {
    user.works([](wxDialog& editor) {
        wxChoice& outputs = *findAll<wxChoice>(editor).front();
        // The list tells beside each pin what uses it already, and the entry's index is the pin's
        // number.
        EXPECT_TRUE(outputs.GetString(aux1).EndsWith(": Outputs/Fuel pump/Output"));
        outputs.SetSelection(aux1);
        press(editor, wxID_OK);
    });
    user.answers(wxNO);
    // Runs when the editor comes back after the No. The cancel is needed to let editUserFunction()
    // return.
    user.works([](wxDialog& editor) {
        EXPECT_EQ(findAll<wxChoice>(editor).front()->GetSelection(), aux1) << "his entries are still there";
        press(editor, wxID_CANCEL);
    });
    editUserFunction(&frame(), node("Functions", "Fn 1"));
    EXPECT_TRUE(user.messages().back().Contains("Aux 1: Fn 1, Outputs/Fuel pump/Output\n"));
    EXPECT_FALSE(hasChanged());
}

TEST_F(ChangeConsent, SelectedDataDoNotTakeTheFuelPumpsOutput) {
    const wxString path = folder.path("fan.qorn3part");
    // The fan is put on the pump's pin just for writing the file, then set back. The conflict thus
    // exists in the file alone, and the import has to notice it.
    map().setRawValueByName("coolantFanOutput", aux1);
    ASSERT_TRUE(writePartialProjectFile(map(), {.variables = {"coolantFanOutput"}}, path));
    map().setRawValueByName("coolantFanOutput", injector5);
    user.works([](wxDialog& selection) { press(selection, wxID_OK); });
    user.answers(wxNO);
    user.works([](wxDialog& selection) { press(selection, wxID_CANCEL); }); // it is still there
    importSelectedDataFile(&frame(), path, &node("Outputs", "Coolant fan"));
    EXPECT_TRUE(user.messages().back().Contains("Aux 1: "));
    EXPECT_FALSE(hasChanged());
}

TEST_F(ChangeConsent, AnOpenedProjectDoesNotPutTheFuelPumpOnAnInjector) {
    const wxString path = folder.path("other.qorn3");
    // A copy, so that the open map keeps its own fuel pump output while the other project is
    // prepared.
    eMemoryMap other(map());
    // Pin 7 is Injector 1, four below Injector 5 with its 11.
    other.setRawValueByName("fuelPumpOutput", 7);
    ASSERT_TRUE(writeProjectFile(other, path, false));
    user.answers(wxNO);
    EXPECT_FALSE(openProjectFile(frame(), path));
    EXPECT_TRUE(user.messages().back().Contains("Injector 1: "));
    EXPECT_FALSE(hasChanged());
}
