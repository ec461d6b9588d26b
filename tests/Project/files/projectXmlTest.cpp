/*
 * Checks the XML side of a project: which texts are let through to the parser, which version a
 * document is taken to have, and what exact text a small map is written as. The first two go
 * through tables of good and bad examples; the last compares the whole output, so a change in
 * order, spacing or number format shows up.
 */
#include "Project/files/projectXml.h"

#include "Foundation/helpers/xmlHelpers.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>
#include <wx/log.h>
#include <wx/mstream.h>

#include <string>

namespace {

bool parse(const std::string& text, wxXmlDocument& document) {
    // Refused texts are expected here and should not fill the log.
    const wxLogNull quiet;
    return parseXml({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}, document);
}

std::string repeated(const std::string& text, int times) {
    std::string all;
    for (int i = 0; i < times; ++i)
        all += text;
    return all;
}

std::string nested(int depth) {
    return repeated("<a>", depth) + repeated("</a>", depth);
}

TEST(ProjectXml, OnlyHarmlessDocumentsReachTheParser) {
    std::string attributes;
    for (int i = 0; i < 257; ++i)
        attributes += " a" + std::to_string(i) + "=''";
    // The length is given because the text holds zero bytes, and a plain literal would end at the
    // first of them.
    const std::string utf16("\xFF\xFE<\0a\0>\0<\0/\0a\0>\0", 16);
    // The pairs stand close to the limits: 16 levels pass and 17 do not, while 17 elements side by
    // side do. Tags within comments and CDATA add no level, and a ">" or "/" within quotes does
    // not end or close a tag. A document type is refused, and so is a good element followed by 16
    // MiB of spaces.
    const std::pair<std::string, bool> documents[] = {
        {"<a/>", true},
        {nested(16), true},
        {"<a>" + repeated("<b/>", 17) + "</a>", true},
        {"<?xml version='1.0'?><!-- <a><a> --><a x='>' y=\"'>\"/>", true},
        {"<a><![CDATA[<b><b><b>]]></a>", true},
        {"<!DOCTYPE a [<!ENTITY e 'x'>]><a>&e;</a>", false},
        {nested(17), false},
        {repeated("<a>", 350'000), false},
        {repeated("<a x='/'>", 17), false},
        {"<a" + attributes + "/>", false},
        {utf16, false},
        {"<a><b></b>", false},
        {"<a", false},
        {"", false},
        {"<a/>" + std::string(16 << 20, ' '), false},
    };
    for (const auto& [text, isGood] : documents) {
        wxXmlDocument document;
        // The message is cut to 60 characters, as some of these texts are very long.
        EXPECT_EQ(parse(text, document), isGood) << text.substr(0, 60);
    }
}

TEST(ProjectXml, KnowsTheVersionOfAProject) {
    // The version counts in thousandths, so 3.075 becomes 3075. Both lists must be there, in
    // either order, under the right root; otherwise, and for versions that are too old, too high
    // or no number, the answer is -1.
    const std::pair<const char*, int> projects[] = {
        {"<project version='3.075'><variables/><tables/></project>", 3075},
        {"<project version='3.000'><tables/><variables/></project>", 3000},
        {"<project version='2.156'><variables/><tables/></project>", -1},
        {"<project version='100'><variables/><tables/></project>", -1},
        {"<project version='nan'><variables/><tables/></project>", -1},
        {"<project version='3,075'><variables/><tables/></project>", -1},
        {"<project><variables/><tables/></project>", -1},
        {"<project version='3.075'><variables/></project>", -1},
        {"<preset version='3.075'><variables/><tables/></preset>", -1},
    };
    for (const auto& [text, version] : projects) {
        wxXmlDocument document;
        ASSERT_TRUE(parse(text, document));
        EXPECT_EQ(projectDocumentVersion(document), version) << text;
    }
    // A document without a root must be answered as well.
    EXPECT_EQ(projectDocumentVersion(wxXmlDocument()), -1);
}

TEST(ProjectXml, ReadsLikeThis) {
    const TestFoundation foundation;
    eMemoryMap map;
    ASSERT_TRUE(loadMap(
        map, R"(<structures><struct name="pair"><symbol name="a" storage="word"/></struct></structures>
        <variables><symbol name="numCylinders" storage="ubyte" default="4"/>
            <symbol name="note" storage="string8"/><symbol name="password" storage="string16"/>
            <symbol name="state" storage="pair" type="struct"/></variables>
        <tables><symbol name="rpmBins" storage="word" width="2" height="2" min="0" max="9000"/>
            <symbol name="trim" storage="sbyte"/></tables>)"));
    // Holds characters that XML must escape: they come out as &lt;, &quot; and &amp;.
    map.getVariable("note")->setStringValue("a\t<\"&");
    // Set so that the output below can show that it is left out.
    map.getVariable("password")->setStringValue("secret");
    const std::uint8_t state[] = {0x0A, 0xF0};
    map.getVariable("state")->setElementBytes(state);
    // Goes row by row: the cells (0,0), (1,0), (0,1) and (1,1) get 500, 1000, 1500 and 2000,
    // written in hexadecimal as 1F4 3E8 5DC 7D0.
    for (int i = 0; i < 4; ++i)
        map.getTable("rpmBins")->setRawCell(i % 2, i / 2, 500 * (i + 1));
    // Negative cells keep their sign before the hexadecimal digits: -31 becomes -1F.
    map.getTable("trim")->setRawCell(0, 0, -31);
    map.userNames.setUserName(8, "Fuel pump");

    wxMemoryOutputStream stream;
    ASSERT_TRUE(writeProjectXml(map, stream));
    std::string text(stream.GetLength(), 0);
    stream.CopyTo(text.data(), text.size());
    EXPECT_EQ(text, R"(<?xml version="1.0" encoding="UTF-8"?>
<project version="3.075">
  <variables>
    <symbol name="numCylinders" value="4"/>
    <symbol name="note" value="a &lt;&quot;&amp;"/>
    <symbol name="state" value="0AF0"/>
  </variables>
  <tables>
    <symbol name="rpmBins" storage="word" width="2" height="2" data="1F4 3E8 5DC 7D0 "/>
    <symbol name="trim" storage="sbyte" width="1" height="1" data="-1F "/>
  </tables>
  <userNames>
    <userName id="8" name="Fuel pump"/>
  </userNames>
</project>
)");
}

} // namespace
