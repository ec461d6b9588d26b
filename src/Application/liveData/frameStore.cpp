/*
 * Keeps recorded frames in blocks of equal size, with at most one provisional frame behind them
 * that the next recorded one overwrites. Frame numbers count from `m_offset`, which lets frames be
 * cut off at the front without moving the rest. Adding a frame raises only the change count,
 * rewriting values gives a new revision, and clearing or cutting gives a new generation as well.
 */
#include "Application/liveData/frameStore.h"

#include "Application/liveData/logMapEntry.h"

#include <algorithm>
#include <tuple>

namespace {

constexpr int blockFrames = FrameBlock::capacity;

// One counter serves all stores, so a revision or generation still identifies its contents after
// `swap` has moved them to another store.
int nextNumber() {
    static int number = 0;
    return ++number;
}

} // namespace

eFrameStore::eFrameStore() : m_revision(nextNumber()), m_generation(nextNumber()) {}

int eFrameStore::record(std::span<const eLogFrame> frames) {
    const int taken = static_cast<int>(std::min<std::size_t>(frames.size(), capacity - m_recorded));
    // A full store takes nothing and keeps its provisional frame; a nearly full one takes the
    // first frames and returns how many.
    if (taken == 0) return 0;
    for (const eLogFrame& frame : frames.first(taken)) {
        placeBehindRecorded(frame);
        ++m_recorded;
    }
    m_hasProvisional = false;
    return taken;
}

void eFrameStore::showProvisional(const eLogFrame& frame) {
    placeBehindRecorded(frame);
    m_hasProvisional = true;
}

void eFrameStore::placeBehindRecorded(const eLogFrame& frame) {
    const std::size_t block = (m_offset + m_recorded) / blockFrames;
    // The block must exist before `at` reaches into it. If a provisional frame has already opened
    // it, the recorded frame that follows uses the same one.
    if (block == m_blocks.size()) m_blocks.emplace_back();
    at(m_recorded) = frame;
    ++m_changeCount;
}

const eLogFrame& eFrameStore::newestFrame() const {
    static constexpr eLogFrame zeros;
    return hasFrames() ? at(storedFrameCount() - 1) : zeros;
}

std::span<const eLogFrame> eFrameStore::recordedRun(int first) const {
    if (first < 0 || first >= m_recorded) return {};
    const int place = m_offset + first;
    const int inBlock = place % blockFrames;
    // A run ends with its block, as blocks do not adjoin in memory. To walk through everything,
    // callers go on at `first` plus the size of the run, until it is empty.
    return {&m_blocks[place / blockFrames][inBlock],
            static_cast<std::size_t>(std::min(blockFrames - inBlock, m_recorded - first))};
}

void eFrameStore::clearStoredFrames() {
    m_blocks.clear();
    m_offset = m_recorded = 0;
    m_hasProvisional = false;
    m_logMarker = unsavedFrames = 0;
    logName.clear();
    drivesBeside.clear();
    m_generation = nextNumber();
    m_revision = nextNumber();
}

// Cuts the store down to `count` frames from `first` on, in place. If blocks held 100 frames,
// keeping 30 from frame 250 would drop two blocks, leave an offset of 50 and keep one block.
void eFrameStore::copyFrames(int first, int count) {
    first = std::clamp(first, 0, m_recorded);
    m_recorded = std::clamp(count, 0, m_recorded - first);
    m_hasProvisional = false;
    m_offset += first;
    m_blocks.erase(m_blocks.begin(), m_blocks.begin() + m_offset / blockFrames);
    m_offset %= blockFrames;
    m_blocks.resize((m_offset + m_recorded + blockFrames - 1) / blockFrames);
    m_generation = nextNumber();
    m_revision = nextNumber();
}

void eFrameStore::annotate(const eLogMapEntry& channel, int firstFrame, std::span<const int> raws) {
    eLogMapEntry writer = channel;
    // Values beyond the last stored frame are dropped.
    const int count = std::min(static_cast<int>(raws.size()), storedFrameCount() - firstFrame);
    for (int i = 0; i < count; ++i) {
        writer.bindTo(at(firstFrame + i));
        writer.setRawValue(raws[i]);
    }
    m_revision = nextNumber();
}

void eFrameStore::swap(eFrameStore& other) {
    // The tuples hold references, so swapping them swaps the members themselves. A member that is
    // not listed here stays with its old store.
    const auto contents = [](eFrameStore& store) {
        return std::tie(store.m_blocks, store.m_offset, store.m_recorded, store.m_hasProvisional,
                        store.m_revision, store.m_generation, store.m_changeCount, store.m_logMarker,
                        store.logName, store.drivesBeside, store.unsavedFrames);
    };
    auto mine = contents(*this), others = contents(other);
    mine.swap(others);
}
