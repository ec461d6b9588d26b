/*
 * Creates, places, shows and closes the free windows inside the main frame, and lays out their
 * toolbar and content below the caption. openChild constructs a window and calls appear, which
 * fits, places and shows it; while a layout file is loading, showAs does the placing and showing
 * instead, and viewNow reads place and view back. Model changes set m_stale, which catchUp turns
 * into a single rebuild. m_restored doubles as the mark of a maximized window. A close that is not
 * vetoed ends in Destroy, where leave takes the window out of the area and the desktops before the
 * deferred deletion.
 */
#include "UI/childWindows/childFrame.h"

#include "Application/desktops/windowKinds.h"
#include "Application/desktops/windowPlaces.h"
#include "Application/desktops/windowSnapping.h"
#include "UI/childWindows/childCaption.h"
#include "UI/childWindows/childDragging.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fittingTitle.h"
#include "UI/framework/nativeWindow.h"
#include "UI/framework/noticeLine.h"
#include "UI/framework/typedEntry.h"

#include <wx/app.h>
#include <wx/dcclient.h>
#include <wx/sizer.h>

#include <algorithm>

namespace {

/// A menu or a toolbar in other letters takes or leaves a few pixels. For them a window gives way, or the
/// whole desktop would have to be scrolled.
int fitLength(int start, int length, int room) {
    constexpr int fewUnits = 12;
    const int beyond = start + length - room;
    return beyond > 0 && beyond <= scaled(fewUnits) ? length - beyond : length;
}

PixelRect atLeast(const wxSize& least, PixelRect place) {
    place.width = std::max(place.width, least.x);
    place.height = std::max(place.height, least.y);
    return place;
}

} // namespace

eChildFrame::eChildFrame(MdiArea& area, const ChildTraits& traits) : m_area(area), m_icon(traits.icon) {
    Hide(); // until `appear` or its desktop shows it
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    Create(area.desk(), wxID_ANY, wxDefaultPosition, scaled(traits.size),
           wxTAB_TRAVERSAL | wxCLIP_CHILDREN | wxFULL_REPAINT_ON_RESIZE | wxBORDER_NONE, "frame");
    wxSize least = traits.minimumSize;
    // Requested pixels meet scaled units here: at 96 DPI a request of 150 by 50 becomes 150 by 60,
    // while at twice that scale 200 by 120 wins.
    least.IncTo(scaled(ChildTraits().minimumSize)); // for the caption
    SetMinSize(least);
    keepNative(*this);

    area.add(this);
    area.desktops().registerChild(this);
    SetLabel(traits.title.empty() ? wxString::Format("Child %d", static_cast<int>(area.children().size()))
                                  : traits.title);

    m_caption = std::make_unique<ChildCaption>(*this);
    m_dragging = std::make_unique<ChildDragging>(*this, *m_caption);
    Bind(wxEVT_PAINT, &eChildFrame::onPaint, this);
    Bind(wxEVT_CLOSE_WINDOW, &eChildFrame::onClose, this);
    Bind(
        wxEVT_MENU, [this](wxCommandEvent&) { Close(); }, wxID_CLOSE);
    Bind(wxEVT_CHAR_HOOK, &eChildFrame::onCharHook, this); // runs before that of the desktops
    Bind(wxEVT_MOUSEWHEEL, [](wxMouseEvent&) {});          // would scroll the area
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) { Layout(); });
}

eChildFrame::~eChildFrame() {
    leave();
}

void eChildFrame::leave() {
    if (std::exchange(m_left, true)) return;
    m_area.remove(this);
    m_area.desktops().unregisterChild(this);
}

bool eChildFrame::Destroy() {
    if (m_left) return true;
    Hide();
    if (!m_area.desktops().isClosing()) {
        m_area.onHidden(this);
        m_area.fitScrollBars();
    }
    leave();
    // Handlers of this window may still be running, such as the press on its close button;
    // wxWidgets deletes it once they are done.
    wxTheApp->ScheduleForDestruction(this);
    return true;
}

// A close takes the window off the active desktop and destroys it just when that was its last one.
// On two desktops, the first close hides it here and is vetoed; the next, made on the other
// desktop, finds a count of 1 and destroys it. A window that is not on the active desktop stays as
// it is. The end of the program and closes that cannot be vetoed skip both the desktops and the
// check of typed entries.
void eChildFrame::onClose(wxCloseEvent& event) {
    ChildDesktops& desktops = m_area.desktops();
    if (event.CanVeto() && !desktops.isClosing() && !leaveTypedEntries(*this)) return event.Veto();
    const bool isHere = desktops.isChildOnActiveDesktop(this);
    if (desktops.isClosing() || !event.CanVeto() || (isHere && desktops.desktopCountOf(this) == 1)) {
        Destroy();
        return;
    }
    if (isHere) desktops.removeFromActiveDesktop(this);
    event.Veto();
}

void eChildFrame::onCharHook(wxKeyEvent& event) {
    if (event.GetKeyCode() == WXK_TAB && !event.ControlDown() && isMaximized())
        toggleMaximized();
    else
        event.Skip(); // Ctrl+Tab leads to a question above the desktops
}

// Needs the finished subclass, since it calls virtual functions whose overrides the base
// constructor could not reach; openChild sees to that. The content is brought up to date before it
// is measured.
void eChildFrame::appear() {
    m_restored.reset(); // it comes in a size of its own
    catchUp();
    fitToContents();
    recolour();
    Layout();
    if (m_area.desktops().desktopsLoading()) return;
    const PixelRect view = m_area.view();
    const wxSize size(std::max(std::min(GetSize().x, view.width), GetMinWidth()),
                      std::max(std::min(GetSize().y, view.height), GetMinHeight()));
    setPlace(findPlace(size));
    Show();
    m_area.fitScrollBars();
    m_area.activate(this);
}

void eChildFrame::SetTitle(const wxString& title) {
    if (title == GetLabel()) return;
    SetLabel(title);
    repaintFrame();
}

bool eChildFrame::isActive() const {
    return m_area.activeChild() == this;
}

bool eChildFrame::isFixed() const {
    return m_area.desktops().isActiveDesktopLocked() && m_area.desktops().isChildOnActiveDesktop(this);
}

wxString eChildFrame::iconName() const {
    return m_icon.empty() ? wxString(windowKind(kind()).icon) : m_icon;
}

void eChildFrame::setEnabled(bool enabled) {
    if (std::exchange(m_editable, enabled) == enabled) return;
    enableEditing(enabled);
    if (m_toolBar) m_toolBar->allowEdits(enabled);
}

void eChildFrame::enableEditing(bool enabled) {
    if (!windowKind(kind()).edits) return;
    for (wxWindow* child : GetChildren())
        if (isContent(child)) child->Enable(enabled);
}

PixelRect eChildFrame::place() const {
    const wxRect rect = GetRect();
    return {rect.x, rect.y, rect.width, rect.height};
}

void eChildFrame::followContentSize(const wxSize& size) {
    const wxSize before = std::exchange(m_contentSize, size), present = GetClientSize();
    if (before == wxSize() || isFixed() || isMaximized()) return;
    const auto grow = [](int& start, int& length, int missing, int viewStart, int viewLength) {
        const int viewEnd = viewStart + viewLength;
        const bool wasSeen = start + length <= viewEnd;
        // Grows up to the view's length but never shrinks, even if the window is longer than the
        // view already. If its far end was in view, the start gives way to keep it there: in a
        // view from 0 to 800, a length of 150 at 600 with 100 missing becomes 250 at 550.
        length = std::max(std::min(length + missing, viewLength), length);
        if (wasSeen) start = std::min(start, viewEnd - length);
    };
    const PixelRect view = m_area.view();
    PixelRect grown = place();
    // Just a window that showed the whole former width grows: if that was 200 and is now 260, a
    // client width of 200 gains 60, while one of 180 stays.
    if (present.x >= before.x && present.x < size.x)
        grow(grown.x, grown.width, size.x - present.x, view.x, view.width);
    if (present.y >= before.y && present.y < size.y)
        grow(grown.y, grown.height, size.y - present.y, view.y, view.height);
    if (grown == place()) return;
    setPlace(grown);
    m_area.fitScrollBars();
}

void eChildFrame::showNotice(const wxString& text) {
    if (text == notice()) return;
    if (!m_notice) m_notice = new NoticeLine(this);
    m_notice->show(text, true);
    m_notice->place(m_caption->titleArea(), GetClientAreaOrigin().y);
}

void eChildFrame::takeNoticeAway() {
    if (m_notice) m_notice->takeAway();
}

wxString eChildFrame::notice() const {
    return m_notice ? m_notice->text() : wxString();
}

/// In the part of the area that is seen.
PixelRect eChildFrame::findPlace(const wxSize& size) const {
    // freePlace counts from the corner of the view, so the others are shifted there and the answer
    // back: with the view at 300, a window at 350 is handed over as 50.
    const PixelRect view = m_area.view();
    std::vector<PixelRect> others = m_area.placesBeside(this);
    for (PixelRect& other : others) {
        other.x -= view.x;
        other.y -= view.y;
    }
    const wxSize least = windowKind(kind()).fillsAnySize ? GetMinSize() : wxSize();
    PixelRect free = freePlace(view.width, view.height, others, size.x, size.y, least.x, least.y);
    free.x += view.x;
    free.y += view.y;
    return free;
}

void eChildFrame::toggleMaximized() {
    if (m_area.desktops().isActiveDesktopLocked()) return;
    const PixelRect previous = place();
    if (m_restored) {
        // m_restored is still set while the window is resized, so the Layout that the size event
        // causes hides the grips; the Layout below, after the reset, puts them back.
        setPlace(atLeast(GetMinSize(), withCaptionInReach(*m_restored))); // it may come from a file
        m_restored.reset();
    } else {
        m_restored = previous;
        setPlace(m_area.view());
        raiseNative(*this);
    }
    m_area.fitScrollBars();
    Layout();
    repaintFrame();
}

int eChildFrame::captionWidth(bool withGroup) const {
    return m_caption->widthFor(withGroup ? GetTitle() : titleWithoutGroup(GetTitle()));
}

int eChildFrame::dpiScale(int units) const {
    return std::max(scaled(units), 1);
}

eDesktopEntry eChildFrame::viewNow() {
    const DesktopLayout::Enlargement& enlargement = m_area.enlargement;
    const PixelRect shown = place();
    getState(m_state);
    // An untouched window reports the place it was asked for, so that scaling and limits do not
    // change it a little with each save: asked for a width of 90 and given the minimum of 100, it
    // still reports 90.
    eDesktopEntry view{.place = shown == m_placeGiven ? m_placeAsked : enlargement.toKept(shown, keepsSize()),
                       .state = m_state};
    if (m_restored) view.restored = enlargement.toKept(*m_restored, keepsSize());
    fitState(view.state, shown, view.place);
    return view;
}

void eChildFrame::showAs(const eDesktopEntry& entry, bool rebuildIt) {
    if (!entry.place.isEmpty()) {
        const DesktopLayout::Enlargement& enlargement = m_area.enlargement;
        const wxSize whole = m_area.GetSize();
        PixelRect wanted = enlargement.toShown(entry.place, keepsSize());
        m_restored = entry.restored;
        if (m_restored) {
            m_restored = enlargement.toShown(*m_restored, keepsSize());
            // A maximized window takes the area's present size and not the saved one, which may
            // come from another display.
            wanted = {0, 0, whole.x, whole.y};
        }
        // Starts afresh from wanted and entry, so that a second run does not adjust twice. The
        // minimum comes after the small shrinking and wins over it; the state comes last because
        // it is fitted to the size just given.
        const auto show = [&] {
            PixelRect shown = withCaptionInReach(wanted);
            shown.width = fitLength(shown.x, shown.width, whole.x);
            shown.height = fitLength(shown.y, shown.height, whole.y);
            shown = atLeast(GetMinSize(), shown);
            setPlace(shown);
            m_state = entry.state;
            fitState(m_state, entry.place, shown);
            setState(m_state);
        };
        const wxSize least = GetMinSize();
        show();
        if (GetMinSize() != least) show(); // it depends on the view
        m_placeAsked = entry.place;
        m_placeGiven = place();
    }
    m_stale |= rebuildIt;
    catchUp();
    Show();
}

void eChildFrame::markStale() {
    // Further changes in the same event find the flag set and queue nothing, so ten edits cost one
    // rebuild. A hidden window keeps the flag until showAs.
    if (std::exchange(m_stale, true) || !IsShown()) return;
    CallAfter(&eChildFrame::catchUp);
}

void eChildFrame::catchUp() {
    // The flag falls before rebuild runs, so a change made meanwhile marks the window again. A
    // call still queued when the window has left rebuilds nothing.
    if (std::exchange(m_stale, false) && !m_left) rebuild();
}

void eChildFrame::showActive(bool active) {
    if (active) m_dragging->placeGrips();
    repaintFrame();
    onActivate(active);
}

void eChildFrame::recolour() {
    if (isDarkScheme()) {
        SetBackgroundColour(colourOf(Colours::ground));
        if (m_toolBar) m_toolBar->SetBackgroundColour(colourOf(Colours::panel));
    }
    applyColourScheme();
    Refresh();
}

void eChildFrame::repaintFrame() {
    const wxSize size = GetSize();
    const int border = ChildCaption::border, top = border + m_caption->height();
    for (const wxRect& part :
         {wxRect(0, 0, size.x, top), wxRect(0, 0, border, size.y), wxRect(size.x - border, 0, border, size.y),
          wxRect(0, size.y - border, size.x, border)})
        RefreshRect(part, false);
}

void eChildFrame::onPaint(wxPaintEvent&) {
    wxPaintDC dc(this);
    dc.SetBackground(wxBrush(GetBackgroundColour()));
    dc.Clear();
    m_caption->paintBorder(dc);
    // While another window is dragged across this one, its content is uncovered all the time.
    if (IsExposed(0, 0, GetSize().x, ChildCaption::border + m_caption->height())) m_caption->paint(dc);
}

void eChildFrame::setTools(std::vector<ChildTool> tools) {
    if (!m_toolBar) m_toolBar = new ChildToolBar(this);
    m_toolBar->setTools(std::move(tools));
}

wxPoint eChildFrame::GetClientAreaOrigin() const {
    const int toolBarHeight = m_toolBar && m_toolBar->IsShown() ? m_toolBar->GetBestSize().y : 0;
    // Taken from heightUnits and not from m_caption, which does not exist while Create runs in the
    // constructor. At 96 DPI a toolbar 28 high gives an origin of 2, 50.
    return {ChildCaption::border, ChildCaption::border + dpiScale(ChildCaption::heightUnits) + toolBarHeight};
}

void eChildFrame::DoGetClientSize(int* width, int* height) const {
    const wxSize size = GetSize();
    const wxPoint origin = GetClientAreaOrigin();
    // A window smaller than its own frame would otherwise get a negative size. With that toolbar,
    // 400 by 300 leaves 396 by 248, which DoSetClientSize turns back into 400 by 300.
    if (width) *width = std::max(size.x - origin.x - ChildCaption::border, 0);
    if (height) *height = std::max(size.y - origin.y - ChildCaption::border, 0);
}

void eChildFrame::DoSetClientSize(int width, int height) {
    const wxPoint origin = GetClientAreaOrigin();
    SetSize(width + origin.x + ChildCaption::border, height + origin.y + ChildCaption::border);
}

bool eChildFrame::isContent(const wxWindow* child) const {
    return child != m_toolBar && child != m_notice && !child->IsTopLevel();
}

wxWindow* eChildFrame::onlyContent() const {
    wxWindow* content = nullptr;
    for (wxWindow* child : GetChildren()) {
        if (!isContent(child)) continue;
        // With a second content window there is no single one to stretch; unless there is a sizer,
        // Layout then leaves them where the subclass put them.
        if (content) return nullptr;
        content = child;
    }
    return content;
}

bool eChildFrame::Layout() {
    const wxRect content(GetClientAreaOrigin(), GetClientSize());
    if (m_toolBar) {
        const int height = m_toolBar->GetBestSize().y;
        m_toolBar->SetSize(content.x, content.y - height, content.width, height);
    }
    if (wxSizer* sizer = GetSizer())
        sizer->SetDimension(content.GetPosition(), content.GetSize());
    else if (wxWindow* only = onlyContent())
        only->SetSize(content);
    if (m_notice) m_notice->place(m_caption->titleArea(), content.y);
    if (m_dragging) m_dragging->placeGrips();
    return true;
}
