/*
 * Sends 500 random edits, undos and redos of the project's tables over the link and checks that
 * both sides end up equal. The constructor loads the definition and builds a model for each table
 * node; the test starts the host and connects before it edits. The fixed seed repeats the same
 * run.
 */
#include "support/endToEnd/linkTest.h"

#include "Application/configTree/configTree.h"
#include "Application/tables/tableOperations.h"
#include "support/common/memoryMaps.h"

#include <random>

namespace {

class TableEditsTest : public LinkTest {
protected:
    TableEditsTest() {
        host.choice = ImageChoice::project;
        EXPECT_TRUE(tree.parseXMLFile(deliveredDefinition(3075), map));
        for (const eParamBlock* node : tree.collectTableNodes())
            models.push_back(std::make_unique<eTable3DCfg>(*node, *map.getTable(node->variable), map, live));
    }

    int pick(int lowest, int highest) { return std::uniform_int_distribution(lowest, highest)(random); }

    Result<void> editSomeTable() {
        eTable3DCfg& model = *models[pick(0, int(models.size()) - 1)];
        // Undo and redo act on the map and not on this model, so it is refreshed before its cells
        // are read.
        model.refresh();
        const TableCell last = model.allCells().last;
        const auto cell = [&] { return TableCell{pick(0, last.x), pick(0, last.y)}; };
        const CellRange cells = CellRange::between(cell(), cell());
        TableOperations edits(model, tree);
        edits.automodifyAbove = pick(0, 3) == 0;
        // The default takes both 4 and 5, so modifySelection comes twice as often as each other
        // edit.
        switch (pick(0, 5)) {
        case 0:
            return edits.setValues(cells, {CellOperation::percent, double(pick(90, 110))});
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

    eConfigTreeStructure tree;
    std::vector<std::unique_ptr<eTable3DCfg>> models;
    std::mt19937 random{7};
};

TEST_F(TableEditsTest, EveryEditReachesTheEcu) {
    start();
    ASSERT_TRUE(connect());
    for (int i = 0; i < 500; ++i) {
        const int chance = pick(0, 9);
        // Of ten draws two undo, one redoes and seven edit. Undo may be drawn with nothing to
        // undo, which must count as success too.
        const Result<void> sent = chance < 2   ? map.undo.undo()
                                  : chance < 3 ? map.undo.redo()
                                               : editSomeTable();
        ASSERT_TRUE(sent) << "edit " << i << ": " << sent.error();
    }
    EXPECT_GT(map.undo.stepCount(), 50);
    EXPECT_TRUE(sidesAreEqual());
}

} // namespace
