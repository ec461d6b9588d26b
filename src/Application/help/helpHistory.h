#pragma once

#include <wx/string.h>

#include <vector>

/// The last pages that a viewer showed, as finished HTML.
///
/// A new page takes the place behind the one on the screen, and the pages beyond it stay within reach.
class HelpHistory {
public:
    static constexpr int capacity = 19;

    /// False when it is the page on the screen already, which changes nothing.
    bool add(const wxString& page) {
        if (m_index >= 0 && m_pages[m_index] == page) return false;
        if (m_index == capacity - 1)
            m_pages.erase(m_pages.begin());
        else
            ++m_index;
        if (m_index == std::ssize(m_pages)) m_pages.emplace_back();
        m_pages[m_index] = page;
        return true;
    }

    /// `step` is −1 for the previous page and 1 for the next.
    bool canMove(int step) const { return m_index + step >= 0 && m_index + step < std::ssize(m_pages); }
    const wxString& move(int step) { return m_pages.at(m_index += step); }

private:
    std::vector<wxString> m_pages;
    int m_index = -1; ///< of the page on the screen
};
