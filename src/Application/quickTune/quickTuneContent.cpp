/*
 * Collects what the tune display shows at one moment into plain values, which a painter can
 * compare with the previous ones. The look comes from the settings, the mixture from three
 * channels found by name, and each cell in the grid from the channel that the settings assign to
 * it.
 */
#include "Application/quickTune/quickTuneContent.h"

#include "Application/channels/channelFormats.h"
#include "Application/channels/channelReader.h"
#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/namedColours.h"

namespace {

QuickTuneContent::Cell cellOf(const ChannelReading& reading, bool alarmsLit) {
    const eLogMapEntry* channel = reading.channel;
    QuickTuneContent::Cell cell{channel ? channel->userName : wxString("None"), formatTileValue(reading)};
    // Without a value there is nothing to add a unit to, and no alarm to light.
    if (!channel || !reading.hasValue) return cell;
    // A channel with a list of `values` gets no unit.
    if (channel->values.empty()) cell.value += " " + channel->getUnitText();
    cell.isLit = alarmsLit && reading.isAlarm;
    return cell;
}

} // namespace

int quickTuneChannel(const eAppSettings& settings, const eLogMap& map, int cell) {
    const int id = settings.quickTuneChannels[cell];
    // The settings hold channel ids, which are checked for range before the map turns them into a
    // record index. `cell` itself must be a valid index.
    return id < 0 || id > lastFrameChannelId ? noChannel : map.getChannelIndex(id);
}

QuickTuneContent readQuickTune(LiveData& live, const eAppSettings& settings, bool alarmsLit) {
    const auto valueOf = [&](SymbolName name) {
        const ChannelReading reading = readChannel(live, live.liveMap.findChannelIndex(name));
        return reading.hasValue ? std::optional<double>(reading.shown) : std::nullopt;
    };
    QuickTuneContent content;
    content.look = {QuickTuneGrid::of(settings), showsPast(live), settings.backgroundColour(),
                    settings.colourScheme() == plainColourScheme ? Colours::plainText : Colours::white};
    content.mixture = mixtureBarOf({valueOf("wboLambda"), valueOf("lambdaTarget"), valueOf("wboAFR")},
                                   settings.displayAFRGauge);
    for (int cell = 0; cell < eAppSettings::quickTuneCells; ++cell)
        if (content.look.grid.contains(cell))
            content.cells[cell] =
                cellOf(readChannel(live, quickTuneChannel(settings, live.liveMap, cell)), alarmsLit);
    return content;
}
