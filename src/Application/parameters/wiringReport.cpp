/*
 * Builds an HTML page of the ECU's inputs and outputs and writes it to a file. For each direction
 * the channels become records with name and pin, findChannelUsers tells who uses them, and the
 * answers are matched to the records by index. A record then becomes a table row, its texts
 * escaped on the way. The status of a row follows from the number of different functions in its
 * record, so whatever is added to that list also decides on wording and colour.
 */
#include "Application/parameters/wiringReport.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/channelUsers.h"
#include "Application/parameters/ecuPins.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/runMode.h"

#include <algorithm>

namespace {

/// Whoever builds a loom looks for the sensor's signal, not for the setting.
struct SignalText {
    const char* variable;
    const char* text;
};
constexpr SignalText signalTexts[] = {
    {"tpsInputMain", "Throttle position sensor (TPS) - main signal"},
    {"tpsInputCheck", "Throttle position sensor (TPS) - check signal"},
    {"ppsInputMain", "Pedal position sensor (PPS) - main signal"},
    {"ppsInputCheck", "Pedal position sensor (PPS) - check signal"},
};

// Only the settings in the table above get a signal text. A user without a variable, or with
// another one, is shown by its place.
wxString textOf(const ChannelUser& user) {
    if (user.variable)
        for (const SignalText& signal : signalTexts)
            if (user.variable->name == signal.variable) return signal.text;
    return user.place;
}

struct WiringRecord {
    wxString name;
    wxString pin;
    std::vector<wxString> functions; ///< each text once

    // Repeats are dropped by text and not by user, so two users that read the same count as one
    // function and do not turn the row into a conflict.
    void addUsers(const std::vector<ChannelUser>& users) {
        for (const ChannelUser& user : users)
            if (const wxString text = textOf(user); !std::ranges::count(functions, text))
                functions.push_back(text);
    }
};

std::vector<WiringRecord> outputRecords(eMemoryMap& map, const eConfigTreeStructure& tree) {
    // One index serves three lists: the users, ecuOutputs and outputPins. They have to keep the
    // same order, or functions would be shown at the wrong pin.
    const auto users = findChannelUsers(ecuOutputs(), ChannelKind::output, map, tree);
    std::vector<WiringRecord> records;
    for (std::size_t i = 0; i < users.size(); ++i) {
        records.push_back({ecuOutputs()[i].name, outputPins()[i].name(), {}});
        records.back().addUsers(users[i]);
    }
    return records;
}

/// The three sensor inputs stand in no other list.
EcuChannel inputNamed(const wxString& name) {
    // An input that is not in the list gets a channel that holds only its name, so its users can
    // still be looked for.
    const auto input = std::ranges::find(ecuInputs(), name, &EcuChannel::name);
    return input == ecuInputs().end() ? EcuChannel{name} : *input;
}

std::vector<WiringRecord> inputRecords(eMemoryMap& map, const eConfigTreeStructure& tree) {
    std::vector<EcuChannel> channels;
    std::vector<WiringRecord> records;
    for (const EcuPin& input : inputPins()) {
        // Skipped before either list grows. Channels and records thus stay equally long, and the
        // index of a user list fits both.
        if (input.name().empty()) continue;
        channels.push_back(inputNamed(input.channel));
        records.push_back({input.channel, input.name(), {}});
        // The fixed info counts as a function and comes first, so such an input is never shown as
        // unassigned. A user with a different text makes it two. The pointer is read without a
        // test and must not be null.
        if (*input.info) records.back().functions.push_back(input.info);
    }
    const auto users = findChannelUsers(channels, ChannelKind::input, map, tree);
    for (std::size_t i = 0; i < records.size(); ++i) {
        records[i].addUsers(users[i]);
        // Renamed only after the users were looked up under the channel's own name.
        if (records[i].name == "TPS") records[i].name = "TPS input";
    }
    return records;
}

wxString htmlEscape(wxString text) {
    // The ampersand has to be first. Later it would also hit the ampersands that the other
    // replacements bring in, and a less-than sign would be escaped twice.
    text.Replace("&", "&amp;");
    text.Replace("<", "&lt;");
    text.Replace(">", "&gt;");
    text.Replace("\"", "&quot;");
    text.Replace("'", "&#39;");
    return text;
}

/// The name that the user gave to a channel; mostly empty.
wxString userLabel(const wxString& channel, const eMemoryMap& map) {
    // EndsWith stores what stands before the suffix, and leaves the label alone when the suffix
    // does not match. "Fan, Out 3" for the channel "Out 3" thus gives "Fan", while a plain "Out 3"
    // has no comma before it and leaves the label empty.
    wxString label;
    map.userNames.labelWithUserName(channel, eUserNames::LabelStyle::nameFirst)
        .EndsWith(", " + channel, &label);
    return label;
}

wxString functionsCell(const WiringRecord& record) {
    if (record.functions.empty()) return "Unassigned";
    wxString cell;
    // Each function is escaped by itself, so the line breaks between them stay markup.
    for (const wxString& function : record.functions)
        cell += (cell.empty() ? "" : "<br>") + htmlEscape(function);
    return cell;
}

wxString section(const wxString& title, const std::vector<WiringRecord>& records, const eMemoryMap& map) {
    // Ordered by the number of functions: none, one, several. The classes have to match the rules
    // in the style sheet, or the rows lose their colours.
    static constexpr struct {
        const char* rowClass;
        const char* text;
    } states[] = {
        {"unassigned", "Unassigned"}, {"assigned", "Assigned"}, {"conflict", "Multiple assignments"}};

    wxString html =
        "<h2>" + htmlEscape(title) +
        "</h2>\n<table><thead><tr><th>Qor channel</th><th>Pin</th><th>User label</th><th>Connected "
        "component / function</th><th>Status</th></tr></thead><tbody>\n";
    for (const WiringRecord& record : records) {
        // Limits the index to the last state: 0 is unassigned, 1 is assigned, and 2 or 5 are both
        // multiple assignments.
        const auto& state = states[std::min<std::size_t>(record.functions.size(), 2)];
        html += wxString("<tr class=\"") + state.rowClass + "\"><td>" + htmlEscape(record.name) +
                "</td><td>" + htmlEscape(record.pin) + "</td><td>" + htmlEscape(userLabel(record.name, map)) +
                "</td><td>" + functionsCell(record) + "</td><td>" + state.text + "</td></tr>\n";
    }
    return html + "</tbody></table>\n";
}

/// Also for diagrams that people add to the document by hand.
constexpr const char* styleSheet =
    "body{font-family:Segoe UI,Arial,sans-serif;margin:32px;color:#20242a;background:#f5f7fa}"
    "main{max-width:1200px;margin:auto;background:white;padding:28px 34px;border-radius:10px;"
    "box-shadow:0 2px 12px #0002}"
    "h1{margin:0 0 6px}"
    "h2{margin-top:30px}"
    "p.meta{color:#58616d;margin-top:0}"
    "table{width:100%;border-collapse:collapse;margin-top:12px}"
    "th,td{padding:9px 11px;border:1px solid #cfd5dc;text-align:left;vertical-align:top}"
    "th{background:#27384a;color:white}"
    ".assigned td:last-child{color:#137333;font-weight:600}"
    ".unassigned{color:#747b84;background:#fafafa}"
    ".conflict{background:#fff0f0}"
    ".conflict td:last-child{color:#b3261e;font-weight:700}"
    ".diagram-card{margin:26px 0 36px}"
    ".diagram-note{color:#58616d}"
    ".wiring-diagram{width:100%;height:auto;border:1px solid #cfd5dc;background:#fff;border-radius:8px}"
    ".wiring-diagram text{font-family:Segoe UI,Arial,sans-serif;fill:#20242a}"
    ".column-title{font-size:18px;font-weight:700;letter-spacing:.6px}"
    ".ecu{fill:#222831;stroke:#080a0c;stroke-width:3}"
    ".ecu-title{fill:#fff!important;font-size:28px;font-weight:700}"
    ".ecu-subtitle{fill:#bac4cf!important;font-size:12px;letter-spacing:1.3px}"
    ".component rect{fill:#f8fafc;stroke:#73808d;stroke-width:1.5}"
    ".component-name{font-size:15px;font-weight:650}"
    ".component-meta{font-size:12px;fill:#5d6873!important}"
    ".signal{fill:none;stroke:#167c3a;stroke-width:3}"
    ".conflict-wire rect{fill:#fff0f0;stroke:#b3261e}"
    ".signal.conflict-wire{stroke:#b3261e;stroke-dasharray:7 5}"
    ".pin-label{font-size:12px;font-weight:700;fill:#33404d!important}"
    ".empty-note{font-size:15px;fill:#6f7882!important}"
    ".power{fill:none;stroke:#e32929;stroke-width:4}"
    ".ground{fill:none;stroke:#16191d;stroke-width:5}"
    ".sensor-power{fill:none;stroke:#e66a18;stroke-width:4}"
    ".sensor-ground{fill:none;stroke:#42484f;stroke-width:4}"
    ".actuator-power{fill:none;stroke:#e32929;stroke-width:4}"
    ".power-box{fill:#fff2f2;stroke:#e32929;stroke-width:2}"
    ".ground-box{fill:#f1f2f4;stroke:#16191d;stroke-width:2}"
    ".sensor-box{fill:#fff8e8;stroke:#d98b16;stroke-width:2}"
    ".power-title{font-size:15px;font-weight:700}"
    ".power-meta{font-size:12px;fill:#56606a!important}"
    ".legend text{font-size:12px}"
    ".safety-note{padding:12px 14px;background:#fff8dd;border-left:4px solid #e7a318}"
    "@media print{body{margin:0;background:white}main{box-shadow:none;padding:0}tr{break-inside:avoid}}";

} // namespace

wxString wiringReportHtml(eMemoryMap& map, const eConfigTreeStructure& tree) {
    // The first literal is made a wxString because two plain C strings cannot be joined with a
    // plus.
    return wxString(
               "<!doctype html>\n<html lang=\"en\"><head><meta charset=\"utf-8\"><meta name=\"viewport\" "
               "content=\"width=device-width,initial-scale=1\"><title>Qor wiring assignment</title><style>") +
           styleSheet +
           "</style></head><body><main>\n<h1>Qor wiring assignment</h1><p class=\"meta\">Controller: Qor " +
           (isVetrano() ? "Vetrano" : "Nerox") + "</p>\n" + section("Inputs", inputRecords(map, tree), map) +
           section("Outputs", outputRecords(map, tree), map) + "</main></body></html>\n";
}

bool writeWiringReport(const wxString& path, eMemoryMap& map, const eConfigTreeStructure& tree) {
    // Written as UTF-8, as the page's own charset line promises; user labels may hold any letters.
    return static_cast<bool>(writeWholeFile(path, wiringReportHtml(map, tree).utf8_string()));
}
