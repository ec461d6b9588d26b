#include "Application/liveData/channelReferences.h"
#include "Application/liveData/channelChoices.h"
#include "Application/liveData/liveData.h"
#include "Application/liveData/mathChannelSource.h"
#include "Foundation/helpers/runMode.h"
#include "support/common/tempFolder.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

class OneMathChannel : public MathChannelSource {
public:
    int findByName(const wxString& name) const override { return name == "math.power" ? 8195 : noChannel; }
    wxString displayName(int id) const override { return id == 8195 ? "math.power" : "?"; }
    wxString unit(int) const override { return {}; }
    std::vector<int> ids() const override { return {8195}; }
    ValueRange displayRange(int) override { return {}; }
    std::span<const float> samples(int, int) override { return {}; }
};

class ChannelReferences : public testing::Test {
protected:
    void SetUp() override {
        std::string xml = "<log><frameData><variables>";
        int guid = 0;
        for (const char* names :
             {R"(name="zero" userName="None")", R"(name="RPM" userName="Speed")", R"(name="analogIn1")",
              R"(name="analogIn2")", R"(name="analogIn4" neroxOnly="1")", R"(name="deleted" userName="Old")",
              R"(name="placeholder7" userName="P")", R"(name="loop" userName="Loop" group="Debug")"})
            // guids run against the order, so that a mix-up of both numbers shows
            xml += "<symbol guid=\"" + std::to_string(7 - guid++) + "\" type=\"value\" storage=\"ubyte\" " +
                   names + "/>";
        const TempFolder folder;
        const auto loaded = map.parseXMLFile(folder.write("a.xml", xml + "</variables></frameData></log>"));
        ASSERT_TRUE(loaded) << loaded.error();
        map.mathChannels = &math;
    }

    OneMathChannel math;
    eLogMap map;
};

TEST_F(ChannelReferences, IdsLeadToChannelsAndBack) {
    for (const int id : {4096, 4104, 8192, 12287})
        EXPECT_EQ(map.getChannelIndex(id), id);
    for (const int id : {-1, 8, 999, 1000, 2000, 4095, 4105, 5000, 8191, 12288, 0xFFFF})
        EXPECT_EQ(map.getChannelIndex(id), noChannel) << id;
    for (int index = 0; index < map.channelCount(); ++index) {
        EXPECT_EQ(map.getChannelId(index), 7 - index);
        EXPECT_EQ(map.getChannelIndex(map.getChannelId(index)), index);
    }
    EXPECT_EQ(map.getChannelId(noChannel), noChannelId);
    EXPECT_EQ(map.getChannelId(500), 6) << "an unknown index stands for the first real channel";
}

TEST_F(ChannelReferences, TextsSurviveNewNumbers) {
    for (const int channel : {0, 1, 4, 4096, 8192})
        EXPECT_EQ(parseMathChannelName(map, formatMathChannelName(map, channel)), channel);
    EXPECT_EQ(formatMathChannelName(map, 1), "RPM");
    EXPECT_EQ(parseMathChannelName(map, "math.power"), 8195);
    for (const char* unknown :
         {"virtualLog:4200", "virtualLog:", "mathLog:4096", "mathLog:8192x", "math.gone", "rpm"})
        EXPECT_EQ(parseMathChannelName(map, unknown), noChannel) << unknown;
    EXPECT_EQ(formatMathChannelName(map, 99), "");
}

TEST_F(ChannelReferences, NamesForReadersAndWhatTheyType) {
    EXPECT_EQ(getChannelName(map, 8195), "math.power");
    EXPECT_EQ(getChannelName(map, 4096), "Analog inputs[]");
    EXPECT_EQ(getChannelName(map, 1), "Speed");
    EXPECT_EQ(getChannelName(map, 0), "");

    EXPECT_EQ(*resolveChannelName(map, "", true), noChannel);
    EXPECT_EQ(*resolveChannelName(map, "SPEED", false), 1);
    EXPECT_EQ(*resolveChannelName(map, "math.power", true), 8195);
    EXPECT_EQ(*resolveChannelName(map, "Functions[]", true), 4101);
    const auto unknown = resolveChannelName(map, "math.power", false);
    ASSERT_FALSE(unknown);
    EXPECT_EQ(unknown.error(), "Channel 'math.power' not found");
}

TEST_F(ChannelReferences, GroupsGiveWayToTheElementsThatExist) {
    const int ids[] = {4096, map.getChannelId(3), 8195, -1, 900};
    EXPECT_THAT(expandSpecialChannels(map, ids), ElementsAre(2, 3, 4, 8195));

    runMode().edition = Edition::vetrano;
    EXPECT_THAT(expandSpecialChannels(map, ids), ElementsAre(2, 3, 8195))
        << "analogIn4 is not in this edition";
    runMode().edition = Edition::nerox;
}

TEST_F(ChannelReferences, ChoosersOfferWhatCanBeShown) {
    const auto texts = [](const std::vector<ChannelChoice>& choices) {
        std::string joined;
        for (const ChannelChoice& choice : choices)
            joined += choice.text.utf8_string() + " ";
        return joined;
    };
    const auto choices = buildChannelChoices(map, true);
    EXPECT_EQ(texts(choices), "<None> Loop Speed analogIn1 analogIn2 analogIn4 ");
    EXPECT_EQ(choices[2].channel, 1);
}

} // namespace
