/*
 * Takes the whole client through one long session per situation, with a simulated ECU behind the
 * port unless the situation is offline. A standing answer looks at each unexpected dialog, counts
 * it and leaves it, while opensSomething compares windows and stored values before and after an
 * action. The stages depend on each other: commands and explorer entries leave windows open, the
 * firmware change is judged by those windows, and the last round closes them desktop by desktop
 * before the client exits.
 */
#include "Application/desktops/windowKinds.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/commands/clientWindows.h"
#include "UI/desktops/tabbedView.h"
#include "UI/explorer/windowFactories.h"
#include "UI/helpEditor/helpEditor.h"
#include "UI/mainFrame/definitionSwitch.h"
#include "UI/mainFrame/frameCommands.h"
#include "UI/mainFrame/unsavedWork.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"
#include "support/windows/screenPicture.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>

#include <set>

/// A user who tries every command of the table and every entry of the explorer, looks at what opens, and
/// leaves each dialog with Escape. With all windows open he goes over to another firmware, looks at them
/// again, makes them small, and closes them.
namespace {

enum class Link { offline, connected, logging };

// One run of the test. A mode left out means a default RunMode.
struct Situation {
    const char* name;
    Link link;
    RunMode mode{};
};
const Situation situations[] = {
    {"NeroxOfflineAsDeveloper", Link::offline, {.developer = true, .helpEditor = true}},
    {"NeroxConnected", Link::connected},
    {"NeroxLogging", Link::logging},
    {"VetranoOffline", Link::offline, {Edition::vetrano}},
    {"VetranoConnected", Link::connected, {Edition::vetrano}},
    {"VetranoLogging", Link::logging, {Edition::vetrano}},
};
// The suite takes its test names from this output, so each name must be unique and consist of
// letters, digits or underscores.
void PrintTo(const Situation& situation, std::ostream* out) {
    *out << situation.name;
}

/// These do their work without a window. Every other command has to open one.
const std::set<int> silentCommands = {Command::showFullScreen,
                                      Command::makePermanent,
                                      Command::undo,
                                      Command::redo,
                                      Command::showTreeView,
                                      Command::showEventLog,
                                      Command::storeDesktops,
                                      Command::nextDesktop,
                                      Command::previousDesktop,
                                      Command::switchFocus,
                                      Command::collapseTree,
                                      Command::showHelpPanel,
                                      Command::nextWindow,
                                      Command::previousWindow,
                                      Command::tileHorizontally,
                                      Command::tileVertically,
                                      Command::resetEcu,
                                      Command::closeAllWindows,
                                      Command::restoreDesktops,
                                      Command::buildMemoryMap};

// Must differ from newestFirmwareVersion, with which the ECU starts, or the change of firmware
// would change nothing.
constexpr int olderFirmware = 3070;
constexpr int windowsOfADesktop = 30;

class EveryWindowTest : public testing::TestWithParam<Situation>, protected TestClient {
protected:
    // Dialog answers, ECU and the wish for delivered windows must be in place before start, as the
    // client may need them from its first moment.
    EveryWindowTest() : TestClient(GetParam().mode) {
        // The help editor adds to its source, which must not be the delivered one.
        ensureFolder(folder.path("ROOT"));
        folder.write("ROOT/meta.xml", R"(<meta minimumProjectVersion="3075"/>)");
        EXPECT_TRUE(UserRegistry(folder.path("values.conf"), {})
                        .setText(StoredValue::helpSourceFolder, folder.path()));

        // Serves dialogs for which no special answer is waiting in m_user.
        m_user.otherwise([this](wxDialog& dialog) {
            // A modal dialog is gone again when the action returns, so this count is the one trace
            // of it that opensSomething finds.
            ++m_dialogs;
            EXPECT_TRUE(isPainted(dialog)) << dialog.GetTitle();
            if (dynamic_cast<eHelpEditor*>(&dialog)) // as in any text editor, Escape does not end the work
                dialog.Close();
            else
                strikeKey(dialog, WXK_ESCAPE);
            EXPECT_TRUE(waitFor([&] { return !dialog.IsModal(); })) << dialog.GetTitle();
        });
        if (link() != Link::offline) plugIn(newestFirmwareVersion);
        startsWithDeliveredWindows = true;
        start(port());
    }

    static Link link() { return GetParam().link; }
    wxString port() const { return folder.path("ecu"); }
    MdiArea& area() { return frame().area(); }

    // The link has the same path each time, so a second ECU turns up where the client already
    // looks. emplace also ends an ECU that is still held.
    void plugIn(int firmware) {
        std::vector<std::string> switches = {"--engine=off", "--link=" + port().utf8_string(),
                                             "--firmware=" + std::to_string(firmware),
                                             isVetrano() ? "--edition=vetrano" : "--edition=nerox"};
        // The test never enters this password. linkIsReady chooses logging mode when the client
        // asks.
        if (link() == Link::logging) switches.push_back("--password=unknown");
        m_ecu.emplace(switches);
    }

    // Answers inside the wait, because the question may come at any poll and comes again after a
    // lost connection. Being connected is not enough: frames must have arrived and the mode must
    // be the one of the situation. Offline it is true at once.
    bool linkIsReady() {
        return waitFor([&] {
            if (link() == Link::offline) return true;
            if (linkQuestions(frame()).isAsking())
                answerLink(frame(), localizedText(link() == Link::logging ? Text::loggingMode
                                                                          : Text::loadDataFromEcu));
            return communication().isConnected() && frameStore().hasFrames() &&
                   communication().isLoggingMode() == (link() == Link::logging);
        });
    }

    /// Does something, and looks at all that it opens. False when there is nothing.
    bool opensSomething(const std::function<void()>& action) {
        // The tuple holds copies, not references, so the first call is a true snapshot. Without an
        // ECU both snapshots hold an empty memory, which compares equal.
        const auto values = [&] {
            const eMemoryMap& map = mainMemoryMap();
            return std::tuple(map.variablesImage, map.tablesImage, map.userNames.image,
                              m_ecu ? m_ecu->memory() : SimulatedEcu::Memory{});
        };
        const auto valuesBefore = values();
        const std::vector<wxWindow*> before = shownWindows();
        m_dialogs = 0;
        action();
        EXPECT_TRUE(values() == valuesBefore) << "looking and Escape change neither project nor ECU";

        bool opens = m_dialogs > 0;
        for (wxWindow* window : shownWindows()) {
            // A window shown before does not count, even if the action brought it to the front.
            // Callers therefore hide the child windows first.
            if (std::ranges::count(before, window)) continue;
            opens = true;
            EXPECT_TRUE(isPainted(*window)) << window->GetLabel();
        }
        return opens;
    }

    // Child windows come first, then the top-level ones. tryCommand compares two such lists as a
    // whole, order included.
    std::vector<wxWindow*> shownWindows() {
        std::vector<wxWindow*> shown;
        std::ranges::copy(area().shownChildren(), std::back_inserter(shown));
        for (wxWindow* window : wxTopLevelWindows)
            if (window->IsShown() && dynamic_cast<wxTopLevelWindow*>(window)) shown.push_back(window);
        return shown;
    }

    /// Help and pictures, which would cover the child windows.
    void closeOtherFrames() {
        // Goes over a copy of the list, as closing changes the windows behind it. The main frame
        // is left out, since closing it would end the client.
        for (wxWindow* window : shownWindows())
            if (window != &frame() && window->IsTopLevel()) window->Close();
        settle();
    }

    void tryCommand(const CommandRow& row) {
        SCOPED_TRACE(testing::Message() << "command " << row.id);
        // The command before may have cut the link, as resetEcu can.
        ASSERT_TRUE(linkIsReady());
        if (!frame().commands().isEnabled(row.id)) {
            // A command for use without a connection must be enabled offline, and any other one
            // when connected. So a command that needs the ECU may be off while offline or logging,
            // but fails here if it is off when connected.
            EXPECT_NE(link(), row.needs == Needs::noConnection ? Link::offline : Link::connected)
                << "if it is switched off here, it is everywhere";
        } else if (silentCommands.contains(row.id)) {
            run(row.id);
            // The second run takes back the first, so the commands that follow find the old state.
            if (row.isCheckable) run(row.id);
        } else {
            hideChildren();
            const std::vector<wxWindow*> before = shownWindows();
            EXPECT_TRUE(opensSomething([&] { run(row.id); }));
            // Noted before closeOtherFrames, so commands that open a frame of their own are in the
            // list too. A command that showed just a dialog leaves the list of windows as it was
            // and is not noted.
            if (shownWindows() != before) m_windowCommands.push_back(row.id);
            closeOtherFrames();
        }
    }

    // closeAllWindows and restoreDesktops are among the commands tried, so windows opened before
    // them may be gone. This brings them back for the change of firmware.
    void openWindowsOfCommandsAgain() {
        for (const int command : m_windowCommands) {
            // This command asks for a file. Without a choice waiting in m_user, the standing
            // answer would leave the dialog with Escape and no window would open.
            if (command == Command::compareProject) {
                ASSERT_TRUE(writeProjectFile(mainMemoryMap(), file("other" + getProjectExtension()), false));
                m_user.chooses(file("other" + getProjectExtension()));
            }
            hideChildren();
            run(command);
        }
    }

    /// They stay open and on their desktop, but cost no time.
    void hideChildren() {
        // No child should be the active one while it is being hidden.
        area().activate(nullptr);
        for (eChildFrame* child : area().shownChildren())
            child->hideFromDesktop();
    }

    // Visits the leaves below a branch, depth first. Entries with children are gone through but
    // not activated themselves.
    void tryEntriesBelow(const wxTreeItemId& branch) {
        eMainTreeView& tree = frame().explorer();
        wxTreeItemIdValue cookie;
        for (auto item = tree.GetFirstChild(branch, cookie); item; item = tree.GetNextChild(branch, cookie)) {
            SCOPED_TRACE(tree.GetItemText(item));
            if (tree.ItemHasChildren(item)) {
                tryEntriesBelow(item);
                continue;
            }
            // The count runs on through the recursion, so entries 30, 60 and so on move to the
            // next desktop before they open, wherever they stand in the tree.
            if (++m_entries % windowsOfADesktop == 0) run(Command::nextDesktop);
            hideChildren();
            EXPECT_TRUE(opensSomething([&] {
                // Sends the activation straight to the tree, so the entry need not be visible or
                // selected.
                wxTreeEvent event(wxEVT_TREE_ITEM_ACTIVATED, &tree, item);
                tree.ProcessWindowEvent(event);
                settle();
            }));
        }
    }

    /// GTK complains of parts that have no room.
    static void makeSmall(eChildFrame& child) {
        SCOPED_TRACE(child.GetTitle());
        // Shrinks in steps down to the exact minimum: a child with a minimum of 200 by 100 gets
        // 270 by 170, 245 by 145, 220 by 120 and at last 200 by 100.
        for (const int more : {70, 45, 20, 0}) {
            child.SetSize(child.GetMinSize() + wxSize(more, more));
            settle();
        }
    }

    // Offline the user picks the older version in the dialog of a new project. With a link, the
    // ECU is replaced by one with the older firmware.
    void changeFirmware() {
        if (link() == Link::offline) {
            // The question about the unsaved project comes before the choice of version, so its
            // answer is queued first.
            if (!mainMemoryMap().home.isSafe()) m_user.answers(wxYES);
            m_user.works([](wxDialog& versions) {
                findAll<wxListBox>(versions).at(0)->SetStringSelection(firmwareVersionText(olderFirmware));
                press(versions, wxID_OK);
            });
            run(Command::newProject);
        } else {
            m_ecu.reset();
            // The loss must be noticed before the next ECU is plugged in, or the old connection
            // could pass for the new one.
            ASSERT_TRUE(waitFor([] { return !communication().isConnected(); }));
            plugIn(olderFirmware);
        }
        // linkIsReady says nothing of the version, so this is waited for first.
        ASSERT_TRUE(waitFor([&] { return frame().definitions().liveVersion() == olderFirmware; }));
        ASSERT_TRUE(linkIsReady());
    }

    void leave() {
        // The answer is queued just when the exit has a loss to ask about.
        if (!lossAtExit().empty()) m_user.answers(wxYES);
        run(Command::exit);
    }

    /// How layout files call the open windows.
    std::set<std::pair<wxString, wxString>> windowNames() {
        // Names and keys outlast a window that is built anew, which pointers would not. Two
        // windows with the same name and key count once.
        std::set<std::pair<wxString, wxString>> names;
        for (const eChildFrame* child : area().children()) {
            const ChildSource& source = child->source();
            names.emplace(source.itemName.empty() ? wxString(windowKind(source.kind).word) : source.itemName,
                          source.key);
        }
        return names;
    }

private:
    TestUser m_user;
    // Empty when offline, and for the moment between two firmwares.
    std::optional<SimulatedEcu> m_ecu;
    // m_dialogs starts at zero for each action, m_entries counts through the whole explorer.
    int m_dialogs = 0, m_entries = 0;
    std::vector<int> m_windowCommands; ///< those whose window stays open
};

TEST_P(EveryWindowTest, OpensPaintsSurvivesAnotherFirmwareAndCloses) {
    ASSERT_TRUE(linkIsReady());
    if (link() != Link::logging) { // something to undo and redo
        ASSERT_TRUE(editMap(mainMemoryMap(), "Edit", [](EcuSender& ecu) {
            eMemoryMapTblEntry& table = *mainMemoryMap().getTable("veTable");
            // Changed in the map and sent as well, so project and ECU stay equal.
            table.setRawCell(0, 0, table.getRawCell(0, 0) + 1);
            ecu.sendTable(table);
        }));
    }
    for (const CommandRow& row : commandTable()) {
        if (!row.id || (row.developerOnly && !runMode().developer)) continue;
        // An ASSERT inside a helper ends just the helper. The macro ends the test too.
        ASSERT_NO_FATAL_FAILURE(tryCommand(row));
    }

    ASSERT_TRUE(linkIsReady());
    tryEntriesBelow(frame().explorer().GetRootItem());
    openWindowsOfCommandsAgain();
    // The other situations may have commands switched off, so not all kinds of window can be
    // expected there.
    if (link() == Link::connected) {
        for (const ChildFactory& factory : clientWindows().children)
            EXPECT_THAT(area().children(), Contains(testing::Property(&eChildFrame::kind, factory.kind)));
    }

    const auto before = windowNames();
    ASSERT_NO_FATAL_FAILURE(changeFirmware());
    const auto after = windowNames();
    for (const auto& [name, key] : before) {
        if (name == windowKind(eChildKind::autotune).word) continue; // goes with the recorded frames
        // Looks each old window up in the new definition. A table that the older firmware lacks
        // must have lost its window, and one that it has must have kept it.
        const bool stillExists =
            findSavedWindow({name, key}, configTree(), mainMemoryMap(), liveLogMap()).has_value();
        EXPECT_EQ(after.contains({name, key}), stillExists) << name << " of " << key;
    }

    closeOtherFrames();
    for (int desktop = 0; desktop < frame().desktopBar().tabCount(); ++desktop) {
        // Switches before looking, once for each tab.
        run(Command::nextDesktop);
        std::set<eChildKind> seen;
        for (eChildFrame* child : area().shownChildren()) {
            // One window of each kind is enough on a desktop, since tables alone can fill many.
            if (!seen.insert(child->kind()).second) continue;
            area().activate(child);
            EXPECT_TRUE(isPainted(*child)) << child->GetTitle();
            makeSmall(*child);
        }
        run(Command::closeAllWindows);
    }
    EXPECT_THAT(findAll<eChildFrame>(frame()), testing::IsEmpty());

    // Turns null when the frame is destroyed. After leave, the frame must not be asked for through
    // frame() any more.
    const wxWeakRef<wxWindow> open(&frame());
    leave();
    EXPECT_TRUE(waitFor([&] { return !open; }));
    EXPECT_TRUE(waitFor([] { return wxTopLevelWindows.empty(); }));
}

INSTANTIATE_TEST_SUITE_P(, EveryWindowTest, testing::ValuesIn(situations), testing::PrintToStringParamName());

} // namespace
