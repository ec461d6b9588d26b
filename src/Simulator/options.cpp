/*
 * Reads the command line through one table of switches, which also yields the list in the usage
 * text. parse builds the C library's option table from it row by row and uses the index that
 * getopt_long reports to call the matching setter on a SimulatorOptions that already has its
 * defaults. The first wrong switch or value ends parsing with a failure; the required folder is
 * checked at the end.
 */
#include "Simulator/options.h"

#include "Project/values/hexBytes.h"

#include <getopt.h>

#include <limits>

namespace {

// Base 0 lets the prefix choose the notation: 16, 0x10 and 020 are the same number. What does not
// fit T is refused before the cast could cut it, such as 256 for an 8-bit field, and number then
// keeps its old value.
template <typename T>
bool readNumber(const wxString& text, T& number) {
    unsigned long value;
    if (!text.ToCULong(&value, 0) || value > std::numeric_limits<T>::max()) return false;
    number = static_cast<T>(value);
    return true;
}

// Names must match exactly, including case; without a match choice stays as it was.
template <typename T>
bool readChoice(const wxString& text, std::initializer_list<std::pair<const char*, T>> choices, T& choice) {
    for (const auto& [name, value] : choices) {
        if (text != name) continue;
        choice = value;
        return true;
    }
    return false;
}

struct Switch {
    const char* name;
    const char* argument; ///< null: takes none
    const char* help;
    bool (*set)(SimulatorOptions& options, const wxString& value);
};

using Options = SimulatorOptions;
using Text = const wxString;

// A row's position is also its index in the table for getopt_long, so both must keep one order.
// The setters are lambdas without captures, as they have to convert to plain function pointers.
// Speed assigns before it refuses 0, which has no effect outside because parse then returns the
// failure and not the options.
const Switch switches[] = {
    {"xml", "FOLDER", "the folder with the definition files; required",
     [](Options& o, Text& value) { return o.xmlFolder = value, true; }},
    {"link", "PATH", "a symbolic link to the port",
     [](Options& o, Text& value) { return o.link = value, true; }},
    {"state", "FILE", "keeps flash, EEPROM and logbook in this file",
     [](Options& o, Text& value) { return o.stateFile = value, true; }},
    {"firmware", "N", "firmware version, 3075 for 3.075",
     [](Options& o, Text& value) { return readNumber(value, o.firmware); }},
    {"write-firmware", "DIR", "only writes firmware files for all defined versions there",
     [](Options& o, Text& value) { return o.firmwareFolder = value, true; }},
    {"edition", "NAME", "nerox or vetrano",
     [](Options& o, Text& value) {
         return readChoice<std::uint8_t>(value, {{"nerox", 0}, {"vetrano", 1}}, o.record.edition);
     }},
    {"hardware", "N", "hardware number in the firmware record",
     [](Options& o, Text& value) { return readNumber(value, o.record.hardware); }},
    {"features", "N", "feature bits in the firmware record",
     [](Options& o, Text& value) { return readNumber(value, o.record.features); }},
    {"device-id", "HEX", "24 digits for the firmware record",
     [](Options& o, Text& value) { return hexToBytes(value, o.record.deviceId); }},
    {"password", "TEXT", "a device password is set, and the ECU starts locked",
     [](Options& o, Text& value) { return o.password = value, true; }},
    {"readonly", nullptr, "locked; no key opens it", [](Options& o, Text&) { return o.readOnly = true; }},
    {"bootloader", nullptr, "starts in the bootloader",
     [](Options& o, Text&) { return o.bootloader = true; }},
    {"engine", "MODE", "off, crank, idle or drive",
     [](Options& o, Text& value) { return readEngineMode(value, o.engine); }},
    {"pace", nullptr, "sends no faster than a real link",
     [](Options& o, Text&) { return o.faults.pace = true; }},
    {"speed", "N", "engine and live frames run N times faster",
     [](Options& o, Text& value) { return readNumber(value, o.speed) && o.speed > 0; }},
    {"seed", "N", "makes random behaviour repeat",
     [](Options& o, Text& value) { return readNumber(value, o.seed); }},
    {"fault", "NAME=VALUE", "a fault from the start",
     [](Options& o, Text& value) { return static_cast<bool>(o.faults.set(value)); }},
};

} // namespace

bool readEngineMode(const wxString& name, EngineMode& mode) {
    return readChoice(name,
                      {{"off", EngineMode::off},
                       {"crank", EngineMode::crank},
                       {"idle", EngineMode::idle},
                       {"drive", EngineMode::drive}},
                      mode);
}

wxString SimulatorOptions::usage() {
    wxString text = "qor-ecu-sim: an ECU without hardware. The first line it prints is its port.\n\n";
    for (const Switch& row : switches) {
        // The longest entry, --write-firmware DIR, has 20 characters and fits the column of 22; a
        // longer one would push its help text to the right.
        const wxString name = wxString("--") + row.name + " " + (row.argument ? row.argument : "");
        text += wxString::Format("  %-22s %s\n", name, row.help);
    }
    return text + "\nLines on standard input: \"fault NAME=VALUE\"; \"engine MODE\"; \"stat\", which prints "
                  "how often each\ncommand came; \"memory\", which prints RAM, flash and EEPROM.\n"
                  "Faults: drop=N flip=N dropin=N flipin=N late=MS refuse=LETTERS[:STATUS] mute=LETTERS\n"
                  "        unconfirmed=LETTERS reset=LETTERS resetbefore=LETTERS reset=now silence=MS\n"
                  "        pace=0 pace=1 hangup hangup=LETTERS unplugged=MS\n";
}

Result<SimulatorOptions> SimulatorOptions::parse(int argc, char** argv) {
    std::vector<option> table;
    // With a null flag and the value 0, getopt_long returns 0 for a known switch and tells by
    // index which one it was. The empty entry after the loop marks the end of the table.
    for (const Switch& row : switches)
        table.push_back({row.name, row.argument ? required_argument : no_argument, nullptr, 0});
    table.push_back({});

    SimulatorOptions options;
    // Set before the loop, so that --hardware and --device-id can replace them; the other parts
    // here have no switch.
    options.record.bootloaderVersion = 1002;
    options.record.hardware = 3;
    options.record.boardRevision = 'D';
    options.record.flags = eFirmwareInfo::acceptsPackages;
    options.record.deviceId = {'Q', 'O', 'R', 'S', 'I', 'M', 0, 0, 0, 0, 0, 1};

    optind = 0; // the C library's way to begin anew
    for (int index, found; (found = getopt_long(argc, argv, "", table.data(), &index)) != -1;) {
        if (found != 0) return Failure{"wrong command line"}; // the C library has said why
        const wxString value = optarg ? wxString::FromUTF8(optarg) : wxString();
        if (!switches[index].set(options, value))
            return Failure{wxString::Format("--%s: wrong value \"%s\"", switches[index].name, value)};
    }
    // getopt_long moves words that belong to no switch to the end, where optind then points.
    if (optind < argc) return Failure{wxString::Format("unexpected \"%s\"", argv[optind])};
    if (options.xmlFolder.empty()) return Failure{"--xml is missing"};
    return options;
}
