/*
 * Feeds recorded frames and settings through readQuickTune and checks the texts, alarm states and
 * mixture bar that come out, then paints this content and checks which rectangles were redrawn.
 * The grid and the bar are also tested on their own, without live data. The fixture keeps one live
 * map, one frame store and one settings object, so a change to a channel or a new frame shows in
 * the next read().
 */
#include "Application/liveData/liveData.h"
#include "Application/plot/blockTypefaces.h"
#include "Application/quickTune/quickTunePicture.h"
#include "support/common/foundation.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// The cell number is the index into quickTuneChannels. Cell 0 shows RPM and cell 7 CLT, while
// cells 1 and 2 hold numbers that lead to no usable channel.
class QuickTune : public testing::Test {
protected:
    QuickTune() {
        EXPECT_TRUE(live.liveMap.parseXMLFile(sourceFolder() + "/data/XML/log/version3_075.xml"));
        settings.quickTuneChannels[0] = channel("RPM").guid;
        settings.quickTuneChannels[7] = channel("CLT").guid;
        settings.quickTuneChannels[1] = 999;  // of another firmware
        settings.quickTuneChannels[2] = 8192; // no frame channel
    }

    eLogMapEntry& channel(const char* name) { return *live.liveMap.findChannel(name); }
    // Records one frame with the named channels set. The writer is a copy of the channel's entry,
    // so binding it to the local frame leaves the live map's own entry alone; it must be bound
    // before setValue has a frame to write to.
    void record(std::initializer_list<std::pair<const char*, float>> values) {
        eLogFrame frame;
        for (const auto& [name, value] : values) {
            eLogMapEntry writer = channel(name);
            writer.bindTo(frame);
            writer.setValue(value);
        }
        live.frames.record({&frame, 1});
    }
    QuickTuneContent read(bool alarmsLit = true) { return readQuickTune(live, settings, alarmsLit); }

    TestFoundation foundation;
    // Refers into foundation, which therefore has to be declared first.
    eAppSettings& settings = foundation.settings;
    LiveData live;
};

} // namespace

TEST(MixtureBar, MarkersAndColourShowTheDistanceFromTheTarget) {
    const struct {
        MixtureValues values;
        bool afr;
        const char *measured, *target;
        double measuredPlace, targetPlace;
        // Green falls from 255 as the two places move apart: a distance of 0.0905 gives 165. It
        // stops at 30.
        int green;
    } cases[] = {
        {{0.9, 1.0}, false, "0.90", "1.00", 0.5215, 0.612, 165},
        {{1.0, 0.85, 14.7}, true, "14.7", "12.5", 0.80748, 0.64784, 96},
        {{{}, 0.5}, false, "---", "0.50", 0.612, 0.25, 30},
        {{}, true, "---", "---", 0.80748, 0.80748, 255},
        {{0.05, 1.0, 1.0}, true, "1.0", "---", 0.25, 0.80748, 30},   // a cold sensor
        {{0.4, 1.0, 20.0}, true, "20.0", "---", 0.974, 0.80748, 90}, // no fuel has this ratio
        {{1.0, 0.0, 14.7}, true, "14.7", "---", 0.80748, 0.80748, 255},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(&row - cases);
        const MixtureBar bar = mixtureBarOf(row.values, row.afr);
        EXPECT_EQ(bar.measured.text, row.measured);
        EXPECT_EQ(bar.target.text, row.target);
        EXPECT_NEAR(bar.measured.place, row.measuredPlace, 1e-4);
        EXPECT_NEAR(bar.target.place, row.targetPlace, 1e-4);
        EXPECT_EQ(bar.differenceColour().green, row.green);
    }
}

TEST(QuickTuneGrid, AClickHitsTheCellThatIsDrawnThere) {
    for (const QuickTuneGrid grid : {QuickTuneGrid{3, 3}, {4, 3}, {3, 5}, {5, 5}}) {
        // Cells are numbered five to a row whatever the grid's width, so a 3 × 3 grid has 0 to 2,
        // 5 to 7 and 10 to 12, and a cell keeps its number when the grid is resized.
        for (int cell = 0; cell < 25; ++cell) {
            if (!grid.contains(cell)) continue;
            // 403 does not divide evenly by 3, 4 or 5 columns, so drawing and hit testing have to
            // round alike. Two opposite corners of each cell are tried.
            const PixelRect place = grid.placeOf(cell, 403, 251);
            EXPECT_EQ(grid.cellAt(place.x + 1, place.y + 1, 403, 251), cell);
            EXPECT_EQ(grid.cellAt(place.right() - 1, place.bottom() - 1, 403, 251), cell);
        }
        // Height 41 is still above the first row of cells, in the mixture bar, and hits none. A
        // point beyond the picture counts for the last cell.
        EXPECT_EQ(grid.cellAt(200, 41, 403, 251), std::nullopt);
        EXPECT_EQ(grid.cellAt(999, 999, 403, 251), grid.columns - 1 + 5 * (grid.rows - 1));
    }
    eAppSettings settings;
    settings.quickTuneGridWidth = 25;
    settings.quickTuneGridHeight = 1;
    // Sizes out of range are brought to the nearest allowed one, 25 to 5 and 1 to 3.
    EXPECT_EQ(QuickTuneGrid::of(settings), (QuickTuneGrid{5, 3}));
}

TEST_F(QuickTune, CellsShowTheShownFrameInTheUsersUnits) {
    using Cell = QuickTuneContent::Cell;
    EXPECT_EQ(read().cells[0], (Cell{"RPM", "---"}));
    record({{"RPM", 3000}, {"CLT", 100}, {"wboLambda", 0.9f}});
    record({{"RPM", 4000}});
    EXPECT_EQ(read().cells[0].value, "4000 RPM");
    for (const int cell : {1, 2, 5})
        EXPECT_EQ(read().cells[cell], (Cell{"None", "---"}));

    // Frame 0 is the first one recorded. Until the cursor is set, the newest frame is shown, hence
    // 4000 RPM above; now CLT 100 reads 100 × 9 / 5 + 32 = 212.
    live.cursorFrame = 0;
    settings.setValue(Option::usedUnits, 1);
    EXPECT_TRUE(read().look.isPast);
    EXPECT_EQ(read().cells[7].value, "212 " + channel("CLT").getUnitText());
    EXPECT_EQ(read().mixture.measured.text, "0.90");
}

TEST_F(QuickTune, ACellBlinksByItsMetricValueWhileTheAlarmIsOn) {
    settings.setValue(Option::usedUnits, 1);
    channel("CLT").display.alarmEnabled = true;
    channel("CLT").display.alarmCondition = AlarmCondition::lower;
    channel("CLT").display.alarm = 60;
    EXPECT_FALSE(read().cells[7].isLit) << "without a frame";
    // 59 °C is 138.2 °F, so the alarm would stay off if the limit of 60 were compared in the
    // user's units. The condition is strict: 60 itself does not light the cell.
    record({{"CLT", 59}});
    EXPECT_TRUE(read().cells[7].isLit);
    EXPECT_FALSE(read(false).cells[7].isLit);
    channel("CLT").display.alarmEnabled = false;
    EXPECT_FALSE(read().cells[7].isLit);
    channel("CLT").display.alarmEnabled = true;
    record({{"CLT", 60}});
    EXPECT_FALSE(read().cells[7].isLit);
}

TEST_F(QuickTune, OnlyWhatChangedIsPaintedAndLooksLikeANewPicture) {
    BlockTypefaces faces;
    const ChartFormat format{400, 248};
    QuickTunePicture kept, fresh;
    record({{"RPM", 12'000}, {"wboLambda", 1.3f}});
    // The first call paints the mixture bar and nine cells, and the same content again paints
    // nothing.
    EXPECT_EQ(kept.show(read(), format, faces).size(), 1u + 9);
    EXPECT_THAT(kept.show(read(), format, faces), ElementsAre());
    // The new RPM text is shorter than "12000 RPM", so the rest of the old one has to be erased.
    // CLT is unchanged and its cell is not repainted.
    record({{"RPM", 900}, {"wboLambda", 0.9f}, {"lambdaTarget", 1}});
    EXPECT_THAT(kept.show(read(), format, faces),
                ElementsAre(PixelRect{0, 0, 400, 62}, PixelRect{0, 62, 133, 62}));

    fresh.show(read(), format, faces);
    EXPECT_TRUE(std::equal(kept.pixels().row(0), kept.pixels().row(format.height), fresh.pixels().row(0)));
    // The bar's coloured part runs from 0.5215 × 400 = 209 to 0.612 × 400 = 245. Green 165 is the
    // colour of lambda 0.90 against 1.00.
    EXPECT_EQ(kept.pixels().row(24)[225], PixelBuffer::pixelOf({255, 165, 0}));
    // Nothing is compared here: sizes without room for a cell just have to be survived.
    for (const ChartFormat tiny : {ChartFormat{0, 0}, {1, 1}, {30, 7, 2}})
        kept.show(read(), tiny, faces);
}
