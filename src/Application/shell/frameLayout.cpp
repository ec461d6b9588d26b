/*
 * Computes where the main frame's panels go and how wide the side panels may be. It is plain
 * arithmetic on the values passed in, without windows or stored state. layOutFrame takes the
 * widths as given, so limits have to be applied beforehand with the other functions.
 */
#include "Application/shell/frameLayout.h"

#include <algorithm>

namespace {

constexpr int searchRowHeight = 25; ///< at 96 DPI
constexpr int eventLogHeight = 100;
constexpr int edgeStrip = 2;

} // namespace

FrameLayout layOutFrame(const FrameMeasures& m) {
    // Rounds the scale to whole pixels, at least one: 1.25 gives 1 and 1.5 gives 2.
    const int splitter = m.explorerShown ? std::max(1, static_cast<int>(m.displayScale + 0.5)) : 0;
    const int explorer = m.explorerShown ? m.explorerWidth : m.explorerHidesItself ? edgeStrip : 0;
    const int left = explorer + splitter;
    const int searchRow = static_cast<int>(m.displayScale * searchRowHeight);
    const int eventLog = m.eventLogShown ? eventLogHeight : 0;
    const int statusTop = m.height - m.statusBarHeight;
    const int bottom = statusTop - eventLog; ///< of everything above the event log
    const int help = m.helpPanelShown ? m.helpPanelWidth : 0;

    // Sizes that are differences are held at 0, since a small frame would make them negative. The
    // desktop bar always leaves room for the help panel's width, which is its button's while
    // hidden; the child windows give way only to an open panel and otherwise reach the right edge
    // below the button.
    return {
        .searchIcon = {0, 0, searchRow, searchRow},
        .searchBox = {searchRow, 0, std::max(0, explorer - searchRow), searchRow},
        .explorer = {0, searchRow, explorer, std::max(0, bottom - searchRow)},
        .splitter = {explorer, 0, splitter, std::max(0, bottom)},
        .desktopBar = {left, 0, std::max(0, m.width - left - m.helpPanelWidth), m.desktopBarHeight},
        .mdiArea = {left, m.desktopBarHeight, std::max(0, m.width - left - help),
                    std::max(0, bottom - m.desktopBarHeight)},
        .helpPanel = {m.width - m.helpPanelWidth, 0, m.helpPanelWidth,
                      m.helpPanelShown ? std::max(0, bottom) : m.desktopBarHeight},
        .eventLog = {0, bottom, m.width, eventLog},
        .statusBar = {0, statusTop, m.width, m.statusBarHeight},
    };
}

int allowedExplorerWidth(int wanted, int frameWidth, int splitterWidth, int helpPanelWidth) {
    // The upper limit must not fall below the lower one, or std::clamp is undefined. Frame 120,
    // splitter 1 and help 30 leave -11, so the limit becomes 10.
    const int widest = std::max(minExplorerWidth, frameWidth - minMdiWidth - splitterWidth - helpPanelWidth);
    return std::clamp(wanted, minExplorerWidth, widest);
}

int allowedHelpPanelWidth(int wanted, int frameWidth, int explorerWidth) {
    // The minimum is applied last and wins in a narrow frame, so an open panel is at least 31
    // wide.
    return std::max(collapsedHelpWidth + 1, std::min(wanted, frameWidth - explorerWidth - minMdiWidth));
}

PanelSpace fitPanels(int frameWidth, PanelSpace wanted, int helpPanelWidth) {
    const int free = frameWidth - minMdiWidth - wanted.explorerWidth;
    // Between 0 and the panel's width, only the panel goes.
    if (wanted.helpPanelShown && free < helpPanelWidth) wanted.helpPanelShown = false;
    // Frame 300 with explorer 250 leaves -50, so the explorer shrinks to 200.
    if (free < 0) wanted.explorerWidth = std::max(minExplorerWidth, frameWidth - minMdiWidth);
    return wanted;
}
