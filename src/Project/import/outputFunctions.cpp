/*
 * Turns the old outputs with their conditions into user functions, or refuses those that cannot be
 * expressed. Each output first gets a plan with its operators and perhaps a refusal, then inverted
 * outputs get a spare function, and refusals spread to the outputs that depend on them. Only after
 * that are the remaining plans written to the table, because a refusal found late can still take
 * out an output that looked convertible before.
 */
#include "Project/import/outputFunctions.h"

#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/importerBase.h"

namespace V2FunctionConversion {
namespace {

constexpr int firstSpareFunction = 8;
constexpr int highestPhysicalOutput = 22;

/// The output whose state a condition of this type reads.
std::optional<int> outputBehind(int type) {
    constexpr int stateTypes[] = {100, 101, 102, 103, 50, 51, 65, 104};
    const auto found = std::ranges::find(stateTypes, type);
    return found == std::end(stateTypes) ? std::nullopt : std::optional<int>(found - stateTypes);
}

bool fitsValue(int number) {
    return std::in_range<std::int16_t>(number);
}

eUserOperatorRecord operatorOn(int channel, UserOperation operation, int value = 0) {
    eUserOperatorRecord record{};
    record.channel = channel;
    record.operation = static_cast<int>(operation);
    record.value = static_cast<std::int16_t>(value);
    return record;
}

/// The operator that is true for the same readings; none when there is no such.
std::optional<eUserOperatorRecord> operatorFor(const V2Condition& condition, const Channel& channel) {
    const bool isAbove = condition.op % 2 == 0;
    // The threshold at which the condition changes back: "above 50" with hysteresis 5 lasts down
    // to 45, and "not above 50" lasts up to 55.
    const int released = condition.value + (isAbove ? -condition.hysteresis : condition.hysteresis);
    if (!channel.id || condition.op < 0 || condition.op > 3 || condition.hysteresis < 0 ||
        !fitsValue(condition.value) || !fitsValue(released))
        return std::nullopt;

    // The old units are coarser. "Above 50" begins at 51, and "not above 50" lasts until then.
    const auto firstRawOf = [&](int threshold) {
        const int scaled = (threshold + (condition.op == 2 ? 0 : 1)) * channel.multiplier;
        // Rounds up to the first raw value that reaches the threshold. Division cuts toward zero,
        // which already rounds negative numbers up, so only a positive remainder adds 1.
        return scaled / channel.divisor + (scaled % channel.divisor > 0 ? 1 : 0);
    };
    const int lower = firstRawOf(std::min(condition.value, released));
    // The last raw value before the upper threshold is reached. "Above 50" with hysteresis 5 and
    // multiplier 10 gives lower = 46 × 10 = 460 and upper = 51 × 10 - 1 = 509.
    const int upper = firstRawOf(std::max(condition.value, released)) - 1;
    if (!fitsValue(lower) || !fitsValue(upper)) return std::nullopt;

    // Without hysteresis both thresholds are the same and upper is lower - 1, so the two operators
    // are exact opposites: greater than 509, or less than 510.
    if (condition.hysteresis == 0)
        return isAbove ? operatorOn(*channel.id, UserOperation::greater, upper)
                       : operatorOn(*channel.id, UserOperation::less, lower);
    eUserOperatorRecord record = operatorOn(*channel.id, UserOperation::hysteresis, lower);
    writeField(record, OperatorField::upperValue, upper);
    writeField(record, OperatorField::polarity, !isAbove);
    return record;
}

class Conversion {
public:
    // Keeps references to the arguments and a view of the outputs, so all of them must outlive the
    // object.
    Conversion(std::span<const V2OutputRecord> outputs, const ChannelMapper& mapChannel,
               const FunctionChannels& fnChannels)
        : m_outputs(outputs), m_mapChannel(mapChannel), m_fnChannels(fnChannels), m_plans(outputs.size()) {}

    V2ConversionResult run(const wxString& invertedLabel) {
        for (int k = 0; k < count(); ++k)
            checkOutput(k);
        // Must follow the checks, so that refused outputs use up no spare function, and precede
        // the rounds below, since running out of spares causes new refusals.
        giveSpareFunctions();
        // A round carries a refusal at least one dependency further. No chain is longer than the
        // number of outputs, so this many rounds reach its end.
        for (int round = 0; round < count(); ++round)
            refuseDependents();

        V2ConversionResult result;
        eUserFunctions functions(result.table);
        for (int k = 0; k < count(); ++k) {
            // Refusals are recorded for converted outputs too, so that the index in the result
            // stays the output's number.
            result.refusals.push_back(m_plans[k].refusal);
            if (isConverted(k)) emit(k, functions, invertedLabel);
        }
        return result;
    }

private:
    struct Plan {
        enum class Visit { notYet, inProgress, done } visit = Visit::notYet;
        Text refusal = Text::none; ///< the last one found
        std::vector<eUserOperatorRecord> operators;
        std::optional<int> spareFunction;
    };

    int count() const { return static_cast<int>(m_outputs.size()); }
    bool isConverted(int k) const { return k < count() && m_plans[k].refusal == Text::none; }

    // Checks an output after those it reads, depth first, and does each one once. Meeting an
    // output that is still in progress means that it depends on itself; the refusal and the early
    // return end the recursion there.
    bool checkOutput(int k) {
        // A condition may name the state of an output that this generation does not have; it
        // counts as not converted.
        if (k >= count()) return false;
        Plan& plan = m_plans[k];
        if (plan.visit == Plan::Visit::inProgress) plan.refusal = Text::outputCyclicDependency;
        if (plan.visit != Plan::Visit::notYet) return isConverted(k);
        plan.visit = Plan::Visit::inProgress;
        // An unused output gets no refusal and no operators, so conditions on its state can still
        // be converted.
        if (m_outputs[k].used) {
            checkWiring(m_outputs[k], plan);
            for (const V2Condition& condition : m_outputs[k].conditions)
                checkCondition(condition, plan);
        }
        plan.visit = Plan::Visit::done;
        return isConverted(k);
    }

    void checkWiring(const V2OutputRecord& record, Plan& plan) const {
        const auto drivesLight = [](const V2OutputRecord& other) {
            return other.used && other.output == V2OutputRecord::checkEngineLight;
        };
        if (record.cycling) plan.refusal = Text::outputTimingDiffers;
        if (drivesLight(record)) {
            // The count includes this output itself, so more than one means that another one
            // drives the light as well, and each of them is refused.
            if (std::ranges::count_if(m_outputs, drivesLight) > 1)
                plan.refusal = Text::outputSeveralCheckEngineWriters;
        } else if (record.output < 0 || record.output > highestPhysicalOutput) {
            plan.refusal = Text::outputUnsupported;
        }
    }

    void checkCondition(const V2Condition& condition, Plan& plan) {
        const std::optional<int> other = outputBehind(condition.type);
        if (other && !checkOutput(*other)) plan.refusal = Text::outputDependsOnUnconverted;
        // A function's result is read on a scale where 100 old units are one raw unit. "Above 50"
        // becomes 51 ÷ 100, rounded up to 1, and thus "greater than 0".
        const Channel channel =
            other ? Channel{.id = m_fnChannels[*other], .divisor = 100} : m_mapChannel(condition.type);
        if (const auto record = operatorFor(condition, channel))
            plan.operators.push_back(*record);
        else
            plan.refusal = Text::outputConditionUnsupported;
    }

    void giveSpareFunctions() {
        std::size_t spare = firstSpareFunction;
        for (int k = 0; k < count(); ++k) {
            if (!isConverted(k) || !m_outputs[k].used || !m_outputs[k].invert) continue;
            // The spare function's result is read back through its channel, so a function without
            // one is of no use here.
            if (spare < m_fnChannels.size() && m_fnChannels[spare])
                m_plans[k].spareFunction = spare++;
            else
                m_plans[k].refusal = Text::outputNoFunctionForInversion;
        }
    }

    void refuseDependents() {
        for (int k = 0; k < count(); ++k)
            for (const V2Condition& condition : m_outputs[k].conditions)
                if (const auto other = outputBehind(condition.type);
                    other && isConverted(k) && !isConverted(*other))
                    m_plans[k].refusal = Text::outputDependsOnUnconverted;
    }

    void emit(int k, eUserFunctions& functions, const wxString& invertedLabel) const {
        const V2OutputRecord& record = m_outputs[k];
        const Plan& plan = m_plans[k];
        const auto insert = [&](int function, int orGroup, const eUserOperatorRecord& added) {
            if (!functions.insertOperator(function, orGroup, added))
                throwImportError(Text::v2OperatorCapacityExceeded);
        };

        // (c1 J1 c2) J2 c3, as or-groups: OR opens a group, AND joins every group there is.
        const int logic = plan.spareFunction.value_or(k);
        int groups = 0;
        for (std::size_t i = 0; i < plan.operators.size(); ++i) {
            const bool opensGroup = i == 0 || (i == 1 ? record.orAfterFirst : record.orAfterSecond);
            for (int group = opensGroup ? groups++ : 0; group < groups; ++group)
                insert(logic, group, plan.operators[i]);
        }
        if (plan.spareFunction) {
            insert(k, 0, operatorOn(*m_fnChannels[logic], UserOperation::isFalse));
            functions.setFunctionName(logic, invertedLabel);
        }

        if (record.output == V2OutputRecord::checkEngineLight)
            functions.function(k).action = static_cast<int>(UserFunctionAction::setCheckEngine);
        else
            functions.function(k).output = record.output;
        functions.setFunctionName(k, record.label);
    }

    std::span<const V2OutputRecord> m_outputs;
    const ChannelMapper& m_mapChannel;
    const FunctionChannels& m_fnChannels;
    std::vector<Plan> m_plans;
};

} // namespace

V2ConversionResult convert(std::span<const V2OutputRecord> outputs, const ChannelMapper& mapChannel,
                           const FunctionChannels& fnChannels, const wxString& invertedLabel) {
    return Conversion(outputs, mapChannel, fnChannels).run(invertedLabel);
}

} // namespace V2FunctionConversion
