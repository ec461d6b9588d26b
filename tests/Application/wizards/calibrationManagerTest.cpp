/*
 * Checks how sensor, coil and injector lists are read from an XML file, including careless
 * numbers, incomplete entries and broken XML.
 */
#include "Application/wizards/calibrationManager.h"

#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

namespace {

// The folder lives only until the return, so the lists must be read completely in the constructor.
eCalibrationManager listsOf(const std::string& sections) {
    const TempFolder folder;
    return eCalibrationManager(folder.write("sensors.xml", "<any>" + sections + "</any>"));
}

} // namespace

TEST(CalibrationLists, ReadSloppyHexadecimalLists) {
    // A leading space makes an empty first number, which counts as 0 like "zz". Too large a number
    // stops at 2147483647, and the thirteenth is dropped. Coil times are in twentieths, so 1F
    // gives 31 / 20 = 1.55 ms.
    const std::pair<std::string, std::array<float, 12>> cases[] = {
        {"1F 0A", {31, 10}},
        {"1F   0A ", {31, 10}},
        {" 1F", {0, 31}},
        {"0x10 -A zz 14h", {16, -10, 0, 20}},
        {"FFFFFFFFFF", {2147483647.0F}},
        {"1 2 3 4 5 6 7 8 9 A B C D", {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
    };
    for (const auto& [data, numbers] : cases) {
        const auto lists = listsOf("<coils><coil><d data='" + data + "'/></coil></coils>");
        ASSERT_EQ(lists.coils.size(), 1u);
        for (int i = 0; i < 12; ++i)
            EXPECT_FLOAT_EQ(lists.coils[0].milliseconds[i], numbers[i] / 20) << data;
    }
}

TEST(CalibrationLists, TakeTheEntriesOfTheirSectionsInOrder) {
    // Entries without data are skipped, and both injector sections are joined.
    const auto lists =
        listsOf("<injectors><injector name='no data'><d/></injector><sensor><d data='1'/></sensor><injector/>"
                "<injector name='a'><d data='1F4'/></injector></injectors>"
                "<tempSensors><sensor><p temp1='200' temp2='abc' value1='70000'/></sensor></tempSensors>"
                "<pressureSensors><sensor name='p'/></pressureSensors>"
                "<injectors><injector name='b'><d data='1'/></injector></injectors>");
    ASSERT_EQ(lists.injectors.size(), 2u);
    EXPECT_EQ(lists.injectors[0].milliseconds[0], 0.5F);
    EXPECT_EQ(lists.injectors[1].name, "b");
    const eTemperatureCal& sensor = lists.temperatureSensors.at(0);
    // Numbers wrap to their field: 200 - 256 = -56 and 70000 - 65536 = 4464. The missing temp3
    // keeps its default of 120.
    EXPECT_EQ(std::tuple(sensor.temp1, sensor.temp2, sensor.temp3, sensor.value1),
              std::tuple(-56, 0, 120, 4464));
    EXPECT_EQ(sensor.name, "undefined sensor");
    EXPECT_EQ(lists.pressureSensors.at(0).value2, 2560);

    EXPECT_TRUE(listsOf("<coils>").coils.empty());
}
