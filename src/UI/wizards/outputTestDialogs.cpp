/*
 * Works ECU outputs from property windows whose OK button starts a test with the values in the
 * rows. For the output test, findOutputs() first works out which part hangs on each output, and
 * the limits of that part bound the rows. mayTest() runs before a window opens and again at each
 * OK, because link, lock and engine can change in between. The tester is a member of the window
 * and ends with it.
 */
#include "UI/wizards/outputTestDialogs.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/engineState.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/ecuPins.h"
#include "Application/shell/commandTable.h"
#include "Application/tables/coilDwell.h"
#include "Core/actuators/outputTester.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"
#include "UI/wizards/programActuators.h"

namespace {

/// What the ECU can switch, and what hangs there.
struct TestedOutput {
    wxString label;
    // The defaults stay for an entry that no channel claims in findOutputs().
    PulseLimits limits{};
};

/// A coil burns when it charges for longer than its dwell table has it.
PulseLimits coilLimits(const eMemoryMap& map) {
    // The map must have this table. Only its first row is read.
    const eMemoryMapTblEntry& dwell = *map.getTable("dwellTime");
    double longest = 0;
    for (int x = 0; x < dwell.width; ++x)
        longest = std::max<double>(longest, dwell.getCellValue(x, 0));
    // Whole milliseconds, cut towards the shorter charge: a longest dwell of 4.7 gives 4. A dwell
    // of 0.6 is raised to 1, the least that the row accepts.
    return {injectorLimits.cycles, std::max(1, int(longest)), std::max(1, int(dwellOfRunningEngine(map)))};
}

/// Where nobody is, the part hangs for which the output is made.
PulseLimits limitsOf(const EcuChannel& channel, const std::vector<ChannelUser>& users, eMemoryMap& map) {
    using enum ChannelUser::Role;
    // The name of the channel counts only while it has no users. Once it has some, their roles
    // decide: an "Injector" channel that drives something else does not get the injector limits.
    const auto works = [&](ChannelUser::Role role, const char* family) {
        return users.empty() ? channel.name.StartsWith(family)
                             : std::ranges::count(users, role, &ChannelUser::role) > 0;
    };
    // A user may come without a variable, hence the test before its name is read.
    const bool isOfSecondBank = std::ranges::any_of(users, [](const ChannelUser& user) {
        return user.variable && user.variable->name.StartsWith("secInjBank");
    });
    // The first match wins, so an output with both an injection and an ignition user gets the
    // injector limits. An H-bridge is known by its name alone, whoever uses it.
    if (works(injection, "Injector") || isOfSecondBank) return injectorLimits;
    if (works(ignition, "Ignition")) return coilLimits(map);
    return channel.name.StartsWith("HBRIDGE") ? motorLimits : PulseLimits();
}

/// By the numbers under which user functions know them, too.
std::vector<TestedOutput> findOutputs() {
    std::vector<TestedOutput> outputs;
    for (const wxString& label : outputLabels("None"))
        outputs.push_back(
            {mainMemoryMap().userNames.labelWithUserName(label, eUserNames::LabelStyle::nameFirst)});
    // Entry 0 stays "None", whatever labelWithUserName() made of it.
    outputs.front().label = "None";
    const std::span<const EcuChannel> channels = ecuOutputs();
    const auto users = findChannelUsers(channels, ChannelKind::output, mainMemoryMap(), configTree());
    for (std::size_t i = 0; i < channels.size(); ++i) {
        // Indexed by the code of the channel, not by i, while users runs parallel to the channels.
        // at() throws for a code that has no label.
        TestedOutput& output = outputs.at(channels[i].code);
        output.label += usersInList(users[i]);
        output.limits = limitsOf(channels[i], users[i], mainMemoryMap());
    }
    return outputs;
}

/// Tells the user when not.
bool mayTest(wxWindow* parent) {
    // Only the first obstacle is shown, so the user hears of a missing link before a lock or a
    // running engine.
    const Text obstacle = !communication().isConnected() ? Text::ecuNotConnected
                          : communication().isLocked()   ? Text::ecuIsLocked
                          : !isEngineStopped(liveData()) ? Text::turnOffEngineFirst
                                                         : Text::none;
    if (obstacle != Text::none) showWarning(parent, obstacle, Text::message);
    return obstacle == Text::none;
}

/// Its OK button starts a test with the values of the rows.
template <typename Values>
class TestWindow : public ePropertyWindow {
public:
    // The base class receives the row builder before m_values and m_failed are initialised, so the
    // builder may run only after construction. `values` is kept by reference and must outlive the
    // window.
    TestWindow(wxWindow* parent, const wxString& title, const wxString& verb, OutputTester::Kind kind,
               Values& values, std::function<PropertyRows(Values&)> rows)
        : ePropertyWindow(parent, title,
                          [this, rows = std::move(rows)] { return withOutcome(rows(m_values)); },
                          {.ok = verb}),
          m_values(values), m_tester(actuatorParts(), kind) {}

private:
    PropertyRows withOutcome(PropertyRows rows) const {
        if (m_failed) rows.push_back(noteRow(localizedText(Text::ecuDidNotConfirm)));
        return rows;
    }

    // Does not call the base version, so the window stays open for the next test. The refresh
    // builds the rows anew, which adds the note after a failed start and drops it after a good
    // one.
    void onOk() override {
        if (!mayTest(this)) return;
        m_failed = !m_tester.start(m_values);
        page().refresh();
    }

    Values& m_values;
    bool m_failed = false; ///< the last test
    OutputTester m_tester;
};

/// Times belong to their output: what a fuel pump takes would fill a cylinder.
OutputPulses firstPulses(int output, const std::vector<TestedOutput>& outputs) {
    // Cycles and off time go back to the defaults of OutputPulses.
    return {.output = output, .onMilliseconds = outputs[output].limits.firstOnMilliseconds};
}

PropertyRows pulseRows(OutputPulses& pulses, const std::vector<TestedOutput>& outputs) {
    // Refers to `pulses` and `outputs`, which testOutputs() keeps alive while its window is shown.
    // A choice replaces all the pulses, not just the output.
    const auto choose = [&](int output) { pulses = firstPulses(output, outputs); };
    const PulseLimits limits = outputs[pulses.output].limits;
    return {
        choiceRow("Output", {pulses.output, choose}, choicesOf(outputs, &TestedOutput::label))
            .tinted(Tints::peach),
        numberRow("Num cycles", pulses.cycles, {.minimum = 10, .maximum = double(limits.cycles), .step = 10})
            .tinted(Tints::sky),
        numberRow("Cycle on time  (ms) ", pulses.onMilliseconds,
                  {.minimum = 1, .maximum = double(limits.onMilliseconds)})
            .tinted(Tints::lime),
        numberRow("Cycle off time (ms) ", pulses.offMilliseconds, {.minimum = 1, .maximum = 1000, .step = 50})
            .tinted(Tints::lime)};
}

// The largest entries add up to 10 * (5 + 10) = 150 s.
PropertyRows bleedRows(BleedCycles& bleed) {
    const auto timeRow = [](const char* label, double& seconds, double shortest, double longest) {
        return numberRow(label, seconds,
                         {.minimum = shortest, .maximum = longest, .step = 0.1, .decimals = 1})
            .tinted(Tints::green);
    };
    return {numberRow("Num cycles", bleed.cycles, {.minimum = 2, .maximum = 10}).tinted(Tints::peach),
            timeRow("Cycle on time  (s) ", bleed.onSeconds, 0.5, 5),
            timeRow("Cycle off time (s) ", bleed.offSeconds, 1, 10)};
}

} // namespace

void testOutputs(wxWindow* parent) {
    static OutputPulses lastPulses; // as the user left them
    if (!mayTest(parent)) return;
    const std::vector<TestedOutput> outputs = findOutputs();
    const PulseLimits limits = outputs[lastPulses.output].limits; // another part may hang there meanwhile
    // One value beyond its limit resets them all: 20 ms left from another part would be too long
    // for a coil with a limit of 4. The output itself stays chosen.
    if (lastPulses.cycles > limits.cycles || lastPulses.onMilliseconds > limits.onMilliseconds)
        lastPulses = firstPulses(lastPulses.output, outputs);
    TestWindow<OutputPulses>(parent, commandTitle(Command::testOutputs, "Output test"), "Test",
                             OutputTester::Kind::pulses, lastPulses,
                             [&](OutputPulses& pulses) { return pulseRows(pulses, outputs); })
        .layoutAndShow(760, 170);
}

void bleedDifferentialOil(wxWindow* parent) {
    // Starts from the defaults each time, unlike the pulses above.
    BleedCycles bleed;
    if (mayTest(parent))
        TestWindow<BleedCycles>(parent, commandTitle(Command::oilBleed, "Differential oil bleed"), "Bleed",
                                OutputTester::Kind::bleed, bleed, bleedRows)
            .layoutAndShow(350, 200);
}
