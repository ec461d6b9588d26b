/*
 * Turns help markup into HTML, and holds two text helpers, one for character references and one
 * for the markup tools. eHelpItem::toHtml() puts the page tags around bodyHtml(), which runs a
 * Renderer once over the text. Its step() takes the first rule that fits what stands at m_at; the
 * rule appends to m_html and moves m_at on. What no rule claims goes through ordinary(), which
 * does the escaping. Flags for heading, note, list and table carry the state from step to step,
 * and endLine() closes what must not outlive its line.
 */
#include "Application/help/helpMarkup.h"

#include "Application/help/helpLinks.h"
#include "Foundation/helpers/trace.h"

namespace {

// The dark body tag also opens a font with the text colour, so that colour comes with toHtml() and
// is absent from bodyHtml() alone.
struct PageColours {
    const wchar_t* bodyTag;
    const wchar_t* tableFrame; ///< shows between the cells, as grid lines
    const wchar_t* dataRow;
    const wchar_t* redTag;
};
constexpr PageColours lightColours = {L"<body>\r\n", L"#383838", L"#FFFFFF", L"<font color=\"red\">"};
constexpr PageColours darkColours = {
    L"<body bgcolor=\"#252525\" link=\"#7DB8FF\">\r\n<font color=\"#DCDCDC\">\r\n", L"#505050", L"#2D2D2D",
    L"<font color=\"#FF8A80\">"};
constexpr wchar_t barHeaderColour[] = L"#000000";
constexpr wchar_t caretHeaderColour[] = L"#3963bf";

// Decimal form: é, which is 233, becomes "&#233;".
std::wstring reference(wchar_t character) {
    return L"&#" + std::to_wstring(static_cast<int>(character)) + L";";
}

/// Japanese has no blanks at which a line could end. A phrase begins behind a comma or full stop, and where
/// the hiragana of an ending give way to katakana or kanji.
bool beginsJapanesePhrase(wchar_t previous, wchar_t character) {
    const auto isHiragana = [](wchar_t letter) { return letter >= 0x3041 && letter <= 0x309F; };
    // The long vowel mark lies inside this range but continues the word before it, so it begins
    // nothing. In 設定を変更 the only break falls between を and 変.
    const bool isKatakanaOrKanji = character >= 0x30A1 && character <= 0x9FFF && character != L'ー';
    if (previous == L'、' || previous == L'。') return isKatakanaOrKanji || isHiragana(character);
    return isHiragana(previous) && isKatakanaOrKanji;
}

/// One pass from left to right. Each rule writes its HTML and moves on by what it has read.
class Renderer {
public:
    // Keeps a reference to the item, which must outlive the renderer; the text is copied.
    explicit Renderer(const eHelpItem& item)
        : m_item(item), m_colours(item.darkPage ? darkColours : lightColours),
          m_text(item.text.ToStdWstring()) {
        m_html.reserve(16384);
    }

    wxString render() {
        while (m_at < m_text.size())
            step();
        return m_html;
    }

private:
    /// A way of writing that its marker switches on and off.
    struct Style {
        std::wstring_view marker;
        const wchar_t* opening;
        const wchar_t* closing;
        bool isOn = false;
    };

    // Answers with a blank beyond the end, so rules can look ahead without a bounds check. A loop
    // over blanks has to ask comes() instead, or it would never end.
    wchar_t peek(std::size_t ahead = 0) const {
        return m_at + ahead < m_text.size() ? m_text[m_at + ahead] : L' ';
    }
    bool comes(std::wstring_view marker) const { return m_text.compare(m_at, marker.size(), marker) == 0; }
    bool take(std::wstring_view marker) {
        if (!comes(marker)) return false;
        m_at += marker.size();
        return true;
    }
    // A hidden note is still read step by step; ordinary() and blanks() just write nothing for it.
    bool isHidden() const { return m_inNote && !m_item.showInternal; }

    // The tests stand in order of precedence, and the first that fits wins. Each branch has to
    // move m_at on, or render() would never end.
    void step() {
        // Cleared by each step and set again by endLine(), so "##" counts only as the first thing
        // on a line and is text anywhere else.
        const bool atLineStart = std::exchange(m_atLineStart, false);
        if (atLineStart && take(L"##")) return beginHeading();
        for (Style& style : m_styles)
            if (take(style.marker)) return toggle(style);
        if (take(L"\\")) return literal();
        if (take(L"@@")) return toggleNote();
        if (take(L"![")) return image();
        if (peek() == '*' && peek(1) == ' ') return listItem();
        if (take(L"--")) return rule();
        if (take(L"$$") || take(L"\r")) return;
        if (take(L"\n")) return endLine();
        switch (peek()) {
        case '[':
            return link();
        case '|':
            return m_inTable ? nextCell() : beginTable();
        case '^':
            // Inside a table a caret is plain text.
            if (!m_inTable) return beginTable();
            break;
        case 'h':
        case 'H':
            if (webAddress()) return;
            break;
        case ' ':
        case '\t':
            return blanks();
        }
        ordinary(m_text[m_at++]);
    }

    void ordinary(wchar_t character) {
        if (isHidden()) return;
        // Hidden characters have returned above, so they never count as the previous one.
        const wchar_t previous = std::exchange(m_previous, character);
        if (m_item.passHtml && beginsJapanesePhrase(previous, character)) m_html += L"<wbr>";
        static constexpr std::pair<wchar_t, const wchar_t*> entities[] = {
            {'\'', L"&apos;"}, {'"', L"&quot;"}, {'<', L"&lt;"}, {'>', L"&gt;"}, {'&', L"&amp;"}};
        // With passHtml these five go out as they are, so that tags and entities in the text take
        // effect.
        const auto entity = std::ranges::find(entities, character, [](const auto& row) { return row.first; });
        if (character == L'\u2019')
            m_html += '\'';
        else if (!m_item.passHtml && entity != std::end(entities))
            m_html += entity->second;
        else if (character < 32 || character > 126)
            m_html += reference(character);
        else
            m_html += character;
    }

    // Covers a single character: in "\**a" the first asterisk is written here, and the second, now
    // alone, is ordinary text. A backslash at the very end yields the blank from peek().
    void literal() {
        m_html += peek();
        ++m_at;
    }

    // A tab counts as two columns. Up to four columns shrink to one blank, and from five on each
    // is kept: two tabs give one blank, a tab and three blanks give five "&nbsp;".
    void blanks() {
        int columns = 0;
        for (; comes(L" ") || comes(L"\t"); ++m_at)
            columns += peek() == '\t' ? 2 : 1;
        if (isHidden()) return;
        if (columns < 5)
            m_html += ' ';
        else
            while (columns-- > 0)
                m_html += L"&nbsp;";
    }

    void toggle(Style& style) {
        style.isOn = !style.isOn;
        m_html += style.isOn ? style.opening : style.closing;
    }

    void toggleNote() {
        m_inNote = !m_inNote;
        if (m_item.showInternal)
            m_html += m_inNote ? std::wstring(m_colours.redTag) + L"<b>" : L"</b></font>";
    }

    void beginHeading() {
        m_html += L"<font size=\"+5\"><b>";
        m_inHeading = true;
    }

    void endHeading() {
        if (std::exchange(m_inHeading, false)) m_html += L"</font></b>";
    }

    void rule() {
        m_html += L"<hr>";
        // The line feed belongs to the rule; left to endLine() it would add a break below. As
        // endLine() does not see this line end, an open heading is closed here.
        take(L"\n");
        endHeading();
    }

    void listItem() {
        if (!std::exchange(m_inList, true)) m_html += L"<ul>\n";
        m_html += L"<li>";
        m_at += 2;
    }

    void endLine() {
        endHeading();
        for (Style& style : m_styles)
            if (style.isOn) toggle(style);
        // Tested before m_inList is renewed, so the last item of a list gets no break either.
        if (!m_inTable && !m_inList) m_html += L"<br>\r\n";
        if (m_inList) {
            // The line feed is already read, so this looks at the start of the next line. For "*
            // a", "* b" and then plain text, the first line end writes "</li>" and the second also
            // "</ul>".
            m_inList = comes(L"* ");
            m_html += m_inList ? L"</li>" : L"</li>\n</ul>";
        }
        m_atLineStart = true;
    }

    // "||" starts a table without a header. Otherwise one character is read, and it picks the
    // colour of the header row.
    void beginTable() {
        m_html += L"<table cellspacing=\"1\" bgcolor=\"" + std::wstring(m_colours.tableFrame) + L"\">";
        m_inTable = true;
        m_inHeaderRow = !take(L"||");
        if (m_inHeaderRow)
            beginRow(m_text[m_at++] == '^' ? caretHeaderColour : barHeaderColour);
        else
            beginRow(m_colours.dataRow);
        beginCell();
    }

    void beginRow(const std::wstring& colour) { m_html += L"<tr bgcolor=\"" + colour + L"\">"; }
    void beginCell() { m_html += m_inHeaderRow ? L"<th><font color=\"white\">" : L"<td>"; }

    void nextCell() {
        // A bar right behind a line feed starts a row, whose cell is still to be opened, so there
        // is none to close. A table has begun by now, so there is a character before m_at.
        if (m_text[m_at - 1] != '\n') m_html += m_inHeaderRow ? L"</font></th>" : L"</td>";
        ++m_at;
        // peek() gives a blank at the end of the text, so without the size check a final bar would
        // open one more cell.
        if (m_at < m_text.size() && peek() != '\n') return beginCell();
        m_html += L"</tr>";
        m_inHeaderRow = false;
        // m_at is on the line feed, so this is the first character of the next line. With "|a|b|"
        // above "|c|d|", the bar behind b ends the header and opens a data row, and the bar behind
        // d ends the table.
        m_inTable = peek(1) == '|';
        if (m_inTable)
            beginRow(m_colours.dataRow);
        else
            m_html += L"</table>";
    }

    /// Reads up to one of these characters, which stays to be read, or to the end.
    wxString readUpTo(const wchar_t* characters) {
        const std::size_t first = m_at;
        m_at = std::min(m_text.find_first_of(characters, m_at), m_text.size());
        return m_text.substr(first, m_at - first);
    }

    // The text in square brackets is dropped. In "![](name.png 300x200)" the source ends at the
    // first blank, so a name cannot hold one, and the rest splits at the x into 300 and 200. The
    // size is written only when both halves are there; without a source there is no picture.
    void image() {
        readUpTo(L"]\n");
        if (!take(L"]")) return;
        const wxString inside = readUpTo(L")\n").AfterFirst('(');
        ++m_at;
        wxString size;
        const wxString source = inside.BeforeFirst(' ', &size);
        if (source.empty()) return;
        size.Replace(" ", "");
        const wxString width = size.BeforeFirst('x'), height = size.AfterFirst('x');
        wxString tag = "<img src=\"" + source + "\"";
        if (!width.empty() && !height.empty()) tag += " WIDTH=" + width + " HEIGHT=" + height;
        m_html +=
            L"<table width = \"100%\" height = \"100%\"><tr><td align = \"center\" valign = \"middle\">" +
            tag.ToStdWstring() + L"></td></tr></table>";
    }

    void link() {
        const ScannedLink link = scanLink(m_text, m_at);
        // scanLink() has to report at least one character, or the pass would stay at this bracket.
        m_at += link.length;
        if (link.isWellFormed()) return anchor(*link.target, shownText(link));
        // What is no link comes out as plain text, and markers inside it have no effect.
        for (const wchar_t character : m_text.substr(link.start, link.length))
            ordinary(character);
        if (link.reachesLineEnd)
            for (const wchar_t character : std::wstring_view(L"\r\n<br>"))
                ordinary(character);
    }

    // For an item titled "Boost map 1", "auto" shows "boost map #" and "Auto" shows "Boost map #",
    // as the first letter follows the case of the link's text. The word itself stays when the
    // target cannot be parsed, titleOf is not set or it has no title.
    wxString shownText(const ScannedLink& link) const {
        if (!link.text.IsSameAs("auto", false)) return link.text;
        auto address = HelpAddress::parse(*link.target);
        if (address) address->scope = address->scope.Left(1).Upper() + address->scope.Mid(1);
        auto title = address && m_item.titleOf ? m_item.titleOf(*address) : std::nullopt;
        if (!title) {
            traceText("Broken link\n");
            return link.text;
        }
        if (title->EndsWith("1")) title->Last() = '#'; // stands for all its numbered siblings
        return (link.text[0] == 'a' ? title->Left(1).Lower() : title->Left(1).Upper()) + title->Mid(1);
    }

    bool webAddress() {
        const std::wstring address = m_text.substr(m_at, webAddressLength(m_text, m_at));
        if (address.empty()) return false;
        anchor(address, address);
        m_at += address.size();
        return true;
    }

    void anchor(const wxString& target, const wxString& text) {
        m_html += L"<a href=\"" + target.ToStdWstring() + L"\">" + text.ToStdWstring() + L"</a>";
    }

    const eHelpItem& m_item;
    // Has to stand above m_styles, whose initialiser reads redTag from it.
    const PageColours& m_colours;
    const std::wstring m_text;
    // Can end one past the text when the end cuts off a backslash or a picture. comes() would
    // throw there, so step() may run only while this is inside the text.
    std::size_t m_at = 0;
    std::wstring m_html;
    wchar_t m_previous = 0; ///< the last ordinary character

    /// In the order in which the end of a line closes them.
    Style m_styles[4] = {{L"**", L"<b>", L"</b>"},
                         {L"__", L"<i>", L"</i>"},
                         {L"`", L"<code>", L"</code>"},
                         {L"!!", m_colours.redTag, L"</font>"}};
    bool m_atLineStart = true;
    bool m_inHeading = false;
    bool m_inNote = false;
    bool m_inList = false;
    bool m_inTable = false;
    bool m_inHeaderRow = false;
};

} // namespace

wxString eHelpItem::toHtml() const {
    const wxString bodyTag = (darkPage ? darkColours : lightColours).bodyTag;
    return "<html>\r\n" + bodyTag + bodyHtml() + "</body>\r\n</html>\r\n";
}

wxString eHelpItem::bodyHtml() const {
    return Renderer(*this).render();
}

// Tags and line feeds pass unchanged, whereas ordinary() also turns characters below 32 into
// references.
wxString withCharacterReferences(const wxString& html) {
    std::wstring result;
    for (const wchar_t character : html.ToStdWstring())
        if (character > 126)
            result += reference(character);
        else
            result += character;
    return result;
}

TextReplacement toggleMarkup(const wxString& text, long from, long to, const wxString& marker) {
    if (from == to) return {from, to, marker};
    const long length = static_cast<long>(marker.length());
    const wxString selected = text.Mid(from, to - from);
    // With b selected in "a**b**c", from 3 to 4, the result is 1, 6 and "b": the range grows over
    // the markers on both sides.
    if (text.Left(from).EndsWith(marker) && text.Mid(to).StartsWith(marker))
        return {from - length, to + length, selected};
    // The length check keeps the two markers from overlapping: "***" starts and ends with "**",
    // but 3 is less than 4, so it gets wrapped instead.
    if (to - from >= 2 * length && selected.StartsWith(marker) && selected.EndsWith(marker))
        return {from, to, selected.Mid(length, to - from - 2 * length)};
    return {from, to, marker + selected + marker};
}
