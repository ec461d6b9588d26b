/*
 * Runs the whole client on a port that is a symbolic link, pointed at one of two simulated ECUs,
 * so plugging in creates the link and pulling the cable removes it. EachWay crosses a table of
 * ways to replace the open values with the states of the cable. A round sets a limit of its own,
 * replaces it, then checks the copy, the file that Save proposes and what the ECUs are asked or
 * sent. Client, map and both ECUs are shared by all rounds, so a round has to end connected to
 * m_car.
 */
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/mapEdit.h"
#include "Application/shell/commandTable.h"
#include "Core/link/communication.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/projectFile.h"
#include "UI/commands/importCommand.h"
#include "UI/commands/packageCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/framework/fileDialogs.h"
#include "UI/mainFrame/frameLink.h"
#include "support/common/paths.h"
#include "support/common/projectFiles.h"
#include "support/endToEnd/linkQuestions.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/passwordEntry.h"
#include "support/windows/testClient.h"

#include <gmock/gmock.h>
#include <wx/dir.h>
#include <wx/filename.h>

#include <filesystem>

/// Every way by which other values take the place of the open ones, with the cable in, with it out, while
/// another car is only watched, and undone beside that.
namespace {

// The order counts: everything from inOther on is taken as another car being there, so a new state
// has to go on the right side of it.
enum class Cable { in, out, inOther, inOtherAndUndone };

class ReplacedValues : public testing::Test, protected TestClient {
protected:
    ReplacedValues() {
        // The link has to exist before the client is started on its path. Later the path stays the
        // same and its target changes.
        plugInto(m_car);
        start(m_port);
        EXPECT_TRUE(connects());
        ensureFolder(file("Test car"));
    }

    // Waits for live data as well, so a line that is up but has delivered nothing does not count
    // yet.
    static bool connects() {
        return waitFor([] { return communication().isConnected() && !liveData().history.empty(); });
    }
    static int limit() { return mainMemoryMap().getRawValueByName("rpmLimit"); }
    static void setLimit(int limit) {
        ASSERT_TRUE(editMap(mainMemoryMap(), "Edit", [=](EcuSender& ecu) {
            mainMemoryMap().setRawValueByName("rpmLimit", limit);
            ecu.sendVariable(*mainMemoryMap().getVariable("rpmLimit"));
        }));
    }

    void pullCable() {
        // The path goes first; if it were still there when the line drops, the client could open
        // the same ECU again at once.
        std::filesystem::remove(m_port.utf8_string());
        // Both hang up, since this helper does not know which of them is plugged in.
        for (SimulatedEcu* ecu : {&m_car, &m_other})
            ecu->setFault("hangup");
        ASSERT_TRUE(waitFor([] { return !communication().line(); }));
    }
    void plugInto(SimulatedEcu& ecu) {
        // Throws if the link already exists, so pullCable must come between two calls.
        std::filesystem::create_symlink(ecu.port().utf8_string(), m_port.utf8_string());
    }
    void watchOther() {
        plugInto(m_other);
        // The first visit also asks for the car's name. The exchange notes that it has been given,
        // and later visits go straight to the question about the values.
        if (!std::exchange(m_knowsOther, true)) {
            ASSERT_TRUE(waitFor([&] { return linkQuestions(frame()).isAsking(); }));
            findAll<TextField>(linkQuestions(frame())).back()->ChangeValue("Civic");
            answerLink(frame(), localizedText(Text::ok));
        }
        answerLink(frame(), localizedText(Text::onlyWatch));
        ASSERT_TRUE(communication().isEngineInSight());
    }
    /// Undo, redo and the next edit leave the other car as it is: asked about, then only watched.
    void undoBesideOther() {
        const SimulatedEcu::Memory before = m_other.memory();
        const auto isAsking = [this] { return linkQuestions(frame()).isAsking(); };
        const auto expectStep = [&](int command, bool isAsked) {
            run(command);
            // The wait is meant to run out: it ends early if the client connects or if a question
            // appears or vanishes against isAsked, and that fails the step.
            EXPECT_FALSE(
                waitFor([&] { return communication().isConnected() || isAsking() != isAsked; }, 500));
        };
        // After the defaults or a new project no question is open, and this part is skipped.
        // Otherwise the undo and redo here end at the replaced values again.
        if (isAsking()) {
            expectStep(Command::undo, true);
            expectStep(Command::redo, true);
            answerLink(frame(), localizedText(Text::onlyWatch));
        }
        const wxString reason = localizedText(Text::watchesByChoice);
        ASSERT_TRUE(waitFor([&] { return frame().link().reasonToWatch() == reason; }));
        // Undo, redo, undo ends with the replacement undone. The edit after it is undone too, so
        // the old values are open when this returns.
        for (const int command : {Command::undo, Command::redo, Command::undo})
            expectStep(command, false);
        setLimit(limit() + 1);
        expectStep(Command::undo, false);
        EXPECT_EQ(m_other.memory(), before);
    }
    /// What the dialog of "Save" proposes.
    wxString proposedFile() {
        wxString proposed;
        // The dialog is exchanged for a function that notes the proposal and returns an empty
        // choice, so nothing waits for a user. The chooser is shared by the whole client and has
        // to be put back before returning.
        const auto original = std::exchange(
            fileChooser(), [&](wxWindow*, FileDialogKind, const FileQuestion& question) -> FileChoice {
                proposed = question.folder + "/" + question.fileName;
                return {};
            });
        run(Command::saveProject);
        fileChooser() = original;
        return proposed;
    }
    // Takes the last path in sort order, which is the newest as long as the file names sort by
    // time. Empty if there is no folder or no file yet.
    wxString newestCopy() const {
        wxArrayString copies;
        if (wxDir::Exists(file("Test car/QuickSave")))
            wxDir::GetAllFiles(file("Test car/QuickSave"), &copies);
        copies.Sort();
        return copies.empty() ? wxString() : copies.back();
    }
    // Opens the file into a copy of the map, so the open project stays as it is.
    static int limitIn(const wxString& path) {
        eMemoryMap project(mainMemoryMap());
        EXPECT_TRUE(::openProject(project, path));
        return project.getRawValueByName("rpmLimit");
    }

    const TempFolder m_desk;
    // Built from m_desk, so it has to be declared after it.
    const wxString m_port = m_desk.path("port");
    SimulatedEcu m_car{{"--engine=off", "--fault=unplugged=1"}};
    SimulatedEcu m_other{{"--engine=off", "--fault=unplugged=1", "--device-id=515253494D00000000000002"}};
    bool m_knowsOther = false;
};

TEST_F(ReplacedValues, EachWay) {
    TestUser user;
    const auto isConnected = [] { return communication().isConnected(); };
    const auto write = [&](const wxString& path, const auto& change) {
        eMemoryMap project(mainMemoryMap());
        change(project);
        EXPECT_TRUE(writeProjectXmlFile(project, path));
        return path;
    };
    const wxString rain = file("Test car/rain.qorn3");
    const wxString dry = write(file("Test car/dry.qorn3"), [](eMemoryMap& map) {
        map.setRawValueByName("rpmLimit", 5100);
        map.setRawValueByName("engineDisplacement", 1781); // no car has it
    });
    wxString text = fileContent(dry);
    // Replace returns how often it found the text. The 1 proves that the limit was really changed;
    // with 0 the file would be just another dry.qorn3.
    EXPECT_EQ(text.Replace("name=\"rpmLimit\" value=\"5100\"", "name=\"rpmLimit\" value=\"65000\""), 1u);
    const wxString rich = file("Test car/rich.qorn3"); // has what the firmware does not allow
    ASSERT_TRUE(writeWholeFile(rich, text.utf8_string()));
    const wxString package = folder.path("dry.qorn3package");
    {
        eMemoryMap packed(mainMemoryMap());
        packed.setRawValueByName("rpmLimit", 5200);
        ASSERT_TRUE(writeCryptedPackage(packed, package, "track", ""));
    }
    const wxString old = sourceFolder() + "/tests/Project/import/turbo4.qorn";

    // One row for each way. The answers of the user are lined up before the command runs, because
    // its dialogs use them up while it is still running.
    const struct Way {
        const char* name;
        std::function<void()> replace;
        const char* savedInCar;   ///< what "Save" proposes then; none: there is no such way
        const char* savedWithout; ///< the same without the car
        bool isOwn = false;       ///< it is saved over without a question
        bool isNothing = false;   ///< which a car replaces without a question
    } ways[] = {
        {"a file",
         [&] {
             user.answers(wxYES);
             EXPECT_TRUE(openProjectFile(frame(), dry));
         },
         "Test car/dry.qorn3", "Test car/dry.qorn3", true},
        {"a file that holds more",
         [&] {
             user.answers(wxYES);
             user.answers(wxYES); // loses that
             EXPECT_TRUE(openProjectFile(frame(), rich));
         },
         "Test car/Test car.qorn3", "Test car/rich 20"},
        {"a package",
         [&] {
             user.works(enter("track"));
             user.answers(wxYES);
             user.answers(wxOK);
             openPackageFile(frame(), package);
         },
         "Test car/Test car.qorn3", nullptr},
        {"an import",
         [&] {
             user.answers(wxYES);
             // Looked up while the way runs, so the number of answers lined up follows the cable.
             if (isConnected()) user.answers(wxYES);
             if (isConnected()) user.answers(wxYES); // other injectors
             user.works([](wxDialog& report) { press(report, wxID_OK); });
             importOldProject(frame(), old);
         },
         "Test car/Test car.qorn3", ""},
        {"the defaults",
         [&] {
             user.answers(wxYES);
             run(Command::restoreDefaults);
         },
         "Test car/Test car.qorn3", "", false, true},
        {"a new project",
         [&] {
             user.answers(wxYES);
             user.works([](wxDialog& firmware) { press(firmware, wxID_OK); });
             run(Command::newProject);
         },
         nullptr, "", false, true},
    };

    // Puts 5900 into the flash of m_car, which is what it falls back to after each reset below.
    setLimit(5900); // and no way brings what its flash holds
    run(Command::makePermanent);
    int lost = 6000;
    for (const Way& way : ways)
        for (const Cable cable : {Cable::in, Cable::out, Cable::inOther, Cable::inOtherAndUndone}) {
            const char* const saved = cable == Cable::in ? way.savedInCar : way.savedWithout;
            // A null pointer drops the combination: the package is tried with the cable in and not
            // without, the new project the other way round.
            if (!saved) continue;
            SCOPED_TRACE(wxString::Format("%s, %d", way.name, int(cable)));
            // Written before the limit is set, so the file does not hold the value that is about
            // to be lost.
            ASSERT_TRUE(writeProjectFile(mainMemoryMap(), rain));
            // Each round gets its own value, 6001, 6002 and so on, so a copy left by an earlier
            // round cannot pass for this one's.
            setLimit(++lost);
            if (cable != Cable::in) pullCable();
            const bool isOtherThere = cable >= Cable::inOther;
            if (isOtherThere) watchOther();

            way.replace();
            ASSERT_NE(limit(), lost);
            const wxString copy = newestCopy();
            EXPECT_EQ(limitIn(copy), lost);
            // A map without a file could be meant for either car, so Save has one more question,
            // and its answer must be ready before the proposal is read.
            const bool mayBeMeantForOther = isOtherThere && mainMemoryMap().home.file().empty();
            if (mayBeMeantForOther) user.answers(wxYES);
            const wxString proposed = proposedFile();
            EXPECT_TRUE(documentPaths().nameWithCar(proposed).StartsWith(saved)) << proposed;
            EXPECT_EQ(mainMemoryMap().home.isOwnFile(proposed), way.isOwn);

            const int now = limit();
            if (isOtherThere) {
                const auto isAsked = [&] { return linkQuestions(frame()).isAsking(); };
                // Where no question may come the wait has to run out, hence the short limit. The
                // long one just bounds a slow arrival.
                EXPECT_EQ(waitFor(isAsked, way.isNothing ? 1000 : 120000), !way.isNothing);
                EXPECT_FALSE(isConnected()) << "the next edit would go into the other engine";
                EXPECT_EQ(limit(), now);
            }
            if (cable == Cable::inOtherAndUndone) undoBesideOther();
            // Read before the cable is pulled. It is true if undo brought the car's own values
            // back, and it picks the answer looked for further down.
            const bool isOldOneBack = mainMemoryMap().home.isFromCar();
            pullCable();
            // The replaced values went into m_car at once, so plugging it in again changes nothing
            // and asks nothing. There is no reset, and the next round starts connected.
            if (cable == Cable::in) {
                plugInto(m_car);
                ASSERT_TRUE(connects());
                EXPECT_EQ(limit(), now);
                EXPECT_FALSE(linkQuestions(frame()).isAsking());
                continue;
            }
            m_car.setFault("reset=now"); // and has lost what its flash lacked
            plugInto(m_car);
            // Defaults that met no other car are replaced without a question, so there is none to
            // answer here.
            if (!way.isNothing || isOtherThere) {
                const Text load = isOldOneBack ? Text::keepPermanentValues : Text::loadDataFromEcu;
                EXPECT_NE(answerLink(frame(), localizedText(load)), "");
            }
            // The message has to name the very copy found above, as it is now the place where the
            // lost limit can be found.
            EXPECT_TRUE(
                answerLink(frame(), localizedText(Text::ok)).EndsWith(documentPaths().nameWithCar(copy)));
            ASSERT_TRUE(connects());
            // The reset car comes back with its flash, so the limit of this round must not turn up
            // again.
            EXPECT_NE(limit(), lost);
        }
}

} // namespace
