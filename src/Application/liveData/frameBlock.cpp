/*
 * Maps the memory of one block of frames, aligned to the page size so that a huge page can back
 * it.
 */
#include "Application/liveData/frameBlock.h"

#include <sys/mman.h>

#include <cstdint>
#include <new>

FrameBlock::FrameBlock() {
    // Twice the size holds an aligned page; the rest goes back.
    void* const taken = mmap(nullptr, 2 * pageSize, PROT_READ | PROT_WRITE,
                             MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    if (taken == MAP_FAILED) throw std::bad_alloc();
    auto* const start = static_cast<std::byte*>(taken);
    // The distance up to the next multiple of the page size, 0 if the start is one. `munmap`
    // refuses a length of 0, hence the test below.
    const std::size_t before = -reinterpret_cast<std::uintptr_t>(start) % pageSize;
    if (before > 0) munmap(start, before);
    munmap(start + before + pageSize, pageSize - before);
    madvise(start + before, pageSize, MADV_HUGEPAGE);
    m_frames = reinterpret_cast<eLogFrame*>(start + before);
}

FrameBlock::~FrameBlock() {
    if (m_frames) munmap(m_frames, pageSize);
}
