/*
 * Feeds randomly changed files to three readers: the project loader, the decipherer of a package
 * body and the reader of a whole package. Good input is built once in each test, and a seeded
 * generator changes copies of it. For projects a helper can wrap a changed text in the ciphers and
 * the archive of a saved file, so that changes reach the XML and the loader instead of failing at
 * the first layer. The project test keeps one map through its rounds: a refusal must leave both
 * images as they were, and a success must survive saving and reopening.
 */
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Project/changedProject.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/fileCiphers.h"
#include "Project/files/packageBody.h"
#include "Project/files/partialProject.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"
#include "support/common/projectFiles.h"

#include <gtest/gtest.h>
#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/zipstrm.h>

#include <cstdlib>
#include <random>

/// Files from outside must never harm the client, whatever stands in them. A short run belongs to the suite;
/// for a long one, in the sanitizer build:
///     QOR_MUTATIONS=1000000 build/sanitize/logic-tests --gtest_filter='Mutated*' --gtest_random_seed=1

namespace {

using Bytes = std::vector<std::uint8_t>;

// The environment goes before the caller's number. Text that is no number counts as 0: the loops
// then run no round, and the project test fails because nothing was loaded.
int mutationCount(int inTheSuite) {
    const char* const wanted = std::getenv("QOR_MUTATIONS");
    return wanted ? std::atoi(wanted) : inTheSuite;
}

// The generator moves on with each draw, so a result depends on the seed and on the draws before
// it. To see mutation 250 again, run the same test from its start with the same seed.
class Mutator {
public:
    /// Changes one to four places of a file.
    Bytes mutate(Bytes bytes) {
        for (int changes = 1 + below(4); changes > 0; --changes) {
            // The place may be one past the last byte, so that words can be appended too; rest is
            // then 0 and a change that needs a byte does nothing. This also covers an empty file.
            // Size and iterator are taken anew for each change, as an earlier one may have moved
            // the bytes.
            const int place = below(int(bytes.size()) + 1), rest = int(bytes.size()) - place;
            const auto at = bytes.begin() + place;
            switch (below(5)) {
            case 0:
                if (rest) *at ^= 1 << below(8);
                break;
            case 1:
                if (rest) *at = below(256);
                break;
            case 2:
                // At most 200 bytes go, and none past the end: with 50 bytes left the length is
                // drawn from 0 to 50. A length of 0 leaves the file as it is.
                bytes.erase(at, at + below(std::min(rest, 200) + 1));
                break;
            case 3: {
                // The piece is copied out first, because a vector must not be given a range of
                // itself to insert.
                const Bytes copy(at, at + below(std::min(rest, 200) + 1));
                bytes.insert(bytes.begin() + below(int(bytes.size()) + 1), copy.begin(), copy.end());
                break;
            }
            default:
                const std::string_view word = words[below(std::size(words))];
                bytes.insert(at, word.begin(), word.end());
            }
        }
        return bytes;
    }
    // The limit must be above 0, as it divides. The generator's numbers are unsigned, so the
    // result lies from 0 to limit - 1.
    int below(int limit) { return int(m_random() % limit); }

private:
    // Single changed bytes would hardly ever spell these: pieces of markup, numbers at or beyond
    // the ends of integer types, versions, and names that stand in the definition below.
    static constexpr std::string_view words[] = {
        "-",          "0",          " ",         "\"",          "<",        ">",
        "&#0;",       "&#x110000;", "99999",     "-99999999",   "7FFFFFFF", "-80000000",
        "4294967296", "<symbol ",   "</tables>", "<tables>",    "<!--",     "width=",
        "height=",    "data=",      "name=",     "lambdaTable", "mapBins",  "dsgBlipLevel",
        "idleDCREF",  "2.999",      "3.016",     "3.073",       "1e300",    "nan",
        "userNames",  "operator"};

    std::mt19937 m_random{std::mt19937::result_type(GTEST_FLAG_GET(random_seed))};
};

/// Every storage, and the tables that the loader treats in a way of their own.
constexpr char definition[] = R"(
    <structures><struct name="pair"><symbol name="a" storage="word"/></struct></structures>
    <variables>
      <symbol name="variablesChecksum" storage="word"/><symbol name="tablesChecksum" storage="word"/>
      <symbol name="password" storage="string16"/><symbol name="passwdEnabled" storage="ubyte:1" type="bool"/>
      <symbol name="primTrigerType" storage="ubyte" default="20"/><symbol name="triggerAngle" storage="word" max="720"/>
      <symbol name="fuelingType" storage="ubyte:2"/><symbol name="fuelTrimCustomAxes" storage="ubyte:1"/>
      <symbol name="fuelTrimXAxisType" storage="ubyte"/><symbol name="fuelTrimYAxisType" storage="ubyte"/>
      <symbol name="signed" storage="sword:5" min="-16" max="15"/><symbol name="small" storage="sbyte" offset="-40"/>
      <symbol name="percent" storage="percent7" max="99"/><symbol name="wizard" storage="pair" type="struct"/>
      <symbol name="note" storage="string8"/><symbol name="list" storage="ubyte" type="paramList"/>
      <paramlist name="list"><list value="3" name="a"/><list value="5" name="b"/></paramlist>
    </variables>
    <tables>
      <symbol name="mapBins" storage="word" width="6" bins="1" default="A 14 1E 28 32 3C"/>
      <symbol name="rpmBins" storage="word" width="8" bins="1" reinterpolationType="1" default="1 2 3 4 5 6 7 8"/>
      <symbol name="mapBinsL8" storage="ubyte" width="8" bins="1"/><symbol name="rpmBins10" storage="word" width="10" bins="1"/>
      <symbol name="lambdaTable" storage="ubyte" width="8" height="10" xBins="mapBinsL8" yBins="rpmBins10"/>
      <symbol name="veTable" storage="u12" width="6" height="8" xBins="mapBins" yBins="rpmBins"/>
      <symbol name="warmupTbl" storage="sbyte" width="6" offset="-100" xBins="mapBins"/>
      <symbol name="cltBins" storage="ubyte" width="8" bins="1"/><symbol name="cltBins8" storage="ubyte" width="4" bins="1"/>
      <symbol name="idleDCREF" storage="ubyte" width="4" height="2" xBins="cltBins8"/>
      <symbol name="dsgBlipLevel" storage="ubyte" width="5" height="7" xBins="mapBins"/>
      <symbol name="fuelTrimLoad" storage="word" width="4" bins="1"/><symbol name="fuelTrimRPM" storage="word" width="4" bins="1"/>
      <symbol name="userFunctions" storage="ubyte" width="380"/>
    </tables>)";

Bytes bytesOf(const wxMemoryOutputStream& stream) {
    Bytes bytes(stream.GetLength());
    stream.CopyTo(bytes.data(), bytes.size());
    return bytes;
}

/// A whole project file around a text that may be anything.
Bytes enciphered(Bytes text) {
    // The order counts: a reader takes off the triple DES first and then the DES with the fixed
    // key.
    desEncryptBlocksFixedKey(text, 0);
    tdesEncryptBlocks(text);
    wxMemoryOutputStream file;
    wxZipOutputStream archive(file, 1);
    archive.PutNextEntry("projectqorneroxv3.crypted");
    archive.WriteAll(text.data(), text.size());
    // Closing writes the directory of the archive; bytes taken before that would be an unfinished
    // file.
    archive.Close();
    return bytesOf(file);
}

class MutatedFiles : public testing::Test {
protected:
    // The name is the same each time, so a saved file has to be read before the next one is saved.
    wxString save(const Bytes& bytes) {
        return foundation.folder.write("file", {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    }

    // Refused files would fill the log. As the first member it is destroyed last, so the log stays
    // quiet while the others are taken down.
    const wxLogNull quiet;
    TestFoundation foundation;
    Mutator mutator;
};

TEST_F(MutatedFiles, ProjectsLoadWholeOrNotAtAll) {
    eMemoryMap map, other;
    ASSERT_TRUE(loadMap(map, definition));
    // A second map of the same definition, which takes the saved project in again for the
    // comparison.
    ASSERT_TRUE(loadMap(other, definition));
    changeEverything(map);
    wxMemoryOutputStream whole, partial;
    ASSERT_TRUE(writeProjectXml(map, whole));
    ASSERT_TRUE(writePartialProject(map, {{"small", "note"}, {"lambdaTable", "mapBins"}, {1, 5}}, partial));
    const Bytes texts[] = {bytesOf(whole), bytesOf(partial)};
    ASSERT_TRUE(writeProjectFile(map, foundation.folder.path("project")));
    const Bytes project = *readWholeFile(foundation.folder.path("project"));

    int loaded = 0;
    const int count = mutationCount(300);
    for (int i = 0; i < count; ++i) {
        const Bytes text = mutator.mutate(texts[i % 2]);
        // Out of eight rounds, round 0 changes the bytes of a finished project file, 1 and 2 put a
        // changed text into an intact archive, and 3 to 7 save the changed text bare. Even rounds
        // use the whole project as text, odd ones the partial one.
        const Bytes file = i % 8 == 0 ? mutator.mutate(project) : i % 8 < 3 ? enciphered(text) : text;
        // Copies from just before the opening, since earlier rounds may have loaded other values
        // into the map.
        const auto variables = map.variablesImage;
        const auto tables = map.tablesImage;
        if (!openProject(map, save(file))) {
            ASSERT_TRUE(map.variablesImage == variables && map.tablesImage == tables) << "mutation " << i;
            continue;
        }
        ++loaded;
        // What was loaded can be saved, and then opened as the same project.
        wxMemoryOutputStream saved;
        ASSERT_TRUE(writeProjectXml(map, saved)) << "mutation " << i;
        wxXmlDocument document;
        ASSERT_TRUE(parseXml(bytesOf(saved), document));
        ASSERT_TRUE(loadProjectValues(other, document)) << "mutation " << i;
        // User functions are taken as they stand; only those that make sense come back the same.
        for (eMemoryMap* one : {&map, &other})
            std::ranges::fill(one->getTable("userFunctions")->bytes(), 0);
        expectEqualProjects(other, map);
        ASSERT_FALSE(HasFailure()) << "mutation " << i;
    }
    // Of 300 mutations at least 16 must load. Without this the test would also pass if each file
    // were refused at once.
    EXPECT_GT(loaded, count / 20) << "the mutations are too coarse to reach the loader";
}

TEST_F(MutatedFiles, PackageBodiesAreReadWithinTheirBounds) {
    eCryptedPackage images;
    images.variables = {1, 2, 3};
    images.tables = {4};
    images.userNames.resize(eUserNames::imageSize);
    const PackageKeys keys = derivePackageKeys("secret", Bytes(16));
    const std::array<std::uint8_t, 8> startValue{};
    const Bytes body = encipherPackageBody(images, keys, startValue);
    for (int i = 0; i < mutationCount(1000); ++i) {
        // In this mode of the cipher a changed start value changes the same bits of the first lengths.
        auto start = startValue;
        // Odd rounds change the start value, and of these every second one leaves the body whole,
        // so that the start value alone is at work. The drawn byte may be 0, which changes
        // nothing.
        if (i % 2) start[mutator.below(8)] ^= mutator.below(256);
        eCryptedPackage read;
        if (!decipherPackageBody(i % 4 == 1 ? body : mutator.mutate(body), keys, start, read)) continue;
        // A changed body may well be accepted; what must hold then is that the user names have
        // their full size.
        ASSERT_EQ(read.userNames.size(), images.userNames.size());
    }
}

TEST_F(MutatedFiles, PackagesAreRefused) {
    eCryptedPackage images;
    images.firmwareVersion = 3075;
    images.description = "A description";
    images.variables = {1, 2, 3};
    images.tables = {4};
    images.userNames.resize(eUserNames::imageSize);
    const Bytes package = *buildCryptedPackage(images, "secret");
    // Even a long run stops at 1000 rounds here.
    for (int i = 0; i < std::min(mutationCount(20), 1000); ++i) {
        Bytes file = mutator.mutate(package);
        // The last 20 bytes get the SHA-1 of what stands before them, so that the refusal has to
        // come from something other than a wrong digest.
        if (file.size() > 20)
            std::ranges::copy(sha1Digest(std::span(file).first(file.size() - 20)), file.end() - 20);
        // A mutation may change nothing, or just the digest that was written anew above. The file
        // is then the good one and would rightly be read.
        if (file == package) continue;
        EXPECT_FALSE(readCryptedPackage(save(file), "secret")) << "mutation " << i;
    }
}

} // namespace
