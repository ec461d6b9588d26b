#pragma once

#include <map>
#include <optional>
#include <vector>

class eMemoryMap;
class eMemoryMapTblEntry;
class wxXmlNode;

/// Fits saved tables onto a definition that gives them other dimensions.
///
/// Axes are fitted while the project is read: stretched over the new number of bins, or continued. All other
/// tables wait until `fitDeferred`, so that each is interpolated with the axis values it was saved with and
/// looked up at the new ones. One object serves one load.
class TableRefit {
public:
    TableRefit(eMemoryMap& map, int savedVersion) : m_map(map), m_savedVersion(savedVersion) {}

    /// Takes a `symbol` element whose dimensions differ from the definition's. False when the table cannot be
    /// fitted and keeps what it has. The element must live until `fitDeferred`.
    bool convertTableLayouts(const wxXmlNode& element);

    /// Fits the tables that waited, in the order they came.
    void fitDeferred();

private:
    struct SavedTable;

    std::optional<SavedTable> read(const wxXmlNode& element) const;
    void fitTable(const SavedTable& saved, eMemoryMapTblEntry& table);
    void fitOverAxes(const SavedTable& saved, eMemoryMapTblEntry& table, const eMemoryMapTblEntry* oldX,
                     const eMemoryMapTblEntry* oldY);
    void fitIdleReference(const SavedTable& saved, eMemoryMapTblEntry& table);
    void takeEverySecondCell(const SavedTable& saved, eMemoryMapTblEntry& table);
    std::vector<double> oldBreakpoints(const eMemoryMapTblEntry* axis, int count) const;

    eMemoryMap& m_map;
    int m_savedVersion; ///< firmware × 1000
    std::vector<const wxXmlNode*> m_deferred;
    std::map<const eMemoryMapTblEntry*, std::vector<int>> m_oldAxes; ///< the cells that the project had
};
