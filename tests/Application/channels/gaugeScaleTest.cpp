/*
 * Checks how a gauge's scale becomes dial ticks, bar labels and needle positions. A table of
 * scales runs through dialTicks, and labelsOf flattens the result to one string, so a case states
 * its expectation in a single line. The last test starts at a channel instead, and shows that its
 * range is put in order, converted to the user's units and rounded before the ticks are laid out.
 */
#include "Application/channels/gaugeScale.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

namespace {

/// The labels at their places, in hundredths of the scale; a red one in brackets.
wxString labelsOf(const GaugeScale& scale, int most) {
    wxString labels;
    for (const DialTick& tick : dialTicks(scale, most)) {
        // Ticks without a label are left out, so the cases say nothing about where minor ticks
        // lie.
        if (tick.label.empty()) continue;
        // Exact halves go to the even number when printed: 12.5 reads 12, but 37.5 reads 38.
        labels += wxString::Format(tick.isRed ? " (%s@%.0f)" : " %s@%.0f", tick.label, tick.position * 100);
    }
    // Drops the leading space; without ticks the string is empty and stays so.
    return labels.Mid(1);
}

TEST(GaugeScale, LabelsAreRoundReadableAndMarkTheEnds) {
    const AlarmCondition none = AlarmCondition::none;
    const struct {
        GaugeScale scale;
        int most;
        const char* labels;
    } cases[] = {
        {{0, 8000, 1000, 1000, 0, 7000, AlarmCondition::greater},
         8,
         "0@0 1@12 2@25 3@38 4@50 5@62 6@75 (7@88) (8@100)"},
        {{0, 8000, 1000, 1000, 0, 7000, none}, 4, "0@0 2@25 4@50 6@75 8@100"},
        {{0, 8, 1, 1, 1, 1, AlarmCondition::lower}, 4, "(0@0) 2@25 4@50 6@75 8@100"},
        {{0, 255, 50, 1, 0, 0, none}, 8, "0@0 50@20 100@39 150@59 200@78 255@100"}, // 250 runs into the end
        {{0.6f, 1.4f, 0, 1, 3, 0, none}, 4, "0.60@0 0.80@25 1.00@50 1.20@75 1.40@100"},
        {{-20, 20, 1000, 1, 0, 0, none}, 8, "-20@0 0@50 20@100"},
        {{-100, 400, 50, 1, 0, 0, none}, 4, "-100@0 0@20 200@60 400@100"},
        {{0, 1000, 1, 1, 0, 0, none}, 4, "0@0 500@50 1000@100"},
        {{0, 25, 1, 1, 0, 0, none}, 8, "0@0 5@20 10@40 15@60 20@80 25@100"},
        {{-4, 284, 20, 1, 0, 0, none}, 8, "-4@0 40@15 80@29 120@43 160@57 200@71 240@85 284@100"},
        {{0, 9500, 1000, 1000, 0, 0, none}, 4, "0@0 5@53 9.5@100"},
        {{5.5f, 5.5f, 1, 1, 1, 5, none}, 8, "5.5@0"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(labelsOf(each.scale, each.most).utf8_string(), each.labels);
}

TEST(GaugeScale, BarsHaveDecimalsWhereTheyNeedThem) {
    EXPECT_EQ(barLabels({.minimum = -20, .maximum = 60, .precision = 1}),
              (std::array<wxString, 3>{"-20", "20", "60"}));
    EXPECT_EQ(barLabels({.minimum = 0, .maximum = 25, .precision = 3}),
              (std::array<wxString, 3>{"0.00", "12.50", "25.00"}));
}

TEST(GaugeScale, ComesFromTheChannelInTheUsersUnits) {
    TestFoundation foundation;
    eLogMapEntry channel;
    channel.setUnit("kPa g");
    channel.display.min = 100; // the wrong way round
    channel.display.max = 0;
    channel.display.redline = 90;
    channel.tick = 20;
    EXPECT_EQ(gaugeScaleOf(channel), (GaugeScale{0, 100, 20, 1, 0, 90, AlarmCondition::none}));
    // 100 kPa are about 14.5 psi, and the end is rounded up to 15, which is why 7.5 lies in the
    // middle below. A value of 500 stops at the end of the scale.
    foundation.settings.setValue(Option::usedUnits, 1);
    EXPECT_EQ(labelsOf(gaugeScaleOf(channel), 8), "0@0 2@13 4@27 6@40 8@53 10@67 12@80 15@100");
    EXPECT_NEAR(gaugeScaleOf(channel).positionOf(7.5), 0.5, 0.001);
    EXPECT_EQ(gaugeScaleOf(channel).positionOf(500), 1);

    // 0 and 100 °C are 32 and 212 °F, which are widened to the round ends 30 and 220.
    channel.setUnit(L"°C");
    EXPECT_EQ(gaugeScaleOf(channel).minimum, 30);
    EXPECT_EQ(gaugeScaleOf(channel).maximum, 220);
}

} // namespace
