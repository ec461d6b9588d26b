/*
 * Checks the form in which one operator of a user function is edited, from the numbers typed in to
 * the seven bytes for the ECU and back to a readable formula. Tests mostly go through entered(),
 * which fills a form as a user would and takes the record from it; they then compare its bytes,
 * its text or a second form opened on it. Typed numbers are in display units, so usedUnits must be
 * set before a form is filled or a text is made. Names, ranges and dividers come from the channel
 * definition that the fixture parses for each test.
 */
#include "Application/userLogic/operatorForm.h"

#include "Application/liveData/logMap.h"
#include "Application/userLogic/functionLines.h"
#include "Application/userLogic/userFunctions.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gmock/gmock.h>

#include <random>

namespace {

using enum OperatorField;
using testing::ElementsAre;

// bit_cast compiles only while the record is trivially copyable and exactly 7 bytes long, so a
// field that makes it longer stops the build here.
std::array<std::uint8_t, 7> bytesOf(const eUserOperatorRecord& record) {
    return std::bit_cast<std::array<std::uint8_t, 7>>(record);
}

class Operators : public testing::Test {
protected:
    // EXPECT is used because ASSERT returns from its function, which a constructor does not allow.
    // foundation is declared before channels and is therefore ready when the definition is looked
    // up.
    Operators() { EXPECT_TRUE(channels.parseXMLFile(foundation.program.liveDefinition(3075))); }

    // The result of findChannel is dereferenced unchecked, so a name must exist in the parsed
    // definition.
    int id(const char* name) const { return channels.findChannel(name)->guid; }

    // The channel goes in before the listed fields, because a constant or limit is scaled by the
    // channel it is compared with. orderLimits follows once both limits are there.
    eUserOperatorRecord entered(UserOperation operation, const char* channel,
                                std::initializer_list<std::pair<OperatorField, double>> fields) {
        OperatorForm form(OperatorForm::proposal(), channels);
        form.operation = static_cast<int>(operation);
        form.set(channel1, id(channel));
        for (const auto& [field, shown] : fields)
            form.set(field, shown);
        form.orderLimits();
        return form.record();
    }

    TestFoundation foundation;
    eLogMap channels;
};

// The layout, from the lowest bit: 16 bits of value, 10 of channel, 10 for each delay, two flags,
// 5 of operation and 3 of group. A delay counts tenths of a second from bit 26, so 0.7 s is 7 and
// gives 7 << 2 = 0x1C in the fourth byte. A delay of 0 is left out of the text.
TEST_F(Operators, FieldsLieWhereTheEcuReadsThemAndReadAsAFormula) {
    using enum UserOperation;
    // Some operations use the same bits differently. A pulse has its count in the first byte and
    // edge and retrigger as bits 0 and 1 of the second, hence 3, 3. Hysteresis has a second 16-bit
    // limit from bit 26, so 20 becomes 0x50, with polarity after it as the 4 in the sixth byte.
    // Its limits are typed the wrong way round, 10 as upper and 20 as lower, and still come out
    // with 10 first.
    const struct {
        eUserOperatorRecord record;
        std::array<std::uint8_t, 7> bytes;
        const char* text;
    } cases[] = {
        {entered(isTrue, "analogIn1", {}),
         {0, 0, 1, 4, 0x10, 0, 0},
         "Analog input 1 is true    ,Delay T= 0.1s ,Delay F= 0.1s"},
        {entered(equal, "TPS", {{constant, 12.7}, {trueDelay, 0}, {falseDelay, 0}}),
         {127, 0, 17, 0, 0, 0, 2},
         "TPS == 12.70 %  "},
        {entered(less, "RPM", {{constant, -2.5}, {trueDelay, 0.7}, {falseDelay, 0}}),
         {0xFD, 0xFF, 15, 0x1C, 0, 0, 4},
         "RPM < -3 RPM   ,Delay T= 0.7s"},
        {entered(bitwiseAnd, "RPM", {{bitMask, 65535}, {trueDelay, 0}, {falseDelay, 100}}),
         {0xFF, 0xFF, 15, 0, 0x80, 0x3E, 11},
         "RPM and 65535   ,Delay F= 100.0s"},
        {entered(pulse, "RPM", {{count, 3}, {edge, 1}, {retrigger, 1}, {timeOn, 0.5}, {timeOff, 0.5}}),
         {3, 3, 15, 0x14, 0x50, 0, 14},
         "pulse RPM.falling :0.5s|0.5s, (3x,retrigger)"},
        {entered(toggle, "RPM", {{channel2, 17}, {edge, 1}, {defaultState, 1}}),
         {17, 0, 15, 0x0C, 0, 0, 15},
         "toggle RPM.falling; set if TPS; default true"},
        {entered(hysteresis, "RPM", {{upperValue, 10}, {lowerValue, 20}, {polarity, 1}}),
         {10, 0, 15, 0x50, 0, 4, 18},
         "hysteresis  below(RPM, 10 RPM,20 RPM)"},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(bytesOf(each.record), each.bytes) << each.text;
        EXPECT_EQ(operatorText(each.record, channels), each.text);
    }
}

TEST_F(Operators, AConstantHasDecimalsWhereItsChannelHasThem) {
    OperatorForm form(OperatorForm::proposal(), channels);
    for (const auto& [channel, decimals] : {std::pair("RPM", 0), {"TPS", 3}}) {
        form.set(channel1, id(channel));
        EXPECT_EQ(form.rangeOf(constant).decimals, decimals) << channel;
    }
}

// A number that does not suit the new channel is reported by fits() and not clamped. A clamp to
// the range of TPS would still be there after the return to RPM, and the last comparison of bytes
// would fail.
TEST_F(Operators, AChannelPickedByMistakeLeavesTheNumbersAsTheyAre) {
    for (const auto& [operation, field] :
         {std::pair(UserOperation::greater, constant), {UserOperation::hysteresis, lowerValue}}) {
        // Both limits get 7000, which leaves orderLimits nothing to swap in the hysteresis case.
        const eUserOperatorRecord stored = entered(operation, "RPM", {{field, 7000}, {upperValue, 7000}});
        OperatorForm form(stored, channels);
        form.set(channel1, id("TPS"));
        EXPECT_FALSE(form.fits(field));
        form.set(channel1, id("RPM"));
        EXPECT_TRUE(form.fits(field));
        EXPECT_EQ(bytesOf(form.record()), bytesOf(stored));
    }
}

// The second channel lies in the value bits, where the toggle above has its 17. A new record must
// hold something there that channelsOf does not take for a channel.
TEST_F(Operators, ANewToggleHasNoInputThatNobodyChose) {
    for (const UserOperation operation : {UserOperation::toggle, UserOperation::setResetLatch})
        EXPECT_THAT(channelsOf(entered(operation, "RPM", {})), ElementsAre(id("RPM")));
}

TEST_F(Operators, AScaledInputTakesItsCalibratedRange) {
    TestDefinition definition;
    // The calibration is in the map before the definition is parsed with it, so the channel's
    // range can follow from these two variables.
    definition.map.getVariable("ainMin1")->setValue(-40);
    definition.map.getVariable("ainMax1")->setValue(150);
    eLogMap scaled(eLogMap::Role::live, &definition.map);
    ASSERT_TRUE(scaled.parseXMLFile(foundation.program.liveDefinition(3075)));
    OperatorForm form(OperatorForm::proposal(), scaled);
    form.operation = static_cast<int>(UserOperation::hysteresis);
    form.set(channel1, id("ainValue1"));
    form.set(lowerValue, -40);
    form.set(upperValue, -10);
    EXPECT_TRUE(form.fits(lowerValue));
    EXPECT_EQ(form.rangeOf(upperValue).maximum, 150);
    // A negative upper limit must keep its sign in the 16 bits that start in the middle of a byte.
    EXPECT_EQ(OperatorForm(form.record(), scaled).get(upperValue), -10);
}

// A difference converts without the offset of 32: 18 °F / 1.8 = 10 °C. A temperature converts with
// it: (50 - 32) / 1.8 is 10 as well, so both records hold the same value.
TEST_F(Operators, AThresholdInFahrenheitIsADifference) {
    foundation.settings.setValue(Option::usedUnits, 1);
    const eUserOperatorRecord changed = entered(UserOperation::changed, "CLT", {{threshold, 18}});
    EXPECT_EQ(int{changed.value}, 10);
    EXPECT_EQ(operatorText(changed, channels), L"changed CLT threshold 18 °F :1.0s");
    EXPECT_EQ(int{entered(UserOperation::greater, "CLT", {{constant, 50}}).value}, 10);
}

TEST_F(Operators, ALimitInPsiIsTheNearestThatTheEcuKnows) {
    foundation.settings.setValue(Option::usedUnits, 1);
    const auto limits = entered(UserOperation::hysteresis, "MAP", {{lowerValue, 10}, {upperValue, 20}});
    // Back to metric before the text is made, to show what was stored. 10 psi are 68.95 kPa and 20
    // psi are 137.9 kPa, which the whole steps of MAP turn into 69 and 138.
    foundation.settings.setValue(Option::usedUnits, 0);
    EXPECT_EQ(operatorText(limits, channels), "hysteresis  above(MAP, 69 kPa,138 kPa)");
}

TEST_F(Operators, EveryOperationOpensAgainWithWhatWasTyped) {
    // The fixed seed makes a failure repeatable.
    std::mt19937 random(20);
    for (const int units : {0, 1}) {
        foundation.settings.setValue(Option::usedUnits, units);
        for (int operation = 0; operation <= static_cast<int>(UserOperation::hysteresis); ++operation) {
            for (const char* name :
                 {"CLT", "MAP", "IgnAngle", "wboLambda", "analogIn1", "vssSpeed", "oilPressure"}) {
                const eLogMapEntry& channel = *channels.findChannel(name);
                OperatorForm form(OperatorForm::proposal(), channels);
                form.operation = operation;
                form.set(channel1, channel.guid);
                // As the row shows it.
                const auto rounded = [&](OperatorField field, double value) {
                    // Adding 0.0 turns a negative zero into a plain one, which would otherwise
                    // print with a minus sign.
                    return wxString::Format("%.*f", form.rangeOf(field).decimals, value + 0.0);
                };
                std::map<OperatorField, wxString> typed;
                for (int number = 0; number < operatorFieldCount; ++number) {
                    const auto field = static_cast<OperatorField>(number);
                    if (!hasField(operation, field) || field == channel1) continue;
                    // A whole number of the channel's own steps is drawn within its limits, so the
                    // record can hold the value exactly and only display rounding comes in
                    // between.
                    const int step = std::uniform_int_distribution<int>(
                        channel.minLimit * channel.divider, channel.maxLimit * channel.divider)(random);
                    // Tenths run from 0.1 to 100.0, at most 1000 steps and thus within the 10 bits
                    // of a delay. Other numbers stay within 1 to 255.
                    const double value =
                        kindOf(field) == FieldKind::channelValue
                            ? scaleOf(field, channels, channel.guid).toDisplayUnits(step / channel.divider)
                        : kindOf(field) == FieldKind::tenths ? (1 + random() % 1000) / 10.0
                        : kindOf(field) == FieldKind::choice ? random() % 2
                                                             : 1 + random() % 255;
                    // The form gets the rounded text and not the exact value, just as from an
                    // input field.
                    typed[field] = rounded(field, value);
                    form.set(field, wxAtof(typed[field]));
                }
                // orderLimits is not called here. It could swap two random limits, and the
                // comparison field by field would then fail.
                const OperatorForm again(form.record(), channels);
                for (const auto& [field, text] : typed)
                    EXPECT_EQ(rounded(field, again.get(field)), text) << name << ", operation " << operation;
            }
        }
    }
}

// Even nonsense such as an unknown operation must survive opening and closing the form, or looking
// at an operator would change it.
TEST_F(Operators, AnyBytesOpenAndStayAsTheyAre) {
    std::mt19937 random(21);
    for (int round = 0; round < 100; ++round) {
        foundation.settings.setValue(Option::usedUnits, round % 2);
        std::array<std::uint8_t, sizeof(eUserFunctionsTable)> bytes;
        // std::ref keeps the generator's progress. A copy would start from the same state and fill
        // every round with the same bytes.
        std::ranges::generate(bytes, std::ref(random));
        eUserFunctions functions(bytes);
        for (const eUserOperatorRecord& record : functions.table().operators)
            ASSERT_EQ(bytesOf(OperatorForm(record, channels).record()), bytesOf(record))
                << operatorText(record, channels);
        // Random starts and counts may reach past the pool, so the lines have to follow the
        // limited operatorCount and not the raw field.
        for (int n = 0; n < eUserFunctionsTable::functionCount; ++n)
            EXPECT_EQ(std::ranges::count_if(functionLines(functions, n, channels),
                                            [](auto& line) { return line.operatorIndex.has_value(); }),
                      functions.operatorCount(n));
    }
}

TEST_F(Operators, AFunctionOffersAPlaceInEachGroupWhileThereIsRoom) {
    eUserFunctionsTable table{};
    eUserFunctions functions(table);
    // Eleven characters are just enough for "    and ...", and the group that the line adds to is
    // put behind them.
    const auto lines = [&](int function) {
        std::vector<wxString> texts;
        for (const FunctionLine& line : functionLines(functions, function, channels))
            texts.push_back(line.text.Left(11) +
                            (line.addsToGroup ? wxString::Format("%d", *line.addsToGroup) : ""));
        return texts;
    };
    for (const int group : {0, 1, 0})
        ASSERT_TRUE(functions.insertOperator(0, group, entered(UserOperation::isTrue, "RPM", {})));
    EXPECT_THAT(lines(0), ElementsAre("Value =", "    RPM is ", "    and RPM", "    and ...0", "or",
                                      "    RPM is ", "    and ...1", "or", "    ...2"));

    // Function 5 takes the 29 places that the first three operators leave of 32. After that no
    // group of function 0 offers a place, while the empty function 1 still shows one.
    while (functions.insertOperator(5, 0, {})) {
    }
    EXPECT_THAT(lines(0), ElementsAre("Value =", "    RPM is ", "    and RPM", "or", "    RPM is ", "or"));
    EXPECT_THAT(lines(1), ElementsAre("Value =", "    ...0"));
}

} // namespace
