#include "Application/liveData/sampleReader.h"

#include "Application/liveData/liveData.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

namespace {

TEST(SampleReader, ReadsWhatSingleFramesGiveAndNothingOutsideTheLog) {
    TestFoundation foundation;
    appSettings().setValue(Option::usedUnits, 1);
    LiveData live;
    const auto loaded =
        live.liveMap.parseXMLFile(foundation.folder.write("a.xml", R"(<log><frameData><variables>
        <symbol guid="0" name="byte" type="value" storage="ubyte" offset="-40" unit="km/h"/>
        <symbol guid="1" name="fast" type="value" storage="word" divider="37" logFreqMult="4" unit="kPa"/>
        <symbol guid="2" name="signed" type="value" storage="sbyte" divider="-3" logFreqMult="2"/>
        <symbol guid="3" name="signedWord" type="value" storage="sword" divider="10"/>
        <symbol guid="4" name="low" type="value" storage="ubyte:3"/>
        <symbol guid="5" name="high" type="value" storage="ubyte:5"/>
        <symbol guid="6" name="signedLow" type="value" storage="sword:5"/>
        <symbol guid="7" name="signedHigh" type="value" storage="sword:11"/>
        <symbol guid="8" name="percent" type="value" storage="percent7"/></variables></frameData></log>)"));
    ASSERT_TRUE(loaded) << loaded.error();

    std::mt19937 random(1);
    std::vector<eLogFrame> frames(4200);
    for (eLogFrame& frame : frames)
        std::generate_n(frame.bytes.begin(), 20, random);
    live.frames.record(std::span(frames).first(4199));
    live.frames.showProvisional(frames.back());

    const struct {
        int first, count;
    } ranges[] = {{-3, 4210}, {4095, 2}, {4199, 1}, {-9, 4}, {5000, 3}, {7, 0}};
    for (const eLogMapEntry& channel : live.liveMap.channels())
        for (const auto [first, count] : ranges)
            for (const bool convert : {false, true}) {
                std::vector<float> samples(count * channel.elementCount);
                readSamples(live.frames, channel, first, samples, convert);
                for (int i = 0; i < std::ssize(samples); ++i) {
                    const int frame = first + i / channel.elementCount;
                    if (frame < 0 || frame >= std::ssize(frames))
                        ASSERT_TRUE(std::isnan(samples[i])) << channel.name << " " << frame;
                    else
                        ASSERT_EQ(samples[i],
                                  channel.valueIn(frames[frame], convert, i % channel.elementCount))
                            << channel.name << " " << frame;
                }
            }
}

} // namespace
