/*
 * Checks where the client keeps its documents and how it ties ECUs to named device folders. Each
 * start() builds a new manager on the same registry and home folder, so a second one sees what the
 * first has stored, as after a restart of the client. A new documents location is stored at once,
 * but the folders change and files come along with the next start. The chosen paths are global and
 * are read through documentPaths(), so they reflect the manager that started last.
 */
#include "Core/link/deviceManager.h"

#include "Foundation/files/wholeFiles.h"
#include "support/common/tempFolder.h"

#include <gtest/gtest.h>
#include <wx/filename.h>

namespace {

struct DeviceManager : testing::Test {
    // Comes first because the registry and both paths are built from it.
    TempFolder folder;
    UserRegistry registry{folder.path("values.conf"), wxString()};
    wxString home = folder.path("home"), data = folder.path("data");

    DeviceManager() {
        ensureFolder(home);
        ensureFolder(data);
    }

    /// A start of the client.
    std::unique_ptr<eDeviceManager> start() {
        // The folder has to be chosen before initialize(), which reads the device list from there.
        auto manager = std::make_unique<eDeviceManager>(registry, home);
        manager->chooseDocumentsFolder();
        manager->initialize();
        return manager;
    }

    void put(const wxString& path, std::string_view content) {
        ensureFolder(wxPathOnly(path));
        ASSERT_TRUE(writeWholeFile(path, content));
    }
};

TEST_F(DeviceManager, FindsTheFoldersOfEachMode) {
    struct Row {
        DocumentsMode mode;
        wxString documents, configuration;
    };
    // The rows share one registry, so each starts from the mode that the row before has left.
    for (const Row& row :
         {Row{DocumentsMode::allInDocuments, data, data}, Row{DocumentsMode::allInDefault, home, home},
          Row{DocumentsMode::devicesInDocuments, data, home}}) {
        ASSERT_TRUE(start()->setDocumentsLocation(data, row.mode));
        const auto manager = start();
        EXPECT_EQ(documentPaths().documentsRoot(), row.documents);
        EXPECT_EQ(documentPaths().configurationRoot(), row.configuration);
        // Setting what is already set succeeds, but reports false for no change.
        EXPECT_FALSE(*manager->setDocumentsLocation(data, row.mode));
    }
}

TEST_F(DeviceManager, UsesTheDefaultFolderWhileTheChosenOneIsAway) {
    ASSERT_TRUE(registry.setText(StoredValue::documentsPath, folder.path("unplugged")));
    eDeviceManager manager(registry, home);
    // The default folder only stands in: documentsFolder() still names the chosen one, so it is
    // used again once it is back.
    EXPECT_FALSE(manager.chooseDocumentsFolder());
    EXPECT_EQ(documentPaths().documentsRoot(), home);
    EXPECT_EQ(manager.documentsFolder(), folder.path("unplugged"));
    for (const wxString& unusable : {folder.path("none"), wxString("."), wxString()})
        EXPECT_EQ(manager.setDocumentsLocation(unusable, DocumentsMode::allInDocuments).error(),
                  "This data directory does not exist, or cannot be written.");
}

TEST_F(DeviceManager, TakesTheClientsFilesAlongToANewFolder) {
    const auto manager = start();
    ASSERT_TRUE(manager->setDocumentsLocation(data, DocumentsMode::allInDocuments));
    // The location is already changed, but the files are put in place afterwards, as by a client
    // that saves while it closes. The next start must find them.
    put(data + "/QOR_NEROX_V3/logChannels.xml", "there before");
    put(home + "/QOR_NEROX_V3/logChannels.xml", "old");
    put(home + "/QOR_NEROX_V3/config.xml", "saved when the client closed");
    put(home + "/QOR_V3/Race car/desktops.qorvlayout", "desktops");
    put(home + "/QOR_V3/Race car/Logs/long.qornlog3", "log");
    put(home + "/QOR_V3/Race car/beforeUpgrade.qor3", "project");
    put(home + "/QOR_V3/Yacht/beforeUpgrade.qor3", "of the boat");
    put(data + "/QOR_V3/Boat/beforeUpgrade.qor3", "of the boat, last winter");
    const wxDateTime winter(1, wxDateTime::Jan, 2026);
    // Only the modification time is set back; null leaves the other times alone. This makes the
    // project in the new folder the older of the two.
    wxFileName(data + "/QOR_V3/Boat/beforeUpgrade.qor3").SetTimes(nullptr, &winter, nullptr);
    put(home + "/QOR_V3/Boat/beforeUpgrade.qor3", "of another boat");
    put(home + "/QOR_V3/Boat/desktops.qorvlayout", "its desktops");
    // The ids decide, not the names. ECU 2 is Yacht here and Boat in the new folder, so its files
    // join Boat there. ECU 3 is Boat here, but that name is taken there, so it is renamed to its
    // id, 3.
    put(home + "/QOR_V3/devices.xml", R"(<devices><device id="1" name="Race car"/>
        <device id="3" name="Boat"/><device id="2" name="Yacht"/></devices>)");
    put(data + "/QOR_V3/devices.xml", R"(<devices><device id="2" name="Boat"/></devices>)");

    start();
    const wxString devices = fileContent(data + "/QOR_V3/devices.xml");
    EXPECT_TRUE(devices.Contains("Race car") && devices.Contains("Boat") && !devices.Contains("Yacht"));
    EXPECT_EQ(fileContent(data + "/QOR_V3/Boat/beforeUpgrade.qor3"), "of the boat") << "one ECU, two names";
    // The older project is kept under another name when the newer one takes its place.
    EXPECT_TRUE(wxFileName::Exists(data + "/QOR_V3/Boat/earlier beforeUpgrade.qor3"));
    EXPECT_TRUE(devices.Contains("id=\"3\" name=\"3\"")) << devices;
    EXPECT_EQ(fileContent(data + "/QOR_V3/3/beforeUpgrade.qor3"), "of another boat") << "one name, two ECUs";
    EXPECT_EQ(fileContent(data + "/QOR_V3/3/desktops.qorvlayout"), "its desktops");
    EXPECT_EQ(fileContent(data + "/QOR_NEROX_V3/config.xml"), "saved when the client closed");
    EXPECT_EQ(fileContent(data + "/QOR_NEROX_V3/logChannels.xml"), "there before");
    EXPECT_EQ(fileContent(data + "/QOR_V3/Race car/desktops.qorvlayout"), "desktops");
    // Logs stay behind in the old folder.
    EXPECT_FALSE(wxFileName::Exists(data + "/QOR_V3/Race car/Logs"));
    EXPECT_EQ(fileContent(data + "/QOR_V3/Race car/beforeUpgrade.qor3"), "project");
    EXPECT_FALSE(wxFileName::Exists(home + "/QOR_V3/Race car/beforeUpgrade.qor3")) << "it waits once";

    wxRemoveFile(data + "/QOR_NEROX_V3/config.xml");
    start(); // the files come along once
    EXPECT_FALSE(wxFileName::Exists(data + "/QOR_NEROX_V3/config.xml"));
}

TEST_F(DeviceManager, NamesANewDeviceOnce) {
    const auto manager = start();
    EXPECT_EQ(manager->nameOf("12345670", ""), "");
    // Refused are an empty name, names that contain a path, a blank in front, a dot at the end,
    // and names the client uses itself, in any case: default is refused because of Default.
    for (const char* refused : {"", "../x", " Car", "default", "Base Maps", "a/b", "..", "Golf."})
        EXPECT_FALSE(manager->selectDevice("12345670", "", refused)) << refused;
    EXPECT_EQ(manager->getCurrentDeviceName(), "Default");
    EXPECT_TRUE(manager->selectDevice("12345670", "", L"Żółty 911 3.6"));
    EXPECT_EQ(manager->getCurrentDeviceName(), L"Żółty 911 3.6");
    EXPECT_EQ(manager->getCurrentDeviceId(), "12345670");

    const auto next = start();
    // The ECU is known by now, so the call succeeds, but the new name is ignored and the folder
    // stays.
    EXPECT_TRUE(next->selectDevice("12345670", "", "another"));
    EXPECT_EQ(documentPaths().deviceFolder(), home + L"/QOR_NEROX_V3/Żółty 911 3.6");
}

TEST_F(DeviceManager, ACarKeepsItsFolderWithANewEcu) {
    const auto manager = start();
    EXPECT_TRUE(manager->selectDevice("12345670", "", L"Golf Müller"));
    manager->setCurrentComment("red");
    // Names are compared without regard to case, also beyond ASCII. A name in use is refused
    // unless the last argument allows the new ECU to take over that entry, which then keeps its
    // first spelling and its comment.
    EXPECT_FALSE(manager->selectDevice("00000017", "", L"GOLF MÜLLER"));
    EXPECT_TRUE(manager->selectDevice("00000017", "", L"GOLF MÜLLER", true));
    EXPECT_EQ(manager->getCurrentDeviceName(), L"Golf Müller");

    const auto next = start();
    EXPECT_EQ(next->nameOf("00000017", ""), L"Golf Müller");
    EXPECT_EQ(next->nameOf("12345670", ""), "") << "the old ECU may go into another car";
    ASSERT_EQ(next->devices().size(), 1u);
    EXPECT_EQ(next->devices()[0].comment, "red");
}

TEST_F(DeviceManager, SharesItsListWithOtherClients) {
    // Both have read the list while it was empty. Whatever one of them changes later must be seen
    // by the other and must not be overwritten by it.
    const auto one = start(), other = start();
    EXPECT_TRUE(one->selectDevice("12345670", "", "Car"));
    EXPECT_EQ(other->nameOf("00000017", ""), "");
    EXPECT_FALSE(other->selectDevice("00000017", "", "car")) << "the name is taken by now";
    EXPECT_TRUE(other->selectDevice("00000017", "", "Boat"));
    // This manager has not seen Boat being added, yet saving its comment must keep that device.
    one->setCurrentComment("red");

    const auto next = start();
    ASSERT_EQ(next->devices().size(), 2u);
    EXPECT_EQ(next->devices()[0].comment, "red");
    EXPECT_EQ(next->devices()[1].name, "Boat");
}

TEST_F(DeviceManager, IdentifiesAnEcuWithoutSerialNumberByItsOwnId) {
    const auto manager = start();
    // A serial number of zeros identifies nothing, so the second argument takes its place. If that
    // is empty too, the device is Default, and the empty name is accepted.
    EXPECT_TRUE(manager->selectDevice("00000000", "0a1b2c", "0a1b2c")) << "the id is always a name";
    EXPECT_EQ(manager->getCurrentDeviceName(), "0a1b2c");
    EXPECT_TRUE(manager->selectDevice("00000000", "", ""));
    EXPECT_EQ(manager->getCurrentDeviceName(), "Default");
    EXPECT_EQ(manager->getCurrentDeviceId(), "Default");
}

TEST_F(DeviceManager, LetsNoNameFromTheFileLeadOutOfTheDocuments) {
    put(home + "/QOR_NEROX_V3/devices.xml", R"(<devices version="1.0"> <device id="12345670" name="../x"/>
        <device id="../y" name="../y"/> <device id="00000017" name="Boat"/> </devices>)");
    const auto manager = start();
    // A name that leads elsewhere is replaced by the id of its device. Where the id is no better,
    // the entry is dropped, so two of three remain.
    ASSERT_EQ(manager->devices().size(), 2u);
    EXPECT_EQ(manager->devices()[0].name, "12345670");
    EXPECT_EQ(manager->devices()[1].name, "Boat");
}

} // namespace
