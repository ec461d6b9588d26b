/*
 * Reads the old outputs from the source project, has them converted to user functions and stores
 * the table in the new project. Each output becomes a record whose place in the list is also its
 * function number, less one, so unused outputs stay in the list. The destination is written after
 * the whole conversion has succeeded, and the report then tells what became of the outputs.
 */
#include "Project/import/outputImport.h"

#include "Application/liveData/logMap.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/importerBase.h"

namespace {

using V2FunctionConversion::Channel;

/// Operators hold a channel's id, not its place in the frame.
std::optional<int> idOf(const eLogMapEntry* channel) {
    // A channel that was not found and one whose id is 1024 or more are treated alike: without an
    // id, the conditions on it are refused.
    return channel && channel->guid < 1024 ? std::optional<int>(channel->guid) : std::nullopt;
}

Channel channelOf(int type, std::span<const ConditionChannel> rows, const eLogMap& channels) {
    for (const ConditionChannel& row : rows) {
        // A row covers a run of consecutive types. If it begins at 30 and has four, type 32
        // belongs to it and puts the number 3 into the name.
        if (type < row.firstType || type >= row.firstType + row.typeCount) continue;
        const eLogMapEntry* const channel = channels.findChannel(
            row.typeCount == 1 ? wxString(row.name) : numbered(row.name, type - row.firstType + 1));
        // The thresholds are scaled by the row's multiplier, which is right only while the channel
        // has the same divider. Otherwise the search goes on, and without another match the empty
        // channel makes the condition unsupported.
        if (channel && channel->divider == row.multiplier)
            return {idOf(channel), row.multiplier, row.divisor};
    }
    return {};
}

V2OutputRecord readOutput(const eProjectImporterBase& importer, const OldOutputs& generation, int k) {
    const auto setting = [&](const wxString& name) {
        return importer.source(numbered("po%d", k + 1) + name);
    };
    // Labels that begin with V mark outputs without a pin. They have no "Output" setting to read
    // and always count as used, since others may depend on them.
    const bool isVirtual = generation.labels[k][0] == 'V';
    V2OutputRecord record{.label = importer.sourceVersionName() + ' ' + generation.labels[k],
                          .output = isVirtual ? 0 : setting("Output")};
    record.used = isVirtual || record.output != 0;
    if (!record.used) return record;

    for (int c = 1; c <= (k == 0 ? 3 : 2); ++c) {
        const int type = setting(numbered("VariableType%d", c));
        // The first empty condition ends the list; settings of later ones are not read.
        if (type == 0) break;
        // Types listed as unknown become -1, which stands for no output's state, so that they are
        // not mistaken for something else.
        record.conditions.push_back({.type = std::ranges::count(generation.unknownTypes, type) ? -1 : type,
                                     .op = setting(numbered("Operator%d", c)),
                                     .value = setting(numbered("VariableValue%d", c)),
                                     .hysteresis = setting(numbered("VariableHyst%d", c))});
    }
    record.invert = setting("InvertOutput") != 0;
    // Cycling is a reason for refusal, but it is ignored for an output without conditions.
    record.cycling = setting("EnableCycling") != 0 && !record.conditions.empty();
    // In the old settings 0 means OR and any other value AND.
    record.orAfterFirst = setting("LogicalOperator") == 0;
    record.orAfterSecond = k == 0 && setting("LogicalOperator2") == 0;
    return record;
}

} // namespace

V2ConversionResult convertOutputsToFunctions(eProjectImporterBase& importer, const OldOutputs& generation) {
    importer.addSection(Text::outputsAsFunctionsHeading);
    std::vector<V2OutputRecord> outputs;
    for (int k = 0; k < std::ssize(generation.labels); ++k)
        outputs.push_back(readOutput(importer, generation, k));
    V2FunctionConversion::FunctionChannels fnChannels;
    // Index n belongs to the channel "fn" with n + 1. Missing channels stay empty and matter only
    // to outputs that need them.
    for (int n = 0; n < std::ssize(fnChannels); ++n)
        fnChannels[n] = idOf(importer.channels().findChannel(numbered("fn%d", n + 1)));

    const V2ConversionResult result = V2FunctionConversion::convert(
        outputs, [&](int type) { return channelOf(type, generation.channels, importer.channels()); },
        fnChannels, importer.sourceVersionName() + " raw");

    // Works directly on the bytes of the destination table, so the assignment below replaces all
    // functions of the defaults at once.
    eUserFunctions functions(importer.destTable("userFunctions").bytes());
    if (!functions.isBound()) throwImportError(Text::v3FunctionTableTooSmall);
    functions.table() = result.table;

    for (int k = 0; k < std::ssize(outputs); ++k) {
        const V2OutputRecord& record = outputs[k];
        if (!result.isConverted(k))
            importer.addWarning(localizedText(generation.notImported, k + 1) +
                                localizedText(result.refusals[k]) + ".\n");
        else if (!record.conditions.empty() || record.output != 0 || record.invert)
            importer.addReport(record.label + numbered(" -> Fn %d.\n", k + 1));
    }
    importer.addWarning(generation.closingWarning);
    return result;
}
