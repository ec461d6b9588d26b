/*
 * Paints a bar of tabs and passes mouse, wheel and timer input on to a strip object, which keeps
 * the layout, the selection and the movement. The handlers for mouse and timer end in `follow`,
 * which brings the rest in line: it updates the menu of desktops, keeps the timer going while
 * something moves, and asks for a repaint. Painting only reads the strip, so a change made without
 * that step stays unseen until the next repaint.
 */
#include "UI/desktops/tabbedView.h"

#include "Application/shell/commandTable.h"
#include "Foundation/helpers/textHelpers.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/popupMenu.h"
#include "UI/framework/textField.h"

#include <wx/dcbuffer.h>
#include <wx/menu.h>
#include <wx/settings.h>

#include <algorithm>

namespace {

constexpr int animationStep = 15; ///< milliseconds

/// So that "Dashboard" and "Desktop 10" are seen whole beside a padlock.
constexpr double labelPoints = 8.5;
constexpr int labelMargin = 4; ///< pixels, of both sides together

/// A tab and the bar itself are painted in two bands, a lower and an upper one.
struct Bands {
    Rgb lower, upper;
};

// The two constants below are filled by position, so a field added or moved here shifts the
// colours in both.
struct BarColours {
    Bands inactive; ///< and the bar
    Bands hovered, active;
    Rgb activeText;
    Rgb emptySlot, shadow; ///< of a dragged tab
    Rgb arrow, hoveredArrow;
};

constexpr BarColours darkColours{{{54, 54, 54}, {54, 54, 54}},
                                 {{28, 151, 234}, {28, 151, 234}},
                                 {{0, 96, 170}, {0, 96, 170}},
                                 {255, 255, 255},
                                 {35, 35, 35},
                                 {25, 25, 25},
                                 {45, 45, 45},
                                 {72, 72, 72}};
constexpr BarColours lightColours{{{54, 78, 111}, {74, 98, 141}},
                                  {{94, 118, 171}, {114, 138, 191}},
                                  {{255, 190, 93}, {255, 210, 123}},
                                  {0, 0, 0},
                                  {43, 62, 89},
                                  {35, 50, 72},
                                  {54, 78, 111},
                                  {94, 118, 160}};
constexpr Rgb inactiveText{255, 255, 255};
constexpr Rgb arrowGlyph{235, 235, 235}, disabledArrowGlyph{115, 125, 138};

const BarColours& colours() {
    return isDarkScheme() ? darkColours : lightColours;
}

// The lower colour fills the whole height and the upper one is laid over its top: of 18 pixels, 8
// get the upper colour and 10 keep the lower.
void fillBands(wxDC& dc, int x, int width, int height, const Bands& bands) {
    fill(dc, {x, 0, width, height}, bands.lower);
    fill(dc, {x, 0, width, height / 2 - 1}, bands.upper);
}

/// As many characters from the start as fit the width.
wxString cutToWidth(const wxDC& dc, const wxString& text, int width) {
    // Receives the width of the text up to and including each character. These widths ascend, so
    // the search can count those that fit: with 7, 14 and 20 and room for 14, two characters stay.
    // Without any room the text becomes empty.
    wxArrayInt widths;
    dc.GetPartialTextExtents(text, widths);
    const auto end = std::upper_bound(widths.begin(), widths.end(), width);
    return text.Left(end - widths.begin());
}

} // namespace

eTabbedView::eTabbedView(wxWindow* parent, Mode mode)
    : wxPanel(parent, wxID_ANY, wxDefaultPosition, wxSize(200, 18), wxBORDER_NONE | wxFULL_REPAINT_ON_RESIZE),
      m_mode(mode), m_scale(getDpiScale()), m_strip(mode == Mode::desktops ? "Desktop" : "Graph", m_scale) {
    // `wxAutoBufferedPaintDC` requires this style; `onPaint` has to cover the whole area, as
    // nothing erases it before.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    // A click on a tab leaves the keyboard where it is.
    SetCanFocus(false);
    m_timer.SetOwner(this);
    Bind(wxEVT_TIMER, &eTabbedView::onTimer, this);
    Bind(wxEVT_PAINT, &eTabbedView::onPaint, this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        const wxSize size = GetClientSize();
        change(&TabStrip::resize, size.x, size.y);
        event.Skip();
    });
    for (const auto& type : {wxEVT_LEFT_DOWN, wxEVT_LEFT_DCLICK, wxEVT_LEFT_UP, wxEVT_RIGHT_DOWN,
                             wxEVT_MOTION, wxEVT_MOUSEWHEEL})
        Bind(type, &eTabbedView::onMouse, this);
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { change(&TabStrip::leave); });
    // wxWidgets demands a handler for this from a window that captures the mouse. The capture is
    // already gone, so the press is ended in the strip alone.
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) {
        m_strip.endPress();
        change(&TabStrip::leave);
    });
}

void eTabbedView::renameTab() {
    TextDialog dialog(this, "Enter new name", "Rename", tab(activeTab()).name);
    if (dialog.ShowModal() != wxID_OK) return;
    change(&TabStrip::renameActiveTab, withoutControls(dialog.GetValue()));
}

void eTabbedView::setMenu(wxMenu* menu) {
    m_menu = menu;
    updateMenu();
}

void eTabbedView::updateMenu() {
    m_menuRevision = m_strip.revision();
    if (!m_menu) return;
    // Goes through all possible desktops and not just the present ones, so that items of removed
    // tabs disappear.
    for (int i = 0; i < maxDesktops; ++i) {
        const int id = Command::selectDesktop + i;
        wxMenuItem* item = m_menu->FindItem(id);
        if (i >= tabCount()) {
            if (item) m_menu->Destroy(item);
            continue;
        }
        wxString label = menuLabelOf(tab(i).name);
        // The first nine tabs get Ctrl+1 to Ctrl+9, and the tenth gets Ctrl+0, as (9 + 1) % 10 is
        // 0. Those behind it have no shortcut.
        if (i < 10) label += wxString::Format("\tCtrl+%d", (i + 1) % 10);
        if (!item)
            m_menu->Insert(std::min<size_t>(i, m_menu->GetMenuItemCount()), id, label);
        else if (item->GetItemLabel() != label)
            item->SetItemLabel(label);
    }
}

void eTabbedView::follow() {
    // Mere mouse movement comes through here too; comparing revisions spares it the work on the
    // menu.
    if (m_mode == Mode::desktops && m_menuRevision != m_strip.revision()) updateMenu();
    if (m_strip.isMoving() && !m_timer.IsRunning()) {
        // Started afresh, so that the first step does not include the time in which nothing moved.
        m_sinceStep.Start();
        m_timer.Start(animationStep);
    }
    Refresh(false);
}

void eTabbedView::onTimer(wxTimerEvent&) {
    // Passes on the time that really went by: a tick that comes after 40 ms instead of 15 counts
    // as 40.
    m_strip.advance(static_cast<int>(m_sinceStep.Time()));
    m_sinceStep.Start();
    if (!m_strip.isMoving()) m_timer.Stop();
    follow();
}

// May be called without a press. The check is needed because releasing a mouse that is not
// captured is an error in wxWidgets.
void eTabbedView::endPress() {
    m_strip.endPress();
    if (HasCapture()) ReleaseMouse();
}

void eTabbedView::onMouse(wxMouseEvent& event) {
    const int x = event.GetX(), y = event.GetY();
    // The second press of a double click arrives as LeftDClick in place of LeftDown, so both have
    // to count as a press.
    if (event.LeftDown() || event.LeftDClick()) {
        endPress();
        m_strip.press(x, y);
        // With the capture, a drag goes on outside the bar and its release still arrives here.
        if (!HasCapture()) CaptureMouse();
    } else if (event.RightDown()) {
        endPress();
        // Only a click beside the arrows opens the menu. The tab under the mouse is selected
        // first, because the rows of the menu act on the active tab.
        if (m_strip.arrowAt(x, y) == 0) {
            m_strip.selectTab(m_strip.tabAt(x, y));
            follow();
            return showContextMenu();
        }
    } else if (event.GetWheelRotation() != 0) {
        m_strip.wheel(event.GetWheelRotation());
    } else {
        // Covers the release itself and also a movement with the button up, in case the release
        // never arrived.
        if (!event.LeftIsDown()) endPress();
        m_strip.moveMouse(x, y, event.LeftIsDown(), wxSystemSettings::GetMetric(wxSYS_DRAG_X, this));
    }
    follow();
}

void eTabbedView::showContextMenu() {
    const bool isLocked = tab(activeTab()).locked;
    // The conditions keep the number of tabs between 1 and `maxDesktops`. The texts for renaming
    // are shared with a menu that shows shortcuts, and the part from the tab character on is cut
    // off here.
    MenuRows rows{{},
                  {localizedText(Text::addNewTab), [&] { addNewTab(); }, tabCount() < maxDesktops},
                  {localizedText(Text::deleteTab), [&] { deleteTab(activeTab()); }, tabCount() > 1},
                  {},
                  {localizedText(m_mode == Mode::desktops ? Text::menuRenameDesktop : Text::menuRenameTab)
                       .BeforeFirst('\t'),
                   [&] { renameTab(); }}};
    if (m_mode == Mode::desktops)
        rows.insert(rows.begin(), {localizedText(isLocked ? Text::unlock : Text::lock),
                                   [&] { setLocked(activeTab(), !isLocked); }});
    showPopupMenu(*this, rows);
    follow();
}

// Later parts cover earlier ones: the bar, the empty slot, the tabs at rest, the shadow, the
// active tab, and then the arrows and the divider. The font is set before any label is measured.
void eTabbedView::onPaint(wxPaintEvent&) {
    wxAutoBufferedPaintDC dc(this);
    const wxSize size = GetClientSize();
    const int tabHeight = m_strip.tabHeight(), tabWidth = m_strip.tabWidth();
    fillBands(dc, 0, size.x, size.y, colours().inactive);
    dc.SetFont(wxFontInfo(labelPoints));

    const int dragged = m_strip.draggedTab();
    {
        // Keeps scrolled tabs out of the arrows' space. The block ends before the arrows are
        // painted, since they lie outside this clip.
        const wxDCClipper clip(dc, wxRect(m_strip.arrowWidth(), 0, m_strip.stripWidth(), size.y));
        if (dragged >= 0)
            fill(dc, {m_strip.scrolled(dragged * tabWidth), 0, tabWidth, tabHeight}, colours().emptySlot);
        for (int i = 0; i < tabCount(); ++i)
            if (i != activeTab()) paintTab(dc, i);
        if (dragged >= 0) {
            // At a scale of 1.5 the edge is 3 pixels: the shadow starts 3 to the left and 3 lower
            // and is 6 wider, so it shows by 3 on the left, on the right and below.
            const int edge = std::max(static_cast<int>(m_scale * 2), 1);
            fill(dc, {m_strip.scrolled(m_strip.tabX(dragged)) - edge, edge, tabWidth + 2 * edge, tabHeight},
                 colours().shadow);
        }
        paintTab(dc, activeTab()); // a dragged tab is always the active one
    }
    for (const int direction : {-1, 1})
        if (m_strip.showsArrow(direction)) paintArrow(dc, direction);
    if (m_mode == Mode::desktops) {
        const int thickness = std::min(scaled(1), size.y);
        fill(dc, {0, size.y - thickness, size.x, thickness}, rgbOf(Colours::divider));
    }
}

void eTabbedView::paintTab(wxDC& dc, int index) const {
    const bool active = index == activeTab();
    const int x = m_strip.scrolled(m_strip.tabX(index));
    // During a drag no tab is marked as hovered.
    const Bands& bands = active                                                      ? colours().active
                         : index == m_strip.hoveredTab() && m_strip.draggedTab() < 0 ? colours().hovered
                                                                                     : colours().inactive;
    fillBands(dc, x, m_strip.tabWidth(), m_strip.tabHeight(), bands);
    paintLabel(dc, tab(index), x, active);
}

void eTabbedView::paintLabel(wxDC& dc, const DesktopTab& tab, int x, bool active) const {
    const wxColour colour = colourOf(active ? colours().activeText : inactiveText);
    const int lockWidth =
        tab.locked && m_mode == Mode::desktops ? std::max(static_cast<int>(m_scale * 14), 12) : 0;
    const int tabWidth = m_strip.tabWidth();
    const wxString name = cutToWidth(dc, tab.name, tabWidth - lockWidth - labelMargin);
    const wxSize size = dc.GetTextExtent(name);
    // Centres padlock and name together. In a tab 100 wide, with 14 for the lock and a name of 46,
    // the text starts at 14 + (100 - 46 - 14) / 2 = 34 and the lock at 20, which leaves 20 free on
    // either side.
    const int textX = x + lockWidth + (tabWidth - size.x - lockWidth) / 2;
    dc.SetTextForeground(colour);
    dc.DrawText(name, textX, (m_strip.tabHeight() - size.y) / 2);
    if (lockWidth > 0) {
        dc.SetPen(wxPen(colour, scaled(1)));
        dc.SetBrush(wxBrush(colour));
        paintPadlock(dc, textX - lockWidth);
    }
}

// Uses the pen and brush that the caller has set to the label's colour. The shackle is a rounded
// outline of twice its visible height, whose lower half disappears in the body of the same colour.
void eTabbedView::paintPadlock(wxDC& dc, int x) const {
    const auto units = [&](int n, int least) { return std::max(static_cast<int>(m_scale * n), least); };
    const int width = units(8, 7), height = units(6, 5), shackle = units(5, 4);
    const int top = (m_strip.tabHeight() - height - shackle) / 2;
    dc.DrawRectangle(x, top + shackle, width, height);
    dc.SetBrush(*wxTRANSPARENT_BRUSH);
    const int inset = width / 5;
    dc.DrawRoundedRectangle(x + inset, top, width - 2 * inset, 2 * shackle, shackle / 2.0);
}

void eTabbedView::paintArrow(wxDC& dc, int direction) const {
    const int width = m_strip.arrowWidth(), height = GetClientSize().y;
    const int left = direction < 0 ? 0 : GetClientSize().x - width;
    fill(dc, {left, 0, width, height},
         m_strip.hoveredArrow() == direction ? colours().hoveredArrow : colours().arrow);
    dc.SetPen(wxPen(colourOf(m_strip.canScroll(direction) ? arrowGlyph : disabledArrowGlyph), scaled(1)));
    const int arm = std::max(height / 5, 2);
    // Draws two chevrons, one `arm` apart. With a width of 16, an arm of 4 and direction 1, the
    // tips are at 8 and 12 and the pair spans 4 to 12, around the middle.
    for (const int shift : {-arm, arm}) {
        const int tip = left + (width + shift + direction * arm) / 2;
        const wxPoint chevron[] = {{tip - direction * arm, height / 2 - arm},
                                   {tip, height / 2},
                                   {tip - direction * arm, height / 2 + arm}};
        dc.DrawLines(3, chevron);
    }
}
