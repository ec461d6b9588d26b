#pragma once

#include <wx/string.h>

#include <vector>

class eLogMap;
class eMemoryMap;

/// The loaded definitions as lists for the developer to read, with the values of this moment.
struct DefinitionList {
    struct Column {
        const char* heading;
        int width; ///< at least, at 96 DPI; 0 hides the column
    };
    struct Row {
        std::vector<wxString> cells; ///< the last ones may be missing
        bool isHeading = false;
    };

    std::vector<Column> columns;
    std::vector<Row> rows;
};

DefinitionList listVariables(const eMemoryMap& map);
DefinitionList listTables(const eMemoryMap& map);
/// Each structure is a heading above its members.
DefinitionList listStructures(const eMemoryMap& map);
DefinitionList listChannels(const eLogMap& map);
