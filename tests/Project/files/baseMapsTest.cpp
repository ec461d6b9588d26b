#include "Project/files/baseMaps.h"

#include "Application/parameters/pinConflicts.h"
#include "Application/wizards/pressureTable.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Project/files/projectFile.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"
#include "support/common/projectFiles.h"

#include <gtest/gtest.h>
#include <wx/filefn.h>

TEST(BaseMaps, AreFoundWithTheirDescriptions) {
    const TempFolder folder;
    folder.write("b.QOR3", "");
    folder.write("A.qorn3", "");
    folder.write("A.txt", "F\xC3\xBCr den 2.0");
    folder.write("c.qorn3", "");
    folder.write("c.txt", "F\xFCr den 1.8");
    folder.write("notes.txt", "");
    wxMkdir(folder.path("inner"));
    folder.write("inner/d.qorn3", "");

    const std::vector<BaseMap> maps = findBaseMaps(folder.path());
    ASSERT_EQ(maps.size(), 3u);
    EXPECT_EQ(maps[0].name(), "A");
    EXPECT_EQ(maps[0].description, L"F\u00FCr den 2.0");
    EXPECT_EQ(maps[1].fileName, "b.QOR3");
    EXPECT_EQ(maps[1].description, "");
    EXPECT_EQ(maps[2].description, L"F\u00FCr den 1.8");

    EXPECT_TRUE(findBaseMaps(folder.path("missing")).empty());
}

TEST(BaseMaps, DeliveredOnesOpenWithoutAQuestion) {
    const TestFoundation foundation;
    const wxString folder = foundation.program.baseMapsFolder();
    const std::vector<BaseMap> maps = findBaseMaps(folder);
    ASSERT_FALSE(maps.empty());
    TestDefinition delivered(newestFirmwareVersion);
    eMemoryMap& map = delivered.map;
    for (const BaseMap& each : maps) {
        SCOPED_TRACE(each.fileName);
        EXPECT_FALSE(each.description.empty());
        const auto opened = openProject(map, folder + "/" + each.fileName);
        ASSERT_TRUE(opened) << opened.error();
        EXPECT_EQ(map.projectFirmwareVersion, newestFirmwareVersion);
        EXPECT_FALSE(map.compareImageWithBackup()) << "it only holds the defaults";
        EXPECT_EQ(PinConflicts(map, delivered.tree).newSince({}), "");
        for (const SensorTableChoice& choice : pressureTables) {
            const eMemoryMapTblEntry& axis = *map.getTable(map.getTable(choice.table)->xBins);
            EXPECT_EQ((std::array{axis.getCellValue(0, 0), axis.getCellValue(1, 0)}), PressureSensor().volts)
                << "the wizard's sensors would be tilted in " << choice.table;
        }
    }
}
