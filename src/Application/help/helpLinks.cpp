/*
 * Finds links, web addresses and include directives in help markup. `scanLink` reads one bracket
 * and reports how far it reached, and `extractHelpLinks` uses that length to step through a whole
 * text. The scans stop at the end of the text when a closing sign is missing.
 */
#include "Application/help/helpLinks.h"

namespace {

wxString between(std::wstring_view text, std::size_t first, std::size_t end) {
    return {text.data() + first, end - first};
}

bool isAddressCharacter(wchar_t character) {
    // Letters beyond ASCII end an address. Dots and commas are missing here because
    // `webAddressLength` treats them apart.
    return (character < 128 && wxIsalnum(character)) ||
           std::wstring_view(L"-_~!*'();:@&=+$/?#[]").find(character) != std::wstring_view::npos;
}

} // namespace

// `bracket` must be the index of an opening bracket. For "[A](b)" at 0 the first search ends at 2,
// the target runs from 4 to 5, and the length is 6.
ScannedLink scanLink(std::wstring_view markup, std::size_t bracket) {
    const auto firstOf = [&](const wchar_t* characters, std::size_t from) {
        return std::min(markup.find_first_of(characters, from), markup.size());
    };
    std::size_t end = firstOf(L"]\n", bracket);
    ScannedLink link{.start = bracket, .text = between(markup, bracket + 1, end), .target = {}};
    link.reachesLineEnd = markup.substr(end).starts_with(L'\n');
    if (markup.substr(end).starts_with(L"](")) {
        const std::size_t first = end + 2;
        end = firstOf(L")\n", first);
        // Skipped only when the markup ends right after the opening parenthesis; "[A]()" does
        // assign an empty target.
        if (end < markup.size() || end > first) link.target = between(markup, first, end);
    }
    link.length = std::min(end + !link.reachesLineEnd, markup.size()) - bracket;
    return link;
}

std::vector<ScannedLink> extractHelpLinks(const wxString& markup) {
    const std::wstring text = markup.ToStdWstring();
    std::vector<ScannedLink> links;
    for (std::size_t bracket = text.find(L'['); bracket != std::wstring::npos;) {
        const ScannedLink link = scanLink(text, bracket);
        if (link.isWellFormed()) links.push_back(link);
        // The length is at least 1, so the loop always advances. A malformed link is stepped over
        // whole.
        bracket = text.find(L'[', bracket + link.length);
    }
    return links;
}

std::size_t webAddressLength(std::wstring_view markup, std::size_t start) {
    constexpr std::size_t shortest = 12;
    const std::wstring_view rest = markup.substr(start);
    // The size is tested first, as `rest[1]` and the prefix below need that many characters.
    if (rest.size() < shortest || wxTolower(rest[1]) != 't') return 0;
    if (!isWebAddress(between(rest, 0, shortest).Lower())) return 0;
    std::size_t length = 0;
    for (std::size_t i = 0; i < rest.size(); ++i)
        if (isAddressCharacter(rest[i]))
            length = i + 1;
        else if (rest[i] != '.' && rest[i] != ',')
            break;
    return length;
}

bool isWebAddress(const wxString& target) {
    return target.StartsWith("http://") || target.StartsWith("https://");
}

std::optional<HelpAddress> expandHelpIncludes(const wxString& body) {
    // Only the first directive is looked at, and nothing is replaced in the body. Its address lies
    // between the next parentheses and must name both a scope and an item.
    const std::size_t directive = body.find("&&include");
    if (directive == wxString::npos) return {};
    const wxString target = body.substr(directive).AfterFirst('(');
    if (!target.Contains(")")) return {};
    const auto address = HelpAddress::parse(target.BeforeFirst(')'));
    if (!address || address->scope.empty() || address->itemId.empty()) return {};
    return address;
}
