/*
 * Loads a second project and lists how it differs from the current one, as kinds whose parts are
 * the single differences; a differing table holds its cells one level deeper. readComparedProject
 * builds the second map, and compareProjects runs one comparison each for variables, tables, user
 * functions and user names. Both maps need the same definition, because entries of the current one
 * are laid over the other's images. Comparing tables also sets the axis selection in both maps, so
 * callers with constant maps pass copies, as replacedSetUp does.
 */
#include "Project/files/projectCompare.h"

#include "Application/configTree/configTree.h"
#include "Application/liveData/logMap.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/memoryMapDefinition.h"
#include "Application/parameters/ecuPins.h"
#include "Application/tables/axisUsers.h"
#include "Application/tables/cellRange.h"
#include "Application/tables/cellText.h"
#include "Application/tables/tableSnapshot.h"
#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctions.h"
#include "Foundation/files/ansiText.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/projectFile.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"

#include <wx/log.h>

#include <algorithm>

namespace {

using Differences = std::vector<eProjectDifference>;

// Trim removes the blank that is left at the end when the entry has no unit.
wxString numberText(const eMemoryMapEntry& entry, double shown) {
    const wxString number = entry.radix == 16 ? wxString::Format("0x%X", static_cast<int>(shown))
                                              : wxString::FromCDouble(entry.readableNumber(shown));
    return (number + " " + entry.getUnitText()).Trim();
}

// A raw value that stands in the entry's list is shown by its label, any other as a number with
// its unit.
wxString valueText(const eMemoryMapEntry& variable) {
    if (variable.isString()) return variable.getStringValue();
    const bool isListed = variable.values.find(variable.getRawValue());
    return isListed ? labelWithOwnPin(variable.getValueText())
                    : numberText(variable, variable.getDisplayValue());
}

// Numbers are compared raw, so a difference counts even if both would be shown alike. Only the
// first entry is asked for its type; both must come from the same definition.
bool differ(const eMemoryMapEntry& a, const eMemoryMapEntry& b) {
    return a.isString() ? valueText(a) != valueText(b) : a.getRawValue() != b.getRawValue();
}

Differences compareVariables(const eMemoryMap& current, const eMemoryMap& compared,
                             const eConfigTreeStructure& tree) {
    Differences found;
    for (const eMemoryMapEntry& variable : current.variables()) {
        if (belongsToEcu(variable) || variable.isStructure()) continue;
        // The same entry, laid over the compared image: definition and offset stay, only the bytes
        // differ.
        eMemoryMapEntry other = variable;
        other.setReadOnlyImage(compared.variablesImage);
        if (!differ(variable, other)) continue;
        const eParamBlock* const page = tree.findPageOf(variable.name);
        if (page && page->name == debugPage) continue;
        const wxString label = tree.findVariablePath(variable.name).value_or(variable.name);
        // A page whose name equals its window name is the place itself. Otherwise the place is the
        // path without its last part: "A/B/C" gives "A/B". A label without a slash gives an empty
        // place, for which placesOf falls back to the label.
        const bool hasOwnName = page && page->name == page->windowName;
        found.push_back({.label = label,
                         .current = valueText(variable),
                         .compared = valueText(other),
                         .place = hasOwnName ? page->name : label.BeforeLast('/')});
    }
    return found;
}

/// A cell by its breakpoints, as in "80 kPa, 4000 RPM".
wxString cellName(const eMemoryMapTblEntry& table, const TableAxes& axes, TableCell cell) {
    // Without axes the cell is named by column and row counted from 1, so x 0 and y 2 become 1 and
    // 3. If just one axis is missing, its index is counted from 1 in the same way.
    if (!axes.x && !axes.y) return localizedText(Text::columnAndRow, cell.x + 1, cell.y + 1);
    const auto place = [](const eMemoryMapTblEntry* axis, int index) {
        if (!axis) return wxString::Format("%d", index + 1);
        return (exactText(*axis, axis->getCellValue(index, 0, true)) + " " + axis->getUnitText()).Trim();
    };
    return table.height > 1 ? place(axes.x, cell.x) + ", " + place(axes.y, cell.y) : place(axes.x, cell.x);
}

bool hasSameBreakpoints(const eMemoryMapTblEntry& table, const TableAxes& a, const TableAxes& b) {
    return breakpointsOf(a.x, table.width) == breakpointsOf(b.x, table.width) &&
           breakpointsOf(a.y, table.height) == breakpointsOf(b.y, table.height);
}

/// Both measure the same, so a point on one lies on the other, too.
bool areAlike(const eMemoryMapTblEntry* a, const eMemoryMapTblEntry* b) {
    // Two missing axes are alike, a missing and a present one are not.
    return a && b ? a->name == b->name && a->desc == b->desc : a == b;
}

/// The differing cells. Over other breakpoints the compared surface is looked up at those of this table,
/// where a step of difference is only rounding.
Differences compareCells(const eMemoryMapTblEntry& table, eMemoryMapTblEntry other, const TableAxes& axes,
                         const TableAxes& otherAxes, const eConfigTreeStructure& tree) {
    // Declared out here because the entry keeps pointing into this buffer while the cells are
    // compared below.
    std::vector<std::uint8_t> fitted;
    // Fitting makes sense only where both axes measure the same and merely their breakpoints
    // differ. Over unlike axes the cells are compared position by position.
    const bool isFitted = areAlike(axes.x, otherAxes.x) && areAlike(axes.y, otherAxes.y) &&
                          !hasSameBreakpoints(table, axes, otherAxes);
    if (isFitted) {
        // The surface has to be taken while the entry still lies on the compared image; after
        // setImage it would read the blank buffer. The buffer has the full capacity so that the
        // table's own offset stays valid in it, and the compared map itself is not changed.
        eTableSnapshot surface = takeSnapshot(other, otherAxes);
        fitted.resize(MemoryMapDefinition::tablesCapacity);
        other.setImage(fitted);
        fillTable(other, axes, std::move(surface), tree);
    }
    Differences found;
    // The limit is 0 for untouched cells and 1 for fitted ones: raw 100 against 101 is a
    // difference in the first case and none in the second, while 100 against 102 counts in both.
    for (int y = 0; y < table.height; ++y)
        for (int x = 0; x < table.width; ++x)
            if (std::abs(table.getRawCell(x, y) - other.getRawCell(x, y)) > int{isFitted})
                found.push_back({cellName(table, axes, {x, y}),
                                 numberText(table, table.getCellValue(x, y, true)),
                                 numberText(table, other.getCellValue(x, y, true))});
    return found;
}

Differences compareTables(eMemoryMap& current, eMemoryMap& compared, const eConfigTreeStructure& tree) {
    Differences found;
    for (const eMemoryMapTblEntry& table : current.tables()) {
        if (table.name == "userFunctions") continue;
        // Each map selects the axes by its own variables, so one table can lie over different axes
        // in the two projects. This has to come before the entry is copied and before axesOf is
        // asked.
        if (const eParamBlock* const node = findTableNode(table.name, tree)) {
            selectAxesFromVariables(*node, current);
            selectAxesFromVariables(*node, compared);
        }
        eMemoryMapTblEntry other = table; // with the unit that its axis has now
        other.setReadOnlyImage(compared.tablesImage);
        // This table holds text, so it is compared and shown as a whole and not cell by cell.
        if (table.name == "commentData") {
            const wxString text = fromAnsiField(table.bytes()),
                           otherText = fromAnsiField(std::as_const(other).bytes());
            if (text != otherText) found.push_back({table.desc, text, otherText});
            continue;
        }
        Differences cells = compareCells(table, other, axesOf(table.name, current, tree),
                                         axesOf(table.name, compared, tree), tree);
        if (cells.empty()) continue;
        // The number of differing cells stands in for a value; the compared side stays empty, and
        // the values themselves are in the parts.
        found.push_back(
            {.label = tablePath(table, current, tree),
             .current = localizedText(Text::cellsDiffer, static_cast<int>(cells.size()), table.cellCount()),
             .parts = std::move(cells)});
    }
    return found;
}

// A code beyond the list is shown as its number, so unknown codes still appear in the text and
// still differ.
template <typename Names>
wxString nameIn(const Names& names, std::size_t code) {
    return code < names.size() ? wxString(names[code]) : wxString::Format("%zu", code);
}

wxString channelName(const eLogMap& channels, int id) {
    const int index = channels.getChannelIndex(id);
    return index == noChannel ? wxString::Format("channel %d", id) : channels.channels()[index].name;
}

/// All that a function does, and nothing of where its operators lie in the pool.
wxString functionText(const eUserFunctions& functions, int n, const eLogMap& channels) {
    // The text serves for the comparison as well as for display: what is not written here is not
    // noticed as a difference. The operators are taken in their order within the function, so
    // another order counts as a change.
    const eUserFunctionRecord& function = functions.function(n);
    wxString text =
        wxString::Format("\"%s\": %s%s, %s %d", functions.functionName(n),
                         nameIn(outputLabels("Virtual"), function.output), function.invert ? " inverted" : "",
                         nameIn(userFunctionActions, function.action), int{function.value});
    for (int i = 0; i < functions.operatorCount(n); ++i) {
        const eUserOperatorRecord& step = functions.operatorAt(n, i);
        text +=
            wxString::Format("; group %d: %s %s %d (%d, %d)", step.orGroup + 1,
                             channelName(channels, step.channel), userFunctionOperationName(step.operation),
                             int{step.value}, int(step.trueDelay), int(step.falseDelay));
    }
    return text;
}

Differences compareFunctions(const eUserFunctions& current, const eUserFunctions& compared,
                             const eLogMap& channels) {
    Differences found;
    // Nothing is listed when the current functions are not bound.
    for (int n = 0; current.isBound() && n < eUserFunctionsTable::functionCount; ++n)
        if (const wxString a = functionText(current, n, channels), b = functionText(compared, n, channels);
            a != b)
            found.push_back({current.functionLabel(n), a, b});
    return found;
}

Differences compareNames(const eUserNames& current, const eUserNames& compared) {
    Differences found;
    for (int slot = 0; slot < eUserNames::slotCount(); ++slot)
        if (const wxString a = current.getUserName(slot), b = compared.getUserName(slot); a != b)
            found.push_back({eUserNames::defaultLabels()[slot], a, b});
    return found;
}

} // namespace

// Steps that fail end the reading early: the file must be readable, then be a project, then fit
// the definition. On success the result owns the new map.
Result<ComparedProject> readComparedProject(const wxString& path, int firmwareVersion) {
    wxLogStatus("Start parsing memory map");
    wxXmlDocument document;
    if (const auto read = readCryptedProject(path, document); !read) return Failure{read.error()};
    if (projectDocumentVersion(document) < 0) return Failure{localizedText(Text::notAProject)};
    auto map = std::make_unique<eMemoryMap>(eMemoryMap::Use::scratch);
    // The definition is that of the firmware version asked for, not of the one in the file, so
    // that the map can be compared with the caller's. Entries that find no home in it come back as
    // lacking.
    const auto defined =
        map->parseXMLFile(programPaths().projectDefinition(firmwareVersion), firmwareVersion);
    // Values are loaded only into a map whose definition was read. Either failure takes the same
    // way out: the reason goes to the log, and the caller gets a general text.
    const auto loaded = defined ? loadProjectValues(*map, document) : Failure{defined.error()};
    if (!loaded) {
        wxLogStatus("%s", loaded.error());
        return Failure{localizedText(Text::projectNotLoaded)};
    }
    ComparedProject project{std::move(map)};
    if (loaded->lacking.empty()) return project;
    // All lacking entries form one kind, with a part for each place; a project that lacks nothing
    // has no such kind.
    eProjectDifference& kind =
        project.lacking.emplace_back(eProjectDifference{localizedText(Text::lackingInFirmware)});
    for (const wxString& place : placesOfEntries(loaded->lacking))
        kind.parts.push_back({place});
    return project;
}

Differences compareProjects(eMemoryMap& current, eMemoryMap& compared, const eConfigTreeStructure& tree,
                            const eLogMap& channels) {
    Differences kinds;
    // Drops a kind without differences, so equal projects give an empty list.
    const auto add = [&](Text kind, Differences found) {
        if (!found.empty()) kinds.push_back({.label = localizedText(kind), .parts = std::move(found)});
    };
    add(Text::variables, compareVariables(current, compared, tree));
    add(Text::tables, compareTables(current, compared, tree));
    add(Text::userFunctions, compareFunctions(eUserFunctions(current), eUserFunctions(compared), channels));
    add(Text::userNames, compareNames(current.userNames, compared.userNames));
    return kinds;
}

// The set merges places that several differences share. Without a place the last part of the label
// is taken, so "A/B" gives "B", and a label without a slash is taken whole.
std::set<wxString> placesOf(std::span<const eProjectDifference> kinds) {
    std::set<wxString> names;
    for (const eProjectDifference& kind : kinds)
        for (const eProjectDifference& each : kind.parts)
            names.insert(each.place.empty() ? each.label.AfterLast('/').Trim(false) : each.place);
    return names;
}

// Names the places where the open project was changed from the defaults and the next one brings
// something else. With a default of 10, an own value of 12 and a next value of 15 the place is
// named; with an own value of 10 it is not, since nothing set by hand is lost.
std::set<wxString> replacedSetUp(const eMemoryMap& open, const eMemoryMap& next,
                                 const eConfigTreeStructure& tree, const eLogMap& channels) {
    // Copies, because comparing changes axis selections and the arguments must stay as they are.
    // The third becomes the same project with default values.
    eMemoryMap own(open), other(next), defaults(open);
    defaults.setDefaults();
    Differences kinds = compareProjects(own, other, tree, channels);
    std::set<wxString> chosen;
    // The labels of both comparisons come from the same current map, so they can be matched as
    // text. A table matches as a whole: one cell that differs from the defaults is enough, even if
    // the next project changes another cell.
    for (const eProjectDifference& kind : compareProjects(own, defaults, tree, channels))
        for (const eProjectDifference& each : kind.parts)
            chosen.insert(each.label);
    // A kind may be left without parts here; placesOf then takes nothing from it.
    for (eProjectDifference& kind : kinds)
        std::erase_if(kind.parts,
                      [&](const eProjectDifference& each) { return !chosen.contains(each.label); });
    return placesOf(kinds);
}
