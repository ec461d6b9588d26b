#pragma once

#include "Application/configTree/configTree.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/dependentSettings.h"

/// A memory map and the configuration tree of the same definition, with the rules between their values.
struct TestDefinition {
    eMemoryMap map;
    eConfigTreeStructure tree;
    DependentSettings dependentSettings{map, tree};

    /// The delivered definition of a firmware version.
    explicit TestDefinition(int firmwareVersion = 3075);
    /// From the texts of the elements below `memorymap` and `configuration`.
    TestDefinition(const wxString& memoryMap, const wxString& configuration);

    const eParamBlock& page(const wxString& item, const wxString& windowName) const;
};
