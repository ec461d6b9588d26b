/*
 * Tests the password-protected project package: its exact bytes, its way back, the refusal of
 * altered files, and what it takes from a project and applies to another. SetUp builds one small
 * package with a fixed seed into file; tests copy and alter those bytes, and errorOf writes them
 * to disk and reads them back, so the real reader is exercised. The tests expect a particular
 * message for each kind of refusal, which also fixes the order in which the reader checks.
 */
#include "Project/files/encryptedPackage.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "Project/values/hexBytes.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

namespace {

using Bytes = std::vector<std::uint8_t>;

// The user names need their full image size, while variables and tables can be tiny here, because
// no map definition is involved.
eCryptedPackage smallPackage() {
    eCryptedPackage package;
    package.firmwareVersion = 3075;
    package.description = "Test";
    package.variables = {1, 2, 3, 4, 5, 6, 7, 8};
    package.tables = {0xA0, 0xA1, 0xA2, 0xA3};
    package.userNames.resize(eUserNames::imageSize);
    return package;
}

// A fixed seed makes the package reproducible, without which the bytes could not be compared with
// constants. The salt counts up from 00 and the start value from F0.
PackageSeed countingSeed() {
    PackageSeed seed;
    std::iota(seed.salt.begin(), seed.salt.end(), 0);
    std::iota(seed.startValue.begin(), seed.startValue.end(), 0xF0);
    return seed;
}

/// Lets a changed file pass the test for damage, so that only the password's signature guards it.
void correctDigest(Bytes& file) {
    // The last 20 bytes are the SHA-1 digest of everything before them, so it has to be computed
    // after the change is made.
    std::ranges::copy(sha1Digest(std::span(file).first(file.size() - 20)), file.end() - 20);
}

class EncryptedPackage : public testing::Test {
protected:
    void SetUp() override { file = *buildCryptedPackage(smallPackage(), "secret", countingSeed()); }
    // The edition is shared state outside the fixture. One test switches it, and without this
    // reset the tests after it would run as the other edition.
    void TearDown() override { runMode().edition = Edition::nerox; }

    wxString save(const Bytes& bytes) {
        return foundation.folder.write("tune.qorn3package",
                                       {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }
    wxString errorOf(const Bytes& bytes, const wxString& password = "secret") {
        const auto package = readCryptedPackage(save(bytes), password);
        // Success gives the word "read", which matches no error text, so an unexpected success
        // fails the comparison with a readable message.
        return package ? wxString("read") : package.error();
    }
    wxString text(Text name) { return localizedText(name, path); }

    TestFoundation foundation;
    wxString path = foundation.folder.path("tune.qorn3package");
    Bytes file;
};

TEST_F(EncryptedPackage, HasTheFormatToTheByte) {
    ASSERT_EQ(file.size(), 1928U);
    // The length at 44 covers the enciphered part from 52 on: 52 + 1824 = 1876. Then come 32 bytes
    // up to 1908 and the digest of 20, which makes 1928.
    EXPECT_EQ(readLittleEndian<std::uint32_t>(file, 44), 1824U);
    const auto hex = [&](std::size_t offset, std::size_t count) {
        return bytesToHex(std::span(file).subspan(offset, count));
    };
    EXPECT_EQ(hex(0, 16), "514F52504B47330001000000030C0000");
    EXPECT_EQ(hex(52, 8), "4A3D3E712F366189");
    EXPECT_EQ(hex(1876, 8), "3656E546029B3229");
    EXPECT_EQ(hex(1908, 20), "3C17C538F0E659055E59A1E96EDED6EA18D74E77");
}

TEST_F(EncryptedPackage, ComesBackWithThePasswordOnly) {
    const auto package = readCryptedPackage(save(file), "secret");
    ASSERT_TRUE(package) << package.error();
    EXPECT_EQ(package->firmwareVersion, 3075);
    EXPECT_EQ(package->description, "Test");
    EXPECT_EQ(package->variables, smallPackage().variables);
    EXPECT_EQ(package->tables, smallPackage().tables);
    EXPECT_EQ(package->userNames, smallPackage().userNames);
    // Passwords are case sensitive.
    EXPECT_EQ(errorOf(file, "Secret"), text(Text::packagePasswordWrong));

    runMode().edition = Edition::vetrano;
    EXPECT_EQ(errorOf(file), text(Text::packageForOtherEdition));
    // Reads the file that errorOf has just left at path. The description is available without a
    // password and even under the other edition.
    EXPECT_EQ(*readPackageDescriptionFile(path), "Test") << "anyone can read what a package is";
}

TEST_F(EncryptedPackage, RefusesEveryChangeAndEveryCut) {
    // Goes byte by byte up to 100, in strides of 50 up to 1900, and byte by byte again to the end.
    // Each position serves twice, as a changed byte and as the length of a cut file.
    for (std::size_t i = 0; i < file.size(); i += i < 100 || i > 1850 ? 1 : 50) {
        Bytes changed = file;
        changed[i] ^= 0x10;
        ASSERT_EQ(errorOf(changed), text(Text::packageDamaged)) << "byte " << i;
        ASSERT_EQ(errorOf(Bytes(file.begin(), file.begin() + i)), text(Text::packageDamaged))
            << i << " bytes";
    }

    // With a matching digest: one byte of each field.
    const std::pair<std::size_t, Text> changes[] = {
        {0, Text::packageDamaged},          {8, Text::packageDamaged},
        {10, Text::packageForOtherEdition}, {12, Text::definitionUnavailable},
        {13, Text::definitionUnavailable},  {16, Text::packagePasswordWrong},
        {32, Text::packagePasswordWrong},   {40, Text::packageDamaged},
        {47, Text::packageDamaged},         {48, Text::packagePasswordWrong},
        {60, Text::packagePasswordWrong},   {1875, Text::packagePasswordWrong},
        {1876, Text::packagePasswordWrong}};
    // With the digest made to match, the check of the field itself has to answer. The firmware
    // version 3075 is stored as 03 0C, so flipping 0x10 in byte 12 gives 3091 and in byte 13 gives
    // 7171, for which there is no definition.
    for (const auto& [offset, error] : changes) {
        Bytes changed = file;
        changed[offset] ^= 0x10;
        correctDigest(changed);
        EXPECT_EQ(errorOf(changed), text(error)) << "byte " << offset;
    }

    Bytes boundless = file;
    // Fills the length at 44 and the four bytes before it with their largest value. A size check
    // that added them up in 32 bits would wrap around and accept them.
    std::fill_n(boundless.begin() + 40, 8, 0xFF);
    correctDigest(boundless);
    EXPECT_EQ(errorOf(boundless), text(Text::packageDamaged));

    EXPECT_EQ(readCryptedPackage(foundation.folder.path("missing"), "secret").error(),
              localizedText(Text::fileNotOpened, foundation.folder.path("missing")));
}

TEST_F(EncryptedPackage, CarriesAProjectButNotItsDevicePassword) {
    eMemoryMap map;
    loadDelivered(map);
    map.getVariable("password")->setStringValue("sesame");
    map.setRawValueByName("passwdEnabled", 1);
    map.setRawValueByName("numCylinders", 6);
    map.getTable("veTable")->setRawCell(3, 4, 77);
    map.userNames.setUserName(8, "Fuel pump");
    // One character more than a description may have; it is cut to 1000 and not refused.
    ASSERT_TRUE(writeCryptedPackage(map, path, "secret", wxString('x', 1001)));
    const auto package = readCryptedPackage(path, "secret");
    ASSERT_TRUE(package) << package.error();
    EXPECT_EQ(package->description.length(), 1000U);

    eMemoryMap other;
    loadDelivered(other);
    other.getVariable("password")->setStringValue("my own");
    // Cleared so that the check after applying proves that the package marks every page of user
    // names as changed.
    other.userNames.dirtyPages.reset();
    ASSERT_TRUE(applyCryptedPackage(other, *package));
    EXPECT_EQ(other.getRawValueByName("numCylinders"), 6);
    EXPECT_EQ(other.getTable("veTable")->getRawCell(3, 4), 77);
    EXPECT_EQ(other.userNames.getUserName(8), "Fuel pump");
    EXPECT_TRUE(other.userNames.dirtyPages.all());
    // The receiving map keeps its own password, and the protection that was switched on in the
    // source does not come along.
    EXPECT_EQ(other.getVariable("password")->getStringValue(), "my own");
    EXPECT_EQ(other.getRawValueByName("passwdEnabled"), 0);

    eMemoryMap older;
    loadDelivered(older, 3070);
    EXPECT_FALSE(applyCryptedPackage(older, *package));

    const Bytes first = *readWholeFile(path);
    ASSERT_TRUE(writeCryptedPackage(map, path, "secret", ""));
    EXPECT_NE(*readWholeFile(path), first) << "no two packages are alike";
}

TEST_F(EncryptedPackage, IsOnlyMadeFromProjectsThatFit) {
    const auto errorFor = [&](int firmwareVersion, const wxString& password) {
        // A definition with a single word is enough here, since only the firmware version and the
        // password decide.
        eMemoryMap map;
        EXPECT_TRUE(
            loadMap(map, "<variables><symbol name='a' storage='word'/></variables>", firmwareVersion));
        const auto written = writeCryptedPackage(map, path, password, "");
        return written ? wxString() : written.error();
    };
    EXPECT_EQ(errorFor(3071, "secret"), text(Text::packageNeedsNewerProject));
    EXPECT_EQ(errorFor(3072, ""), text(Text::enterPassword));
    // Must stand before the successful write below: it shows that the refused attempts left no
    // file behind.
    EXPECT_FALSE(wxFileExists(path));
    EXPECT_EQ(errorFor(3072, "secret"), "");

    eCryptedPackage empty = smallPackage();
    empty.variables.clear();
    EXPECT_EQ(buildCryptedPackage(empty, "secret").error(), text(Text::projectLayoutInvalid));
}

} // namespace
