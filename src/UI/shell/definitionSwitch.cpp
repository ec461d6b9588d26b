#include "UI/shell/definitionSwitch.h"

#include "Application/channels/logChannelSettings.h"
#include "Application/channels/logChannelsFile.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/settings/appSettings.h"

Result<void> loadDefinitions(int firmwareVersion) {
    // The live channels of a broken file would leave the map empty, so they are tried first.
    eLogMap trial;
    if (auto read = trial.parseXMLFile(programPaths().liveDefinition(firmwareVersion)); !read) return read;
    if (auto read =
            mainMemoryMap().parseXMLFile(programPaths().projectDefinition(firmwareVersion), firmwareVersion);
        !read)
        return read;
    if (auto read = liveLogMap().parseXMLFile(programPaths().liveDefinition(firmwareVersion)); !read)
        return read;
    if (auto read = referenceLogMap().parseXMLFile(programPaths().referenceLiveDefinition()); !read)
        return read;
    appSettings().translateOldQuickTuneChannels([](int index) { return liveLogMap().getChannelId(index); });
    loadLogChannelsConfig(ProgramObject<LogChannelSettings>::get());
    return {};
}
