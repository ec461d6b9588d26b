/*
 * Lets Pango find the line breaks for the width in the label's own font, then writes the lines
 * back with fixed breaks.
 */
#include "UI/framework/labelWrapping.h"

#include <wx/fontutil.h>
#include <wx/stattext.h>

#include <gtk/gtk.h>

void wrapLabel(wxStaticText& label, int width) {
    const std::string text = label.GetLabelText().utf8_string();
    PangoLayout* layout = gtk_widget_create_pango_layout(label.GetHandle(), text.c_str());
    pango_layout_set_font_description(layout, label.GetFont().GetNativeFontInfo()->description);
    pango_layout_set_width(layout, width * PANGO_SCALE);
    pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    wxString lines;
    for (int i = 0; i < pango_layout_get_line_count(layout); ++i) {
        const PangoLayoutLine* line = pango_layout_get_line_readonly(layout, i);
        if (i > 0) lines += "\n";
        // Pango counts start and length in bytes of UTF-8, so the line is cut from the encoded
        // text before it is converted.
        lines += wxString::FromUTF8(text.c_str() + line->start_index, line->length).Trim();
    }
    g_object_unref(layout);
    label.SetLabelText(lines);
}
