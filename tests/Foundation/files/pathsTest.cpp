/*
 * Checks the paths built for documents and program files, and a registry that lays a user's file
 * over a delivered one. Most of the paths are compared as text and need no folder on the disk. The
 * edition in runMode is shared by the whole program, so a test that changes it has to set it back.
 */
#include "Foundation/files/fileNames.h"
#include "Foundation/files/wholeFiles.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

namespace {

TEST(Paths, FindExistingFoldersWhateverTheCaseOfTheirLetters) {
    const TempFolder folder;
    // The folder on the disk differs from the usual QOR_NEROX_V3/Default in its case, and the path
    // returned must use the spelling found there.
    ASSERT_TRUE(ensureFolder(folder.path("qor_nerox_v3/DEFAULT")));
    const DocumentPaths documents(folder.path(), folder.path());
    EXPECT_EQ(documents.desktopsFile("Default"), folder.path("qor_nerox_v3/DEFAULT/desktops.qornlayout"));
}

TEST(Paths, BelongToTheEditionOfTheRun) {
    const DocumentPaths documents("/data", "/home/user");
    EXPECT_EQ(documents.optionsFile(), "/home/user/QOR_NEROX_V3/config.xml");
    EXPECT_EQ(documents.desktopsFile("My car"), "/data/QOR_NEROX_V3/My car/desktops.qornlayout");
    // The edition is looked up when a path is asked for: the same object now gives another folder
    // and another file ending.
    runMode().edition = Edition::vetrano;
    EXPECT_EQ(documents.optionsFile(), "/home/user/QOR_V3/config.xml");
    EXPECT_EQ(documents.desktopsFile("My car"), "/data/QOR_V3/My car/desktops.qorvlayout");
    runMode().edition = Edition::nerox;
    // The version 3075 is split into 3 and 075, with the zero kept.
    EXPECT_EQ(ProgramPaths("/opt/qor").projectDefinition(3075), "/opt/qor/XML/project/version3_075.xml");
}

TEST(Paths, NameAFileWithItsCar) {
    const DocumentPaths documents("/data", "/home/user");
    // Below the documents folder a name starts at the car, however deep the file lies. Elsewhere
    // it is the last folder and the file, and a path without a folder stays as it is.
    const std::map<wxString, wxString> names = {
        {"/data/QOR_NEROX_V3/Golf/rain.qorn3", "Golf/rain.qorn3"},
        {"/data/QOR_NEROX_V3/Golf/QuickSave/1.qorn3", "Golf/QuickSave/1.qorn3"},
        {"/media/stick/rain.qorn3", "stick/rain.qorn3"},
        {"/rain.qorn3", "/rain.qorn3"},
        {"", ""}};
    for (const auto& [path, name] : names)
        EXPECT_EQ(documents.nameWithCar(path), name);
}

TEST(UserRegistry, PutsTheUsersValuesBeforeTheDeliveredOnes) {
    const TempFolder folder;
    const wxString delivered = folder.write("delivered.conf", "# a remark\nkey=A0\nlimit=5\n");
    // The folder "new" does not exist yet, so storing the first value has to create it.
    UserRegistry registry(folder.path("new/user.conf"), delivered);
    EXPECT_EQ(registry.text("key"), "A0");
    EXPECT_EQ(registry.number("limit"), 5);
    EXPECT_EQ(registry.number("missing"), 0);

    // Backslash, slash, dollar sign, quotes, equals sign and the blank at the end are easily
    // changed or lost in a configuration file.
    const wxString difficult = L"C:\\Zażółć/$HOME = \"x\" ";
    ASSERT_TRUE(registry.setText("key", difficult));
    ASSERT_TRUE(registry.setNumber("other", -3));
    ASSERT_TRUE(registry.setNumber("/SoftwareUpdates/QOR_NEROX_V3/Ignored/3076", 1));
    EXPECT_EQ(registry.text("key"), difficult);
    EXPECT_EQ(registry.number("other"), -3);
    EXPECT_EQ(registry.number("/SoftwareUpdates/QOR_NEROX_V3/Ignored/3076"), 1);
    EXPECT_EQ(registry.deliveredText("key"), "A0");
}

TEST(UserRegistry, KnowsTheKeysOfProjectFiles) {
    const TestFoundation foundation;
    EXPECT_EQ(userRegistry().text(StoredValue::projectTripleKey).length(), 48u);
    EXPECT_EQ(userRegistry().text(StoredValue::projectFixedKey1), "1CB9E36762C243A7");
    EXPECT_EQ(userRegistry().text(StoredValue::supportEmail), "");
}

} // namespace
