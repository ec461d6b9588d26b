#pragma once

#include "Application/userLogic/userFunctionsTable.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <span>
#include <vector>

class eMemoryMap;

/// The user functions of a memory map, read and changed in place.
///
/// It holds no data, only where the table's bytes lie: make one where it is needed and let it go before the
/// definitions change. Every operation keeps the pool packed (userFunctionsTable.h). Recording an undo step
/// and sending the table to the ECU is up to the caller.
///
/// Functions count from 0 to 11, operators from 0 within their function.
class eUserFunctions {
public:
    explicit eUserFunctions(eMemoryMap& map);
    explicit eUserFunctions(eUserFunctionsTable& table) : m_table(&table) {}
    /// Over the bytes of such a table; fewer than 380 are none.
    explicit eUserFunctions(std::span<std::uint8_t> bytes);

    /// Firmware before 3.000 has no user functions. Then only `functionName` answers.
    bool isBound() const { return m_table != nullptr; }

    eUserFunctionsTable& table() { return *m_table; }
    eUserFunctionRecord& function(int n) { return m_table->functions.at(n); }
    const eUserFunctionRecord& function(int n) const { return m_table->functions.at(n); }
    wxString functionName(int n) const;
    /// What lists and the explorer call the function: "Fn 3", or "Fn 3 (PUMP2)" once it has a name.
    wxString functionLabel(int n) const;
    void setFunctionName(int n, const wxString& text);

    /// The operators that the function really has: a damaged table may promise more than the pool holds.
    int operatorCount(int n) const;
    eUserOperatorRecord& operatorAt(int n, int i);
    const eUserOperatorRecord& operatorAt(int n, int i) const;
    int freeOperatorCount() const;

    /// Appends a copy behind the function's operators. Fails, with words for the user, when there is no room.
    Result<void> insertOperator(int n, int orGroup, const eUserOperatorRecord& added);
    void removeOperator(int n, int i);
    void removeAllOperators(int n);

    int orGroupOf(int n, int i) const { return operatorAt(n, i).orGroup; }
    void setOrGroup(int n, int i, int group) { operatorAt(n, i).orGroup = group; }
    /// How many of the function's operators are in the group.
    int orGroupCount(int n, int group) const;
    /// The highest group in use + 1; 0 for a function without operators.
    int maxOrGroup(int n) const;
    /// Numbers the groups in use from 0 without gaps.
    void compactOrGroups(int n);

private:
    using OperatorLists = std::array<std::vector<eUserOperatorRecord>, eUserFunctionsTable::functionCount>;

    OperatorLists operatorLists() const;
    void packPool(const OperatorLists& lists);

    eUserFunctionsTable* m_table = nullptr;
};

/// Makes an edited copy of the table the map's own, as one undo step, and has the ECU take it into use. Where
/// nothing was changed, nothing happens.
Result<void> storeUserFunctions(eMemoryMap& map, const eUserFunctionsTable& table);

/// Which function a label like "Fn 3 (PUMP2)" means, or −1.
int functionIndexFromName(const wxString& name);
