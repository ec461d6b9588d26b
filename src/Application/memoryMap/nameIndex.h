#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string_view>
#include <vector>

/// A name to look up, written as a literal or held in a text; neither is copied.
class SymbolName {
public:
    SymbolName(const char* name) : m_narrow(name) {}
    SymbolName(const wxString& name) : m_wide(name.wc_str(), name.length()) {}

    std::size_t length() const { return m_wide.data() ? m_wide.length() : m_narrow.length(); }
    wchar_t operator[](std::size_t i) const {
        return m_wide.data() ? m_wide[i] : static_cast<unsigned char>(m_narrow[i]);
    }
    friend bool operator==(SymbolName a, SymbolName b) {
        for (std::size_t i = 0; i < a.length() && i < b.length(); ++i)
            if (a[i] != b[i]) return false;
        return a.length() == b.length();
    }

private:
    std::string_view m_narrow;
    std::wstring_view m_wide;
};

/// Finds the place of a name in a list. The program looks variables up by name wherever it needs one, also
/// while it paints, so a lookup must cost next to nothing.
class NameIndex {
public:
    enum class Case { sensitive, ignored };

    explicit NameIndex(Case letterCase) : m_case(letterCase) {}

    void clear();
    /// The name gets the next index. Of equal names the first one is found.
    void add(const wxString& name);
    /// −1 when there is none.
    int find(SymbolName name) const;

private:
    static std::uint32_t hash(SymbolName name);
    bool equal(SymbolName a, SymbolName b) const;
    std::size_t slotOf(SymbolName name) const;
    void insert(int index);
    void rehash(std::size_t slots);

    Case m_case;
    std::vector<wxString> m_names;
    std::vector<int> m_slots; ///< open addressing; −1 = free
};
