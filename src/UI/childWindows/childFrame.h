#pragma once

#include "Application/desktops/desktopModel.h"
#include "UI/childWindows/childToolBar.h"

#include <wx/panel.h>

#include <memory>
#include <utility>

class ChildCaption;
class ChildDragging;
class MdiArea;
class NoticeLine;

/// What a child window says about itself. Sizes are outer ones.
struct ChildTraits {
    wxString title{};
    wxString icon{};       ///< beside the title in the list of open windows; empty: that of its kind
    wxSize size{400, 300}; ///< at 96 DPI
    /// In pixels, however large the letters are: windows of a desktop keep their shares of a small screen.
    wxSize minimumSize{100, 60};
};

/// What opens a window again from a layout file.
struct ChildSource {
    eChildKind kind = eChildKind::none;
    wxString itemName{}; ///< window name of the configuration item; empty for tools such as a gauge
    wxString key{};      ///< the top-level item that holds it; for tools the channel, group or number
};

/// The base of all windows that the user places freely inside the main frame.
///
/// A subclass builds its toolbar and its content, nothing else:
///
///     class NotesWindow : public eChildFrame {
///     public:
///         explicit NotesWindow(MdiArea& area) : eChildFrame(area, {.title = "Notes", .icon = "comment"}) {
///             auto* text = new wxTextCtrl(this, wxID_ANY, "", {}, wxDefaultSize, wxTE_MULTILINE);
///             setTools({{.label = "Clear", .icon = "clearLog", .run = [=] { text->Clear(); }}});
///         }
///     };
///
///     openChild<NotesWindow>(area);
///
/// The only child window, or else the sizer, fills what caption and toolbar leave. Content that paints
/// itself is a window of its own, never the frame. `openChild` finds the new window a free place and
/// shows it. Caption, moving, sizing, snapping, maximizing, desktops, colours and closing come with the
/// base; the virtual functions below are for windows with something to add.
class eChildFrame : public wxPanel, public DesktopWindow {
public:
    eChildFrame(MdiArea& area, const ChildTraits& traits);
    ~eChildFrame() override;

    /// Copies the view (splitter places, column widths, the page shown) into its words of the block;
    /// the others keep what they hold. Every desktop and the layout file remember the block.
    virtual void getState(eChildState&) {}
    /// Takes the view from a block. A new window gets all zeros, a file may bring any number: read words
    /// with `eChildState::within`.
    virtual void setState(const eChildState&) {}
    /// The window is to be shown in another outer size than the block is made for: what the block measures in
    /// pixels follows.
    virtual void fitState(eChildState&, const PixelRect& /*before*/, const PixelRect& /*now*/) const {}

    /// Shows the model as it is now, after any edit, a loaded project, a changed option. It comes often, also
    /// for the window's own edits: it leaves an open editor, the selection and the keyboard alone.
    virtual void rebuild() {}
    /// Shows the newest live values. Called every 141 ms while the window is shown …
    virtual void update() {}
    /// … or every 47 ms when this answers true.
    virtual bool needsFastUpdate() const { return false; }
    /// For windows in which something moves: called as soon as live frames came from the ECU, so that each of
    /// the 25 in a second is seen.
    virtual void showLiveFrame() {}
    /// Gives the window the size that its content wants, when it is put on a desktop.
    virtual void fitToContents() {}
    /// Colours of the content that do not follow from the window's own; dark or light.
    virtual void applyColourScheme() {}
    /// The user has asked for the window, which was open already. A number that he types now has a place, as
    /// in a new one.
    virtual void offerFirstValue() {}
    /// The window became the active one or ceased to be it.
    virtual void onActivate(bool /*active*/) {}
    /// The user sizes the window as a square (measured without caption, toolbar and border).
    virtual bool keepsSquare() const { return false; }
    /// Whether the user may edit: off while the ECU must not be written to. Every window is told.
    void setEnabled(bool enabled);

    /// The model changed. A window that is shown catches up once the present event is over, any other when it
    /// is shown again.
    void markStale();
    /// Calls `rebuild` if the window is stale.
    void catchUp();

    void SetTitle(const wxString& title);
    wxString GetTitle() const { return GetLabel(); }
    void setSource(const ChildSource& source) { m_source = source; }
    const ChildSource& source() const { return m_source; }
    eChildKind kind() const { return m_source.kind; }
    /// On every screen: its rows are as high there.
    bool keepsSize() const { return kind() == eChildKind::variables; }
    wxString iconName() const;

    MdiArea& area() const { return m_area; }
    bool isActive() const override;

    /// Outer place, in the coordinates of the area.
    PixelRect place() const;
    void setPlace(const PixelRect& place) { SetSize(place.x, place.y, place.width, place.height); }

    /// Fills the area, or goes back to the place before. Not on a locked desktop.
    void toggleMaximized();
    bool isMaximized() const { return m_restored.has_value(); }
    /// Whether a locked desktop keeps the window where it is.
    bool isFixed() const;

    /// What the user must know but need not answer, such as an edit that the ECU did not take; empty when
    /// there is nothing.
    wxString notice() const;

    /// Outer width at which the caption shows the whole title.
    int captionWidth(bool withGroup = true) const;
    /// 96-DPI units in pixels, at least 1.
    int dpiScale(int units) const;

    /// For `openChild`: fits, places and shows the finished window.
    void appear();

    eDesktopEntry viewNow() override;
    void showAs(const eDesktopEntry& entry, bool rebuild) override;
    void hideFromDesktop() override { Hide(); }

    wxPoint GetClientAreaOrigin() const override;
    bool Layout() override;
    /// Windows of other desktops stay out of it: the toolkit asks every control after every event.
    bool SendIdleEvents(wxIdleEvent& event) override { return IsShown() && wxPanel::SendIdleEvents(event); }
    /// Leaves the desktops at once; deletes the window after the current event.
    bool Destroy() override;

protected:
    /// Switches off what edits, or on again; the tools that are marked so follow by themselves. Unless the
    /// subclass knows better, that is all the content of a window whose kind edits, and nothing in others.
    virtual void enableEditing(bool enabled);

    /// Tells how large the content is now. A window that showed all of it grows with it, as far as the area
    /// allows; one that the user has made smaller, or cannot size, stays as it is and scrolls.
    void followContentSize(const wxSize& size);

    /// Shows a notice until the next call. An empty one takes it away.
    void showNotice(const wxString& text);
    /// For what the user has entered after it, and what was accepted.
    void takeNoticeAway();

    /// Gives the window a toolbar below its caption, or other tools in it.
    void setTools(std::vector<ChildTool> tools);

    void DoGetClientSize(int* width, int* height) const override;
    void DoSetClientSize(int width, int height) override;

private:
    friend class MdiArea;

    PixelRect findPlace(const wxSize& size) const;
    void onPaint(wxPaintEvent& event);
    void onClose(wxCloseEvent& event);
    void onCharHook(wxKeyEvent& event);
    void showActive(bool active);
    void recolour();
    void repaintFrame();
    void leave();
    bool isContent(const wxWindow* child) const;
    wxWindow* onlyContent() const;

    MdiArea& m_area;
    ChildSource m_source;
    wxString m_icon;
    eChildState m_state;
    std::optional<PixelRect> m_restored; ///< while maximized: the place to go back to
    /// What the desktop wanted, and what this display made of it: an untouched window keeps the former.
    PixelRect m_placeAsked, m_placeGiven;
    ChildToolBar* m_toolBar = nullptr;
    NoticeLine* m_notice = nullptr;
    wxSize m_contentSize;
    bool m_editable = true;
    bool m_stale = false;
    bool m_left = false; ///< is no longer one of the area's windows
    std::unique_ptr<ChildCaption> m_caption;
    std::unique_ptr<ChildDragging> m_dragging;
};

/// Opens a new window: `openChild<eGaugeChild>(area, channel)`.
template <typename Window, typename... Arguments>
Window* openChild(MdiArea& area, Arguments&&... arguments) {
    auto* window = new Window(area, std::forward<Arguments>(arguments)...);
    window->appear();
    return window;
}
