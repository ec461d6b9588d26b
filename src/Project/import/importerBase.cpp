/*
 * Gives the conversions checked access to both projects, and some arithmetic for axes and tables.
 * Lookups either return an existing entry or throw an ImportError, so callers need no null checks.
 * Variables are written through set(), which fits the value to the destination's limits and tells
 * the generation's own valueRefused() when the result differs from what was wanted.
 */
#include "Project/import/importerBase.h"

#include "Foundation/texts/textNames.h"

namespace {

/// The nearest value that the next opening of the project leaves alone.
int nearestAllowed(const eMemoryMapEntry& variable, int raw) {
    // For a variable with a list, a value outside it is replaced by the first item, not by the
    // closest one.
    if (!variable.values.empty())
        return variable.isValueAllowed(raw) ? raw : variable.values.items.front().value;
    // The limits apply to the number as stored, without the offset. With offset 10, maximum 100
    // and raw 150, 140 is limited to 100 and the result is 110. The 64-bit type keeps the
    // subtraction from overflowing.
    std::int64_t stored = std::int64_t{raw} - variable.offset;
    // Limits that are equal or reversed count as no limits.
    if (variable.min < variable.max) stored = std::clamp<std::int64_t>(stored, variable.min, variable.max);
    // Whole words would wrap; all other storages limit what is written to them.
    if (variable.storage() == Storage::word) stored = std::clamp<std::int64_t>(stored, 0, 65535);
    if (variable.storage() == Storage::sword) stored = std::clamp<std::int64_t>(stored, -32768, 32767);
    return static_cast<int>(stored + variable.offset);
}

} // namespace

void throwImportError(const wxString& text) {
    throw ImportError{text};
}

void throwImportError(Text text, const wxString& name) {
    throwImportError(localizedText(text) + name);
}

void eProjectImporterBase::warnOf(
    std::initializer_list<std::pair<const char*, const char*>> settingsAndWarnings) {
    for (const auto& [setting, warning] : settingsAndWarnings)
        if (isOn(setting)) addWarning(warning);
}

void eProjectImporterBase::sourceLacks(const wxString& name) const {
    // The text is written for V1, so the name of the actual generation is put in its place.
    wxString text = localizedText(Text::v1ParameterMissing);
    text.Replace("V1", sourceVersionName());
    throwImportError(text + name);
}

int eProjectImporterBase::source(const wxString& name) const {
    const eMemoryMapEntry* const variable = sourceMap().getVariable(name);
    if (!variable) sourceLacks(name);
    return variable->getRawValue();
}

const eMemoryMapTblEntry& eProjectImporterBase::sourceTable(const wxString& name) const {
    const eMemoryMapTblEntry* const table = sourceMap().getTable(name);
    if (!table) sourceLacks(name);
    return *table;
}

eMemoryMapEntry& eProjectImporterBase::destVariable(const wxString& name) {
    eMemoryMapEntry* const variable = destMap().getVariable(name);
    if (!variable) throwImportError(Text::v3ParameterMissing, name);
    return *variable;
}

eMemoryMapTblEntry& eProjectImporterBase::destTable(const wxString& name) {
    eMemoryMapTblEntry* const table = destMap().getTable(name);
    if (!table) throwImportError(Text::v3ParameterMissing, name);
    return *table;
}

void eProjectImporterBase::set(const wxString& name, int raw) {
    eMemoryMapEntry& variable = destVariable(name);
    variable.setRawValue(nearestAllowed(variable, raw));
    // Reads the value back instead of comparing with nearestAllowed(), so that a limit applied by
    // the storage itself is noticed too.
    if (variable.getRawValue() != raw) valueRefused(variable, raw, variable.getRawValue());
}

void eProjectImporterBase::copy(std::initializer_list<VariableRule> rules) {
    // The product is a float and the cast cuts toward zero: 7 × 0.5 gives 3.
    for (const VariableRule& rule : rules)
        set(rule.to, static_cast<int>(source(rule.from) * rule.scale + rule.offset));
}

void eProjectImporterBase::clearMissingCylinders(std::initializer_list<const char*> formats) {
    // With four cylinders, the variables 5 to 8 are cleared; with eight, none.
    for (const char* format : formats)
        for (int cylinder = source("numCylinders") + 1; cylinder <= 8; ++cylinder)
            set(numbered(format, cylinder), 0);
}

bool isIncreasing(const eMemoryMapTblEntry& axis) {
    for (int i = 1; i < axis.width; ++i)
        if (axis.getCellValue(i - 1, 0) >= axis.getCellValue(i, 0)) return false;
    return true;
}

AxisSegment axisPosition(float value, const eMemoryMapTblEntry& axis) {
    int i = 0;
    // Stops at the last but one point, so that a segment always has an end. On the axis 0, 10, 20
    // the value 25 gives index 1 and fraction 1.5, and -5 gives index 0 and -0.5. Equal neighbours
    // would make the division below divide by zero.
    while (i < axis.width - 2 && axis.getCellValue(i + 1, 0) <= value)
        ++i;
    const float low = axis.getCellValue(i, 0);
    return {i, (value - low) / (axis.getCellValue(i + 1, 0) - low)};
}

float cellBetween(const eMemoryMapTblEntry& table, float place) {
    const int below = static_cast<int>(place);
    const float low = table.getCellValue(below, 0);
    // At the last cell there is no next one; the limit then reads the same cell twice, and the
    // result is its value.
    return low + (table.getCellValue(std::min(below + 1, table.width - 1), 0) - low) * (place - below);
}
