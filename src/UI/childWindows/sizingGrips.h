#pragma once

#include "Application/desktops/windowSnapping.h"

#include <wx/gdicmn.h>

#include <array>
#include <functional>

class wxWindow;
typedef struct _GdkWindow GdkWindow;
typedef union _GdkEvent GdkEvent;
typedef struct _GtkWidget GtkWidget;

/// Invisible strips along the edges of a window, above whatever it contains, that the user sizes it with.
///
/// A child window's border is two pixels wide, too little to be caught with the mouse. The strips take some
/// pixels of the content beside it as well, which is painted there all the same.
class SizingGrips {
public:
    enum class Action { enter, press, move, release };
    using Handler = std::function<void(Action, int edges, const wxPoint& screen)>;

    SizingGrips(wxWindow& window, Handler handler);
    ~SizingGrips();
    SizingGrips(const SizingGrips&) = delete;
    SizingGrips& operator=(const SizingGrips&) = delete;

    /// Puts the strips where the window's edges are now, and above all of its content.
    void place(int thickness);
    void hide();
    /// While the window cannot be sized, the strips look like any other place.
    void showArrows(bool show);

private:
    struct Grip {
        GdkWindow* window = nullptr;
        int edges = SizingEdge::none;
    };

    static int onEvent(GtkWidget*, GdkEvent* event, void* grips);
    static void onUnrealize(GtkWidget*, void* grips);
    void create();
    void destroy();

    wxWindow& m_window;
    Handler m_handler;
    std::array<Grip, 8> m_grips;
};
