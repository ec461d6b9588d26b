/*
 * Writes a firmware file, reads it back, and then tries damaged copies of it. The file holds one
 * part per edition, and a reader needs the part of its own edition.
 */
#include "Core/link/firmwareFile.h"

#include "Foundation/files/wholeFiles.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>

TEST(FirmwareFile, IsRefusedWithAnyChangedByteAndWithoutThisEdition) {
    const TempFolder folder;
    const std::vector<std::uint8_t> data = {1, 2, 3, 4, 5};
    ASSERT_TRUE(writeFirmwareFile(folder.path("good"), 3075, data));
    const auto image = readFirmwareImage(folder.path("good"), Edition::vetrano);
    ASSERT_TRUE(image);
    EXPECT_EQ(image->head.version, 3075);
    EXPECT_EQ(image->data, data);

    const auto bytes = readWholeFile(folder.path("good"));
    const std::string file(bytes->begin(), bytes->end());
    const auto isTaken = [&](const std::string& content) {
        return bool(readFirmwareImage(folder.write("tried", content), Edition::nerox));
    };
    // Flips the lowest bit of each byte in turn. A change in the other edition's part must be
    // noticed, too.
    for (std::size_t i = 0; i < file.size(); ++i) {
        std::string changed = file;
        changed[i] ^= 1;
        EXPECT_FALSE(isTaken(changed)) << "byte " << i;
    }
    EXPECT_FALSE(isTaken(file.substr(0, file.size() - 1)));
    // The first half is a complete part for this edition and is taken alone; the second half
    // belongs to the other one.
    EXPECT_TRUE(isTaken(file.substr(0, file.size() / 2)));
    EXPECT_FALSE(isTaken(file.substr(file.size() / 2)));
}
