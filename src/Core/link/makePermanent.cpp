#include "Core/link/makePermanent.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"

namespace {

bool sendChecksums(eCommunication& link, eMemoryMap& map) {
    for (const char* name : {"variablesChecksum", "tablesChecksum"}) {
        const eMemoryMapEntry* variable = map.getVariable(name);
        if (variable && !link.writeVariables(variable->byteOffset, variable->getStorageSize())) return false;
    }
    return true;
}

int sendUserNames(eCommunication& link, eUserNames& names) {
    int left = 0;
    for (int page = 0; page < eUserNames::imageSize / eUserNames::pageSize; ++page) {
        if (!names.dirtyPages[page]) continue;
        const auto bytes = std::span(names.image).subspan(page * eUserNames::pageSize, eUserNames::pageSize);
        names.dirtyPages[page] = !link.writeEepromPage(page, bytes);
        left += names.dirtyPages[page];
    }
    return left;
}

} // namespace

PermanentResult makeMapsPermanent(eCommunication& link, eMemoryMap& map) {
    map.updateChecksums();
    PermanentResult result;
    if (link.isConnected()) {
        if (!sendChecksums(link, map) || !link.verifyImages() || !link.storeInFlash()) return {};
        result = {.stored = true, .pagesLeft = sendUserNames(link, map.userNames)};
    }
    map.saveReferenceCopy();
    return result;
}
