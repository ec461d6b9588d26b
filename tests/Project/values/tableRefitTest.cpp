/*
 * Checks how tables that were saved with one size are carried into a project whose tables have
 * another. A test loads a map, builds XML elements with saved(), hands them to convertTableLayouts
 * and reads the cells back with row(). Tables that lie over axes are compared after fitDeferred
 * has run, so an axis may be converted later than the tables that use it.
 */
#include "Project/values/tableRefit.h"

#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>
#include <wx/xml/xml.h>

#include <functional>

namespace {

class Refit : public testing::Test {
protected:
    /// A saved table whose cells follow a rule.
    wxXmlNode& saved(const wxString& name, int width, int height, const std::function<int(int, int)>& rule) {
        wxString data;
        // Cells are written row by row in hexadecimal, x running fastest, so a rule that gives
        // 2000 ends up as "7D0 ". Rules must not give negative numbers.
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                data += wxString::Format("%X ", rule(x, y));
        auto& element = elements.emplace_back(std::make_unique<wxXmlNode>(wxXML_ELEMENT_NODE, "symbol"));
        element->AddAttribute("name", name);
        element->AddAttribute("width", wxString::Format("%d", width));
        element->AddAttribute("height", wxString::Format("%d", height));
        element->AddAttribute("data", data);
        return *element;
    }
    std::vector<int> row(const char* name, int y = 0) {
        const eMemoryMapTblEntry& table = *map.getTable(name);
        std::vector<int> cells;
        for (int x = 0; x < table.width; ++x)
            cells.push_back(int(table.getRawCell(x, y)));
        return cells;
    }

    TestFoundation foundation;
    eMemoryMap map;
    TableRefit refit{map, 3075};
    // Holds the nodes by pointer, so the references that saved() hands out stay valid when the
    // vector grows.
    std::vector<std::unique_ptr<wxXmlNode>> elements;
};

TEST_F(Refit, StretchesOrContinuesAxes) {
    ASSERT_TRUE(loadMap(map, R"(<tables>
        <symbol name="long" storage="word" width="20" bins="1"/><symbol name="one" storage="word" bins="1"/>
        <symbol name="short" storage="word" width="16" bins="1"/>
        <symbol name="more" storage="word" width="20" bins="1" reinterpolationType="1"/></tables>)"));
    const auto rpm = [](int x, int) { return 500 * (x + 1); };
    for (const char* name : {"long", "one", "more"})
        EXPECT_TRUE(refit.convertTableLayouts(saved(name, 16, 1, rpm)));
    // Going from 16 to 20 cells adds four breakpoints between old ones, such as 2250 between 2000
    // and 2500.
    const auto stretched = row("long");
    EXPECT_EQ(std::vector(stretched.begin() + 2, stretched.begin() + 7),
              (std::vector{1500, 2000, 2250, 2500, 3000}))
        << "the old breakpoints stay";
    EXPECT_EQ(stretched.back(), 8000);
    // Shrinking the stretched axis again has to find the original 16 breakpoints, not merely
    // similar ones.
    EXPECT_TRUE(refit.convertTableLayouts(saved("short", 20, 1, [&](int x, int) { return stretched[x]; })));
    for (int x = 0; x < 16; ++x)
        EXPECT_EQ(row("short")[x], rpm(x, 0)) << "the way back";
    EXPECT_EQ(row("one"), std::vector{500});
    // With reinterpolationType 1 the old cells keep their places, and the four extra ones count on
    // by one from the last, 8000.
    const auto continued = row("more");
    EXPECT_EQ(std::vector(continued.begin() + 14, continued.end()),
              (std::vector{7500, 8000, 8001, 8002, 8003, 8004}));

    EXPECT_FALSE(refit.convertTableLayouts(saved("unknown", 16, 1, rpm)));
    EXPECT_FALSE(refit.convertTableLayouts(saved("long", 0, 1, rpm)));
    EXPECT_FALSE(refit.convertTableLayouts(saved("long", 65, 1, rpm)));
    // AddAttribute appends without replacing, so the old width of 65 must go first. The new one is
    // more than a signed 32-bit number can hold.
    elements.back()->DeleteAttribute("width");
    elements.back()->AddAttribute("width", "4000000000");
    EXPECT_FALSE(refit.convertTableLayouts(*elements.back()));
    // None of the refused elements may have touched the table.
    EXPECT_EQ(row("long"), stretched);
}

TEST_F(Refit, KeepsTheSurfaceOverNewAxes) {
    ASSERT_TRUE(loadMap(map, R"(<tables>
        <symbol name="x" storage="word" width="20" bins="1"/>
        <symbol name="y" storage="word" width="4" bins="1" default="A 14 1E 28"/>
        <symbol name="surface" storage="word" width="20" height="5" xBins="x" yBins="y"/>
        <symbol name="curve" storage="word" width="20" xBins="x"/>
        <symbol name="alone" storage="word" width="20" default="5"/></tables>)"));
    // Cells are three times their breakpoint on x plus ten rows on y.
    EXPECT_TRUE(refit.convertTableLayouts(
        saved("surface", 16, 4, [](int x, int y) { return 1500 * (x + 1) + 100 * y; })));
    // The surface and the curve come before their axis x, which is still to change from 16 to 20
    // breakpoints.
    EXPECT_TRUE(refit.convertTableLayouts(saved("curve", 16, 1, [](int x, int) { return 1500 * (x + 1); })));
    EXPECT_TRUE(refit.convertTableLayouts(saved("x", 16, 1, [](int x, int) { return 500 * (x + 1); })));
    refit.fitDeferred();
    // At the new breakpoint 2250 the curve must read 6750, halfway between 6000 at 2000 and 7500
    // at 2500. On y the defaults are 10, 20, 30 and 40, so a step of 10 is worth 100.
    const auto breakpoints = row("x");
    for (int x = 0; x < 20; ++x) {
        EXPECT_EQ(row("curve")[x], 3 * breakpoints[x]);
        for (int y = 0; y < 4; ++y)
            EXPECT_EQ(row("surface", y)[x], 3 * breakpoints[x] + 100 * y);
    }
    EXPECT_FALSE(refit.convertTableLayouts(saved("alone", 16, 1, [](int, int) { return 1; })))
        << "a table without an x axis keeps its defaults";
    EXPECT_EQ(row("alone")[0], 5);
}

TEST_F(Refit, KnowsTheTablesThatWereReorganised) {
    loadDelivered(map);
    map.setRawValueByName("fuelingType", 0);
    const auto place = [](int x, int y) { return 10 * y + x; };
    EXPECT_TRUE(refit.convertTableLayouts(saved("dsgBlipLevel", 5, 6, place)));
    EXPECT_TRUE(
        refit.convertTableLayouts(saved("afrTable", 16, 20, [](int x, int y) { return 60 + 4 * y + x; })));
    EXPECT_TRUE(refit.convertTableLayouts(saved("idleDCREF", 16, 1, [](int x, int) { return 4 * x; })));
    refit.fitDeferred();

    EXPECT_EQ(row("dsgBlipLevel", 5), (std::vector{50, 51, 52, 53, 54}));
    // Six rows were saved, and the row after them repeats the last one.
    EXPECT_EQ(row("dsgBlipLevel", 6), row("dsgBlipLevel", 5));

    // The saved 16 by 20 afrTable becomes the 8 by 10 lambdaTable by taking every second row and
    // column. Cell (3, 2) comes from (6, 4), which is 60 + 16 + 6 = 82. The new axes are thinned
    // out the same way.
    for (int y = 0; y < 10; ++y) {
        EXPECT_EQ(row("rpmBins10")[y], row("rpmBins")[2 * y]);
        for (int x = 0; x < 8; ++x) {
            EXPECT_EQ(row("lambdaTable", y)[x], 60 + 8 * y + 2 * x);
            EXPECT_EQ(row("mapBinsL8")[x], row("mapBins")[2 * x]);
        }
    }

    // Here a new breakpoint lies midway between two old ones, so the cell is interpolated: between
    // 8x and 8x + 4 it is about 8x + 2. The single saved row fills all six rows. The tolerances
    // leave room for rounding to whole cells.
    for (int x = 0; x < 8; ++x) {
        const int low = row("cltBins")[2 * x], high = row("cltBins")[2 * x + 1], middle = row("cltBins8")[x];
        EXPECT_NEAR(middle, (low + high) / 2.0, 0.5);
        for (int y = 0; y < 6; ++y)
            EXPECT_NEAR(row("idleDCREF", y)[x], 8 * x + 4.0 * (middle - low) / (high - low), 1);
    }
}

TEST_F(Refit, TakesOtherLambdaTablesAsTheyAre) {
    loadDelivered(map);
    // A table of one value must keep that value whatever axes it is fitted to.
    EXPECT_TRUE(refit.convertTableLayouts(saved("lambdaTable", 16, 16, [](int, int) { return 85; })));
    refit.fitDeferred();
    for (int y = 0; y < 10; ++y)
        EXPECT_EQ(row("lambdaTable", y), std::vector(8, 85));
}

} // namespace
