/*
 * Finds the first platform in a rules file whose rules all agree with a recorded trace. The trace
 * becomes a multimap from message id to bytes, and each rule is then tested against the messages
 * with its id. Rules are grouped by platform; one that fails clears the platform's name in its
 * coding, which takes it out of the search at the end. An unreadable trace is a failure, while a
 * missing rules file or no agreement gives an empty optional.
 */
#include "Application/vehicle/vwCodingDecoder.h"

#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/filename.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <map>
#include <string_view>

namespace {

constexpr wxFileOffset largestTrace = 64 << 20;
constexpr std::size_t longestLine = 1024;
constexpr int longestMessage = 8;

using Message = std::vector<std::uint8_t>;
using Trace = std::multimap<std::uint32_t, Message>;

// The whole word has to be the number and fit the type: "8x" is refused, and so is "1FF" as a
// byte. A prefix such as "0x" is not accepted either.
template <typename Number>
std::optional<Number> parse(std::string_view word, int base) {
    Number number{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number, base);
    if (error != std::errc() || end != word.data() + word.size()) return std::nullopt;
    return number;
}

// The words point into the line, so its text must outlive them.
std::vector<std::string_view> splitWords(std::string_view line) {
    constexpr std::string_view blanks = " \t\r";
    std::vector<std::string_view> words;
    for (std::size_t start = 0; (start = line.find_first_not_of(blanks, start)) != line.npos;) {
        const std::size_t end = std::min(line.find_first_of(blanks, start), line.size());
        words.push_back(line.substr(start, end - start));
        start = end;
    }
    return words;
}

// Expects a decimal length and then at least that many hexadecimal bytes: "2 0A FF 17" gives 0A
// and FF, and the rest is ignored. A length of 0 gives an empty message.
std::optional<Message> messageBehind(std::span<const std::string_view> words) {
    const auto length = words.empty() ? std::nullopt : parse<int>(words[0], 10);
    if (!length || *length < 0 || *length > longestMessage || std::ssize(words) <= *length)
        return std::nullopt;
    Message message;
    for (const std::string_view word : words.subspan(1, *length)) {
        const auto byte = parse<std::uint8_t>(word, 16);
        if (!byte) return std::nullopt;
        message.push_back(*byte);
    }
    return message;
}

void addMessage(Trace& trace, std::string_view line) {
    const auto words = splitWords(line);
    // Columns in front of the id need no fixed layout, because each word is tried as the id until
    // a valid message follows. In "1 280 2 0A FF" the 1 fails, since 280 is too long a length;
    // then 280 is the id of two bytes.
    for (std::size_t i = 0; i < words.size(); ++i)
        if (const auto id = parse<std::uint32_t>(words[i], 16))
            if (const auto message = messageBehind(std::span(words).subspan(i + 1))) {
                trace.emplace(*id, *message);
                return;
            }
}

Trace readTrace(std::string_view text) {
    Trace trace;
    for (std::size_t start = 0; start < text.size();) {
        const std::size_t end = std::min(text.find('\n', start), text.size());
        // A longer line is skipped as a whole. The last line needs no line break.
        if (end - start <= longestLine) addMessage(trace, text.substr(start, end - start));
        start = end + 1;
    }
    return trace;
}

// One fitting message is enough. With mask 0xF0 and value 0x20, a byte of 0x2F fits. A rule
// without byte or value never holds, because their default of −1 is neither an index nor a masked
// byte.
bool holds(const wxXmlNode& rule, const Trace& trace) {
    const auto id = parse<std::uint32_t>(rule.GetAttribute("id").utf8_string(), 16);
    const long byte = attributeAsLong(&rule, "byte", -1);
    const long mask = attributeAsLong(&rule, "mask", 0xFF), value = attributeAsLong(&rule, "value", -1);
    if (!id) return false;
    const auto [first, last] = trace.equal_range(*id);
    return std::any_of(first, last, [&](const auto& entry) {
        const Message& message = entry.second;
        return byte >= 0 && byte < std::ssize(message) && (message[byte] & mask) == value;
    });
}

} // namespace

Result<std::optional<VwCoding>> readVwCoding(const wxString& tracePath, const wxString& rulesPath) {
    const auto content = readWholeFile(tracePath, largestTrace);
    if (!content) return Failure{content.error()};
    if (!wxFileName::Exists(rulesPath)) return std::optional<VwCoding>();
    const auto rules = loadXmlFile(rulesPath);
    const Trace trace = readTrace({reinterpret_cast<const char*>(content->data()), content->size()});

    std::vector<VwCoding> codings; // in the order of the file; a failed one has no platform any more
    // Runs parallel to codings and keeps the names that are cleared there, so that later rules of
    // a failed platform still find their coding.
    std::vector<wxString> platforms;
    for (const wxXmlNode& rule : XmlChildren(rules ? rules->GetRoot() : nullptr, "rule")) {
        const wxString platform = rule.GetAttribute("platform");
        auto known = std::ranges::find(platforms, platform);
        if (known == platforms.end()) {
            // Inserting may move the elements, so the iterator is taken anew before it serves as
            // an index.
            known = platforms.insert(known, platform);
            codings.push_back({platform, {}});
        }
        VwCoding& coding = codings[known - platforms.begin()];
        // Nothing sets the name again, so one failed rule decides, even if later ones hold.
        if (!holds(rule, trace)) coding.platform.clear();
        // A rule without a variable only tests the trace and adds no setting.
        if (const wxString variable = rule.GetAttribute("variable"); !variable.empty())
            coding.settings.push_back({variable, static_cast<int>(attributeAsLong(&rule, "raw", 0))});
    }
    const auto found =
        std::ranges::find_if(codings, [](const VwCoding& coding) { return !coding.platform.empty(); });
    return found == codings.end() ? std::nullopt : std::optional(*found);
}
