/*
 * Puts a gauge into a child window and gives it a menu for its type, its size and the channel's
 * settings. Refreshing goes through update, which reads the channel's content and hands it to the
 * gauge panel. m_type decides how the gauge is drawn and also how setSize measures the window, so
 * the type has to be set before the size.
 */
#include "UI/gauges/gaugeChild.h"

#include "Application/liveData/liveData.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/desktops/childrenManager.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/popupMenu.h"
#include "UI/gauges/logChannelWindow.h"

#include <algorithm>

namespace {

/// By `eGaugeChild::Size`: the inner side of a dial, else the outer size of the window.
struct GaugeSize {
    int dial, width, tileHeight, barHeight;
};
constexpr GaugeSize sizes[] = {{128, 128, 100, 110}, {198, 193, 120, 130}, {256, 250, 140, 150}};

} // namespace

eGaugeChild::eGaugeChild(MdiArea& area, int channel)
    : eChildFrame(area, {.title = liveLogMap().entryAt(channel).userName}), m_channel(channel),
      m_gauge(new eGauge(this)) {
    m_gauge->Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent&) { showMenu(); });
}

void eGaugeChild::setType(GaugeType type) {
    m_type = type;
    // The frame around the client area is added because the limit of a dial applies to its inside.
    const wxSize chrome = GetSize() - GetClientSize();
    const int side = sizes[0].dial;
    SetMinSize(type == GaugeType::round ? chrome + wxSize(side, side) : wxSize(100, 100));
    update();
}

void eGaugeChild::setSize(Size size) {
    const GaugeSize& wanted = sizes[static_cast<int>(size)];
    // A dial must be square inside, so its client area is set; the other types get an outer size.
    // At 96 DPI medium makes a dial of 198 x 198 inside, but a bar window of 193 x 130 outside.
    if (m_type == GaugeType::round)
        SetClientSize(scaled(wxSize(wanted.dial, wanted.dial)));
    else
        SetSize(
            scaled(wxSize(wanted.width, m_type == GaugeType::bar ? wanted.barHeight : wanted.tileHeight)));
}

void eGaugeChild::fitToContents() {
    setType(static_cast<GaugeType>(appSettings().getValue(Option::defaultGaugeType)));
    setSize(static_cast<Size>(appSettings().getValue(Option::gaugesSize)));
}

void eGaugeChild::getState(eChildState& state) {
    // The state holds the type's number, so reordering GaugeType would change what an earlier
    // state means.
    state[0] = static_cast<int>(m_type);
}

void eGaugeChild::setState(const eChildState& state) {
    setType(static_cast<GaugeType>(state.within(0, 0, static_cast<int>(GaugeType::bar), 0)));
}

void eGaugeChild::update() {
    // The blink phase comes from the shared manager, so that gauges with an alarm blink in step.
    m_gauge->show(m_type, readGauge(liveData(), m_channel, m_type), childrenManager().areAlarmsLit());
}

void eGaugeChild::showMenu() {
    const auto type = [this](Text text, GaugeType chosen) {
        // The action runs after this helper has returned, so it needs its own copy of the chosen
        // type.
        return MenuRow{localizedText(text), [=, this] {
                           setType(chosen);
                           if (m_type == GaugeType::round && !isFixed() && !isMaximized()) makeSquare();
                       }};
    };
    const auto size = [this](Text text, Size chosen) {
        return MenuRow{localizedText(text), [=, this] {
                           if (isMaximized()) toggleMaximized();
                           setSize(chosen);
                       }};
    };
    const MenuRows types{type(Text::gaugeRound, GaugeType::round), type(Text::gaugeValue, GaugeType::value),
                         type(Text::gaugeBar, GaugeType::bar)};
    const MenuRows sizes{size(Text::sizeSmall, Size::small), size(Text::sizeMedium, Size::medium),
                         size(Text::sizeBig, Size::big)};
    showPopupMenu(*this, {{.label = localizedText(Text::gaugeType), .submenu = types},
                          {.label = localizedText(Text::size), .enabled = !isFixed(), .submenu = sizes},
                          {.label = localizedText(Text::channelProperties),
                           .run = [this] { editChannelSettings(m_channel); }}});
    area().fitScrollBars();
}

void eGaugeChild::makeSquare() {
    const wxSize size = GetClientSize();
    // The shorter side wins, but not below the small dial: 300 x 180 becomes 180 x 180, while 90 x
    // 200 becomes 128 x 128 at 96 DPI.
    const int side = std::max(std::min(size.x, size.y), scaled(sizes[0].dial));
    SetClientSize(side, side);
}
