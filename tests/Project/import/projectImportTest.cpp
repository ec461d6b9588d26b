/*
 * Runs whole projects through the conversion and checks that the result holds together: it
 * survives saving and reopening, runs the simulated engine, and can be applied to an open project
 * and undone. Faulty, random and damaged files must end in a conversion or in an abort. current
 * starts as a project of today's definition, but changedBySaving opens the saved conversion in it,
 * so what reads current.map afterwards sees the converted project.
 */
#include "Application/parameters/faults.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/import/oldProjects.h"
#include "Simulator/engineModel.h"
#include "support/common/configTrees.h"
#include "support/common/projectFiles.h"

#include <random>

namespace {

using testing::HasSubstr;

class ProjectImport : public OldProjects {
protected:
    /// The names of what reads differently after the converted project was saved and opened again.
    wxString changedBySaving() {
        const wxString path = foundation.folder.path("saved.qorn3");
        EXPECT_TRUE(writeProjectFile(*converted, path));
        EXPECT_TRUE(openProject(current.map, path));
        wxString names;
        for (const eMemoryMapEntry& variable : converted->variables())
            if (!variable.name.EndsWith("Checksum") &&
                variable.getRawValue() != current.map.getRawValueByName(variable.name))
                names << variable.name << ' ';
        for (const eMemoryMapTblEntry& table : converted->tables())
            if (!std::ranges::equal(table.bytes(), current.map.getTable(table.name)->bytes()))
                names << table.name << ' ';
        return names;
    }

    void loadDefinitionOf(const wxString& sample, eMemoryMap& map) {
        ASSERT_TRUE(sample == v1 ? map.parseXMLFile(foundation.program.firstGenerationDefinition(), 1227)
                                 : map.parseXMLFile(foundation.program.secondGenerationDefinition(), 2174));
    }

    /// Any value that the old generation allows.
    wxString randomValue(eMemoryMapEntry& variable) {
        // A variable with a list gets one of its choices, as a number between its limits need not
        // be one. The result is read back, so the file gets what the variable really holds.
        if (!variable.values.empty())
            variable.setRawValue(variable.values.items[random() % variable.values.items.size()].value);
        else
            variable.setRawValue(randomRaw(variable));
        return wxString() << variable.getRawValue();
    }

    wxString randomCells(const eMemoryMapTblEntry& table) {
        std::vector<int> cells(table.width * table.height);
        std::ranges::generate(cells, [&] { return randomRaw(table); });
        // An axis has to rise, so its cells are sorted. Equal neighbours can still come up and may
        // abort the import.
        if (table.isAxis) std::ranges::sort(cells);
        wxString data;
        // %X would print a negative number as its two's complement, so the sign is written apart:
        // -26 becomes -1A.
        for (const int cell : cells)
            data << wxString::Format("%s%X ", cell < 0 ? "-" : "", std::abs(cell));
        return data;
    }

    int randomRaw(const eMemoryMapEntry& entry) {
        // The limits are relative to the offset: with an offset of 10 and limits of 0 and 5 the
        // result lies between 10 and 15. They are first cut to what 16 bits can hold, signed or
        // unsigned.
        return entry.offset +
               std::uniform_int_distribution(std::max(entry.min, -32768), std::min(entry.max, 65535))(random);
    }

    /// More with QOR_IMPORT_ROUNDS.
    static int rounds() {
        return std::getenv("QOR_IMPORT_ROUNDS") ? std::atoi(std::getenv("QOR_IMPORT_ROUNDS")) : 6;
    }

    TestDefinition current;
    // Each test has a fixture of its own, so its draws start from this seed whatever ran before.
    std::mt19937 random{23};
};

TEST_F(ProjectImport, TheSamplesBecomeSoundProjects) {
    for (const char* sample : {v1, v2}) {
        ASSERT_TRUE(importFile(samplePath(sample))) << said();
        EXPECT_THAT(said(), testing::Not(testing::ContainsRegex("size mismatch|has no choice")));
        EXPECT_EQ(changedBySaving(), "");
        // findFaults sees the conversion because changedBySaving has just opened the saved file in
        // current.map, so this has to come after the line above.
        EXPECT_EQ(describeNewFaults({}, findFaults(current.map, current.tree)).utf8_string(), "") << sample;
    }
}

TEST_F(ProjectImport, TheSamplesRunTheSimulatedEngine) {
    for (const char* sample : {v1, v2}) {
        SCOPED_TRACE(sample);
        ASSERT_TRUE(importFile(samplePath(sample)));
        // The samples were tuned on smaller engines with other injectors than the simulated car's.
        for (const char* hardware : {"engineDisplacement", "injectorsSize"})
            converted->setRawValueByName(hardware, current.map.getRawValueByName(hardware));
        EngineModel engine(current.map, *converted, EngineMode::drive, 1);
        engine.run(2.5);
        int idling = 0, pulling = 0;
        // 260 steps of 0.1 s cover 26 s after the first 2.5 s. A step counts when its conditions
        // hold together at its end, so 10 of them are about a second in total, not necessarily in
        // one piece.
        for (int tenths = 0; tenths < 260; ++tenths) {
            engine.run(0.1);
            const CarState& car = engine.car;
            ASSERT_TRUE(engine.isRunning());
            idling += car.speed == 0 && car.rpm > 700 && car.rpm < 1300;
            pulling += car.throttle > 90 && car.rpm > 4000 && car.lambda > 0.7 && car.lambda < 0.95;
        }
        EXPECT_GE(idling, 10);
        EXPECT_GE(pulling, 10);
    }
}

TEST_F(ProjectImport, IsOneUndoStepThatLeavesTheDevicePasswordAlone) {
    eMemoryMap& map = current.map;
    map.getVariable("password")->setStringValue("secret");
    map.setRawValueByName("passwdEnabled", 1);
    eMemoryMap before(map);
    ASSERT_TRUE(importFile(samplePath(v2)));

    ASSERT_TRUE(applyImport(map, *converted, OldGeneration::v2));
    EXPECT_EQ(map.tablesImage, converted->tablesImage);
    EXPECT_EQ(map.getVariable("password")->getStringValue(), "secret");
    EXPECT_EQ(map.getRawValueByName("passwdEnabled"), 1);
    EXPECT_EQ(map.getRawValueByName("tablesChecksum"), map.tablesChecksum());
    // A single undo has to take back the whole import, and stepName(0) needs that step to exist.
    ASSERT_EQ(map.undo.stepCount(), 1);
    EXPECT_EQ(map.undo.stepName(0), "Import V2 project");
    for (const char* checksum : {"variablesChecksum", "tablesChecksum"}) // an undo leaves them alone
        before.setRawValueByName(checksum, map.getRawValueByName(checksum));
    EXPECT_TRUE(map.undo.undo());
    EXPECT_EQ(map.tablesImage, before.tablesImage);
    EXPECT_EQ(map.variablesImage, before.variablesImage);

    // The conversion was made for 3075; a project with the 3070 definition refuses it and gets no
    // undo step.
    TestDefinition older(3070);
    EXPECT_FALSE(applyImport(older.map, *converted, OldGeneration::v2));
    EXPECT_EQ(older.map.undo.stepCount(), 0);
}

TEST_F(ProjectImport, UserNamesComeAlongWhenThereAreAny) {
    eMemoryMap& map = current.map;
    map.userNames.setUserName(2, "Own");
    const auto labelled = [&](const char* label) {
        return map.userNames.labelWithUserName(label, eUserNames::LabelStyle::nameFirst);
    };
    const auto importNames = [&](const char* sample, const std::map<wxString, wxString>& names) {
        const wxString path = changed(sample, [&](wxXmlNode& node) {
            if (node.GetName() != "project") return;
            // A list that the sample already has is renamed, so that the one added next is the
            // only userNames below the root.
            if (wxXmlNode* const before = findXmlChild(&node, "userNames")) before->SetName("none");
            wxXmlNode* const list = addXmlChild(&node, "userNames");
            for (const auto& [id, name] : names) {
                wxXmlNode* const element = addXmlChild(list, "userName");
                element->AddAttribute("id", id);
                element->AddAttribute("name", name);
            }
        });
        ASSERT_TRUE(importFile(path));
        // Cleared so that the later check of dirtyPages sees the pages of this import alone.
        map.userNames.dirtyPages.reset();
        ASSERT_TRUE(applyImport(map, *converted, generationOfFile(sample)));
    };
    for (const char* sample : {v1, v2}) {
        SCOPED_TRACE(sample);
        importNames(sample, {});
        EXPECT_EQ(labelled("Injector 3"), "Own, Injector 3") << "the old project has no names";

        // Among them the first switch and the last input of that time, and what never was one.
        importNames(sample, {{"8", "Fan"}, {"36", "Clutch"}, {"78", "Dial"}, {"80", "?!"}});
        EXPECT_THAT(said(), HasSubstr(localizedText(Text::userNameNotImported, "?!").utf8_string()));
        EXPECT_EQ(labelled("Aux 3"), "Fan, Aux 3");
        EXPECT_EQ(labelled("Switch 1"), "Clutch, Switch 1");
        EXPECT_EQ(labelled("Rotary switch CAN 4"), "Dial, Rotary switch CAN 4");
        // Names that come along replace the whole set, so Own is gone although the file says
        // nothing about this label.
        EXPECT_EQ(labelled("Injector 3"), "Injector 3");
        EXPECT_TRUE(map.userNames.dirtyPages.any()) << "making it permanent writes them to the ECU";

        // Takes back the second import alone, which brings Own back, so the next sample starts
        // from the same names.
        EXPECT_TRUE(map.undo.undo());
        EXPECT_EQ(labelled("Injector 3"), "Own, Injector 3");
        EXPECT_EQ(labelled("Aux 3"), "Aux 3");
    }
}

TEST_F(ProjectImport, TheFirstGenerationsReaderNamesWhatIsWrong) {
    // An empty symbol matches the root, which has no name attribute. TPSMAX clashes with tpsMax,
    // so names are compared without regard to case. In gearSensorCal three values leave the fourth
    // cell without one, counted from 1, and ten are one more than its nine cells.
    const struct {
        const char *symbol, *attribute, *text, *message;
    } cases[] = {
        {"", "version", "1.228", "Unsupported V1 project version: 1.228."},
        {"tpsMin", "value", "300", "Invalid V1 parameter 'tpsMin': value '300'."},
        {"tpsMin", "name", "TPSMAX", "Duplicate V1 entry: tpsMax."},
        {"injectorsSize", "name", "other", "Missing required V1 entry: injectorsSize."},
        {"veTable", "height", "2", "V1 table 'veTable' has dimensions 16 x 2; expected 16 x 20."},
        {"gearSensorCal", "data", "1 2\n3", "Invalid data in V1 table 'gearSensorCal' at cell (4, 1)."},
        {"gearSensorCal", "data", "1 2 3 4 5 6 7 8 9 A", "Too many values in V1 table: gearSensorCal."},
    };
    for (const auto& each : cases) {
        EXPECT_FALSE(importFile(changed(v1, [&](wxXmlNode& node) {
            if (node.GetAttribute("name") == each.symbol) setAttribute(node, each.attribute, each.text);
        })));
        EXPECT_THAT(said(), HasSubstr(each.message));
    }
}

TEST_F(ProjectImport, RandomSettingsEndInsideTheLimitsOrInAnAbort) {
    for (const char* sample : {v1, v2}) {
        eMemoryMap old(eMemoryMap::Use::scratch);
        loadDefinitionOf(sample, old);
        // Most changes abort the first generation's import, and many an axis the second's: with all at once
        // neither would get far.
        const unsigned oneVariableIn = sample == v1 ? 25 : 1, oneTableIn = sample == v1 ? 25 : 4;
        int conversions = 0;
        for (int round = 0; round < rounds(); ++round) {
            const bool isConverted = importFile(changed(sample, [&](wxXmlNode& symbol) {
                const wxString name = symbol.GetAttribute("name");
                if (symbol.HasAttribute("data")) {
                    const eMemoryMapTblEntry* const table = old.getTable(name);
                    if (table && random() % oneTableIn == 0)
                        setAttribute(symbol, "data", randomCells(*table));
                } else if (eMemoryMapEntry* const variable = old.getVariable(name);
                           variable && !variable->isString() && random() % oneVariableIn == 0) {
                    setAttribute(symbol, "value", randomValue(*variable));
                }
            }));
            conversions += isConverted;
            // An abort is fine, but not for these reasons: the changes touch values and cells and
            // leave each symbol in the file.
            EXPECT_THAT(said(), testing::Not(testing::ContainsRegex("Missing V. parameter|Cannot load")));
            // converted is null after an abort, so saving is tried only after a conversion.
            EXPECT_EQ(isConverted ? changedBySaving() : "", "") << sample << " in round " << round;
        }
        EXPECT_GT(conversions, 0) << sample;
    }
}

TEST_F(ProjectImport, ADamagedFileConvertsOrIsRefusedWithAReason) {
    for (const char* sample : {v1, v2}) {
        for (int round = 0; round < rounds(); ++round) {
            std::string text = fileContent(samplePath(sample)).utf8_string();
            for (int changes = 1 + random() % 3; changes > 0; --changes) {
                // Takes the first digit from a random place on; there may be none before the end
                // of the text.
                const std::size_t at = text.find_first_of("0123456789", random() % text.size());
                // Drops 0 to 2 characters at the digit and puts 1 to 4 copies of one of six
                // characters there, so it can insert, overwrite or shorten. A < can break the XML
                // itself.
                if (at != text.npos) text.replace(at, random() % 3, random() % 4 + 1, "0F9- <"[random() % 6]);
            }
            const bool isConverted = importFile(foundation.folder.write(sample, text));
            // Exactly one of the two must hold: a converted project, or a report that opens with
            // the abort.
            EXPECT_NE(beginsWithAbort(), isConverted);
        }
    }
}

} // namespace
