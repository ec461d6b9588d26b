/*
 * Reads and edits the functions and their shared operator pool directly in the table's bytes.
 * Adding or removing an operator copies all operators into lists, changes one list and lets
 * packPool rewrite the pool, so a reference from operatorAt may denote another operator
 * afterwards. Changes to or-groups touch only the bits of the operators concerned. Methods that
 * reach into the table need isBound() to be true. storeUserFunctions takes a table edited
 * elsewhere and puts it into the map as a whole.
 */
#include "Application/userLogic/userFunctions.h"

#include "Application/memoryMap/mapEdit.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/ansiText.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>
#include <cstring>

namespace {

constexpr char tableName[] = "userFunctions";
constexpr int functionCount = eUserFunctionsTable::functionCount;
constexpr int poolSize = eUserFunctionsTable::operatorCount;

std::span<std::uint8_t> tableBytes(eMemoryMap& map) {
    eMemoryMapTblEntry* table = map.getTable(tableName);
    return table ? table->bytes() : std::span<std::uint8_t>();
}

} // namespace

eUserFunctions::eUserFunctions(eMemoryMap& map) : eUserFunctions(tableBytes(map)) {}

// A span that is too short leaves the object unbound, and so does the empty one that tableBytes
// gives for a map without the table. Of a longer span only the start is used.
eUserFunctions::eUserFunctions(std::span<std::uint8_t> bytes)
    : m_table(bytes.size() < sizeof(eUserFunctionsTable)
                  ? nullptr
                  : reinterpret_cast<eUserFunctionsTable*>(bytes.data())) {}

wxString eUserFunctions::functionName(int n) const {
    if (!isBound()) return wxString::Format(" (user f %d)", n);
    // The field has no terminator when all 8 characters are in use, so its size goes along.
    const auto& name = function(n).name;
    return fromAnsiField({reinterpret_cast<const std::uint8_t*>(name.data()), name.size()});
}

wxString eUserFunctions::functionLabel(int n) const {
    const wxString label = wxString::Format("Fn %d", n + 1);
    const wxString name = isBound() ? functionName(n) : wxString();
    // A function that is named like its own label is not shown as "Fn 3 (Fn 3)".
    return name.empty() || name == label ? label : label + " (" + name + ")";
}

void eUserFunctions::setFunctionName(int n, const wxString& text) {
    auto& name = function(n).name;
    // Clears the tail of a longer old name. Characters beyond the eighth are dropped.
    name.fill('\0');
    const std::string characters = toAnsi(text);
    std::copy_n(characters.begin(), std::min(characters.size(), name.size()), name.begin());
}

int eUserFunctions::operatorCount(int n) const {
    const eUserFunctionRecord& record = function(n);
    // With a first operator of 30 and a stored count of 5, only 2 remain. A first operator behind
    // the pool would make the upper bound negative, which std::clamp does not allow, hence the
    // max.
    return std::clamp<int>(record.operatorCount, 0, std::max(0, poolSize - record.firstOperator));
}

// Throws std::out_of_range behind the end of the pool, but does not compare i with the function's
// own count: a larger i reaches the next function's operators.
eUserOperatorRecord& eUserFunctions::operatorAt(int n, int i) {
    return m_table->operators.at(function(n).firstOperator + i);
}

const eUserOperatorRecord& eUserFunctions::operatorAt(int n, int i) const {
    return m_table->operators.at(function(n).firstOperator + i);
}

// Functions of a damaged table may overlap and count the same slots twice. The result can then be
// negative, which insertOperator treats as full.
int eUserFunctions::freeOperatorCount() const {
    int count = poolSize;
    for (int n = 0; n < functionCount; ++n)
        count -= operatorCount(n);
    return count;
}

eUserFunctions::OperatorLists eUserFunctions::operatorLists() const {
    OperatorLists lists;
    for (int n = 0; n < functionCount; ++n)
        for (int i = 0; i < operatorCount(n); ++i)
            lists[n].push_back(operatorAt(n, i));
    return lists;
}

// Takes copies, because the pool is cleared before it is filled. Lists of 2, 0 and 3 operators get
// the first slots 0, 2 and 2, and the next function starts at 5. What no longer fits behind slot
// 31 is cut off.
void eUserFunctions::packPool(const OperatorLists& lists) {
    m_table->operators = {};
    int slot = 0;
    for (int n = 0; n < functionCount; ++n) {
        function(n).firstOperator = slot;
        function(n).operatorCount = std::min<int>(lists[n].size(), poolSize - slot);
        for (int i = 0; i < function(n).operatorCount; ++i) {
            m_table->operators[slot] = lists[n][i];
            m_table->operators[slot++].inUse = 1;
        }
    }
}

Result<void> eUserFunctions::insertOperator(int n, int orGroup, const eUserOperatorRecord& added) {
    if (freeOperatorCount() <= 0 || operatorCount(n) >= eUserFunctionsTable::maxOperatorsPerFunction)
        return Failure{localizedText(Text::noFreeOperators)};
    OperatorLists lists = operatorLists();
    // Copied before packPool clears the pool, so the caller may pass an operator of this very
    // table.
    lists[n].push_back(added);
    lists[n].back().orGroup = orGroup;
    packPool(lists);
    return {};
}

void eUserFunctions::removeOperator(int n, int i) {
    OperatorLists lists = operatorLists();
    if (i < 0 || i >= std::ssize(lists[n])) return;
    lists[n].erase(lists[n].begin() + i);
    packPool(lists);
}

void eUserFunctions::removeAllOperators(int n) {
    OperatorLists lists = operatorLists();
    lists[n].clear();
    packPool(lists);
}

int eUserFunctions::orGroupCount(int n, int group) const {
    int count = 0;
    for (int i = 0; i < operatorCount(n); ++i)
        count += orGroupOf(n, i) == group;
    return count;
}

int eUserFunctions::maxOrGroup(int n) const {
    int groups = 0;
    for (int i = 0; i < operatorCount(n); ++i)
        groups = std::max(groups, orGroupOf(n, i) + 1);
    return groups;
}

void eUserFunctions::compactOrGroups(int n) {
    int next = 0;
    // Going upwards keeps groups apart: the new number is never above the old one, so it cannot
    // meet a group that is still to come. Groups 0, 2 and 5 become 0, 1 and 2.
    for (int group = 0; group < eUserFunctionsTable::orGroupCount; ++group) {
        if (orGroupCount(n, group) == 0) continue;
        for (int i = 0; i < operatorCount(n); ++i)
            if (orGroupOf(n, i) == group) setOrGroup(n, i, next);
        ++next;
    }
}

Result<void> storeUserFunctions(eMemoryMap& map, const eUserFunctionsTable& table) {
    if (std::memcmp(&eUserFunctions(map).table(), &table, sizeof table) == 0) return {};
    return editMap(map, "User function edit", [&](EcuSender& ecu) {
        const eMemoryMapTblEntry& entry = *map.getTable(tableName);
        eUserFunctions(map).table() = table;
        // The contents go first, since the mask is what makes the ECU take them into use.
        ecu.sendTable(entry);
        ecu.sendInitMask(InitMaskMap::ofTable(entry));
    });
}

int functionIndexFromName(const wxString& name) {
    // Starts behind the first character and takes two from the first digit other than 0: "Fn 12"
    // gives 11, and "Fn 3 (PUMP2)" reads "3 " and gives 2. The result is not limited to existing
    // functions: "Fn 40" gives 39.
    const std::size_t number = name.find_first_of("123456789", 1);
    return number == wxString::npos ? -1 : wxAtoi(name.Mid(number, 2)) - 1;
}
