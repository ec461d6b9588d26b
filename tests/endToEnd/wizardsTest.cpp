#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/parameters/faults.h"
#include "Application/shell/commandTable.h"
#include "Application/wizards/calibrationManager.h"
#include "Application/wizards/throttleBench.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/presets/triggerPreset.h"
#include "UI/properties/propertyGrid.h"
#include "UI/properties/propertyWindow.h"
#include "UI/wizards/sensorWizards.h"
#include "UI/wizards/triggerWizard.h"
#include "support/endToEnd/connectedClient.h"
#include "support/windows/keyboard.h"

#include <gmock/gmock.h>

namespace {

template <typename Window>
Window& partOf(wxWindow& parent) {
    for (wxWindow* child : parent.GetChildren())
        if (auto* found = dynamic_cast<Window*>(child)) return *found;
    throw std::runtime_error("the dialog lacks a part");
}

/// Gives a row a value, as the user would.
void enter(wxDialog& dialog, const wxString& row, const wxVariant& value) {
    auto& grid = partOf<PropertyGrid>(partOf<PropertyPage>(dialog));
    grid.ChangePropertyValue(grid.GetPropertyByLabel(row), value);
    settle();
}

void pressOk(wxDialog& dialog) {
    press(dialog, wxID_OK);
}

class Wizards : public ConnectedClient {
protected:
    Wizards() : ConnectedClient({"--engine=off"}) {}

    static const eParamBlock& node(const char* item, const char* name) {
        return *configTree().findParamBlock(item, name);
    }
    static int channel(const char* name) {
        return liveLogMap().findChannel(name)->rawValueIn(frameStore().newestFrame().bytes);
    }
    void setDbwMode(int mode) {
        map.setRawValueByName("dbwMode", mode);
        ASSERT_TRUE(communication().writeImages());
    }

    eMemoryMap& map = mainMemoryMap();
    TestUser user;
};

} // namespace

TEST_F(Wizards, EveryDeliveredPresetReachesTheEcuIsValidAndIsOneStep) {
    const eCalibrationManager& lists = calibrationManager();
    const struct {
        void (*show)(wxWindow*, const eParamBlock&);
        const eParamBlock& node;
        const char* row;
        std::size_t presets;
        bool hasSecondPage;
    } wizards[] = {
        {showTriggerWizard, node("Ignition", "Trigger wizard"), "Predefined triggers",
         listTriggerPresets(programPaths().triggersFolder()).size(), true},
        {showCoilsWizard, node("Ignition", "Ignition coils wizard"), "Predefined coils", lists.coils.size(),
         false},
        {showInjectorsWizard, node("Fueling", "Injectors wizard"), "Predefined injectors",
         lists.injectors.size(), false},
        {showPressureWizard, node("Sensors and inputs", "Pressure sensors wizard"), "Predefined sensors",
         lists.pressureSensors.size(), false},
        {showTemperatureWizard, node("Sensors and inputs", "CLT sensor wizard"), "Predefined sensors",
         lists.temperatureSensors.size(), true},
    };
    for (const auto& wizard : wizards) {
        ASSERT_GT(wizard.presets, 10u);
        user.works(pressOk);
        if (wizard.hasSecondPage) user.works(pressOk);
        wizard.show(&frame(), wizard.node);
        EXPECT_FALSE(map.undo.canUndo()) << wizard.node.name << " opens with what the project has";
        for (long preset = 0; preset < long(wizard.presets); ++preset) {
            SCOPED_TRACE(wizard.node.name.ToStdString() + " " + std::to_string(preset));
            user.works([&](wxDialog& dialog) {
                if (wizard.show == showPressureWizard) enter(dialog, "Sensor cal. table", 7L); // takes all
                enter(dialog, wizard.row, preset);
                pressOk(dialog);
            });
            if (wizard.hasSecondPage) user.works(pressOk);
            wizard.show(&frame(), wizard.node);

            EXPECT_EQ(map.getVariable(wizard.node.wndParam2)->elementBytes()[0], preset);
            EXPECT_TRUE(ecuAgrees());
            EXPECT_EQ(describeNewFaults({}, findFaults(map, configTree()), ChangeSource::wizard), "");
            ASSERT_EQ(map.undo.position(), map.home.isSafe() ? 0 : 1) << "unless it was in force";
            if (map.undo.canUndo()) run(Command::undo);
            EXPECT_TRUE(map.home.isSafe());
        }
    }
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(Wizards, AMeasuredFlowStaysUntilAnotherInjectorIsChosen) {
    const eParamBlock& injectors = node("Fueling", "Injectors wizard");
    const auto chooses = [&](std::vector<long> presets) {
        user.works([=](wxDialog& dialog) {
            for (const long preset : presets)
                enter(dialog, "Predefined injectors", preset);
            pressOk(dialog);
        });
        showInjectorsWizard(&frame(), injectors);
        return map.getRawValueByName("injectorsSize");
    };
    ASSERT_EQ(chooses({6}), 550);
    map.setRawValueByName("injectorsSize", 594); // of a regulator of 3.5 bar
    EXPECT_EQ(chooses({}), 594);
    EXPECT_EQ(chooses({3, 6}), 594);
    EXPECT_EQ(chooses({3}), 315);
}

TEST_F(Wizards, TheTriggerSummaryTellsTheFiringOrder) {
    user.works(pressOk);
    user.works([](wxDialog& summary) {
        EXPECT_THAT(partOf<wxTextCtrl>(summary).GetValue().utf8_string(),
                    testing::HasSubstr("1 -3 -4 -2 \n"));
        pressOk(summary);
    });
    showTriggerWizard(&frame(), node("Ignition", "Trigger wizard"));
}

TEST_F(Wizards, ARefusalLeavesTheWizardOpenAndWritesNothing) {
    const auto spoil = [](const char* row, wxVariant value) {
        return [=](wxDialog& dialog) {
            enter(dialog, row, value);
            pressOk(dialog);
            EXPECT_TRUE(dialog.IsModal());
            press(dialog, wxID_CANCEL);
        };
    };
    user.works(spoil("Voltage 0 [V]", 4.8));
    user.answers(wxOK);
    showPressureWizard(&frame(), node("Sensors and inputs", "Pressure sensors wizard"));

    user.works(spoil("Sensor R 2 [Ohm]", 20000.0));
    user.works(pressOk); // the ranges
    user.works(pressOk); // "for NTC sensors only"
    showTemperatureWizard(&frame(), node("Sensors and inputs", "CLT sensor wizard"));

    user.works(pressOk);
    user.answers(wxOK);
    run(Command::calibrateThrottle);
    EXPECT_EQ(user.messages().back(), localizedText(Text::enableDbw) + "\n- DBW/Parameters/Enable");

    EXPECT_EQ(map.undo.stepCount(), 0);
    EXPECT_TRUE(map.home.isSafe());
}

TEST_F(Wizards, ATableThatIsOnlyChosenShowsItsSensorAndStays) {
    const auto choosesTable = [](long table) {
        return [=](wxDialog& dialog) {
            enter(dialog, "Sensor cal. table", table);
            pressOk(dialog);
        };
    };
    const auto before = map.tablesImage;
    for (long table = 0; table < 8; ++table) {
        user.works(choosesTable(table));
        showPressureWizard(&frame(), node("Sensors and inputs", "Pressure sensors wizard"));
    }
    user.works(choosesTable(4));
    user.works(pressOk); // the ranges
    showTemperatureWizard(&frame(), node("Sensors and inputs", "Other temperature sensors wizard"));
    EXPECT_EQ(map.tablesImage, before);
}

TEST_F(Wizards, OkOnATableThatIsNoSensorsAsksWhetherToReplaceIt) {
    eMemoryMapTblEntry& clt = *map.getTable("cltTbl");
    const std::vector<int> delivered = clt.firstRow();
    clt.setFirstRow(std::vector<int>(clt.width, 80));
    ASSERT_TRUE(communication().writeImages());
    for (const int answer : {wxNO, wxYES}) {
        user.works(pressOk);
        user.answers(answer);
        if (answer == wxYES) user.works(pressOk); // the ranges
        showTemperatureWizard(&frame(), node("Sensors and inputs", "CLT sensor wizard"));
        EXPECT_EQ(clt.firstRow() == delivered, answer == wxYES);
    }
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(Wizards, AHeldEnterDoesNotStartTheThrottleTuner) {
    setDbwMode(1);
    user.works([&](wxDialog& dialog) {
        pressKey(WXK_RETURN);
        EXPECT_FALSE(dialog.IsModal());
    });
    run(Command::calibrateThrottle);
    EXPECT_FALSE(map.undo.canUndo());
}

TEST_F(Wizards, TheCloseBoxOfTheThrottleTunerAsksAndTakesAllBack) {
    setDbwMode(1);
    const auto before = map.variablesImage;
    user.works([&](wxDialog& dialog) {
        pressOk(dialog);
        EXPECT_TRUE(waitFor([&] { return map.getRawValueByName("dbwOverridedDC") > 50; }));
        dialog.Close();
        EXPECT_TRUE(dialog.IsModal());
        dialog.Close();
    });
    user.answers(wxNO);
    user.answers(wxYES);
    run(Command::calibrateThrottle);
    EXPECT_TRUE(map.variablesImage == before);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(Wizards, AThrottleThatAnotherClientLeftDrivenIsLetGoOnConnecting) {
    for (const char* name : {"calToolState", "dbwOverrideDC", "dbwOverridedDC"})
        map.setRawValueByName(name, 1);
    ASSERT_TRUE(communication().writeImages());
    clearThrottleOverrides(map); // of which only the other client knows
    map.home.lostTrack();
    user.answers(wxOK);
    ecu.setFault("hangup");
    ASSERT_TRUE(waitFor([&] { return !user.messages().empty(); }));
    EXPECT_EQ(user.messages().back(), localizedText(Text::dbwCalibrationAbandoned));
    EXPECT_EQ(map.getRawValueByName("dbwOverrideDC") + map.getRawValueByName("calToolState"), 0);
    EXPECT_TRUE(ecuAgrees());
}

TEST_F(Wizards, AnOpenOutputTestWorksAgainWhenTheCableIsBack) {
    user.works([this](wxDialog& dialog) {
        ecu.setFault("hangup");
        EXPECT_TRUE(waitFor([] { return !communication().isConnected(); }));
        EXPECT_TRUE(connects());
        EXPECT_TRUE(dialog.IsDescendant(wxWindow::FindFocus())) << "for Escape";
        enter(dialog, "Output", 7L);
        pressOk(dialog);
        EXPECT_TRUE(waitFor([] { return channel("outputTestActive") == 1; }));
        press(dialog, wxID_CANCEL);
    });
    run(Command::testOutputs);
    EXPECT_TRUE(waitFor([] { return channel("outputTestActive") == 0; }));
}

TEST_F(Wizards, EachOutputOfATestSaysWhatHangsThereAndBeginsWithTimesOfItsOwn) {
    user.works([](wxDialog& dialog) {
        auto& grid = partOf<PropertyGrid>(partOf<PropertyPage>(dialog));
        const auto value = [&](const char* row) { return grid.GetPropertyByLabel(row)->GetValueAsString(); };
        enter(dialog, "Output", 3L);
        enter(dialog, "Cycle on time  (ms) ", 500.0);
        enter(dialog, "Output", 7L);
        EXPECT_THAT(value("Output").utf8_string(), testing::EndsWith("Injectors phase/Cylinder 1"));
        EXPECT_EQ(value("Cycle on time  (ms) "), "10");
        enter(dialog, "Cycle on time  (ms) ", 20.0);
        enter(dialog, "Output", 17L);
        EXPECT_EQ(value("Cycle on time  (ms) "), "2") << "the coil's dwell at 14 V";
        press(dialog, wxID_CANCEL);
    });
    run(Command::testOutputs);
}

TEST_F(Wizards, ATestThatTheEcuDoesNotTakeIsToldInItsDialog) {
    user.works([this](wxDialog& dialog) {
        const auto isTold = [&] {
            auto& grid = partOf<PropertyGrid>(partOf<PropertyPage>(dialog));
            return grid.GetPropertyByLabel(localizedText(Text::ecuDidNotConfirm)) != nullptr;
        };
        enter(dialog, "Output", 7L);
        ecu.setFault("refuse=wcc");
        pressOk(dialog);
        EXPECT_TRUE(isTold());
        ecu.setFault("refuse=");
        pressOk(dialog);
        EXPECT_FALSE(isTold());
        press(dialog, wxID_CANCEL);
    });
    run(Command::testOutputs);
}

TEST_F(Wizards, TheCloseBoxStopsAnOutputTest) {
    user.works([](wxDialog& dialog) {
        enter(dialog, "Output", 7L);
        enter(dialog, "Num cycles", 2000.0);
        pressOk(dialog);
        EXPECT_TRUE(waitFor([] { return channel("outputTestActive") == 1; }));
        dialog.Close();
    });
    run(Command::testOutputs);
    EXPECT_TRUE(waitFor([] { return channel("outputTestActive") == 0; }));
}
