/*
 * Manages the child windows on a scrolled desk with two lists: m_children in the order of opening
 * and m_stack in the order of use, the latest at the back. Mouse clicks, caught by an event
 * filter, and focus changes inside the desk both lead to select, which sets m_active, raises the
 * window and moves it to the back of m_stack. activate adds scrolling and the keyboard focus to
 * that. The rest tiles the shown windows, fits desk and scroll bars to them, and mirrors them in a
 * menu.
 */
#include "UI/childWindows/mdiArea.h"

#include "Application/desktops/windowPlaces.h"
#include "UI/childWindows/childFrame.h"
#include "UI/framework/colours.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/menuLabel.h"
#include "UI/framework/nativeWindow.h"

#include <algorithm>

namespace {

constexpr int scrollStep = 8;

// Climbs from the focused window through its parents, so the window itself counts too. Without a
// focus the answer is false.
bool containsFocus(const wxWindow& window) {
    for (const wxWindow* focused = wxWindow::FindFocus(); focused; focused = focused->GetParent())
        if (focused == &window) return true;
    return false;
}

/// Ctrl+F4 closes the active window, wherever in the main frame the keyboard is.
bool isCloseKey(wxEvent& event, MdiArea& area) {
    // The filter sees events of every type, and the cast below is valid only for this one.
    if (event.GetEventType() != wxEVT_CHAR_HOOK) return false;
    const auto& key = static_cast<wxKeyEvent&>(event);
    auto* const focused = wxDynamicCast(event.GetEventObject(), wxWindow);
    // Comparing the top-level windows leaves the key alone when it is pressed in a separate
    // dialog.
    return key.GetKeyCode() == WXK_F4 && key.GetModifiers() == wxMOD_CONTROL && focused &&
           wxGetTopLevelParent(focused) == wxGetTopLevelParent(&area);
}

} // namespace

MdiArea::MdiArea(wxWindow* parent, ChildDesktops& desktops)
    : wxScrolledWindow(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize,
                       wxHSCROLL | wxVSCROLL | wxBORDER_NONE),
      m_desktops(desktops),
      m_desk(new wxPanel(this, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxCLIP_CHILDREN)) {
    keepNative(*m_desk);
    SetScrollRate(scrollStep, scrollStep);
    colourGround();
    Bind(wxEVT_SIZE, [this](wxSizeEvent& event) {
        event.Skip();
        fitScrollBars();
    });
    m_desk->Bind(wxEVT_CHILD_FOCUS, [this](wxChildFocusEvent& event) {
        event.Skip();
        // Covers a focus that arrives without a click, for example by the Tab key. The focus is
        // already inside the window, so select is enough and activate is not needed.
        if (eChildFrame* child = frameAround(event.GetWindow())) select(child);
    });
    wxEvtHandler::AddFilter(this);
}

MdiArea::~MdiArea() {
    wxEvtHandler::RemoveFilter(this);
    // The base class would destroy them only after m_children and m_stack are gone.
    DestroyChildren(); // they report to this object while they go
}

std::vector<eChildFrame*> MdiArea::shownChildren() const {
    std::vector<eChildFrame*> shown;
    std::ranges::copy_if(m_children, std::back_inserter(shown),
                         [](eChildFrame* child) { return child->IsShown(); });
    return shown;
}

void MdiArea::add(eChildFrame* child) {
    m_children.push_back(child);
    m_stack.push_back(child);
}

void MdiArea::remove(eChildFrame* child) {
    std::erase(m_children, child);
    std::erase(m_stack, child);
    if (m_active == child) m_active = nullptr;
}

eChildFrame* MdiArea::frameAround(wxObject* object) const {
    // The climb ends at a top-level window, so a dialog opened from a child window does not count
    // as part of it. An object that is no window gives null.
    for (auto* window = wxDynamicCast(object, wxWindow); window && !window->IsTopLevel();
         window = window->GetParent()) {
        const auto found = std::ranges::find(m_children, window);
        if (found != m_children.end()) return *found;
    }
    return nullptr;
}

// Runs before the handlers of the window concerned, so a press on any control inside a child
// window selects that window. Event_Skip lets the press go on to the control; only the close key
// is used up here.
int MdiArea::FilterEvent(wxEvent& event) {
    if (m_active && isCloseKey(event, *this)) {
        m_active->Close();
        return Event_Processed;
    }
    const wxEventType type = event.GetEventType();
    if (type != wxEVT_LEFT_DOWN && type != wxEVT_RIGHT_DOWN && type != wxEVT_MIDDLE_DOWN) return Event_Skip;
    eChildFrame* child = frameAround(event.GetEventObject());
    if (!child) return Event_Skip;
    select(child);
    // What was clicked may take the focus itself.
    CallAfter([this, child] {
        // By now another window may be active or this one removed. Since remove clears m_active,
        // the comparison has to come first: it keeps a pointer to a removed window from being
        // used.
        if (m_active == child && !containsFocus(*child)) child->SetFocus();
    });
    return Event_Skip;
}

void MdiArea::select(eChildFrame* child) {
    if (child == m_active) return;
    // m_active changes before the showActive calls, so a select of the same window from within
    // them returns at once.
    eChildFrame* previous = std::exchange(m_active, child);
    if (previous) previous->showActive(false);
    if (!child) return;
    raiseNative(*child);
    std::erase(m_stack, child);
    m_stack.push_back(child);
    child->showActive(true);
}

void MdiArea::restack() {
    // Each raised window lands above those before it, so going from the front of m_stack to its
    // back restores the order.
    for (eChildFrame* child : m_stack)
        if (child->IsShown()) raiseNative(*child);
}

void MdiArea::onHidden(const eChildFrame* child) {
    // The window must already be hidden at this point, or lastActiveChild would find it again at
    // the back of m_stack.
    if (child == m_active) activate(lastActiveChild());
}

eChildFrame* MdiArea::lastActiveChild() const {
    const auto last = std::find_if(m_stack.rbegin(), m_stack.rend(),
                                   [](const eChildFrame* child) { return child->IsShown(); });
    return last == m_stack.rend() ? nullptr : *last;
}

void MdiArea::activate(eChildFrame* child) {
    // Does nothing for the window that is already active, yet the scrolling and the focus below
    // still apply to it.
    select(child);
    if (child) {
        scrollTo(*child);
        if (!containsFocus(*child)) child->SetFocus();
    } else if (const wxWindow* focused = FindFocus(); !focused || !focused->IsShownOnScreen()) {
        // A plain SetFocus on a panel would pass the focus on to one of its children.
        m_desk->SetFocusIgnoringChildren(); // without a focus the main frame gets no keys
    }
}

void MdiArea::activateNeighbour(int step) {
    const std::vector<eChildFrame*> shown = shownChildren();
    if (shown.empty()) return;
    const int count = static_cast<int>(shown.size());
    const auto current = std::ranges::find(shown, m_active);
    // Without an active window among the shown ones, the start is chosen so that a step forward
    // reaches the first and a step back the last. With three windows: (-1 + 1 + 3) % 3 = 0 and (0
    // - 1 + 3) % 3 = 2. Adding `count` keeps the remainder from being negative.
    const int from = current == shown.end() ? (step > 0 ? -1 : 0) : static_cast<int>(current - shown.begin());
    activate(shown[(from + step + count) % count]);
}

void MdiArea::tile(wxOrientation orientation) {
    if (m_desktops.isActiveDesktopLocked()) return;
    const std::vector<eChildFrame*> shown = shownChildren();
    if (shown.empty()) return;
    Scroll(0, 0);
    const PixelRect area = view();
    const auto places =
        tilePlaces(area.width, area.height, static_cast<int>(shown.size()), orientation == wxHORIZONTAL);
    // Tiles are handed out in the order in which the windows were opened, not in the order of use.
    for (size_t i = 0; i < shown.size(); ++i) {
        if (shown[i]->isMaximized()) shown[i]->toggleMaximized();
        shown[i]->setPlace(places[i]);
    }
    fitScrollBars();
}

void MdiArea::listWindowsIn(wxMenu* menu) {
    m_windowMenu = menu;
    menu->Bind(wxEVT_MENU, &MdiArea::onWindowListed, this);
    refreshWindowList();
}

void MdiArea::refreshWindowList() {
    const std::vector<eChildFrame*> shown = shownChildren();
    const auto isListed = [](const ListedWindow& listed, const eChildFrame* child) {
        // The title is compared in the form in which it was put into the menu, so a renamed window
        // causes a rebuild and an unchanged one does not.
        return listed.child == child && listed.item->GetItemLabel() == menuLabelOf(child->GetTitle());
    };
    if (!m_windowMenu || std::ranges::equal(m_windowList, shown, isListed)) return;

    // Destroy deletes the items, so the list that points to them is emptied right after.
    for (const ListedWindow& listed : m_windowList)
        m_windowMenu->Destroy(listed.item);
    m_windowList.clear();
    if (m_lineAboveList) m_windowMenu->Destroy(std::exchange(m_lineAboveList, nullptr));
    if (!shown.empty()) m_lineAboveList = m_windowMenu->AppendSeparator();
    for (eChildFrame* child : shown) {
        auto* item = new wxMenuItem(m_windowMenu, wxID_ANY, menuLabelOf(child->GetTitle()));
        if (!child->iconName().empty()) item->SetBitmap(iconStore().getBitmap(child->iconName()));
        m_windowList.push_back({m_windowMenu->Append(item), child});
    }
}

void MdiArea::onWindowListed(wxCommandEvent& event) {
    // The handler is bound to the whole menu, so its other items arrive here as well and are
    // skipped.
    const auto chosen = std::ranges::find(m_windowList, event.GetId(),
                                          [](const ListedWindow& listed) { return listed.item->GetId(); });
    // The list may be older than the last remove, so the window is looked up in m_children before
    // its pointer is used.
    if (chosen != m_windowList.end() && std::ranges::find(m_children, chosen->child) != m_children.end())
        activate(chosen->child);
    else
        event.Skip();
}

void MdiArea::colourGround() {
    const wxColour ground = isDarkScheme() ? colourOf(Colours::ground) : *wxBLACK;
    for (wxWindow* window : {static_cast<wxWindow*>(this), static_cast<wxWindow*>(m_desk)}) {
        window->SetBackgroundColour(ground);
        window->Refresh();
    }
}

PixelRect MdiArea::view() const {
    const wxPoint start = CalcUnscrolledPosition(wxPoint(0, 0));
    const wxSize size = GetClientSize();
    return {start.x, start.y, size.x, size.y};
}

void MdiArea::fitScrollBars() {
    wxSize needed(0, 0);
    for (const eChildFrame* child : shownChildren()) {
        const PixelRect place = child->place();
        needed.IncTo({place.right(), place.bottom()});
    }
    // Windows that lie within the area as it is without scroll bars need none.
    const wxSize whole = GetSize();
    // GetSize includes the room of the scroll bars and GetClientSize does not. Measured against
    // the latter, bars could keep themselves alive: in an area 1000 wide, a window reaching to 990
    // would need a bar only because the other bar takes some of the width.
    if (needed.x <= whole.x && needed.y <= whole.y) needed = {0, 0};
    // The desk has to follow when the view loses what it was scrolled to.
    const wxPoint start = GetViewStart();
    // The last scroll position, in steps, that still shows content: 1000 pixels in a room of 600
    // give 400 / 8 = 50. Content smaller than the room gives 0.
    const auto lastStart = [](int content, int room) { return std::max(content - room, 0) / scrollStep; };
    const wxSize client = GetClientSize();
    if (needed.x < GetVirtualSize().x || needed.y < GetVirtualSize().y)
        Scroll(std::min(start.x, lastStart(needed.x, client.x)),
               std::min(start.y, lastStart(needed.y, client.y)));
    SetVirtualSize(needed);
    // The desk fills at least the whole area, however little the windows need.
    needed.IncTo(whole);
    m_desk->SetSize(wxRect(CalcScrolledPosition(wxPoint(0, 0)), needed), wxSIZE_ALLOW_MINUS_ONE);
}

void MdiArea::scrollTo(const eChildFrame& child) {
    const PixelRect place = child.place(), seen = view();
    // Some overlap is enough horizontally, but the top edge itself must be in view: a window at y
    // = 100 counts as unseen when the view starts at 104, although its lower part shows.
    const bool isCaptionSeen =
        place.x < seen.right() && place.right() > seen.x && place.y < seen.bottom() && place.y >= seen.y;
    // Rounding down keeps the top edge in view: y = 100 gives step 12, which is pixel 96.
    if (!isCaptionSeen) Scroll(place.x / scrollStep, place.y / scrollStep);
}

std::vector<PixelRect> MdiArea::placesBeside(const eChildFrame* child) const {
    std::vector<PixelRect> places;
    for (const eChildFrame* other : shownChildren())
        if (other != child) places.push_back(other->place());
    return places;
}

wxPoint MdiArea::reachableMouse(wxPoint screen) const {
    const wxPoint inView = ScreenToClient(screen);
    const wxSize size = GetClientSize();
    // The last pixel inside is size - 1. The inner max keeps the upper bound from falling below 0
    // when the area has no size, which std::clamp does not permit. In a view 800 wide scrolled by
    // 80, a mouse at 850 becomes 799 and then 879.
    return CalcUnscrolledPosition(wxPoint(std::clamp(inView.x, 0, std::max(size.x - 1, 0)),
                                          std::clamp(inView.y, 0, std::max(size.y - 1, 0))));
}
