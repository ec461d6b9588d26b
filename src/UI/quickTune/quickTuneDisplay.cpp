/*
 * Shows the quick tune picture and lets the user change its grid, channels and mixture unit with
 * the mouse. `rebuild` reads live data and settings into one content object, and the view repaints
 * the parts that differ. Menu and double click write into the shared application settings and end
 * in `keepSettings`, which redraws and saves. No copy of the settings is held here, so each redraw
 * and each hit test goes by their present state.
 */
#include "UI/quickTune/quickTuneDisplay.h"

#include "Application/liveData/liveData.h"
#include "Application/quickTune/quickTunePicture.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/settings/optionsFile.h"
#include "Foundation/texts/textNames.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/popupMenu.h"
#include "UI/gauges/logChannelWindow.h"
#include "UI/plot/chartView.h"
#include "UI/plot/pixelPainting.h"

#include <wx/log.h>

/// Sends only those cells to the screen that changed.
class QuickTuneView : public ChartView {
public:
    using ChartView::ChartView;

    // The content is kept because `paint` may need it again at another size. The changed parts
    // come in physical pixels and are converted to window units; the extra unit on each side
    // covers what rounding cuts off.
    void show(QuickTuneContent content) {
        m_content = std::move(content);
        for (const PixelRect& part : m_picture.show(m_content, format(), faces()))
            RefreshRect(wxRect(FromPhys(wxPoint(part.x, part.y)), FromPhys(wxSize(part.width, part.height)))
                            .Inflate(1),
                        false);
    }

private:
    void paint(wxDC& dc) override {
        m_picture.show(m_content, format(), faces()); // for another size
        paintPixels(dc, m_picture.pixels());
    }

    QuickTuneContent m_content;
    QuickTunePicture m_picture;
};

eQuickTuneDisplay::eQuickTuneDisplay(MdiArea& area)
    : eChildFrame(area, {.size = {400, 250}, .minimumSize = {400, 250}}), m_view(new QuickTuneView(this)) {
    // Bound to the view, because mouse events do not travel up to the parent window. A place
    // without a cell counts as the mixture bar.
    m_view->Bind(wxEVT_RIGHT_DOWN, [this](wxMouseEvent& event) {
        const std::optional<int> cell = cellAt(event);
        cell ? showCellMenu(*cell) : showBarMenu();
    });
    m_view->Bind(wxEVT_LEFT_DCLICK, [this](wxMouseEvent& event) {
        const std::optional<int> cell = cellAt(event);
        cell ? chooseChannel(*cell) : showAfr(!appSettings().displayAFRGauge);
    });
    rebuild();
}

void eQuickTuneDisplay::rebuild() {
    m_view->show(readQuickTune(liveData(), appSettings(), childrenManager().areAlarmsLit()));
}

/// Figures that change faster cannot be read.
void eQuickTuneDisplay::update() {
    // `exchange` returns the old flag while flipping it: the first tick finds false and rebuilds,
    // the second finds true and is skipped, the third rebuilds again. Direct calls of `rebuild`
    // leave this rhythm alone.
    if (!std::exchange(m_skipsTick, !m_skipsTick)) rebuild();
}

std::optional<int> eQuickTuneDisplay::cellAt(const wxMouseEvent& event) const {
    const wxSize size = m_view->GetClientSize();
    // Mouse position and client size are both in window units, so they need no conversion to the
    // physical pixels of the picture.
    return QuickTuneGrid::of(appSettings()).cellAt(event.GetX(), event.GetY(), size.x, size.y);
}

void eQuickTuneDisplay::showBarMenu() {
    const bool afr = appSettings().displayAFRGauge;
    showPopupMenu(*this, {{.label = "Lambda", .run = [this] { showAfr(false); }, .checked = !afr},
                          {.label = "AFR", .run = [this] { showAfr(true); }, .checked = afr}});
}

void eQuickTuneDisplay::showCellMenu(int cell) {
    MenuRows sizes;
    // Each entry copies its `columns` and `rows`, since it runs after the loops have ended. The
    // label names the columns first: "3x2" is three columns in two rows.
    for (int rows = QuickTuneGrid::fewest; rows <= QuickTuneGrid::most; ++rows)
        for (int columns = QuickTuneGrid::fewest; columns <= QuickTuneGrid::most; ++columns)
            sizes.push_back({wxString::Format("%dx%d", columns, rows), [=, this] {
                                 appSettings().quickTuneGridWidth = columns;
                                 appSettings().quickTuneGridHeight = rows;
                                 keepSettings();
                             }});

    const int channel = quickTuneChannel(appSettings(), liveLogMap(), cell);
    // `noChannel` has no entry in the log map, so it must be sorted out before `entryAt`. The same
    // test disables the channel's properties below.
    const wxString name = menuLabelOf(channel == noChannel ? localizedText(Text::noneChoice)
                                                           : liveLogMap().entryAt(channel).userName);
    showPopupMenu(*this, {{.label = localizedText(Text::gridSize), .submenu = sizes},
                          {.label = localizedText(Text::setLogChannelPrefix) + name + ")",
                           .run = [=, this] { chooseChannel(cell); }},
                          {.label = localizedText(Text::propertiesOfChannel, name),
                           .run = [=] { editChannelSettings(channel); },
                           .enabled = channel != noChannel}});
}

void eQuickTuneDisplay::showAfr(bool afr) {
    // `exchange` stores the new choice and returns the old one, so picking the unit already shown
    // neither redraws nor writes the file.
    if (std::exchange(appSettings().displayAFRGauge, afr) != afr) keepSettings();
}

void eQuickTuneDisplay::chooseChannel(int cell) {
    const std::optional<int> chosen =
        ::chooseChannel(quickTuneChannel(appSettings(), liveLogMap(), cell), {}, ChannelOffer::frameChannels);
    if (!chosen) return;
    // The dialog answers with an index into the live log map, but the settings hold the channel's
    // id, or -1 for none. An answer without a value leaves the cell as it was.
    appSettings().quickTuneChannels[cell] = *chosen == noChannel ? -1 : liveLogMap().getChannelId(*chosen);
    keepSettings();
}

void eQuickTuneDisplay::keepSettings() {
    // The redraw comes first and does not depend on saving: if the file cannot be written, the new
    // settings still hold in memory and the failure is logged.
    rebuild();
    if (const auto saved = saveConfig(); !saved) wxLogError("%s", saved.error());
}
