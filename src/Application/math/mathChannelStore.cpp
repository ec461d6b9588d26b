/*
 * Keeps the math channels in memory in step with their file and serves their values. Both kinds of
 * edit go through `change`, which reads the file, edits what it read, writes it back and hands it
 * to `adopt`. `adopt` is also the end of `load`, and the one place where definitions are replaced
 * and computed values dropped. Two sets of values share the definitions: one over the frames
 * shown, one over those set aside.
 */
#include "Application/math/mathChannelStore.h"

#include "Application/liveData/liveData.h"
#include "Application/math/mathChannelsFile.h"
#include "Application/math/mathReferences.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/log.h>

// Both sets of values are given `m_definitions` itself, so it has to be declared before them and
// is assigned to, never replaced.
MathChannelStore::MathChannelStore(LiveData& live)
    : m_live(live), m_values(live, live.frames, m_definitions),
      m_valuesAside(live, live.aside, m_definitions) {
    m_live.liveMap.mathChannels = this;
}

MathChannelStore::~MathChannelStore() {
    m_live.liveMap.mathChannels = nullptr;
}

// After a failed read the store has no channels, and the error kept here makes `change` refuse.
void MathChannelStore::load(const wxString& path) {
    auto read = readMathChannels(path);
    m_path = path;
    m_loadError = read ? wxString() : read.error();
    if (!read) wxLogStatus("%s", m_loadError);
    adopt(read ? std::move(*read) : MathChannels());
}

Result<int> MathChannelStore::addOrUpdate(int id, const MathChannelInput& input) {
    Result<int> stored = id;
    // `change` runs this before it returns, so `stored` then holds the new id.
    const auto saved = change([&](MathChannels& channels) -> Result<void> {
        stored = channels.addOrUpdate(
            id, input, [this](const wxString& name) { return logChannelIdByName(m_live.liveMap, name); });
        return stored ? Result<void>() : Failure{stored.error()};
    });
    return saved ? stored : Failure{saved.error()};
}

Result<void> MathChannelStore::remove(int id) {
    return change([=](MathChannels& channels) { return channels.remove(id); });
}

Result<void> MathChannelStore::change(const std::function<Result<void>(MathChannels&)>& edit) {
    if (!m_loadError.empty()) return Failure{m_loadError};
    // Taken before the file is read and held until it is written, so that no other holder of the
    // lock can save in between and lose its channels.
    const SharedFileLock lock(m_path);
    Result<MathChannels> channels = readMathChannels(m_path);
    if (!channels) return Failure{channels.error()};
    if (const auto edited = edit(*channels); !edited) return edited;
    const Result<void> saved = writeMathChannels(m_path, *channels);
    // Also brings in what other clients have saved since the last read.
    if (saved) adopt(std::move(*channels));
    return saved;
}

void MathChannelStore::adopt(MathChannels definitions) {
    m_definitions = std::move(definitions);
    m_values.definitionsChanged();
    m_valuesAside.definitionsChanged();
    ++m_revision;
}

std::vector<int> MathChannelStore::ids() const {
    std::vector<int> all;
    for (const auto& [id, channel] : m_definitions.channels)
        all.push_back(id);
    return all;
}

wxString MathChannelStore::displayName(int id) const {
    const MathChannel* channel = findById(id);
    return channel ? channel->name : wxString::Format("math.(missing %d)", id);
}

wxString MathChannelStore::unit(int id) const {
    const MathChannel* channel = findById(id);
    return channel ? channel->unit : wxString();
}

std::span<const float> MathChannelStore::samples(int id, int frame) {
    // Has to be decided before `frame` is replaced by a real number below.
    const bool isAside = frame == newestFrame && m_live.isLogOpened() && !m_live.history.empty();
    if (frame == newestFrame) frame = (isAside ? m_live.aside : m_live.frames).storedFrameCount() - 1;
    const MathChannelCache& cache = (isAside ? m_valuesAside : m_values).channelInfo(id);
    const std::size_t count = cache.samplesPerFrame;
    // Without frames the newest is −1, which must be caught before the product turns unsigned. An
    // unknown id has no values and ends here too.
    if (frame < 0 || frame * count >= cache.values.size()) return {};
    return std::span(cache.values).subspan(frame * count, count);
}
