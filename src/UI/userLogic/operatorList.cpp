#include "UI/userLogic/operatorList.h"

#include "Application/liveData/liveData.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/popupMenu.h"
#include "UI/userLogic/operatorsWindow.h"

OperatorList::OperatorList(wxWindow* parent, eUserFunctions& functions, int function,
                           std::function<void()> changed)
    : RecordList(parent, {600, 300}, wxLC_NO_HEADER), m_functions(functions), m_function(function),
      m_changed(std::move(changed)) {
    onActivate = [this](int line) { editOperator(line); };
    onMenu = [this](int line) { showMenu(line); };
    refreshList(1);
}

void OperatorList::refreshList(int selected) {
    m_lines = functionLines(m_functions, m_function, projectLogMap());
    std::vector<Row> rows;
    for (const FunctionLine& line : m_lines)
        rows.push_back({{line.text}});
    show({{"Function", 380}}, rows, selected);
    m_changed();
}

void OperatorList::editOperator(int line) {
    const FunctionLine chosen = m_lines.at(line);
    if (chosen.operatorIndex) {
        eUserOperatorRecord& record = m_functions.operatorAt(m_function, *chosen.operatorIndex);
        record = ::editOperator(this, record).value_or(record);
    } else if (chosen.addsToGroup) {
        if (const auto added = ::editOperator(this, OperatorForm::proposal()))
            showFailure(this, m_functions.insertOperator(m_function, *chosen.addsToGroup, *added));
    }
    refreshList(line);
}

void OperatorList::showMenu(int line) {
    MenuRows rows;
    const auto offer = [&](Text label, std::function<void()> change) {
        rows.push_back({localizedText(label), [=, this] {
                            change();
                            m_functions.compactOrGroups(m_function);
                            refreshList(line);
                        }});
    };
    if (const std::optional<int> index = m_lines.at(line).operatorIndex) {
        const int group = m_functions.orGroupOf(m_function, *index);
        const auto moveTo = [=, this](int other) {
            return [=, this] { m_functions.setOrGroup(m_function, *index, other); };
        };
        offer(Text::removeOperator, [=, this] { m_functions.removeOperator(m_function, *index); });
        if (group + 1 < eUserFunctionsTable::orGroupCount &&
            (m_functions.orGroupCount(m_function, group + 1) > 0 ||
             m_functions.orGroupCount(m_function, group) > 1))
            offer(Text::moveDown, moveTo(group + 1));
        if (group > 0) offer(Text::moveUp, moveTo(group - 1));
    }
    offer(Text::removeAllOperators, [this] { m_functions.removeAllOperators(m_function); });
    showPopupMenu(*this, rows);
}
