#pragma once

#include "Application/desktops/childState.h"
#include "Application/logView/stripLayout.h"

/// How a log graph window looks on one desktop, as its `eChildState` holds it:
///
///     word 0          the page shown
///     word 1          `marked` once a log graph window has written the block
///     words 2 … 161   weight × 1000 of the strips: 20 pages with 8 strips each
///     word 162        channel of the conditional marking + 1; 0 for none
///
/// Pages are added, removed and moved while windows are stored on other desktops. Their blocks follow through
/// the functions below.
namespace eGraphLogState {

inline constexpr int currentPage = 0;
inline constexpr int mark = 1;
inline constexpr int marked = 0x474C4801;
inline constexpr int firstWeight = 2;
inline constexpr int stripsPerPage = 8;
inline constexpr int pageCount = 20;
inline constexpr int selectedChannel = 162;
inline constexpr int plainWeight = 1000;

inline int weightWord(int page, int strip) {
    return firstWeight + page * stripsPerPage + strip;
}

/// The block as a window works with it: marked, and with plain weights where it had none or bad ones.
eChildState completed(eChildState state);

StripWeights weightsOf(const eChildState& state, int page);
void setWeights(eChildState& state, int page, const StripWeights& weights);

/// `left` is the number of pages after the change.
void insertOrRemovePage(eChildState& state, int page, bool inserted, int left);
void movePage(eChildState& state, int from, int to);

} // namespace eGraphLogState
