#pragma once

#include <cstddef>
#include <vector>

/// New memory for much data that is written once, on huge pages where the system grants them: on small ones,
/// to touch it can take longer than all that is done with it. It starts at a whole page, and holds zeros.
class HugePages {
public:
    static constexpr std::size_t pageSize = 2 << 20;

    static void* take(std::size_t size);
    static void giveBack(void* memory, std::size_t size);
};

template <typename Item>
struct HugePageAllocator {
    using value_type = Item;

    HugePageAllocator() = default;
    template <typename Other>
    HugePageAllocator(const HugePageAllocator<Other>&) {}

    Item* allocate(std::size_t count) { return static_cast<Item*>(HugePages::take(count * sizeof(Item))); }
    void deallocate(Item* items, std::size_t count) { HugePages::giveBack(items, count * sizeof(Item)); }
    bool operator==(const HugePageAllocator&) const = default;
};

/// A vector for something out of every frame of a log. What is reserved and not used costs nothing.
template <typename Item>
using HugeVector = std::vector<Item, HugePageAllocator<Item>>;
