/*
 * Builds the editor of a number row: a text field with the unit painted into it, and a square
 * window with two arrows at its right. While an arrow is held or dragged, `PropertyGrid::turn`
 * changes only the typed text. When the button comes up, `PropertyGrid::step` stores the result,
 * adding the one step of a plain click.
 */
#include "UI/properties/numberEditor.h"

#include "UI/framework/colours.h"
#include "UI/framework/displayScale.h"
#include "UI/properties/propertyGrid.h"

#include <wx/dcclient.h>
#include <wx/propgrid/editors.h>
#include <wx/timer.h>

#include <gtk/gtk.h>

namespace {

constexpr int firstRepeat = 400, nextRepeat = 60; ///< milliseconds
constexpr int dragStep = 3;                       ///< of the mouse for one step, at 96 DPI

class SpinArrows : public wxWindow {
public:
    SpinArrows(PropertyGrid& grid, const wxRect& place)
        : wxWindow(grid.GetPanel(), wxID_ANY, place.GetPosition(), place.GetSize()), m_grid(grid) {
        SetBackgroundColour(colourOf(Colours::panel));
        Bind(wxEVT_PAINT, &SpinArrows::onPaint, this);
        Bind(wxEVT_LEFT_DOWN, &SpinArrows::onPress, this);
        // The second press of a quick pair arrives as a double click, and would be lost without
        // this.
        Bind(wxEVT_LEFT_DCLICK, &SpinArrows::onPress, this);
        Bind(wxEVT_MOTION, &SpinArrows::onMotion, this);
        Bind(wxEVT_LEFT_UP, [this](wxMouseEvent&) { release(); });
        Bind(wxEVT_MOUSE_CAPTURE_LOST, [this](wxMouseCaptureLostEvent&) { release(); });
        m_repeat.Bind(wxEVT_TIMER, [this](wxTimerEvent&) {
            // The first tick makes up for the press itself: 1 + 1 steps up, then 1 at each further
            // tick.
            m_grid.turn(std::exchange(m_click, 0) + m_direction);
            m_repeat.StartOnce(nextRepeat);
        });
    }
    ~SpinArrows() override {
        // A window must not be destroyed while it holds the mouse.
        if (HasCapture()) ReleaseMouse();
    }

    bool AcceptsFocus() const override { return false; }

private:
    void onPaint(wxPaintEvent&) {
        wxPaintDC dc(this);
        dc.SetPen(*wxTRANSPARENT_PEN);
        dc.SetBrush(colourOf(Colours::text));
        const wxPoint middle = wxPoint() + GetClientSize() / 2;
        const int arm = scaled(4);
        for (const int side : {-1, 1}) {
            const int base = side * scaled(2);
            const wxPoint arrow[] = {{-arm, base}, {arm, base}, {0, base + side * arm}};
            dc.DrawPolygon(3, arrow, middle.x, middle.y);
        }
    }

    void onPress(wxMouseEvent& event) {
        m_click = m_direction = event.GetY() < GetClientSize().y / 2 ? 1 : -1;
        m_y = event.GetY();
        // With the mouse captured, a drag goes on outside this small window, and the release still
        // arrives here.
        if (!HasCapture()) CaptureMouse();
        m_repeat.StartOnce(firstRepeat);
    }

    void onMotion(wxMouseEvent& event) {
        if (!event.LeftIsDown()) return release();
        // The division drops the remainder, but `m_y` moves by whole steps only, so it counts
        // later: 7 pixels up at 96 DPI are 2 steps, and 1 pixel is left over.
        const int steps = (m_y - event.GetY()) / scaled(dragStep);
        if (m_direction == 0 || steps == 0) return;
        // A drag ends the repeating until the next press, and takes the place of the click's own
        // step.
        m_repeat.Stop();
        m_click = 0;
        m_y -= steps * scaled(dragStep);
        m_grid.turn(steps);
    }

    void release() {
        // The direction is cleared first, so a second call for the same press stores nothing.
        if (std::exchange(m_direction, 0) == 0) return;
        m_repeat.Stop();
        if (HasCapture()) ReleaseMouse();
        // After a hold or a drag `m_click` is 0, and this only stores what was turned. If the grid
        // has another editor by now, its row is left alone.
        if (m_grid.GetEditorControlSecondary() == this) m_grid.step(m_click);
    }

    PropertyGrid& m_grid;
    wxTimer m_repeat;
    int m_direction = 0; ///< of the arrow that is held
    int m_click = 0;     ///< the step of a press that has neither been held nor dragged
    int m_y = 0;         ///< of the mouse at the last step
};

/// Paints the unit behind the text of a field, where it stands without the field, too. Where there is no room
/// for it, the number has the field for itself.
gboolean paintUnit(GtkWidget* field, cairo_t* cairo, void* unit) {
    GtkEntry* const entry = GTK_ENTRY(field);
    int x = 0, y = 0, textWidth = 0, unitWidth = 0;
    gtk_entry_get_layout_offsets(entry, &x, &y);
    pango_layout_get_pixel_size(gtk_entry_get_layout(entry), &textWidth, nullptr);
    PangoLayout* const label = gtk_widget_create_pango_layout(field, static_cast<const char*>(unit));
    pango_layout_get_pixel_size(label, &unitWidth, nullptr);
    // With the text at 4, 50 pixels wide, a unit of 25 ends at 79 and fits a field of 80.
    if (x + textWidth + unitWidth <= gtk_widget_get_allocated_width(field))
        gtk_render_layout(gtk_widget_get_style_context(field), cairo, x + textWidth, y, label);
    g_object_unref(label);
    return FALSE;
}

// GLib calls this when the handler goes, so the copied unit lives as long as the painting needs
// it.
void freeUnit(void* unit, GClosure*) {
    g_free(unit);
}

class NumberEditor : public wxPGTextCtrlEditor {
public:
    wxString GetName() const override { return "Number"; }

    wxPGWindowList CreateControls(wxPropertyGrid* grid, wxPGProperty* property, const wxPoint& position,
                                  const wxSize& size) const override {
        // The arrows take a square of the row's height: of 120 by 20, the field gets 100. It keeps
        // at least one pixel in a narrow column.
        const wxSize field(std::max(size.x - size.y, 1), size.y);
        wxWindow* const text =
            wxPGTextCtrlEditor::CreateControls(grid, property, position, field).GetPrimary();
        const wxString unit = property->GetAttribute(wxPG_ATTR_UNITS, wxString());
        if (!unit.empty())
            g_signal_connect_data(text->GetHandle(), "draw", G_CALLBACK(paintUnit),
                                  g_strdup((" " + unit).utf8_str()), freeUnit, G_CONNECT_AFTER);
        return {text, new SpinArrows(static_cast<PropertyGrid&>(*grid),
                                     {position.x + field.x, position.y, size.y, size.y})};
    }

    /// What was typed is still there when the user comes back.
    void OnFocus(wxPGProperty* property, wxWindow* field) const override {
        const auto& grid = static_cast<const PropertyGrid&>(*property->GetGrid());
        // The toolkit's own handling would mark the whole text, and the next key would replace it.
        if (!grid.typedText()) wxPGTextCtrlEditor::OnFocus(property, field);
    }
};

} // namespace

const wxPGEditor* numberEditor() {
    static const wxPGEditor* const editor = wxPropertyGrid::RegisterEditorClass(new NumberEditor);
    return editor;
}
