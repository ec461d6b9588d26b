/*
 * Maps zeroed memory aligned to huge pages and unmaps it again. Both directions round the size
 * with wholePages, so giveBack needs the size that take was given.
 */
#include "Foundation/helpers/hugePages.h"

#include <sys/mman.h>

#include <cstdint>
#include <new>

namespace {

std::size_t wholePages(std::size_t size) {
    return (size + HugePages::pageSize - 1) / HugePages::pageSize * HugePages::pageSize;
}

} // namespace

void* HugePages::take(std::size_t size) {
    // One page more holds aligned ones; the rest goes back.
    size = wholePages(size);
    void* const taken = mmap(nullptr, size + pageSize, PROT_READ | PROT_WRITE,
                             MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    if (taken == MAP_FAILED) throw std::bad_alloc();
    auto* const start = static_cast<std::byte*>(taken);
    // Bytes up to the next page boundary: a start at 0x201000 gives 0x1FF000.
    const std::size_t before = -reinterpret_cast<std::uintptr_t>(start) % pageSize;
    if (before > 0) munmap(start, before);
    munmap(start + before + size, pageSize - before);
    // Only advice: if refused, the memory works on small pages.
    madvise(start + before, size, MADV_HUGEPAGE);
    return start + before;
}

void HugePages::giveBack(void* memory, std::size_t size) {
    munmap(memory, wholePages(size));
}
