/*
 * Hands the variables one after the other to a single `BitFieldPacker`, so the order of the calls
 * shapes the layout. Firmware before 2.097 takes them in the order of the span, later firmware in
 * four passes, one for each group.
 */
#include "Application/memoryMap/variableLayout.h"

#include "Application/memoryMap/bitFieldPacker.h"
#include "Application/memoryMap/memoryMapEntry.h"

namespace {

enum class PackingGroup { inPlace, wordFields, byteFields, switches };

/// A few fields that are no switches stand among them, because the firmware placed them there.
bool isPackedLikeSwitch(const eMemoryMapEntry& variable) {
    return variable.getType() == L"bool" || (variable.name == L"dsgBlipUseRPM" && variable.bitWidth() == 1) ||
           (variable.name == L"dbwCorrTimer" && variable.bitWidth() == 2) ||
           variable.name.StartsWith(L"driveMode8HP");
}

PackingGroup groupOf(const eMemoryMapEntry& variable) {
    // Tested before size and type: a switch that is not movable belongs to the first pass. A field
    // of two bytes likewise goes with the words, whatever its name.
    if (variable.bitWidth() == 0 || !variable.movable) return PackingGroup::inPlace;
    if (variable.getStorageSize() == 2) return PackingGroup::wordFields;
    return isPackedLikeSwitch(variable) ? PackingGroup::switches : PackingGroup::byteFields;
}

} // namespace

int layoutVariables(std::span<eMemoryMapEntry> variables, int firmwareVersion) {
    BitFieldPacker packer;
    if (firmwareVersion < 2097) {
        for (eMemoryMapEntry& variable : variables)
            packer.place(variable);
        return packer.finish();
    }
    // Within a group the order of the span is kept. A switch, a word field and a byte field, in
    // this order, are placed as word, byte, switch.
    for (const PackingGroup group :
         {PackingGroup::inPlace, PackingGroup::wordFields, PackingGroup::byteFields, PackingGroup::switches})
        for (eMemoryMapEntry& variable : variables)
            if (groupOf(variable) == group) packer.place(variable);
    return packer.finish();
}
