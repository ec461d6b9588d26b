#pragma once

#include <wx/string.h>

#include <algorithm>
#include <string_view>
#include <vector>

/// A name to look up, written as a literal or held in a text; neither is copied.
class SymbolName {
public:
    SymbolName(const char* name) : m_narrow(name) {}
    SymbolName(const wxString& name) : m_wide(name.wc_str(), name.length()) {}

    /// Marks a name that the definition may lack, for code that rightly asks whether it is there. Any other
    /// name that the newest definition lacks is a slip, and fails the tests:
    ///
    ///     if (map.getVariable(ifDefined("dynoShowMixture"))) …
    friend SymbolName ifDefined(SymbolName name) {
        name.m_mayBeMissing = true;
        return name;
    }
    bool mayBeMissing() const { return m_mayBeMissing; }

    /// Calls the function with a view of the characters, which are narrow or wide.
    template <typename Function>
    auto visit(Function function) const {
        return m_wide.data() ? function(m_wide) : function(m_narrow);
    }

    friend bool operator==(SymbolName a, const wxString& b) {
        const std::wstring_view wide(b.wc_str(), b.length());
        return a.visit([wide](auto narrowOrWide) { return std::ranges::equal(narrowOrWide, wide); });
    }

private:
    std::string_view m_narrow;
    std::wstring_view m_wide;
    bool m_mayBeMissing = false;
};

SymbolName ifDefined(SymbolName name);

/// Finds the place of a name in a list. The program looks variables up by name wherever it needs one, also
/// while it paints, so a lookup must cost next to nothing.
class NameIndex {
public:
    enum class Case { sensitive, ignored };

    explicit NameIndex(Case letterCase) : m_case(letterCase) {}

    /// Begins a new list, of names from this definition file.
    void clear(const wxString& definition = {});
    /// The name gets the next index. Of equal names the first one is found.
    void add(const wxString& name);
    /// −1 when there is none.
    int find(SymbolName name) const;

    /// Hears of every name that is missing without `ifDefined`. The test programs set it.
    static inline void (*onMissingName)(const wxString& definition, const wxString& name) = nullptr;

private:
    bool equal(SymbolName a, const wxString& b) const;
    std::size_t slotOf(SymbolName name) const;
    void insert(int index);
    void rehash(std::size_t slots);

    Case m_case;
    wxString m_definition;
    std::vector<wxString> m_names;
    std::vector<int> m_slots; ///< open addressing; −1 = free
};
