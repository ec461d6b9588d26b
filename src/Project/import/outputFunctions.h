#pragma once

#include "Application/userLogic/userFunctionsTable.h"
#include "Foundation/texts/localizedTexts.h"

#include <optional>
#include <vector>

/// The earlier generations drive outputs from conditions through up to eight "parametric" and "virtual"
/// outputs. Output k becomes user function k; the functions 9 to 12 only serve to invert results.

struct V2Condition {
    int type = 0;       ///< code of a live value, or of another output's state
    int op = 0;         ///< 0 above, 2 at or above; 1 and 3 not above
    int value = 0;      ///< threshold, in the old generation's units
    int hysteresis = 0; ///< likewise; 0: none
};

struct V2OutputRecord {
    static constexpr int checkEngineLight = 100;

    wxString label; ///< names the function
    bool used = false;
    bool invert = false;
    bool cycling = false;
    int output = 0;             ///< 0 … 22, or `checkEngineLight`
    bool orAfterFirst = false;  ///< the second condition joins with OR, else with AND
    bool orAfterSecond = false; ///< likewise the third, which only the first output has
    std::vector<V2Condition> conditions;
};

struct V2ConversionResult {
    eUserFunctionsTable table{};
    std::vector<Text> refusals; ///< for each output why it was left out, or `Text::none`

    bool isConverted(std::size_t output) const { return refusals.at(output) == Text{}; }
};

namespace V2FunctionConversion {

/// The live channel behind a condition: its raw value = the old threshold × multiplier ÷ divisor.
struct Channel {
    std::optional<int> id;
    int multiplier = 1;
    int divisor = 1;
};

using ChannelMapper = std::function<Channel(int type)>;
/// The ids of the channels that tell each function's result.
using FunctionChannels = std::array<std::optional<int>, eUserFunctionsTable::functionCount>;

/// An output that has no exact form is refused, with all that depend on it. Aborts the import when the
/// operators do not fit the pool. `invertedLabel` names the functions that hold the logic of inverted
/// outputs.
V2ConversionResult convert(std::span<const V2OutputRecord> outputs, const ChannelMapper& mapChannel,
                           const FunctionChannels& fnChannels, const wxString& invertedLabel);

} // namespace V2FunctionConversion
