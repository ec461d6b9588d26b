/*
 * Gives tests a MathChannelStore on top of a LiveData whose live map has been parsed from a small
 * log definition. The constructor loads the definition first and the channel file after it; a test
 * then defines channels through add and feeds speeds through record, one frame for each speed. A
 * name clash is built in: "RPM" is the name of symbol 5 and the user name of symbol 2.
 */
#pragma once

#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelStore.h"
#include "support/common/foundation.h"

/// A store of math channels over a small definition, whose channels come at different rates.
class MathTest : public testing::Test {
protected:
    MathTest() {
        EXPECT_TRUE(
            live.liveMap.parseXMLFile(foundation.folder.write("log.xml", R"(<log><frameData><variables>
            <symbol guid="0" name="zero" type="value" storage="ubyte"/>
            <symbol guid="5" name="RPM" userName="Engine speed" type="value" storage="sword"/>
            <symbol guid="2" name="four" userName="RPM" type="value" storage="sbyte" logFreqMult="4" unit="kPa"/>
            <symbol guid="3" name="five" userName="Five [a]" type="value" storage="ubyte" logFreqMult="5"/>
            <symbol guid="4" name="RPM-8" type="value" storage="sbyte" logFreqMult="8" divider="4"/>
            <symbol guid="1" name="deleted" type="value" storage="ubyte"/>
            </variables></frameData></log>)")));
        store.load(path);
    }

    // Passing noChannel as the id asks for a new channel. A refused formula fails the test but
    // doesn't end it, and noChannel comes back.
    int add(const wxString& name, const wxString& formula) {
        const auto added = store.addOrUpdate(noChannel, {name, formula});
        EXPECT_TRUE(added) << formula << ": " << added.error();
        return added ? *added : noChannel;
    }

    // RPM is a 16-bit symbol that follows the single byte of "zero", so it starts at byte 1.
    static eLogFrame frameWith(int rpm) {
        eLogFrame frame;
        writeLittleEndian<std::int16_t>(frame.bytes, 1, static_cast<std::int16_t>(rpm));
        return frame;
    }

    void record(std::initializer_list<int> speeds) {
        for (const int rpm : speeds)
            live.frames.record(std::array{frameWith(rpm)});
    }

    static constexpr int rpmId = 5;

    // The order of these members matters: path is made from foundation and store is built on live,
    // so each has to stand after what it uses.
    TestFoundation foundation;
    const wxString path = foundation.folder.path("new/mathChannels.xml");
    LiveData live;
    MathChannelStore store{live};
};
