#include "Application/help/helpMarkup.h"

#include "Application/help/helpLinks.h"

#include <gmock/gmock.h>

namespace {

const wxString table = R"(<table cellspacing="1" bgcolor="#383838">)";
const wxString dataRow = R"(<tr bgcolor="#FFFFFF">)";

TEST(HelpMarkup, EachConstructHasItsHtml) {
    const std::pair<wxString, wxString> cases[] = {
        {"##Fuel\n* a\n* b\nSee [Pumps](help://Fuel/Pumps).\n",
         "<font size=\"+5\"><b>Fuel</font></b><br>\r\n<ul>\n<li>a</li><li>b</li>\n</ul>"
         "See <a href=\"help://Fuel/Pumps\">Pumps</a>.<br>\r\n"},
        {"|Name|Description|\n|a|b|\nx",
         table + R"(<tr bgcolor="#000000"><th><font color="white">Name</font></th>)" +
             R"(<th><font color="white">Description</font></th></tr>)" + dataRow +
             "<td>a</td><td>b</td></tr></table><br>\r\nx"},
        {"||a^|", table + dataRow + "<td>a^</td></tr></table>"},
        {"^a|\n",
         table + R"(<tr bgcolor="#3963bf"><th><font color="white">a</font></th></tr></table>)" + "<br>\r\n"},
        {" ##a", " ##a"},
        {"##a--\n##b", "<font size=\"+5\"><b>a<hr></font></b>##b"},
        {"**a __b `c !!d\ne**", "<b>a <i>b <code>c <font color=\"red\">d</b></i></code></font><br>\r\ne<b>"},
        {"a * b\nc", "a <ul>\n<li>b</li>\n</ul>c"},
        {"a \\* b$$\r\\", "a * b "},
        {"a   b\t\t c", "a b&nbsp;&nbsp;&nbsp;&nbsp;&nbsp;c"},
        {L"é\u2019<br>", "&#233;'<br>"},
        {"a@@ note [x](y)@@b", "a<a href=\"y\">x</a>b"},
        {"[kPa] [](x) [a]()", "[kPa] [](x) <a href=\"\">a</a>"},
        {"[open\n", "[open&#13;&#10;<br><br>\r\n"},
        {"at HTTPS://a.org/b,c. http://a.b",
         "at <a href=\"HTTPS://a.org/b,c\">HTTPS://a.org/b,c</a>. http://a.b"},
        {"![](a/b.png 30 x 20)![no end\n",
         "<table width = \"100%\" height = \"100%\"><tr><td align = \"center\" valign = \"middle\">"
         "<img src=\"a/b.png\" WIDTH=30 HEIGHT=20></td></tr></table><br>\r\n"},
    };
    for (const auto& [markup, html] : cases)
        EXPECT_EQ(eHelpItem{markup}.bodyHtml(), html) << markup;
}

TEST(HelpMarkup, SwitchesOfThePage) {
    EXPECT_EQ(eHelpItem{}.toHtml(), "<html>\r\n<body>\r\n</body>\r\n</html>\r\n");
    EXPECT_EQ((eHelpItem{.text = "<a & \\<", .passHtml = false}.bodyHtml()), "&lt;a &amp; <");
    EXPECT_EQ((eHelpItem{.text = "@@a@@", .showInternal = true}.bodyHtml()),
              "<font color=\"red\"><b>a</b></font>");
    const wxString dark = eHelpItem{.text = "||a|", .darkPage = true}.toHtml();
    EXPECT_TRUE(dark.Contains("<font color=\"#DCDCDC\">") && !dark.Contains("#FFFFFF")) << dark;
}

TEST(HelpMarkup, AnAutomaticLinkShowsTheTitleOfItsTarget) {
    eHelpItem item{.text = "[auto](help://fuel/a/b) [AUTO](help://Fuel/a/b) [Auto](help://Fuel/gone)",
                   .titleOf = [](const HelpAddress& to) {
                       return to.scope == "Fuel" && to.itemId == "a/b" ? std::optional<wxString>("Pump 1")
                                                                       : std::nullopt;
                   }};
    EXPECT_EQ(item.bodyHtml(),
              "<a href=\"help://fuel/a/b\">pump #</a> <a href=\"help://Fuel/a/b\">Pump #</a> "
              "<a href=\"help://Fuel/gone\">Auto</a>");
}

TEST(HelpMarkup, AnyCutOfATextRenders) {
    const wxString text = "##a--\n^b|c|\n||[d](e)|\n* ![f](g 1x2) https://h.i/j \\";
    for (std::size_t first = 0; first < text.length(); ++first)
        for (std::size_t length = 1; first + length <= text.length(); ++length) {
            EXPECT_TRUE(eHelpItem{text.substr(first, length)}.toHtml().EndsWith("</html>\r\n"));
            for (const ScannedLink& link : extractHelpLinks(text.substr(first, length)))
                EXPECT_LE(link.start + link.length, length);
        }
}

TEST(HelpMarkup, TogglingAMarker) {
    const std::tuple<wxString, long, long, wxString> cases[] = {
        {"ab", 1, 1, "a**b"},     {"a b", 2, 3, "a **b**"},     {"**a** b", 2, 3, "a b"},
        {"**a** b", 0, 5, "a b"}, {"a**bc", 1, 3, "a******bc"},
    };
    for (auto [text, from, to, expected] : cases) {
        const TextReplacement change = toggleMarkup(text, from, to, "**");
        EXPECT_EQ(text.replace(change.from, change.to - change.from, change.text), expected);
    }
}

} // namespace
