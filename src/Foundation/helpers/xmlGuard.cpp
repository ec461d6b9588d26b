#include "Foundation/helpers/xmlGuard.h"

#include <string_view>

namespace {

constexpr int deepestElement = 16;
constexpr int mostAttributes = 256; ///< a window on a desktop takes up to 197

/// Walks over the markup of a document. Where the text is no XML it may lose its way, but the parser stops at
/// that place.
class MarkupScanner {
public:
    explicit MarkupScanner(std::string_view text) : m_rest(text) {}

    bool isSafe() {
        while (skipTo("<")) {
            if (startsWith("<!--")) {
                skipPast("<!--", "-->");
            } else if (startsWith("<![CDATA[")) {
                skipPast("<![CDATA[", "]]>");
            } else if (startsWith("<?")) {
                skipPast("<?", "?>");
            } else if (startsWith("<!")) {
                return false;
            } else if (!takeTag()) {
                return false;
            }
        }
        return true;
    }

private:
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
};

} // namespace

bool isSafeForParser(std::span<const std::uint8_t> text) {
    const std::string_view characters(reinterpret_cast<const char*>(text.data()), text.size());
    // A zero byte means UTF-16, in which the scanner would see no markup.
    return characters.size() <= largestXmlDocument && characters.find('\0') == characters.npos &&
           MarkupScanner(characters).isSafe();
}
