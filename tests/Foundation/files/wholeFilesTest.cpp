/*
 * Saves and reads files in temporary folders and checks that a target holds either its old content
 * or the whole new one. A save is written to an unfinished file beside the target and takes its
 * place at the commit. Counting the folder's entries shows whether such files were left behind.
 * The XML tests check what survives a round trip and which files are refused.
 */
#include "Foundation/files/wholeFiles.h"

#include "Foundation/helpers/xmlHelpers.h"
#include "support/common/fullDisk.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <wx/log.h>

namespace {

TEST(WholeFiles, ReplaceTheTargetAndKeepItsPermissionsAndLinks) {
    const TempFolder folder;
    folder.write("options.xml", "old");
    chmod(folder.path("options.xml").fn_str(), 0600);
    symlink(folder.path("options.xml").fn_str(), folder.path("link.xml").fn_str());
    // The leftover has the name of an unfinished file for the same target. It must not hinder the
    // save, and the count of 2 below, the file and its link, shows that it is gone.
    folder.write("options.xml.unfinished0", "left by a client that was killed while it saved something long");

    ASSERT_TRUE(writeWholeFile(folder.path("link.xml"), std::string_view("new")));

    EXPECT_EQ(fileContent(folder.path("options.xml")), "new");
    struct stat status;
    lstat(folder.path("options.xml").fn_str(), &status);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    // lstat does not follow links, so it tells whether link.xml is still a link after the save
    // went through it to options.xml.
    lstat(folder.path("link.xml").fn_str(), &status);
    EXPECT_TRUE(S_ISLNK(status.st_mode));
    EXPECT_EQ(folder.entryCount(), 2);
}

TEST(WholeFiles, StayAsTheyWereWhenTheDiskIsFull) {
    const TempFolder folder;
    folder.write("log", "old");
    const std::vector<std::uint8_t> content(100000);
    // The content has 100000 bytes, so all four limits are too small, the last by a single byte.
    // None of them may touch the old file.
    for (rlim_t space : {0, 10, 4096, 99999}) {
        const FullDisk disk(space);
        const auto written = writeWholeFile(folder.path("log"), content);
        ASSERT_FALSE(written);
        EXPECT_EQ(written.error(), "File '" + folder.path("log") + "' could not be saved.");
    }
    EXPECT_EQ(fileContent(folder.path("log")), "old");
    EXPECT_EQ(folder.entryCount(), 1);
    // A missing folder fails before anything is written, which gives a different message from the
    // full disk.
    EXPECT_EQ(writeWholeFile(folder.path("none/log"), content).error(),
              "File '" + folder.path("none/log") + "' could not be created.");
}

TEST(WholeFiles, OfTwoWritersBothSucceedAndNoneMixes) {
    const TempFolder folder;
    ReplacingFile first(folder.path("file")), second(folder.path("file"));
    first.WriteAll("first", 5);
    second.WriteAll("second", 6);
    // The commits come in the opposite order to the openings. The later commit wins, so the file
    // ends as "first", and both writers need unfinished files of their own.
    EXPECT_TRUE(second.commit());
    EXPECT_TRUE(first.commit());
    EXPECT_EQ(fileContent(folder.path("file")), "first");
    { ReplacingFile dropped(folder.path("file")); }
    // A writer that is dropped without a commit removes its unfinished file and leaves the target
    // alone.
    EXPECT_EQ(folder.entryCount(), 1);
}

TEST(WholeFiles, AreReadWholeOrRefused) {
    const TempFolder folder;
    folder.write("file", "12345");
    // The limit is inclusive: five bytes pass with 5 and are refused with 4.
    EXPECT_EQ(readWholeFile(folder.path("file"), 5)->size(), 5u);
    EXPECT_EQ(readWholeFile(folder.path("file"), 4).error(),
              "File '" + folder.path("file") + "' too big (size: 5, max: 4).");
    EXPECT_EQ(readWholeFile(folder.path("none")).error(),
              "File '" + folder.path("none") + "' could not be opened.");
}

TEST(WholeFiles, ThatAKilledProgramLeftUnfinishedAreClearedAway) {
    const TempFolder folder;
    ReplacingFile running(folder.path("running"));
    folder.write("killed.unfinished0", "half");
    // The unfinished file of the writer that is still running must stay, which is the one entry
    // counted here.
    removeUnfinishedFiles(folder.path());
    EXPECT_EQ(folder.entryCount(), 1);
    folder.write("killed.unfinished0", "half");
    // A commit clears leftovers too: otherwise killed.unfinished0 would be a second entry beside
    // the new file.
    EXPECT_TRUE(running.commit());
    EXPECT_EQ(folder.entryCount(), 1);
}

TEST(XmlFiles, AreReadAgainWhateverANameHolds) {
    const TempFolder folder;
    wxXmlDocument document;
    document.SetRoot(new wxXmlNode(wxXML_ELEMENT_NODE, "device"));
    // XML 1.0 cannot hold the bell character, so it comes back as a space. The line break has to
    // be written as a character reference, or the parser would turn it into a space as well.
    document.GetRoot()->AddAttribute("name", "Bell\a\nnext line");
    ASSERT_TRUE(writeXmlFile(folder.path("a.xml"), document));
    const auto read = loadXmlFile(folder.path("a.xml"));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetRoot()->GetAttribute("name"), "Bell \nnext line");
}

TEST(XmlFiles, ThatWouldExhaustTheStackAreUnreadable) {
    const TempFolder folder;
    const wxLogNull quiet;
    std::string text;
    // All opening tags come before the closing ones, which nests 300000 elements in each other.
    for (const char* tag : {"<a>", "</a>"})
        for (int i = 0; i < 300000; ++i)
            text += tag;
    folder.write("deep.xml", text);
    EXPECT_FALSE(loadXmlFile(folder.path("deep.xml")));
}

TEST(XmlFiles, ThatWouldKeepTheParserBusyForMinutesAreUnreadable) {
    const TempFolder folder;
    const wxLogNull quiet;
    const auto isReadable = [&](const std::string& piece, int pieces, const std::string& begin = {},
                                const std::string& end = {}) {
        std::string text = "<a>" + begin;
        for (int i = 0; i < pieces; ++i)
            text += piece;
        folder.write("long.xml", text + end + "</a>");
        return loadXmlFile(folder.path("long.xml")) != nullptr;
    };
    // One element holds all of this text, from 2 million characters for "x" to 8 million for
    // "&lt;".
    for (const char* piece : {"x\n", "x\r", "&lt;", "x"})
        EXPECT_FALSE(isReadable(piece, 2'000'000)) << piece;
    EXPECT_FALSE(isReadable("x]", 500'000, "<![CDATA[", "]]>"));
    EXPECT_TRUE(isReadable(
        "eighty characters in each line of a text that somebody may have written about it\n", 1000));
    // This makes 1.1 million characters, more than the refused CDATA section, but spread over
    // 100000 short elements. Size alone is therefore no reason to refuse a file.
    EXPECT_TRUE(isReadable("<b> x </b>\n", 100'000));
}

} // namespace
