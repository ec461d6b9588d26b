/*
 * Shows a user function as lines of a formula and lets the user edit, add, move and remove its
 * operators. `refreshList` derives the lines from the functions anew and then calls `m_changed`;
 * edits and menu commands end there, so a line number holds only until the next refresh. One
 * operator is edited in a property window on top of an `OperatorForm`, which takes the values as
 * shown and gives back the record after OK.
 */
#include "UI/userLogic/operatorList.h"

#include "Application/entry/valueEntry.h"
#include "Application/liveData/liveData.h"
#include "Application/userLogic/operatorForm.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/popupMenu.h"
#include "UI/properties/channelRow.h"
#include "UI/properties/propertyWindow.h"

#include <algorithm>
#include <ranges>

namespace {

// The two texts in `choices` belong to the stored values 0 and 1. Fields that are no choice leave
// them null.
struct RowLook {
    const char* label;
    Rgb tint;
    const char* choices[2] = {};
};

/// In the order of `OperatorField`.
constexpr RowLook looks[operatorFieldCount] = {
    {"Edge:", Tints::yellow, {"Rising", "Falling"}},
    {"Channel #1:", Tints::yellow},
    {"Channel #2:", Tints::yellow},
    {"Count:", Tints::rose},
    {"Threshold:", Tints::rose},
    {"Polarity:", Tints::pink, {"Above upper value", "Below lower value"}},
    {"Constant:", Tints::none},
    {"Constant:", Tints::none},
    {"Lower value:", Tints::blue},
    {"Upper value:", Tints::blue},
    {"True delay:", Tints::pink},
    {"False delay:", Tints::pink},
    {"Time on:", Tints::blue},
    {"Time off:", Tints::blue},
    {"Retrigger:", Tints::pink, {"Do not retrigger", "Retrigger"}},
    {"Default state:", Tints::pink, {"False", "True"}},
};

// The number of the field is the index, so a field added to `OperatorField` needs its entry at the
// same place in `looks`.
const RowLook& lookOf(OperatorField field) {
    return looks[static_cast<int>(field)];
}

// Toggle and latch name their channels by their part in the operation; the others take the label
// from the table. It is meant for the channel fields: whatever is not `channel1` is taken for the
// second one.
const char* channelLabel(int operation, OperatorField field) {
    const bool isFirst = field == OperatorField::channel1;
    switch (static_cast<UserOperation>(operation)) {
    case UserOperation::toggle:
        return isFirst ? "Toggle channel:" : "Set channel:";
    case UserOperation::setResetLatch:
        return isFirst ? "Set channel:" : "Reset channel:";
    default:
        return lookOf(field).label;
    }
}

bool lacksChannel(const eUserOperatorRecord& record) {
    // The number 0 stands for a channel that is not chosen yet.
    return std::ranges::count(channelsOf(record), 0) > 0;
}

/// Edits one operator of a user function. Its rows are those of the chosen operation.
class eOperatorsWindow : public ePropertyWindow {
public:
    // The base is built before `m_form`, so it gets a function that makes the rows later. Calling
    // it during the base's construction would read a form that does not exist yet.
    eOperatorsWindow(wxWindow* parent, const eUserOperatorRecord& record)
        : ePropertyWindow(parent, localizedText(Text::operatorTitle), [this] { return rows(); }),
          m_form(record, projectLogMap()) {}

    eUserOperatorRecord record() const { return m_form.record(); }

private:
    PropertyRows rows() {
        PropertyRows rows{choiceRow("Operation:", m_form.operation,
                                    choicesOf(std::views::iota(0, static_cast<int>(UserOperation::end)),
                                              userFunctionOperationName))
                              .tinted(Tints::mint)};
        // The order of `OperatorField` is also the order of the rows; fields that the chosen
        // operation does not have are passed over.
        for (int number = 0; number < operatorFieldCount; ++number)
            if (const auto field = static_cast<OperatorField>(number); hasField(m_form.operation, field))
                rows.push_back(rowOf(field).tinted(lookOf(field).tint));
        return rows;
    }

    ePropertyItem rowOf(OperatorField field) {
        const RowLook& look = lookOf(field);
        // Captures by value, as the row keeps this function after `rowOf` has returned.
        const auto store = [this, field](double shown) { m_form.set(field, shown); };
        // Used for channel numbers and choices, which are whole numbers. The number rows below
        // read the value again with its decimals.
        const int whole = static_cast<int>(m_form.get(field));
        // A channel row is marked only if its own number is 0 and the record lacks a channel, so
        // of two channel rows the filled one stays unmarked.
        switch (kindOf(field)) {
        case FieldKind::channel:
            // A stored number that is no frame channel's shows as none.
            return ecuChannelRow(channelLabel(m_form.operation, field),
                                 {whole > lastFrameChannelId ? 0 : whole,
                                  [=](int id) { store(id == noChannelId ? 0 : id); }})
                .conflictIf(whole == 0 && lacksChannel(m_form.record()));
        case FieldKind::choice:
            return choiceRow(look.label, {whole, store}, {{look.choices[0], 0}, {look.choices[1], 1}});
        default:
            // The limits come from the form and are asked for whenever the rows are made. A value
            // outside them can still stand in its row: it is marked there, and `onOk` refuses it.
            const OperatorForm::Range range = m_form.rangeOf(field);
            return numberRow(look.label, {m_form.get(field), store},
                             {range.minimum, range.maximum, range.step, range.decimals, range.unit})
                .conflictIf(!m_form.fits(field));
        }
    }

    // Stops at the first field whose value does not fit: its row is selected, the limits are
    // shown, and the window stays open because the base's `onOk` is not reached. A lower and an
    // upper limit in the wrong order are no reason to stop. `orderLimits` reports them, the user
    // is told of the swap, and the window closes as usual.
    void onOk() override {
        for (int number = 0; number < operatorFieldCount; ++number)
            if (const auto field = static_cast<OperatorField>(number); !m_form.fits(field)) {
                const auto [minimum, maximum, step, decimals, unit] = m_form.rangeOf(field);
                page().selectRow(lookOf(field).label);
                return showWarning(
                    this, lookOf(field).label + (" " + describeLimits({minimum, maximum, step, unit})),
                    Text::improperValues);
            }
        if (m_form.orderLimits()) showWarning(this, Text::limitsWillBeSwapped, Text::improperValues);
        ePropertyWindow::onOk();
    }

    OperatorForm m_form;
};

/// The changed operator; none when the user cancelled.
std::optional<eUserOperatorRecord> editOperator(wxWindow* parent, const eUserOperatorRecord& record) {
    eOperatorsWindow window(parent, record);
    return window.layoutAndShow(450, 120) ? std::optional(window.record()) : std::nullopt;
}

} // namespace

// The list keeps a reference to `functions`, which must outlive it.
OperatorList::OperatorList(wxWindow* parent, eUserFunctions& functions, int function,
                           std::function<void()> changed)
    : RecordList(parent, {600, 300}, wxLC_NO_HEADER), m_functions(functions), m_function(function),
      m_changed(std::move(changed)) {
    onActivate = [this](int line) { editOperator(line); };
    onMenu = [this](int line) { showMenu(line); };
    // This already calls `changed`, before the owner has received the pointer to the new list, so
    // the callback must not rely on that pointer.
    refreshList(1);
}

void OperatorList::refreshList(int selected) {
    m_lines = functionLines(m_functions, m_function, projectLogMap());
    std::vector<Row> rows;
    for (const FunctionLine& line : m_lines) {
        rows.push_back({{line.text}});
        // Only lines that stand for an operator are checked; other lines of the formula have no
        // record to ask.
        if (line.operatorIndex && lacksChannel(m_functions.operatorAt(m_function, *line.operatorIndex)))
            rows.back().ground = faultyRow;
    }
    show({{"Function", 380}}, rows, selected);
    // Runs at every refresh, so also after an edit that the user cancelled.
    m_changed();
}

void OperatorList::editOperator(int line) {
    const FunctionLine chosen = m_lines.at(line);
    if (chosen.operatorIndex) {
        // The reference leads into the table, so the assignment is what stores the change. After a
        // cancel, `value_or` gives the record back to itself. The leading `::` picks the free
        // function instead of this method of the same name.
        eUserOperatorRecord& record = m_functions.operatorAt(m_function, *chosen.operatorIndex);
        record = ::editOperator(this, record).value_or(record);
    } else if (chosen.addsToGroup) {
        // The new operator exists only as a copy until OK. If it cannot be inserted, the reason is
        // shown, and the list is still filled anew below.
        if (const auto added = ::editOperator(this, OperatorForm::proposal()))
            showFailure(this, m_functions.insertOperator(m_function, *chosen.addsToGroup, *added));
    }
    refreshList(line);
}

void OperatorList::showMenu(int line) {
    MenuRows rows;
    // Adds a menu row whose change is followed by the same two steps: the or-groups are compacted,
    // as a move or a removal can leave one empty, and the list is filled again with the same line
    // selected.
    const auto offer = [&](Text label, std::function<void()> change) {
        rows.push_back({localizedText(label), [=, this] {
                            change();
                            m_functions.compactOrGroups(m_function);
                            refreshList(line);
                        }});
    };
    if (const std::optional<int> index = m_lines.at(line).operatorIndex) {
        // Moving down needs a further group, and either operators in it or company in the present
        // one. With 2 operators here and none in the next group it is offered, as it splits the
        // group. With 1 and none it is not, as the lone operator would only leave one group empty
        // to fill another.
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
