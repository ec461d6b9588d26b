/*
 * Sends a long pseudo-random mix of table edits, parameter edits, undo and redo to an ECU with its
 * engine off, and checks that each step reports success and that both sides hold equal values at
 * the end. The constructor parses the definition and gathers its tables and parameter pages. Both
 * lists must be filled before the first edit, as the random choices index into them. Table models,
 * parameter edits and undo all work on the one map of the fixture.
 */
#include "support/endToEnd/linkTest.h"

#include "Application/configTree/configTree.h"
#include "Application/parameters/parameterEdit.h"
#include "Application/parameters/parameterPage.h"
#include "Application/tables/tableOperations.h"
#include "support/common/memoryMaps.h"

#include <random>

namespace {

class EditsTest : public LinkTest {
protected:
    EditsTest() {
        host.choice = ValuesChoice::sendOpen;
        EXPECT_TRUE(tree.parseXMLFile(deliveredDefinition(3075), map));
        for (const eParamBlock* node : tree.collectTableNodes())
            models.push_back(std::make_unique<eTable3DCfg>(*node, *map.getTable(node->variable), map, live));
        for (const eItem* item : tree.items())
            collectPages(*item);
    }

    // Goes down into groups of any depth and keeps plain pointers to the parameter blocks. The
    // tree owns them, so it must not be parsed again while pages is in use.
    void collectPages(const eTreeGroup& group) {
        for (const auto& child : group.children)
            if (child->isGroup())
                collectPages(static_cast<const eTreeGroup&>(*child));
            else if (child->kind == eTreeNodeKind::paramblock)
                pages.push_back(static_cast<const eParamBlock*>(child.get()));
    }

    // Both ends can come up, so a list of n entries needs pick(0, n - 1). An empty list would put
    // the upper end below the lower one, which the distribution does not allow.
    int pick(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(random); }

    Result<void> editSomeTable() {
        eTable3DCfg& model = *models[pick(0, int(models.size()) - 1)];
        // The model dates from the constructor, and undo, redo or a parameter edit may have
        // changed the map since.
        model.refresh();
        const TableCell last = model.allCells().last;
        // Draws anew at each call, so the two corners of the range may come in any order or be the
        // same cell.
        const auto cell = [&] { return TableCell{pick(0, last.x), pick(0, last.y)}; };
        const CellRange cells = CellRange::between(cell(), cell());
        TableOperations edits(model, tree);
        edits.automodifyAbove = pick(0, 3) == 0;
        // 4 and 5 both end in default, so modifySelection gets two draws of six and the others one
        // each.
        switch (pick(0, 5)) {
        case 0:
            return edits.setValues(cells, {CellOperation::set, model.getValue(cell(), true)});
        case 1:
            return edits.interpolateDiagonal(model.allCells());
        case 2:
            return edits.equalizeSelection(cells);
        case 3:
            return edits.setBreakpoint(TableSide::x, pick(0, last.x), model.getBin(TableSide::x, last.x) / 2);
        default:
            return edits.modifySelection(cells, pick(-20, 20));
        }
    }

    Result<void> editSomeParameter() {
        const eParamBlock& page = *pages[pick(0, int(pages.size()) - 1)];
        const std::vector<ParameterRow> rows = describeParameters(page, map, tree);
        // A page that shows no rows counts as a success without an edit.
        if (rows.empty()) return {};
        const ParameterRow& row = rows[pick(0, int(rows.size()) - 1)];
        // Stays for rows that are neither choice, check nor number.
        ParameterValue value = "Text";
        if (row.kind == ParameterRow::Kind::choice)
            value = double(row.choices[pick(0, int(row.choices.size()) - 1)].value);
        else if (row.kind == ParameterRow::Kind::check)
            value = 1 - row.number;
        else if (row.kind == ParameterRow::Kind::number)
            value = std::uniform_real_distribution(row.minimum, row.maximum)(random);
        return editParameter(page, *row.param, value, map).sent;
    }

    // Declared before models and pages, which point into it, so that it is destroyed after them.
    eConfigTreeStructure tree;
    std::vector<std::unique_ptr<eTable3DCfg>> models;
    std::vector<const eParamBlock*> pages;
    // The fixed seed repeats the same sequence in each run, so a reported edit number can be found
    // again.
    std::mt19937 random{7};
};

TEST_F(EditsTest, EveryEditReachesTheEcu) {
    start({"--engine=off"});
    ASSERT_TRUE(connect());
    for (int i = 0; i < 800; ++i) {
        const int chance = pick(0, 9);
        // 0 and 1 undo, 2 redoes, 3 to 5 edit a parameter, 6 to 9 edit a table. An undo or redo
        // with nothing left to do must also report success.
        const Result<void> sent = chance < 2   ? map.undo.undo()
                                  : chance < 3 ? map.undo.redo()
                                  : chance < 6 ? editSomeParameter()
                                               : editSomeTable();
        ASSERT_TRUE(sent) << "edit " << i << ": " << sent.error();
    }
    // Guards against a run in which hardly any edit changed something.
    EXPECT_GT(map.undo.stepCount(), 50);
    EXPECT_TRUE(sidesAreEqual());
}

} // namespace
