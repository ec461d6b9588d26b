/*
 * Shows a page of the log graph and turns the mouse and the view commands into scrolling, zooming
 * and selecting. Changes end in refresh(), which compares whatToShow() with what is on the screen
 * and asks for a new picture only when they differ. onPaint() keeps that picture without the
 * cursor, so a moving mouse needs no new drawing of the curves. The viewport converts between
 * frames and pixels, m_state holds page, strip weights and marking, and selection and cursor frame
 * are shared with other windows through liveData().
 */
#include "UI/logGraph/graphLog.h"

#include "Application/channels/logChannelSettings.h"
#include "Application/desktops/sharedChannels.h"
#include "Application/logView/graphLogState.h"
#include "Application/logView/graphPainter.h"
#include "Application/math/mathChannelStore.h"
#include "UI/framework/displayScale.h"
#include "UI/plot/pixelPainting.h"

#include <wx/dcclient.h>

namespace {

constexpr int wheelUnitsPerFrame = 5; ///< a notch has 120

GraphSources sources() {
    return {liveData(), logChannelSettings(), mathChannelStore()};
}

} // namespace

eGraphLog::eGraphLog(wxWindow* parent)
    : m_state(eGraphLogState::completed({})), m_logGeneration(frameStore().generation()) {
    // The background is not erased before a paint, which would make a running graph flicker.
    SetBackgroundStyle(wxBG_STYLE_PAINT);
    // wxWANTS_CHARS brings the arrow keys here instead of letting them move the focus.
    Create(parent, wxID_ANY, wxDefaultPosition, wxDefaultSize, wxWANTS_CHARS | wxBORDER_NONE);
    Bind(wxEVT_PAINT, &eGraphLog::onPaint, this);
    Bind(wxEVT_SIZE, [this](wxSizeEvent&) {
        // The viewport needs the new width before refresh() asks it for the visible frames.
        m_viewport.setWidth(GetClientSize().x);
        refresh();
    });
    Bind(wxEVT_LEFT_DOWN, &eGraphLog::onPress, this);
    for (const auto& type : {wxEVT_MOTION, wxEVT_LEFT_UP})
        Bind(type, &eGraphLog::onMotion, this);
    // A window that appears under a still mouse may get a motion event as well. onMotion() ignores
    // one at this very point, so no cursor shows up until the mouse really moves.
    Bind(wxEVT_ENTER_WINDOW, [this](wxMouseEvent& event) { m_restsAt = event.GetPosition(); });
    Bind(wxEVT_MOUSEWHEEL, &eGraphLog::onWheel, this);
    Bind(wxEVT_LEAVE_WINDOW, [this](wxMouseEvent&) { forgetMouse(); });
    // wxWidgets demands this handler from a window that captures the mouse.
    Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { endDrag(); });
    Bind(wxEVT_RIGHT_DOWN, [this](wxMouseEvent& event) {
        // The menu takes the mouse over, so a drag has to let go of it first.
        endDrag();
        SetFocus();
        onContextMenu(slotAt(event.GetPosition()));
    });
    Bind(wxEVT_CONTEXT_MENU, [this](wxContextMenuEvent&) { // of the key
        onContextMenu(slotAt(ScreenToClient(wxGetMousePosition())));
    });
    Bind(wxEVT_LEFT_DCLICK, [this](wxMouseEvent& event) {
        endDrag();
        onDoubleClick(slotAt(event.GetPosition() + wxPoint(1, 0))); // the middle column counts as right
    });
}

eGraphLog::~eGraphLog() {
    // A window must not be destroyed while it holds the mouse. The shared selection and cursor are
    // then taken back if they are still this graph's own, and the position of the view is left in
    // liveData().
    endDrag();
    dropSelection();
    if (m_cursor) liveData().cursorFrame = LiveData::noCursor;
    liveData().lastFrameRead = m_viewport.position();
}

// The view

void eGraphLog::follow(bool toNewest) {
    // exchange() stores the present generation and gives back the one seen last. If they differ,
    // another log has taken the place of the old one, and the selected frame numbers mean nothing
    // in it.
    const bool isReplaced =
        std::exchange(m_logGeneration, frameStore().generation()) != frameStore().generation();
    // Must precede goToNewest(), which depends on the number of frames.
    m_viewport.setFrameCount(frameStore().storedFrameCount());
    if (toNewest || isReplaced) m_viewport.goToNewest();
    if (isReplaced) dropSelection();
    refresh();
}

void eGraphLog::setState(const eChildState& state) {
    endDrag();
    m_state = eGraphLogState::completed(state);
    // page() holds the loaded number within the existing pages, and the result is written back.
    m_state[eGraphLogState::currentPage] = page();
    refresh();
}

int eGraphLog::page() const {
    return m_state.within(eGraphLogState::currentPage, 0, graphPages().count - 1, 0);
}

void eGraphLog::showPage(int page) {
    // A border drag remembers the strips of the page that is being left.
    endDrag();
    m_state[eGraphLogState::currentPage] = page;
    refresh();
}

void eGraphLog::resetStripWeights() {
    eGraphLogState::setWeights(m_state, page(), equalStripWeights);
    refresh();
}

int eGraphLog::markingChannel() const {
    // The state holds the id plus 1: channel 0 is stored as 1 and read back as 1 - 1 = 0, which
    // keeps the stored 0 free.
    return m_state.within(eGraphLogState::selectedChannel, 1, lastMathChannelId + 1, 0) - 1;
}

void eGraphLog::setMarkingChannel(int id) {
    m_state[eGraphLogState::selectedChannel] = id + 1;
    refresh();
}

// Lays out the page's used strips in window pixels, above the room for the time axis. whatToShow()
// scales them to device pixels, while the mouse methods use them as they are.
std::vector<Strip> eGraphLog::strips() const {
    GraphView scales;
    scales.displayScale = getDpiScale();
    const int timeAxisHeight = scales.timeFont(m_faces).lineHeight();
    return stripLayout(usedStrips(graphPages().pages[page()].channels, liveData().logMap()),
                       eGraphLogState::weightsOf(m_state, page()), GetClientSize().y - timeAxisHeight);
}

void eGraphLog::scrollTo(int position) {
    m_viewport.scrollTo(position);
    refresh();
}

void eGraphLog::zoomBy(int levels) {
    m_viewport.zoomBy(levels, cursorX());
    refresh();
}

void eGraphLog::zoomFullOut() {
    m_viewport.zoomFullOut(cursorX());
    refresh();
}

void eGraphLog::zoomToSelection() {
    // Without a selection the closest view is that of the cursor, else of the middle.
    const double point = cursorPosition().value_or(m_viewport.frameAt(GetClientSize().x / 2));
    m_viewport.zoomToSelection(m_selection.isEmpty() ? LogSelection{point, point} : m_selection);
    refresh();
}

void eGraphLog::cycleDrawMode() {
    // Steps through the modes by number and starts again at line after lineAndPoints, so a mode
    // numbered above lineAndPoints would not be reached.
    m_drawMode = m_drawMode == DrawMode::lineAndPoints ? DrawMode::line : DrawMode(int(m_drawMode) + 1);
    refresh();
}

void eGraphLog::select(const LogSelection& selection) {
    m_selection = selection;
    liveData().selectionStart = selection.firstFrame();
    liveData().selectionEnd = selection.endFrame();
    refresh();
}

/// Other windows keep what another graph has selected since.
void eGraphLog::dropSelection() {
    LiveData& live = liveData();
    if (live.selectionStart == m_selection.firstFrame() && live.selectionEnd == m_selection.endFrame())
        live.selectionStart = live.selectionEnd = 0;
    m_selection = {};
}

std::optional<int> eGraphLog::cursorX() const {
    // Right of the last frame there is no cursor, even with the mouse in the window.
    const bool isOverFrames = m_mouseX && m_viewport.frameAt(*m_mouseX) < frameStore().storedFrameCount();
    return isOverFrames ? m_mouseX : std::nullopt;
}

std::optional<double> eGraphLog::cursorPosition() const {
    const std::optional<int> x = cursorX();
    return x ? std::optional(m_viewport.frameAt(*x)) : std::nullopt;
}

// The picture

int eGraphLog::deviceScale() const {
    return static_cast<int>(GetContentScaleFactor());
}

// Gathers what the picture depends on, in device pixels, together with revision numbers for the
// data. Something that is missing here changes without refresh() noticing it.
eGraphLog::Shown eGraphLog::whatToShow() const {
    const int scale = deviceScale();
    GraphView view{.width = GetClientSize().x * scale,
                   .height = GetClientSize().y * scale,
                   .strips = strips(),
                   .channels = graphPages().pages[page()].channels,
                   .firstFrame = m_viewport.firstFrame(),
                   .zoom = m_viewport.pixelsPerFrame(),
                   .selection = m_selection.isEmpty() ? LogSelection() : m_selection,
                   .markingChannel = markingChannel(),
                   .drawMode = m_drawMode,
                   .showsExtremes = !m_mouseX || cursorX(),
                   .displayScale = getDpiScale(),
                   .deviceScale = scale,
                   .textPoints = 10 * GetClientSize().y / std::max(wxGetDisplaySize().y, 1)};
    for (Strip& strip : view.strips) {
        strip.top *= scale;
        strip.height *= scale;
    }
    // Frames that come in far from the view can only widen a range: once in a second is enough for that.
    const eFrameStore& frames = frameStore();
    const bool showsEnd = view.endFrame() + logFrameRate >= frames.storedFrameCount();
    // Far from the end, the count moves on only once in logFrameRate changes: at a rate of 10,
    // counts 50 to 59 all give 5, and the picture stays. Near the end, each change counts.
    const int changes = static_cast<int>(frames.changeCount() / (showsEnd ? 1 : logFrameRate));
    return {std::move(view),
            {changes, frames.revision(), liveData().logMap().revision(), mathChannelStore().revision()}};
}

void eGraphLog::repaint() {
    // An empty m_shown differs from the next view, which forces a new picture even when no
    // revision has changed.
    m_shown = {};
    refresh();
}

void eGraphLog::refresh() {
    if (Shown shown = whatToShow(); shown != m_shown) {
        m_shown = std::move(shown);
        m_isPainted = false;
        Refresh(false);
    }
    // Both are copied before placeCursor() replaces the cursor, because the old place has to be
    // painted over too.
    const PixelRect before = m_cursor ? m_cursor->bounds() : PixelRect();
    const int xBefore = m_cursor ? m_cursor->x() : -1;
    placeCursor();
    // When a new picture is due, the whole window is repainted anyway. Otherwise the old and the
    // new strip are enough, and a cursor that stays in its column costs nothing.
    if (m_isPainted && (!m_cursor || m_cursor->x() != xBefore)) {
        refreshPart(before);
        if (m_cursor) refreshPart(m_cursor->bounds());
    }
    onViewChanged();
}

/// Only the graph that has the mouse speaks of the cursor's frame.
void eGraphLog::placeCursor() {
    if (m_cursor) liveData().cursorFrame = LiveData::noCursor;
    m_cursor.reset();
    const std::optional<int> x = cursorX();
    // While a border is dragged, no cursor stands in the way.
    if (!x || m_borderDrag) return;
    m_cursor.emplace(sources(), m_shown.view, m_faces, *x * deviceScale(), m_texts);
    liveData().cursorFrame = m_cursor->frame();
}

void eGraphLog::refreshPart(const PixelRect& part) {
    const int scale = deviceScale();
    // Device pixels become window pixels, and 2 more make up for both roundings. At scale 2, x = 5
    // and width = 4 give 2 and 4, which covers device pixels 4 to 11 and so the wanted 5 to 8.
    if (!part.isEmpty()) RefreshRect({part.x / scale, 0, part.width / scale + 2, GetClientSize().y}, false);
}

void eGraphLog::onPaint(wxPaintEvent&) {
    // Has to be created even when nothing is drawn, or Windows goes on sending paint events.
    wxPaintDC dc(this);
    if (m_shown.view.strips.empty()) return;
    if (!std::exchange(m_isPainted, true)) {
        m_texts = paintGraph(sources(), m_shown.view, m_faces, m_picture);
        placeCursor(); // ranges may have grown
    }
    if (!m_cursor) return paintPixels(dc, m_picture);

    const PixelRect covered = m_cursor->bounds();
    // The cursor is drawn into the picture itself. What lies below is copied first and pasted back
    // after painting, so the next cursor finds the picture without the old one.
    const PixelBuffer below = m_picture.copy(covered);
    m_cursor->draw(m_picture);
    paintPixels(dc, m_picture);
    m_picture.paste(below, covered.x, covered.y);
}

// The mouse

int eGraphLog::slotAt(wxPoint point) const {
    // In a window 800 wide, strip 2 gives slot 4 up to x = 400 and slot 5 from 401 on.
    return 2 * stripAt(strips(), point.y).index + (point.x > GetClientSize().x / 2 ? 1 : 0);
}

void eGraphLog::onPress(wxMouseEvent& event) {
    SetFocus();
    endDrag();
    m_restsAt.reset();
    m_mouseX = event.GetX();
    const std::vector<Strip> shown = strips();
    // A border wins over the frames beside it. The drag keeps the layout of this moment, since
    // onMotion() measures the distance from the press.
    if (const std::optional<int> border = borderAt(shown, event.GetY())) {
        m_borderDrag = BorderDrag{shown, *border, event.GetY()};
    } else if (const std::optional<double> position = cursorPosition()) {
        m_selectionX = event.GetX();
        // Start and end are equal, so the press alone clears an older selection.
        select({*position, *position});
    }
    // Motion and release then arrive here even when the mouse leaves the window.
    if (m_borderDrag || m_selectionX) CaptureMouse();
    refresh();
}

void eGraphLog::onMotion(wxMouseEvent& event) {
    const wxPoint point = event.GetPosition();
    if (m_restsAt == point && !HasCapture()) return;
    m_restsAt.reset();
    // Must be compared before m_mouseX takes the new value.
    const bool hasMoved = m_mouseX != point.x;
    m_mouseX = GetClientRect().Contains(point) ? std::optional(point.x) : std::nullopt;

    const bool isDragging = event.LeftIsDown() || event.LeftUp(); // a quick hand is seen only when it lets go
    if (isDragging && m_borderDrag) {
        const auto& [before, border, startY] = *m_borderDrag;
        eGraphLogState::setWeights(
            m_state, page(),
            dragBorder(before, eGraphLogState::weightsOf(m_state, page()), border, point.y - startY));
    } else if (isDragging && m_selectionX && hasMoved) { // a click on a running graph selects nothing …
        // At scale 1, a press at 200 released at 203 stays empty; 204 selects.
        const bool hasSlipped = std::abs(point.x - *m_selectionX) <= scaled(3); // … nor does an unsteady one
        const double position =
            hasSlipped ? m_selection.start : m_viewport.frameAt(std::clamp(point.x, 0, GetClientSize().x));
        select({m_selection.start, std::min<double>(position, frameStore().storedFrameCount())});
    }
    // Comes after the branches above, because the event of the release still carries the last
    // piece of the drag.
    if (!event.LeftIsDown()) endDrag();

    const bool isOnBorder = m_borderDrag || (!m_selectionX && borderAt(strips(), point.y));
    if (std::exchange(m_showsBorderCursor, isOnBorder) != isOnBorder)
        SetCursor(isOnBorder ? wxCursor(wxCURSOR_SIZENS) : wxNullCursor);
    refresh();
}

void eGraphLog::onWheel(wxMouseEvent& event) {
    const int towardsEnd = event.GetWheelAxis() == wxMOUSE_WHEEL_VERTICAL ? -1 : 1;
    // A notch towards the user has the rotation -120 and gives -1 * -120 / 5 = 24 frames towards
    // the end, with Shift 96.
    scrollBy(towardsEnd * event.GetWheelRotation() / wheelUnitsPerFrame * (event.ShiftDown() ? 4 : 1));
}

void eGraphLog::endDrag() {
    m_borderDrag.reset();
    m_selectionX.reset();
    // Many callers have no drag going on, and releasing a mouse that is not captured is an error
    // in wxWidgets.
    if (HasCapture()) ReleaseMouse();
}

void eGraphLog::forgetMouse() {
    m_mouseX.reset();
    refresh();
}
