/*
 * Keeps the page number and strip weights in a window's stored block valid while pages change.
 * Weights are whole thousandths there and plain factors outside. The functions that change pages
 * touch weights only in a marked block, since `completed` replaces those of an unmarked one
 * anyway.
 */
#include "Application/logView/graphLogState.h"

#include "Application/desktops/desktopModel.h"

#include <algorithm>
#include <cmath>

eChildState eGraphLogState::completed(eChildState state) {
    // The loop tests the mark, so the mark may only be set after it.
    for (int word = firstWeight; word < weightWord(pageCount, 0); ++word)
        if (state[mark] != marked || state[word] < 1) state[word] = plainWeight;
    state[mark] = marked;
    return state;
}

StripWeights eGraphLogState::weightsOf(const eChildState& state, int page) {
    StripWeights weights;
    for (int strip = 0; strip < stripsPerPage; ++strip)
        weights[strip] = double(state[weightWord(page, strip)]) / plainWeight;
    return weights;
}

void eGraphLogState::setWeights(eChildState& state, int page, const StripWeights& weights) {
    // 1.5 is stored as 1500. A weight that rounds to 0 counts as bad in `completed`.
    for (int strip = 0; strip < stripsPerPage; ++strip)
        state[weightWord(page, strip)] = static_cast<int>(std::lround(weights[strip] * plainWeight));
}

void eGraphLogState::insertOrRemovePage(eChildState& state, int page, bool inserted, int left) {
    std::int32_t& current = state[currentPage];
    if (!inserted) {
        if (page < current)
            --current;
        else if (page == current)
            current = std::min(left - 1, page);
    }
    if (state[mark] != marked) return;

    const auto row = [&](int index) { return state.words.begin() + weightWord(index, 0); };
    // Removing page 1 of 5 leaves 4: rows 2 to 4 move to 1 to 3, and row 4 becomes plain.
    if (!inserted && page < left) std::copy(row(page + 1), row(left + 1), row(page));
    const int freshRow = inserted ? page : left;
    std::fill_n(row(freshRow), stripsPerPage, plainWeight);
}

void eGraphLogState::movePage(eChildState& state, int from, int to) {
    state[currentPage] = indexAfterMove(state[currentPage], from, to);
    if (state[mark] != marked) return;

    // Rows are read from a copy, as a target row may not have been read yet.
    const eChildState before = state;
    for (int page = 0; page < pageCount; ++page)
        std::copy_n(before.words.begin() + weightWord(page, 0), stripsPerPage,
                    state.words.begin() + weightWord(indexAfterMove(page, from, to), 0));
}
