/*
 * Updates the checksums and sends them, has the images verified and stored in flash, and then
 * writes the pages of user names that are marked dirty. Each part starts only when the one before
 * has succeeded. The dirty marks carry over what is left: a page that could not be written keeps
 * its mark for the next call.
 */
#include "Core/link/makePermanent.h"

#include "Application/memoryMap/memoryMap.h"
#include "Core/link/communication.h"
#include "Core/link/ecuCommands.h"

#include <algorithm>

namespace {

bool sendChecksums(eCommunication& link, const eMemoryMap& map) {
    return std::ranges::all_of(map.checksumVariables(), [&link](const eMemoryMapEntry* variable) {
        return link.writeVariables(variable->byteOffset, variable->getStorageSize());
    });
}

bool storeImages(eCommunication& link, eMemoryMap& map) {
    if (sendChecksums(link, map) && link.verifyImages() && link.storeInFlash()) {
        stampLogbook(link);
        return true;
    }
    // The ECU may have received the new checksums although storing was not confirmed, so outdated
    // ones are sent after them.
    map.outdateChecksums();
    // Behind a broken link they would go on saying that all is in the flash.
    if (!sendChecksums(link, map) && !link.isConnected())
        for (const eMemoryMapEntry* variable : map.checksumVariables())
            link.owe("wvr", eWireFormat::encodeRange(map.variablesImage, variable->byteOffset,
                                                     variable->getStorageSize()));
    return false;
}

int sendUserNames(eCommunication& link, eUserNames& names) {
    int left = 0;
    for (int page = 0; page < eUserNames::imageSize / eUserNames::pageSize; ++page) {
        if (!names.dirtyPages[page]) continue;
        const auto bytes = std::span(names.image).subspan(page * eUserNames::pageSize, eUserNames::pageSize);
        // The mark stays exactly when writing fails, and then adds one to the count below.
        names.dirtyPages[page] = !link.eeprom().writePage(page, bytes);
        left += names.dirtyPages[page];
    }
    if (left == 0) names.dirtyPages.reset(); // there are more than the image has
    return left;
}

} // namespace

PermanentResult makeMapsPermanent(eCommunication& link, eMemoryMap& map) {
    PermanentResult result;
    if (link.isConnected()) {
        map.updateChecksums();
        // Leaves before the reference copy is saved, so that after a failure the cells still count
        // as edited.
        if (!storeImages(link, map)) return {};
        result = {.stored = true, .pagesLeft = sendUserNames(link, map.userNames)};
        if (result.pagesLeft == 0) map.home.madePermanent();
    }
    map.saveReferenceCopy();
    return result;
}
