/*
 * Saves projects, opens them again and checks what comes back and what a failure leaves behind.
 * The values go from the map through XML, two ciphers and a zip archive into one file, or as plain
 * XML without the last two stages. Some tests go the whole way through the project's own
 * functions, others open the archive by hand or build a damaged one. A failed save must leave the
 * earlier file and the title of the open project alone, and a killed one must leave a file that
 * still opens.
 */
#include "Project/files/projectFile.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/changedProject.h"
#include "Project/files/fileCiphers.h"
#include "Project/files/partialProject.h"
#include "Project/files/projectXml.h"
#include "support/common/configTrees.h"
#include "support/common/decimalComma.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"
#include "support/common/projectFiles.h"

#include <gtest/gtest.h>
#include <wx/filename.h>
#include <wx/mstream.h>
#include <wx/zipstrm.h>

#include <clocale>
#include <csignal>
#include <cstdlib>

#include <sys/wait.h>
#include <unistd.h>

namespace {

using Bytes = std::vector<std::uint8_t>;

std::string readText(const wxString& path) {
    const auto bytes = readWholeFile(path);
    // Without this check an unreadable file would come back as empty text, and a search for a
    // password in it would pass.
    EXPECT_TRUE(bytes) << bytes.error();
    return bytes ? std::string(bytes->begin(), bytes->end()) : "";
}

class ProjectFile : public testing::Test {
protected:
    void SetUp() override { loadDelivered(map); }

    wxString failureOf(const wxString& file) {
        wxXmlDocument document;
        const auto read = readCryptedProject(file, document);
        // A success becomes the word "read", so that callers can compare either outcome with one
        // text.
        return read ? wxString("read") : read.error();
    }

    // The folder must exist before the path below is made from it, so the order of these members
    // counts.
    TestFoundation foundation;
    wxString path = foundation.folder.path("tune.qorn3");
    eMemoryMap map;
};

TEST_F(ProjectFile, BringsBackEverything) {
    changeEverything(map);
    map.getVariable("password")->setStringValue("sesame");
    ASSERT_TRUE(writeProjectFile(map, path));
    EXPECT_EQ(map.home.title(), path + "  FV: 3.075");
    const wxString plain = foundation.folder.path("tune.xml.qorn3");
    ASSERT_TRUE(writeProjectXmlFile(map, plain));
    // The device password must not leave with the file, and in plain XML it would be there to
    // read.
    EXPECT_EQ(readText(plain).find("sesame"), std::string::npos);

    for (const wxString& file : {path, plain}) {
        eMemoryMap opened;
        loadDelivered(opened);
        // The file brings no password, so the one in the opening map must still be there
        // afterwards. The two maps therefore differ in it even though they count as equal
        // projects.
        opened.getVariable("password")->setStringValue("my own");
        const auto loaded = openProject(opened, file);
        ASSERT_TRUE(loaded) << loaded.error();
        expectEqualProjects(opened, map);
        EXPECT_EQ(opened.getVariable("password")->getStringValue(), "my own");
        EXPECT_EQ(opened.home.title(), file + "  FV: 3.075");
        EXPECT_EQ(opened.projectFirmwareVersion, 3075);
    }
}

TEST_F(ProjectFile, IsTheSameUnderADecimalComma) {
    changeEverything(map);
    eMemoryMap opened;
    loadDelivered(opened);
    {
        const DecimalComma system(foundation.folder);
        ASSERT_TRUE(std::setlocale(LC_NUMERIC, ""));
        // Makes sure that the comma is really in force; otherwise the rest would prove nothing.
        EXPECT_EQ(wxString::Format("%.1f", 0.5), "0,5");
        // These two checks do not leave the test when they fail, so that the locale below is put
        // back in any case.
        EXPECT_TRUE(writeProjectFile(map, path));
        EXPECT_TRUE(openProject(opened, path));
        // The locale belongs to the whole process and would reach the tests that follow.
        std::setlocale(LC_NUMERIC, "C");
    }
    EXPECT_EQ(opened.projectFirmwareVersion, 3075);
    expectEqualProjects(opened, map);
}

TEST_F(ProjectFile, HoldsTheThreeMembersWithoutTheDevicePassword) {
    map.getVariable("password")->setStringValue("sesame");
    ASSERT_TRUE(writeProjectFile(map, path, false));
    EXPECT_EQ(map.home.title(), "") << "a copy does not rename the open project";
    const Bytes file = *readWholeFile(path);
    wxMemoryInputStream stream(file.data(), file.size());
    wxZipInputStream archive(stream);
    // The archive is read from front to back, so this also fixes the order of the members.
    for (const char* name : {"projectqorneroxv3.crypted", "variables.crypted", "tables.crypted"}) {
        const std::unique_ptr<wxZipEntry> entry(archive.GetNextEntry());
        ASSERT_TRUE(entry);
        EXPECT_EQ(entry->GetName(), name);
        EXPECT_EQ(entry->GetMethod(), wxZIP_METHOD_DEFLATE);
        std::string content(1 << 20, 0);
        // The text starts as a buffer of 1 MiB and shrinks to the bytes that were really read, as
        // the ciphers below work on its full length.
        content.resize(archive.Read(content.data(), content.size()).LastRead());
        const std::span bytes(reinterpret_cast<std::uint8_t*>(content.data()), content.size());
        // The ciphers come off in the reverse order of saving, in place, so content holds the
        // plain bytes afterwards. A search before this would find no password whatever the file
        // held.
        tdesDecryptBlocks(bytes);
        desDecryptBlocksFixedKey(bytes, 0);
        EXPECT_EQ(content.find("sesame"), std::string::npos);
        if (entry->GetName() != "tables.crypted") continue;
        // The member ends with the tables in use; the image behind them may be longer.
        EXPECT_TRUE(std::ranges::equal(bytes, std::span(map.tablesImage).first(map.tablesSize())));
    }
    // No fourth member follows.
    EXPECT_FALSE(std::unique_ptr<wxZipEntry>(archive.GetNextEntry()));
}

/// An archive with one member of this name and content.
Bytes archiveWith(const wxString& member, std::size_t size, const std::uint8_t* content = nullptr) {
    wxMemoryOutputStream file;
    wxZipOutputStream archive(file);
    archive.PutNextEntry(member);
    const Bytes zeros(1 << 20);
    // Without content the member is filled with zeros in pieces of 1 MiB, so 64 MiB take 64 turns
    // and one small buffer. Given content must fit into one piece, as each turn writes from its
    // beginning.
    for (std::size_t written = 0; written < size; written += zeros.size())
        archive.WriteAll(content ? content : zeros.data(), std::min(size - written, zeros.size()));
    archive.Close();
    const auto* const bytes =
        static_cast<const std::uint8_t*>(file.GetOutputStreamBuffer()->GetBufferStart());
    return {bytes, bytes + file.GetLength()};
}

TEST_F(ProjectFile, RefusesDamagedAndForeignFiles) {
    ASSERT_TRUE(writeProjectFile(map, path));
    const Bytes good = *readWholeFile(path);
    Bytes changed = good;
    changed[good.size() / 4] ^= 1;
    // A zip ends with a record of at least 22 bytes that leads to its directory, and the cut takes
    // it away.
    const Bytes cut(good.begin(), good.end() - 30);

    wxMemoryOutputStream text;
    ASSERT_TRUE(writeProjectXml(map, text));
    Bytes member(text.GetLength());
    text.CopyTo(member.data(), member.size());
    // The same enciphering as in a saved project makes this content a good one, so the archive
    // that holds it can be refused for the name of its member alone.
    desEncryptBlocksFixedKey(member, 0);
    tdesEncryptBlocks(member);

    const std::string notAProject = "engine";
    const std::pair<const char*, Bytes> files[] = {
        {"a byte changed", changed},
        {"cut", cut},
        {"with a path", archiveWith("../projectqorneroxv3.crypted", member.size(), member.data())},
        {"64 MB unpacked", archiveWith("projectqorneroxv3.crypted", 64 << 20)},
        {"without the member", archiveWith("variables.crypted", 8)},
        {"empty", {}},
        {"no project", {notAProject.begin(), notAProject.end()}},
    };
    for (const auto& [what, bytes] : files) {
        const wxString file =
            foundation.folder.write("bad", {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        // Whatever is wrong inside, the user gets the same message; just a file that cannot be
        // opened has its own.
        EXPECT_EQ(failureOf(file), localizedText(Text::notAProject)) << what;
    }
    const wxString missing = foundation.folder.path("missing");
    EXPECT_EQ(failureOf(missing), localizedText(Text::fileNotOpened, missing));
    // The good bytes, written in the same way as the bad ones, are read. The refusals above thus
    // come from the content.
    EXPECT_EQ(
        failureOf(foundation.folder.write("good", {reinterpret_cast<const char*>(good.data()), good.size()})),
        "read");
}

TEST_F(ProjectFile, AFailedSaveCostsNothing) {
    ASSERT_TRUE(writeProjectFile(map, path));
    const Bytes before = *readWholeFile(path);
    // The map now differs from the file, so a save that got through would show in the bytes
    // compared at the end.
    map.setRawValueByName("numCylinders", 8);

    const wxString nowhere = foundation.folder.path("missing/tune.qorn3");
    const auto written = writeProjectFile(map, nowhere);
    ASSERT_FALSE(written);
    EXPECT_EQ(written.error(), localizedText(Text::failedToCreateFile, nowhere));
    EXPECT_EQ(map.home.title(), path + "  FV: 3.075");

    // A folder cannot be replaced by a file.
    const wxString folder = foundation.folder.path("folder");
    ASSERT_TRUE(wxFileName::Mkdir(folder));
    ASSERT_FALSE(writeProjectFile(map, folder));
    EXPECT_TRUE(wxFileName::DirExists(folder));
    EXPECT_EQ(*readWholeFile(path), before);
}

TEST_F(ProjectFile, AKilledSaveCostsNothing) {
    map.setRawValueByName("numCylinders", 6);
    ASSERT_TRUE(writeProjectFile(map, path));
    // Twelve rounds with 0 to 55 ms of delay, so that the kill falls on different moments of a
    // save.
    for (int delay = 0; delay < 60; delay += 5) {
        const pid_t client = fork();
        // The child saves without end and never returns into the test; the kill below is its way
        // out.
        if (client == 0)
            for (;;)
                (void)writeProjectFile(map, path);
        usleep(delay * 1000);
        kill(client, SIGKILL);
        // The child must be gone before its file is read.
        waitpid(client, nullptr, 0);
        // Starts from the defaults, so that the opened map does not simply keep the 6 of the map
        // it was copied from.
        eMemoryMap opened(map);
        opened.setDefaults();
        const auto loaded = openProject(opened, path);
        ASSERT_TRUE(loaded) << loaded.error();
        EXPECT_EQ(opened.getRawValueByName("numCylinders"), 6);
    }
}

TEST_F(ProjectFile, APartialProjectHoldsTheSelectionOnly) {
    changeEverything(map);
    // Half of this must not get out: the password, an unknown name, the raw table of the functions
    // and function 12, as ids count from 0 and end at 11.
    const ProjectSelection selection{.variables = {"numCylinders", "password", "nonsense"},
                                     .tables = {"veTable", "userFunctions"},
                                     .functions = {3, 12}};
    ASSERT_TRUE(writePartialProjectFile(map, selection, path));
    wxXmlDocument document;
    ASSERT_TRUE(readCryptedProject(path, document));
    EXPECT_EQ(projectDocumentVersion(document), 3075);
    const auto namesIn = [&](const char* list, const char* element, const char* attribute) {
        wxString names;
        for (const wxXmlNode& node : XmlChildren(findXmlChild(document.GetRoot(), list), element))
            names += node.GetAttribute(attribute) + " ";
        return names;
    };
    EXPECT_EQ(namesIn("variables", "symbol", "name"), "numCylinders ");
    EXPECT_EQ(namesIn("tables", "symbol", "name"), "veTable ");
    EXPECT_EQ(namesIn("userFunctions", "function", "id"), "3 ");
    EXPECT_EQ(namesIn("userFunctions", "operator", "orGroup"), "0 1 2 3 ");

    ASSERT_TRUE(writePartialProjectFile(map, {}, path));
    ASSERT_TRUE(readCryptedProject(path, document));
    // A version is reported for a document that has both lists, so these are written even when
    // they are empty. The list of functions is left out instead.
    EXPECT_EQ(projectDocumentVersion(document), 3075) << "an empty selection is a project too";
    EXPECT_FALSE(findXmlChild(document.GetRoot(), "userFunctions"));

    const wxString nowhere = foundation.folder.path("missing/part");
    EXPECT_EQ(writePartialProjectFile(map, selection, nowhere).error(),
              localizedText(Text::selectedDataNotExported, nowhere));
}

TEST_F(ProjectFile, AxisTablesComeWithTheirTables) {
    TestDefinition small("<variables/><tables><symbol name='t' storage='ubyte' xBins='x' yBins='y'/>"
                         "<symbol name='x' storage='ubyte' xBins='z'/><symbol name='y' storage='ubyte'/>"
                         "<symbol name='z' storage='ubyte' xBins='t'/></tables>",
                         "");
    std::set<wxString> tables = {"t", "unknown"};
    // From t the search finds x and y. The file has x, which leads on to z, and z leads back to t,
    // which is there already, so the circle ends. A name that the definition lacks stays in the
    // set.
    addAxisTables(small.map, small.tree, tables, {"x", "z"});
    EXPECT_EQ(tables, (std::set<wxString>{"t", "unknown", "x", "z"})) << "y is not in the file";
}

} // namespace
