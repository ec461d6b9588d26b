/*
 * Lays out decoded scope data as a figure and checks the texts and places of its labels, sorted
 * into lanes by height. The fixture supplies simple decoded data and a view; tests change these
 * and lay the figure out again through the helpers. Most work on the decoded structure directly,
 * while the settings still come from the capture's bytes, so both have to be set where a label
 * depends on both. Random captures go the whole way from bytes to a painted picture.
 */
#include "Application/scope/scopeLayout.h"

#include "Application/plot/blockTypefaces.h"
#include "Application/plot/chartCanvas.h"
#include "Application/scope/scopeData.h"
#include "Application/scope/scopeTexts.h"

#include <gmock/gmock.h>
#include <wx/datetime.h>

#include <random>

using testing::ElementsAre;
using testing::IsSupersetOf;

namespace {

using Label = ScopeFigure::Label;

/// 900 tenths of a millisecond at the zoom 1.
class ScopeLayout : public testing::Test {
protected:
    // Ten edges lie 100 units apart from 0 to 900 and the width is 900, so a time is also its x.
    // Tooth 0 is at 100, and from there the angle grows by 0.06 degrees a unit.
    ScopeLayout() {
        decoded.toothPitch = 6;
        decoded.meanSpeed = 0.06;
        for (int tooth = -1; tooth < 9; ++tooth)
            decoded.primaryEdges.push_back({100.0 * (tooth + 1), tooth, 6.0 * tooth});
        view.viewport.setCapture(decoded);
        view.viewport.setWidth(view.width = 900);
    }

    /// Those between two heights of a graph of 400.
    std::vector<std::string> textsOfLane(int top, int bottom) const {
        std::vector<std::string> texts;
        // The upper limit belongs to the lane and the lower one does not, so a label on a border
        // is counted once.
        for (const Label& label : layoutScope(scope, view).labels)
            if (label.y > top && label.y <= bottom) texts.push_back(label.text.utf8_string());
        return texts;
    }
    auto firstCam() const { return textsOfLane(96, 142); }
    auto secondCam() const { return textsOfLane(145, 191); }
    auto ignition() const { return textsOfLane(194, 287); }
    auto injection() const { return textsOfLane(290, 382); }

    Label labelOf(const wxString& text) const {
        const std::vector<Label> labels = layoutScope(scope, view).labels;
        // A text that is not found gives the index one past the end, and at() then throws instead
        // of reading beyond the labels.
        return labels.at(std::ranges::find(labels, text, &Label::text) - labels.begin());
    }
    std::vector<std::string> readouts(double start, double end) {
        // The cursors and the mouse stay in the view after the call, and later layouts show them
        // too.
        view.cursorStart = start;
        view.cursorEnd = end;
        view.mouseX = 55;
        std::vector<std::string> texts;
        for (const ScopeFigure::Readout& line : layoutScope(scope, view).readouts)
            texts.push_back(line.text.utf8_string());
        return texts;
    }

    ScopeData scope;
    // An alias into scope, so that assigning to decoded changes what layoutScope reads.
    eDecodedScope& decoded = scope.decoded;
    ScopeView view;
};

} // namespace

TEST_F(ScopeLayout, TitlesTellTheEdgesInBothLayoutsOfTheFlags) {
    const struct {
        int flags;
        const char *primary, *first, *second;
    } cases[] = {{0x00, "PRIM TRIGGER, FALLING", "CAM#1,FALLING", "CAM#2,FALLING"},
                 {0x17, "PRIM TRIGGER, RISING", "CAM#1,RISING", "CAM#2,RISING"},
                 {0x86, "PRIM TRIGGER, FALLING", "CAM#1,BOTH", "CAM#2,FALLING"},
                 {0x88, "PRIM TRIGGER, FALLING", "CAM#1,FALLING", "CAM#2,RISING"},
                 {0x9A, "PRIM TRIGGER, FALLING", "CAM#1,RISING", "CAM#2,BOTH"}};
    for (const auto& row : cases) {
        scope.capture.bytes[649] = row.flags;
        EXPECT_THAT(textsOfLane(0, 93),
                    ElementsAre(row.primary, "0", "1", "2", "3", "4", "5", "6", "7", "8"));
        EXPECT_THAT(firstCam(), ElementsAre(row.first));
        EXPECT_THAT(secondCam(), ElementsAre(row.second));
    }
}

TEST_F(ScopeLayout, CamEdgesTellAngleRatioAndToothUnlessSwitchedOff) {
    // The edge at 50 comes before tooth 0 and has no angle, so it reads -1° and not the -3° its
    // distance would give; 400 gives 300 × 0.06 = 18°. The ratio compares the two intervals: (400
    // - 150) / (150 - 50) = 2.5.
    decoded.camEdges[0] = {{50}, {150}, {400}};
    decoded.camEdges[1] = {{.time = 300, .tooth = 2}};
    EXPECT_THAT(firstCam(), ElementsAre("CAM#1,FALLING", "-1°", "3°", "18°", "2.5"));
    EXPECT_THAT(secondCam(), ElementsAre("CAM#2,FALLING", "12°", "2"));
    scope.capture.bytes[642] = 3;
    EXPECT_THAT(firstCam(), ElementsAre("CAM#1,FALLING"));
}

TEST_F(ScopeLayout, PulsesRunFromTheirFirstStartToTheirEnd) {
    // The end at 10 has no start, the start at 120 falls into a running pulse and the one at 800
    // has no end. What remains is one pulse from 100 to 160, with its text in the middle at 130.
    decoded.ignitionPulses[0] = {{10, false}, {100, true}, {120, true}, {160, false, 4, -12.5}, {800, true}};
    decoded.ignitionPulses[5] = {{200, true}, {200, false, 0, 7}, {300, true}, {320, false, 2}};
    // An injection of no length is marked "!", where an ignition of no length shows just its
    // angle. An injection without an angle reads 0.0, where an ignition leaves the angle out.
    decoded.injectionPulses[1] = {{400, true}, {400, false, 0}, {500, true}, {550, false, 5, 345}};
    // The labels 1 and 2 are positions in the firing order. 0x30 has 0 in the first and 3 in the
    // second, so "Cyl #3" is the one name shown, and the spark marker has no text.
    decoded.cylinderMarkers = {{100, 1}, {200, 2}, {300, eDecodedScope::CylinderMarker::spark}};
    scope.capture.bytes[650] = 0x30; // nobody fires first
    EXPECT_THAT(ignition(),
                ElementsAre("Ignition", "Cyl #3", "12.5 °ATDC", "#1 4.0 ms", "7.0 °BTDC", "#6 2.0 ms"));
    EXPECT_THAT(injection(),
                ElementsAre("Injection", "Cyl #3", "0.0 °BTDC", "#2 !", "345.0 °BTDC", "#2 5.0 ms"));
    EXPECT_EQ(labelOf("#1 4.0 ms").x, 130);
    EXPECT_LT(labelOf("#6 2.0 ms").x, 300) << "too narrow for its text";
    EXPECT_EQ(labelOf(L"12.5 °ATDC").x, 164);

    // The bit 0x20, which the title calls CDI pulse, moves the angle from the pulse's end at 160
    // to its start: 96 is 4 units before 100. The pulse's own text may then begin at 102.
    scope.capture.bytes[649] = 0xA0;
    EXPECT_EQ(labelOf(L"12.5 °ATDC").x, 96);
    EXPECT_EQ(labelOf("#1 4.0 ms").leftmost, 102);
}

TEST_F(ScopeLayout, TheCursorsMeasure) {
    // The speed takes the distance between the cursors as one revolution: 60000 / 30 ms = 2000.
    // Edges on the cursors count, so 200 to 500 has four, and the angle is 300 × 0.06 = 18°.
    EXPECT_THAT(readouts(200, 500), ElementsAre("  t = 5.500 ms", " ts = 20.000 ms", " te = 50.000 ms",
                                                " dt = 30.000 ms", " RPM= 2000.0", " NE= 4", " CA= 18.0°"));
    // With the cursors swapped, the time and the edges are still measured but the speed reads 0.0.
    // There is no angle, as 50 lies before tooth 0.
    EXPECT_THAT(readouts(500, 50), IsSupersetOf({" dt = 45.000 ms", " RPM= 0.0", " NE= 5", " CA= n/a"}));
    EXPECT_THAT(readouts(50, 50), IsSupersetOf({" NE= 0", " CA= 0.0°"}));
    decoded = {};
    EXPECT_THAT(readouts(50, 50), IsSupersetOf({" CA= n/a"}));
}

TEST_F(ScopeLayout, TheTimeAxisDoesNotDriftFromTheEdges) {
    view.viewport.setWidth(view.width = 405); // 4.5 units for a millisecond
    EXPECT_THAT(textsOfLane(382, 400), ElementsAre("22", "44", "66", "88"));
    // 88 × 4.5 = 396. A millisecond rounded to 4 or 5 pixels would put this label at 352 or 440.
    EXPECT_NEAR(labelOf("88").x, 396, 1);
}

TEST_F(ScopeLayout, AnyBytesCanBeDrawn) {
    std::mt19937 random(18);
    BlockTypefaces faces;
    PixelBuffer picture;
    for (int turn = 0; turn < 100; ++turn) {
        eScopeCapture capture;
        // The first turn sets all bits, which brings every setting to its largest value at once.
        std::ranges::generate(capture.bytes, [&] { return turn == 0 ? 0xFF : random(); });
        scope.show(capture.bytes);
        EXPECT_LE(scopeTitle(scope).Freq('-'), 8) << "of the firing order and the angle";

        // Sizes may be 0, and the turns go through three scales and both values of the last flag.
        const ChartFormat format{int(random() % 600), int(random() % 500), 1 + turn % 3 * 0.5, turn % 2 == 0};
        view.viewport.setCapture(decoded);
        view.viewport.setWidth(view.width = format.width);
        // Every fourth turn narrows the view to a single unit of time.
        if (turn % 4 == 0) view.viewport.zoomTo(view.viewport.length() / 2, view.viewport.length() / 2 + 1);
        // Called for the cursors it leaves in the view, so that the picture painted next contains
        // them.
        readouts(0, view.viewport.length());
        paintFigure(layoutScope(scope, view), format, faces, picture);
        ASSERT_EQ(picture.bounds(), (PixelRect{0, 0, format.width, format.height}));
    }
}

TEST(ScopeTexts, TitleAndFileName) {
    ScopeData scope;
    EXPECT_EQ(scopeTitle(scope), "Scope  ");
    eScopeCapture capture;
    // Byte 640 is the number of events and the settings follow. The 10 in byte 648 is in half
    // degrees and reads 5.0.
    std::ranges::copy(std::array{1, 0, 0, 11, 84, 60, 4, 0, 10, 0, 0x31, 0x24}, capture.bytes.begin() + 640);
    scope.show(capture.bytes, "/a.qornscp3");
    EXPECT_EQ(scopeTitle(scope),
              "Scope Num tooth: 60, First trigger tooth: 11, Trigger angle: 84, Num cylinders: "
              "4, Inv phase: 0  Ign angle: 5.0 1-3-4-2 /a.qornscp3");
    scope.capture.bytes[649] = 0x20;
    EXPECT_TRUE(scopeTitle(scope).EndsWith("1-3-4-2 CDI pulse  /a.qornscp3"));
    // The parts are joined without leading zeros: 2024, 3, 3 becomes 202433 and 9:05 becomes 95.
    EXPECT_EQ(scopeFileName(wxDateTime(3, wxDateTime::Mar, 2024, 9, 5)), "scope_202433_95");
}
