/*
 * Turns a variable's value into text and such text back into the value. Both directions treat
 * strings, structures and plain numbers separately; for numbers the variable itself decides
 * whether one fits.
 */
#include "Project/values/variableText.h"

#include "Application/memoryMap/memoryMapEntry.h"
#include "Foundation/files/ansiText.h"
#include "Project/values/hexBytes.h"

#include <algorithm>
#include <limits>
#include <vector>

wxString variableText(const eMemoryMapEntry& variable) {
    const auto bytes = variable.elementBytes();
    if (variable.isStructure()) return bytesToHex(bytes);
    if (variable.isString()) return fromAnsiField(bytes);
    return wxString::Format("%d", variable.getRawValue());
}

bool setVariableText(eMemoryMapEntry& variable, const wxString& text) {
    if (variable.isString()) {
        variable.setStringValue(text);
        return true;
    }
    if (variable.isStructure()) {
        std::vector<std::uint8_t> bytes(variable.getStorageSize());
        if (!hexToBytes(text, bytes)) return false;
        variable.setElementBytes(bytes);
        return true;
    }
    const auto raw = decimalInteger(text);
    if (!raw) return false;
    const int before = variable.getRawValue();
    variable.setRawValue(*raw);
    // Reading back shows whether the storage kept the number: one that keeps just the low eight
    // bits makes 44 of 300, so the old value returns and the text is refused.
    if (variable.getRawValue() == *raw) return true;
    variable.setRawValue(before); // its storage has no room for the number
    return false;
}

std::optional<int> decimalInteger(const wxString& text) {
    long value = 0;
    // `long` can be wider than `int`, so the range is checked before the cast.
    if (!text.ToCLong(&value) || value < std::numeric_limits<int>::min() ||
        value > std::numeric_limits<int>::max())
        return std::nullopt;
    return int(value);
}
