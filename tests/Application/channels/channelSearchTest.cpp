/*
 * Covers the two halves of choosing a channel: building the list of choices from a definition,
 * with or without arrays and math channels, and narrowing that list by typed words. The list tests
 * compare names and order as one joined text; the search tests compare the positions found and the
 * one to preselect.
 */
#include "Application/channels/channelSearch.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/mathChannelSource.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

namespace {

wxString textsOf(const std::vector<ChannelChoice>& choices) {
    wxString texts;
    for (const ChannelChoice& choice : choices)
        texts += (texts.empty() ? "" : "|") + choice.text;
    return texts;
}

// Offers a single channel without samples, which is enough to see whether a list takes in math
// channels. Its number lies outside the guids of the definition below.
class MathPower : public MathChannelSource {
public:
    std::vector<int> ids() const override { return {8192}; }
    int findByName(const wxString&) const override { return noChannel; }
    wxString displayName(int) const override { return "math.power"; }
    wxString unit(int) const override { return "kW"; }
    ValueRange displayRange(int) override { return {}; }
    std::span<const float> samples(int, int) override { return {}; }
};

TEST(ChannelSearch, ListsWhatTheCallerCanUse) {
    TestFoundation foundation;
    LiveData live;
    MathPower math;
    live.liveMap.mathChannels = &math;
    ASSERT_TRUE(live.liveMap.parseXMLFile(foundation.folder.write("a.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="zero" userName="None" type="value" storage="ubyte"/>
        <symbol guid="1" name="RPM" userName="Engine speed" type="value" storage="word" unit="rpm"/>
        <symbol guid="2" name="stamp" userName="Stamp" type="value" storage="ubyte" group="Debug"/>
        <symbol guid="3" name="analogIn2" userName="Ain 2" type="value" storage="word" unit="V"/>
        </variables></frameData></log>)")));
    // The choice of no channel comes first and the others follow by displayed name, not by guid.
    // The Debug group is included, and units are left out.
    EXPECT_EQ(textsOf(allChannelChoices(live.liveMap, false)), "<None>|Ain 2|Engine speed|Stamp");
    // Here the empty choice and the Debug channel are gone, and a unit is added.
    EXPECT_EQ(textsOf(displayedChannels(live.liveMap, false)), "Ain 2 (V)|Engine speed (rpm)");
    const wxString all = textsOf(displayedChannels(live.liveMap, true));
    // Passing true brings in the `[]` entries, sorted among the channels, and the math channel at
    // the end.
    EXPECT_TRUE(all.StartsWith("Ain 2 (V)|Analog inputs[] (V)|BT switches[]|")) << all;
    EXPECT_TRUE(all.EndsWith("|math.power (kW)")) << all;
    EXPECT_EQ(allChannelChoices(live.liveMap, true).size(), 14u);
}

TEST(ChannelSearch, FindsAllWordsAndMarksTheLikeliest) {
    const std::vector<ChannelChoice> channels{{"<None>", noChannel},
                                              {"Boost target", 1},
                                              {"Fuel pressure", 2},
                                              {"Pressure fuel rail", 3},
                                              {"RPM", 4}};
    // `indexes` holds positions in `channels`, but `best` is a position in `indexes`: for " r" a
    // best of 3 means the entry 4, RPM.
    const struct {
        const char *search, *wanted;
        std::vector<int> indexes;
        int best;
    } cases[] = {
        {"", "rpm", {0, 1, 2, 3, 4}, 4}, {"", "", {0, 1, 2, 3, 4}, 0}, {"press  FUEL", "", {2, 3}, 1},
        {" r", "", {1, 2, 3, 4}, 3},     {"fuel", "RPM", {2, 3}, 0},   {"fuel rpm", "RPM", {}, -1},
    };
    // Words may come in a different order and case, and extra spaces do not count, but each word
    // must occur: "fuel rpm" finds nothing and gives -1. Without search text the wanted name is
    // best. Otherwise a name that begins with the first word wins, so "press  FUEL" prefers
    // "Pressure fuel rail" to "Fuel pressure".
    for (const auto& each : cases) {
        const FoundChannels found = searchChannels(channels, each.search, each.wanted);
        EXPECT_EQ(found.indexes, each.indexes) << each.search;
        EXPECT_EQ(found.best, each.best) << each.search;
    }
    // Case is ignored for letters beyond ASCII too, and the match may begin after the dot.
    EXPECT_EQ(searchChannels(std::vector<ChannelChoice>{{L"math.Öldruck", 8192}}, L"öl").best, 0);
}

} // namespace
