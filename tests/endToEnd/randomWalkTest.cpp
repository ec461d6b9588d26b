/*
 * Alternates step() and check() until the steps are done or one has failed. step() draws an action
 * by weight and runs it while a second thread may set a fault in the ECU. On the way it notes what
 * the user has entered, what he was told and whether something was called permanent, and check()
 * holds these notes against the screen and the ECU's memory. The dialogs are answered by a modal
 * hook, the link's questions by waitForEcu(). All draws come from one seeded generator, but the
 * timing of the faults still varies between runs.
 */
#include "Application/memoryMap/mapEdit.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/projectFile.h"
#include "UI/commands/editCommands.h"
#include "UI/commands/packageCommands.h"
#include "UI/commands/projectCommands.h"
#include "UI/framework/passwordField.h"
#include "UI/mainFrame/statusBar.h"
#include "support/endToEnd/connectedClient.h"
#include "support/endToEnd/linkQuestions.h"

#include <wx/modalhook.h>

#include <map>
#include <random>
#include <thread>

/// The whole client in the hands of a user who does and answers anything, with a cable and an ECU that fail
/// at any moment. After every step:
///
///  - what he entered is still on the PC, unless a question gave it up;
///  - what was called permanent is in the ECU's flash;
///  - while connected, screen and ECU are equal, or become so, or the connection ends.
///
/// QOR_WALK_STEPS and QOR_WALK_SEED make another walk of it.
namespace {

// A text that is no number gives 0, which for the steps means no walk at all.
long fromEnvironment(const char* name, long otherwise) {
    const char* text = std::getenv(name);
    return text ? std::atol(text) : otherwise;
}

/// A project's settings, comparable wherever they lie.
struct Settings {
    eMemoryMap::VariablesImage variables{};
    eMemoryMap::TablesImage tables{};

    // Copies as many bytes as the map uses, which both spans have to hold. The rest stays zero, so
    // leftovers behind the used part cannot make two equal projects differ.
    Settings(std::span<const std::uint8_t> variableBytes, std::span<const std::uint8_t> tableBytes) {
        const eMemoryMap& map = mainMemoryMap();
        std::copy_n(variableBytes.begin(), map.variableSize(), variables.begin());
        std::copy_n(tableBytes.begin(), map.tablesSize(), tables.begin());
        map.copyEcuOnlyVariables({}, variables);
    }
    static Settings onScreen() { return {mainMemoryMap().variablesImage, mainMemoryMap().tablesImage}; }
    bool operator==(const Settings&) const = default;
};

// Compares names as texts and not as bytes. Invalid ones are cleared first, so that whatever lies
// in such a slot counts as no name. The image needs at least the size of the names' own.
std::vector<wxString> namesIn(std::span<const std::uint8_t> image) {
    eUserNames names(false);
    std::copy_n(image.begin(), names.image.size(), names.image.begin());
    names.clearInvalidNames();
    std::vector<wxString> texts;
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        texts.push_back(names.getUserName(slot));
    return texts;
}

// The defaults read the map at the moment of construction, so `Work()` means the work as it is
// now, and a kept object is a snapshot.
struct Work {
    Settings settings = Settings::onScreen();
    std::vector<wxString> names = namesIn(mainMemoryMap().userNames.image);
    bool operator==(const Work&) const = default;
};

class RandomWalkTest : public ConnectedClient, private wxModalDialogHook {
protected:
    RandomWalkTest() : ConnectedClient({"--engine=off", "--fault=unplugged=700"}) {
        // From here on wxWidgets calls Enter() before it shows a modal dialog.
        Register();
        for (int i = 0; i < files; ++i) {
            eMemoryMap other(map());
            // 5000 and 5100 differ from each other and from the 6000 to 6200 that editParameter()
            // sets, so an opened project shows in the comparison.
            other.setRawValueByName("rpmLimit", 5000 + 100 * i);
            for (const char* name : {"veTable", "veTable2", "ignTable"})
                other.scaleTable(name, 1, 1 + i);
            other.userNames.setUserName(i, "From a file");
            EXPECT_TRUE(writeProjectFile(other, projectPath(i)));
            // Enter() types the same password.
            EXPECT_TRUE(writeCryptedPackage(other, packagePath(i), "secret", ""));
        }
    }

    /// Does something, perhaps under a fault, and returns what.
    std::string step() {
        m_told.clear();
        const bool wasConnected = communication().isConnected();
        // While disconnected, about 70 of 100 steps are still ordinary actions, so that work
        // without an ECU is walked through too.
        const Action& action = !wasConnected && chance(30) ? s_waitForEcu : pickAction();
        const bool isLong = action.milliseconds > 10;
        // Long actions get a fault far more often, as there is more in them to interrupt. Without
        // a connection there is none.
        const std::string fault = wasConnected && chance(isLong ? 35 : 3) ? pickFault() : "";
        const Work before;
        m_calledPermanent = false;
        {
            // Drawn before the thread starts, so that the generator is used by one thread alone.
            // For "permanent" the delay is 0 to 349 ms.
            const std::chrono::milliseconds delay(below(action.milliseconds));
            // The thread is joined at the end of this block. The fault is therefore set in any
            // case, even after a quick action, and before the lines below end it.
            const std::jthread saboteur([&] {
                if (fault.empty()) return;
                std::this_thread::sleep_for(delay);
                ecu.setFault(fault);
            });
            (this->*action.run)();
        }
        // Waiting is left out, because what changes then comes from the ECU or from the answer to
        // a question. emplace() stores the work as it is now.
        if (&action != &s_waitForEcu && Work() != before) m_entered.emplace();
        // Ends the kinds of fault that would last into the next steps, whichever one it was.
        if (!fault.empty())
            for (const char* end : {"late=0", "mute=", "unconfirmed=", "refuse="})
                ecu.setFault(end);
        ++m_counts[action.name];
        m_counts["faults"] += !fault.empty();
        return action.name + (" " + fault);
    }

    void check() {
        // Compared at once and without waiting, since the promise has to be true when it is made.
        if (m_calledPermanent) {
            const SimulatedEcu::Memory memory = ecu.memory();
            ASSERT_TRUE(Settings(memory.flashVariables, memory.flashTables) == Settings::onScreen());
            ASSERT_EQ(namesIn(memory.eeprom), Work().names);
            ++m_counts["called permanent"];
        }
        // Reads the memory anew at each poll, so a difference may pass while a transfer or a
        // reconnection is under way. A lost connection also counts as honest.
        const auto isHonest = [&] {
            const SimulatedEcu::Memory memory = ecu.memory();
            return !communication().isConnected() ||
                   Settings(memory.variables, memory.tables) == Settings::onScreen();
        };
        ASSERT_TRUE(waitFor(isHonest)) << "connected, and the ECU runs on other values";
        ASSERT_TRUE(!m_entered || *m_entered == Work()) << "work was replaced without a question";
    }

    const std::map<std::string, int>& counts() const { return m_counts; }

private:
    struct Action {
        const char* name;
        int weight;
        int milliseconds; ///< about so long it takes, and a fault may come
        void (RandomWalkTest::*run)();
    };
    static constexpr int files = 2;
    static const Action s_waitForEcu;

    const Action& pickAction() {
        static const Action actions[] = {{"cell", 32, 3, &RandomWalkTest::editCell},
                                         {"parameter", 18, 3, &RandomWalkTest::editParameter},
                                         {"name", 5, 1, &RandomWalkTest::editName},
                                         {"undo", 19, 3, &RandomWalkTest::undo},
                                         {"redo", 10, 3, &RandomWalkTest::redo},
                                         {"permanent", 7, 350, &RandomWalkTest::permanent},
                                         {"project", 4, 400, &RandomWalkTest::openProject},
                                         {"defaults", 2, 100, &RandomWalkTest::defaults},
                                         {"package", 3, 1200, &RandomWalkTest::openPackage}};
        // Takes the weights off one by one until the rest is negative: 40 leaves 8 after "cell"
        // and falls below zero at "parameter". The weights have to add up to 100, or a high draw
        // would run past the end, so a new action takes its share from the others.
        int left = below(100);
        return *std::ranges::find_if(actions, [&](const Action& each) { return (left -= each.weight) < 0; });
    }

    std::string pickFault() {
        const char* const commands[] = {"wvr", "wtb", "wim", "mkp", "gcr", "wep"};
        const std::string command = commands[below(std::size(commands))];
        const std::string byte = std::to_string(1 + below(40));
        // A plain hangup and an immediate reset stand here twice, which gives each 2 chances in
        // 14. Command and byte are drawn even if the chosen fault uses neither.
        const std::string faults[] = {
            "hangup",         "hangup",           "hangup=" + command,      "reset=now",
            "reset=now",      "reset=" + command, "resetbefore=" + command, "late=150",
            "late=600",       "mute=" + command,  "unconfirmed=" + command, "refuse=" + command,
            "dropin=" + byte, "flipin=" + byte};
        return faults[below(std::size(faults))];
    }

    void editCell() {
        // The result of the edit is dropped here and below, because a failure is allowed; check()
        // judges what it left behind.
        eMemoryMapTblEntry& table = *map().getTable(chance(50) ? "veTable" : "veTable2");
        (void)editMap(map(), "Cell", [&](EcuSender& sender) {
            table.setRawCell(below(table.width), below(table.height), below(1000));
            sender.sendTable(table);
        });
    }
    void editParameter() {
        eMemoryMapEntry& limit = *map().getVariable("rpmLimit");
        (void)editMap(map(), "Parameter", [&](EcuSender& sender) {
            limit.setRawValue(6000 + 100 * below(3)); // so that old values come back
            sender.sendVariable(limit);
            sender.sendInitMask(1);
        });
    }
    void editName() {
        (void)editMap(map(), noUndoStep,
                      [&](EcuSender&) { map().userNames.setUserName(below(6), chance(50) ? "Pump" : ""); });
    }
    void undo() { undoEdit(frame()); }
    void redo() { redoEdit(frame()); }
    void permanent() {
        // Asked before the action, since a fault may end the connection during it. The client's
        // own words in the status bar decide whether check() looks into the flash.
        const bool wasConnected = communication().isConnected();
        makePermanent(frame());
        const wxString answer = frame().statusBar().said();
        m_calledPermanent = wasConnected && (answer == localizedText(Text::madePermanent) ||
                                             answer == localizedText(Text::alreadyPermanent));
    }
    void openProject() { openProjectFile(frame(), projectPath(below(files))); }
    void defaults() { restoreDefaults(frame()); }
    void openPackage() {
        openPackageFile(frame(), packagePath(below(files)));
        // step() clears the list at its start, so the message can only come from this step.
        m_calledPermanent = std::ranges::count(m_told, localizedText(Text::packageUploaded)) > 0;
    }
    /// Until the ECU is back, whatever it asks.
    void waitForEcu() {
        EXPECT_TRUE(waitFor([&] {
            if (linkQuestions(frame()).isAsking()) answerQuestion();
            return communication().isConnected();
        }));
    }
    void answerQuestion() {
        ++m_counts["which side wins"];
        const bool keepsOpenValues = chance(60);
        // The second answer gives up the open values, so their loss is no longer an error. With
        // the first they have to survive, and m_entered stays as it was.
        if (!keepsOpenValues) m_entered.reset();
        pressAnswer(*linkAnswers(frame()).at(keepsOpenValues ? 0 : 1));
    }

    /// The user's answer to whatever comes up.
    int Enter(wxDialog* dialog) override {
        // The returned id is the dialog's result, and the dialog itself is not shown. One that is
        // no message box gets the password where it has a field for it, and is confirmed.
        const auto* box = dynamic_cast<wxMessageDialog*>(dialog);
        if (!box) {
            for (wxWindow* child : dialog->GetChildren())
                if (auto* field = dynamic_cast<PasswordField*>(child)) field->ChangeValue("secret");
            return wxID_OK;
        }
        m_told.push_back(box->GetMessage());
        // A box without a Yes button can only be acknowledged.
        if (!(box->GetMessageDialogStyle() & wxYES)) return wxID_OK;
        return chance(80) ? wxID_YES : wxID_NO;
    }

    static eMemoryMap& map() { return mainMemoryMap(); }
    wxString projectPath(int number) const { return folder.path(wxString::Format("%d.qorn3", number)); }
    wxString packagePath(int number) const { return projectPath(number) + "package"; }
    // Gives 0 to limit - 1; the limit has to be above zero, which is why even waiting has a
    // duration of 1.
    int below(int limit) { return static_cast<int>(m_random() % limit); }
    bool chance(int percent) { return below(100) < percent; }

    std::mt19937 m_random{static_cast<unsigned>(fromEnvironment("QOR_WALK_SEED", 1))};
    std::optional<Work> m_entered; ///< nothing while the screen shows only what came from the ECU
    std::vector<wxString> m_told;  ///< in this step
    bool m_calledPermanent = false;
    std::map<std::string, int> m_counts;
};

// Has no weight and is not in the table of pickAction(). step() recognises it by its address, so
// it must not be copied.
const RandomWalkTest::Action RandomWalkTest::s_waitForEcu = {"wait", 0, 1, &RandomWalkTest::waitForEcu};

TEST_F(RandomWalkTest, NothingIsLostAndNoFailureIsCalledSuccess) {
    std::string lastSteps;
    // An ASSERT in check() returns from check() alone, so the loop itself has to look for the
    // failure. It stops there, before later steps blur the cause.
    for (long number = 1; number <= fromEnvironment("QOR_WALK_STEPS", 100) && !HasFailure(); ++number) {
        lastSteps += step() + "; ";
        // Keeps the last 400 characters: of 430 the first 30 go, and a shorter text loses none.
        lastSteps.erase(0, lastSteps.size() - std::min<std::size_t>(lastSteps.size(), 400));
        SCOPED_TRACE("step " + std::to_string(number) + " after " + lastSteps);
        check();
    }
    for (const auto& [what, count] : counts())
        std::cout << what << ": " << count << "\n";
}

} // namespace
