/*
 * Checks that the graph pages and the saved view state of a log graph stay in step when pages are
 * added, moved or removed. The pages hold names and channels; the state is a flat block of words
 * with the shown page, a mark and weights per page and strip. Tests give the pages recognizable
 * values, change the order and compare the resulting sequence.
 */
#include "Application/desktops/graphPages.h"
#include "Application/logView/graphLogState.h"

#include <gtest/gtest.h>

namespace {

// Joins the names without a separator; with names of one letter the result reads as the order of
// the pages.
wxString namesOf(const GraphPages& pages) {
    wxString names;
    for (int i = 0; i < pages.count; ++i)
        names += pages.pages[i].name;
    return names;
}

/// The pages' weights are 1, 2, 3 … in every strip.
eChildState stateShowing(int page) {
    eChildState state;
    state[eGraphLogState::currentPage] = page;
    state[eGraphLogState::mark] = eGraphLogState::marked;
    for (int i = 0; i < eGraphLogState::pageCount; ++i)
        for (int strip = 0; strip < eGraphLogState::stripsPerPage; ++strip)
            state[eGraphLogState::weightWord(i, strip)] = i + 1;
    return state;
}

// One strip is enough to look at, because stateShowing() gives a page the same weight in its
// strips.
std::vector<int> firstWeights(const eChildState& state, int count) {
    std::vector<int> weights;
    for (int i = 0; i < count; ++i)
        weights.push_back(state[eGraphLogState::weightWord(i, 7)]);
    return weights;
}

} // namespace

TEST(GraphPages, ChannelsGoWithTheirPage) {
    GraphPages pages;
    // The default pages are removed first; one must remain, so it is overwritten instead.
    while (pages.count > 1)
        pages.remove(1);
    pages.pages[0] = {"a", {10}};
    for (const char* name : {"b", "c", "d"})
        EXPECT_TRUE(pages.append(name));
    EXPECT_EQ(pages.pages[3].channels, GraphPages::emptyChannels);
    EXPECT_TRUE(pages.move(0, 2));
    EXPECT_EQ(namesOf(pages), "bcad");
    EXPECT_EQ(pages.pages[2].channels[0], 10);
    EXPECT_TRUE(pages.move(3, 1));
    EXPECT_EQ(namesOf(pages), "bdca");
    EXPECT_TRUE(pages.remove(1));
    EXPECT_EQ(namesOf(pages), "bca");
    // Three pages are left, so index 3 is no valid target.
    EXPECT_FALSE(pages.move(0, 3));
    while (pages.append("x")) {
    }
    EXPECT_EQ(pages.count, 20);
    while (pages.remove(0)) {
    }
    EXPECT_EQ(pages.count, 1);
}

TEST(GraphLogState, StoredBlocksFollowTheirPages) {
    eChildState state = stateShowing(4);
    // The last argument is the index of the last page in use. Weight 3 leaves, 4 and 5 move down,
    // the freed place 4 gets 1000, and page 5 with weight 6 stays untouched.
    eGraphLogState::insertOrRemovePage(state, 2, false, 4);
    EXPECT_EQ(state[0], 3);
    EXPECT_EQ(firstWeights(state, 6), (std::vector<int>{1, 2, 4, 5, 1000, 6}));

    state = stateShowing(4);
    eGraphLogState::insertOrRemovePage(state, 4, false, 4);
    EXPECT_EQ(state[0], 3);

    state = stateShowing(19);
    eGraphLogState::insertOrRemovePage(state, 0, false, 19);
    EXPECT_EQ(firstWeights(state, 20).back(), 1000);
    // With all twenty blocks shifted, this word still has to be 0: the shift must not reach beyond
    // the weights.
    EXPECT_EQ(state[eGraphLogState::selectedChannel], 0);

    state = stateShowing(2);
    eGraphLogState::movePage(state, 0, 3);
    EXPECT_EQ(state[0], 1);
    EXPECT_EQ(firstWeights(state, 5), (std::vector<int>{2, 3, 4, 1, 5}));
}

TEST(GraphLogState, ABlockThatNoLogGraphWroteOnlyChangesItsPage) {
    // The mark is not set here, so the words must not be taken for weights. The shown page goes
    // from 4 to 3 to 0, after which the block equals a new one; a shifted word or a 1000 would
    // show.
    eChildState state;
    state[0] = 4;
    eGraphLogState::insertOrRemovePage(state, 1, false, 5);
    eGraphLogState::movePage(state, 3, 0);
    eChildState expected;
    EXPECT_EQ(state, expected);
}
