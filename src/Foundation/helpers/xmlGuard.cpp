#include "Foundation/helpers/xmlGuard.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr int deepestElement = 16;
constexpr int mostAttributes = 256;                  ///< a window on a desktop takes up to 197
constexpr std::size_t mostCopiedBytes = 200'000'000; ///< a thousand times what the longest help text takes

/// Walks over the markup of a document. Where the text is no XML it may lose its way, but the parser stops at
/// that place.
class MarkupScanner {
public:
    explicit MarkupScanner(std::string_view text) : m_rest(text) {}

    bool isSafe() {
        while (takeText("<")) {
            if (startsWith("<!--")) {
                skipPast("<!--", "-->");
            } else if (startsWith("<![CDATA[")) {
                takeText("]]>");
            } else if (startsWith("<?")) {
                skipPast("<?", "?>");
            } else if (startsWith("<!")) {
                return false;
            } else if (!takeTag()) {
                return false;
            }
        }
        return m_copiedBytes <= mostCopiedBytes;
    }

private:
    /// Skips a text up to its end. The parser gets it in pieces, and copies all that it has of it for each
    /// one: a piece ends at these characters, and in some encodings after a kilobyte.
    bool takeText(std::string_view end) {
        const std::string_view before = m_rest;
        const bool found = skipTo(end);
        const std::string_view text = before.substr(0, before.size() - m_rest.size());
        const auto endsPiece = [](char each) {
            return each == '\n' || each == '\r' || each == '&' || each == ']';
        };
        m_copiedBytes += (std::ranges::count_if(text, endsPiece) + text.size() / 1024) * text.size();
        return found;
    }

    bool startsWith(std::string_view text) const { return m_rest.substr(0, text.size()) == text; }

    bool skipTo(std::string_view text) {
        const std::size_t position = m_rest.find(text);
        m_rest.remove_prefix(std::min(position, m_rest.size()));
        return position != m_rest.npos;
    }

    void skipPast(std::string_view opening, std::string_view closing) {
        m_rest.remove_prefix(opening.size());
        if (skipTo(closing)) m_rest.remove_prefix(closing.size());
    }

    bool takeTag() {
        const bool closes = startsWith("</");
        int attributes = 0;
        for (;;) {
            const std::size_t position = m_rest.find_first_of("\"'>");
            if (position == m_rest.npos) {
                m_rest = {};
                return true;
            }
            const char found = m_rest[position];
            const bool isEmptyElement = found == '>' && position > 0 && m_rest[position - 1] == '/';
            m_rest.remove_prefix(position + 1);
            if (found == '>') {
                if (closes) {
                    --m_depth;
                } else if (!isEmptyElement) {
                    ++m_depth;
                }
                return m_depth <= deepestElement;
            }
            if (++attributes > mostAttributes) return false;
            if (skipTo({&found, 1})) m_rest.remove_prefix(1);
        }
    }

    std::string_view m_rest;
    int m_depth = 0;
    std::size_t m_copiedBytes = 0;
};

} // namespace

bool isSafeForParser(std::span<const std::uint8_t> text) {
    const std::string_view characters(reinterpret_cast<const char*>(text.data()), text.size());
    // A zero byte means UTF-16, in which the scanner would see no markup.
    return characters.size() <= largestXmlDocument && characters.find('\0') == characters.npos &&
           MarkupScanner(characters).isSafe();
}
