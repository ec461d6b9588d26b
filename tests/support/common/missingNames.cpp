#include "support/common/missingNames.h"

#include "Application/memoryMap/nameIndex.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "support/common/memoryMaps.h"

#include <gtest/gtest.h>
#include <wx/filename.h>

namespace {

void failTest(const wxString& definition, const wxString& name) {
    static const wxString newest = wxFileNameFromPath(deliveredDefinition(newestFirmwareVersion));
    if (!name.empty() && wxFileNameFromPath(definition) == newest)
        ADD_FAILURE() << definition << " has no " << name << " (see ifDefined)";
}

} // namespace

void failForMissingNames() {
    NameIndex::onMissingName = failTest;
}
