#pragma once

class wxStaticText;

/// Breaks the label's text into lines of at most this width, as its language does it. The toolkit's own
/// `Wrap` breaks only at spaces, which Japanese has none of.
void wrapLabel(wxStaticText& label, int width);
