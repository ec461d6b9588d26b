/*
 * Maps names to their positions in a list through a hash table with linear probing. `add` keeps at
 * least half of the slots free, so the probing in `slotOf` always meets the name or a free slot
 * and ends. `find` reports a name that it lacks, unless the caller marked it with `ifDefined`.
 */
#include "Application/memoryMap/nameIndex.h"

namespace {

constexpr wchar_t lower(wchar_t letter) {
    return letter >= L'A' && letter <= L'Z' ? letter + (L'a' - L'A') : letter;
}

/// Length and last letters tell nearly all names of a definition apart.
std::uint32_t hash(SymbolName name) {
    // Letters are hashed in lower case for both kinds of index; `equal` then decides whether case
    // matters.
    return name.visit([](auto text) {
        constexpr std::size_t letters = 10;
        auto sum = static_cast<std::uint32_t>(text.length());
        for (const wchar_t letter : text.substr(text.length() - std::min(letters, text.length())))
            sum = (sum ^ lower(letter)) * 16777619u;
        // The slot comes from the low bits alone, so the high ones are mixed into them.
        return sum ^ sum >> 16;
    });
}

} // namespace

void NameIndex::clear(const wxString& definition) {
    m_definition = definition;
    m_names.clear();
    m_slots.clear();
}

void NameIndex::add(const wxString& name) {
    m_names.push_back(name);
    // The first name makes 64 slots, the 33rd 128. The size stays a power of two, which the mask
    // in `slotOf` needs.
    if (m_names.size() * 2 > m_slots.size()) {
        rehash(std::max<std::size_t>(64, m_slots.size() * 2));
    } else {
        insert(static_cast<int>(m_names.size()) - 1);
    }
}

int NameIndex::find(SymbolName name) const {
    const int index = m_slots.empty() ? -1 : m_slots[slotOf(name)];
    if (index < 0 && onMissingName && !name.mayBeMissing())
        onMissingName(m_definition, name.visit([](auto text) { return wxString(text.data(), text.size()); }));
    return index;
}

/// The slot that holds the name, or the free one where it belongs.
std::size_t NameIndex::slotOf(SymbolName name) const {
    const std::size_t last = m_slots.size() - 1;
    std::size_t slot = hash(name) & last;
    while (m_slots[slot] >= 0 && !equal(name, m_names[m_slots[slot]]))
        slot = (slot + 1) & last;
    return slot;
}

void NameIndex::insert(int index) {
    int& slot = m_slots[slotOf(m_names[index])];
    // A taken slot holds an equal name, and the earlier index stays.
    if (slot < 0) slot = index;
}

void NameIndex::rehash(std::size_t slots) {
    m_slots.assign(slots, -1);
    for (int i = 0; i < static_cast<int>(m_names.size()); ++i)
        insert(i);
}

bool NameIndex::equal(SymbolName a, const wxString& b) const {
    if (m_case == Case::sensitive) return a == b;
    const std::wstring_view wide(b.wc_str(), b.length());
    return a.visit([wide](auto text) {
        return std::ranges::equal(text, wide,
                                  [](wchar_t x, wchar_t y) { return x == y || lower(x) == lower(y); });
    });
}
