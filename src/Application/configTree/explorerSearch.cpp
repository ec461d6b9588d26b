#include "Application/configTree/explorerSearch.h"

#include <wx/tokenzr.h>

#include <algorithm>
#include <utility>

namespace {

/// What it scores in the rows of a page whose label does not have it.
constexpr int rowScore = 4;

/// What each word scores when the whole text is one of the rows, or several words stand there together.
int phraseScore(const wxString& rows, const wxString& text, bool isPhrase) {
    if (("\n" + rows).find("\n" + text + "\n") != wxString::npos) return 10;
    return isPhrase && rows.find(text) != wxString::npos ? 7 : 0;
}

/// What one word scores in one label.
int labelScore(const wxString& label, const wxString& word, bool inPlace) {
    if (label == word) return inPlace ? 14 : 10;
    if (label.find(word) != wxString::npos) return inPlace ? 7 : 5;
    return 0;
}

class Search {
public:
    Search(const ExplorerRecords& records, const wxString& text)
        : m_records(records.all()), m_text(text.Lower().Trim(false).Trim()),
          m_words(wxStringTokenize(m_text)), m_states(m_records.size()) {}

    ExplorerView run() {
        for (std::size_t i = 0; i < m_records.size(); ++i)
            score(i);

        ExplorerView view;
        for (std::size_t i = 0; i < m_states.size(); ++i)
            if (m_states[i].found || m_states[i].leadsToFound) view.shown.push_back(static_cast<int>(i));
        selectBest(view);
        return view;
    }

private:
    struct State {
        std::vector<int> wordScores; ///< where the word first occurred on the way from the top
        int depth = 0;
        int wordsFound = 0;
        int score = 0;
        auto rank() const { return std::pair(wordsFound, score); }
        bool found = false;   ///< it scores, or what holds it does
        bool isNamed = false; ///< no branch, and its label holds all words of the text as they stand there
        bool leadsToFound = false;
    };

    void score(std::size_t index) {
        const ExplorerRecord& record = m_records[index];
        State& state = m_states[index];
        const State* parent = record.parent < 0 ? nullptr : &m_states[record.parent];
        if (parent) state.depth = parent->depth + 1;
        const bool isPhrase = record.node && m_words.size() > 1;
        const bool holdsText = isPhrase && record.searchLabel.find(m_text) != wxString::npos;
        const int inPhrase = record.node ? phraseScore(record.searchParameters, m_text, isPhrase) : 0;
        for (std::size_t word = 0; word < m_words.size(); ++word) {
            int points = parent ? parent->wordScores[word] : 0;
            if (holdsText)
                points = std::max(points, record.searchLabel == m_text ? 14 : 7);
            else if (!points)
                points = labelScore(record.searchLabel, m_words[word], static_cast<int>(word) == state.depth);
            state.isNamed = holdsText && !record.node->isGroup();
            state.wordScores.push_back(points);
            const bool inRows = !points && record.searchParameters.find(m_words[word]) != wxString::npos;
            state.score += std::max(inRows ? rowScore : points, inPhrase);
            state.wordsFound += inRows || points;
        }
        state.found = m_words.empty() || state.score > 0 || (parent && parent->found);
        if (!state.found) return;
        for (int i = record.parent; i >= 0 && !m_states[i].leadsToFound; i = m_records[i].parent)
            m_states[i].leadsToFound = true;
    }

    /// Settings come before gauges and logs, then what bears the name, then what lies nearer to the top.
    bool isBetter(int a, int b) const {
        const bool isSetting = m_records[a].node;
        if (isSetting != static_cast<bool>(m_records[b].node)) return isSetting;
        if (m_states[a].isNamed != m_states[b].isNamed) return m_states[a].isNamed;
        return m_states[a].depth < m_states[b].depth;
    }

    void selectBest(ExplorerView& view) const {
        if (view.shown.empty()) return;
        view.selected = view.shown.front();
        if (m_words.empty()) return;

        const auto best = std::ranges::max(m_states, {}, &State::rank).rank();
        std::vector<char> isExpanded(m_records.size());
        view.selected = -1;
        bool topLevelIsBest = false;
        for (const int i : view.shown) {
            if (m_states[i].rank() != best) continue;
            topLevelIsBest |= m_records[i].parent < 0;
            if (view.selected < 0 || isBetter(i, view.selected)) view.selected = i;
            for (int above = m_records[i].parent; above >= 0; above = m_records[above].parent)
                isExpanded[above] = true;
        }
        if (topLevelIsBest) isExpanded[view.selected] = true;
        for (const int i : view.shown)
            if (isExpanded[i]) view.expanded.push_back(i);
    }

    std::span<const ExplorerRecord> m_records;
    wxString m_text;
    wxArrayString m_words;
    std::vector<State> m_states;
};

} // namespace

ExplorerView searchExplorer(const ExplorerRecords& records, const wxString& text) {
    return Search(records, text).run();
}
