#pragma once

#include "Application/desktops/pixelRect.h"

#include <wx/string.h>

#include <cstdint>
#include <unordered_map>
#include <vector>

/// The picture of one character.
struct Glyph {
    PixelRect place;               ///< of the ink, from the pen's place at the top of the line
    std::vector<std::uint8_t> ink; ///< row by row; 255 covers the ground
    int advance = 0;               ///< of the pen
};

/// A font of one size for texts in a `PixelBuffer`.
///
/// Each character is drawn once and then only copied, so that a hundred labels cost less than the toolkit
/// needs to lay out five. That suits names and numbers; running text belongs to the toolkit.
class Typeface {
public:
    virtual ~Typeface() = default;

    virtual int lineHeight() const = 0;
    const Glyph& glyph(wxUniChar character) {
        const auto [place, isNew] = m_glyphs.try_emplace(character.GetValue());
        if (isNew) place->second = render(character);
        return place->second;
    }
    int widthOf(const wxString& text) {
        int width = 0;
        for (const wxUniChar character : text)
            width += glyph(character).advance;
        return width;
    }

private:
    virtual Glyph render(wxUniChar character) const = 0;

    std::unordered_map<std::uint32_t, Glyph> m_glyphs;
};

/// Where painters get their fonts: the screen's (UI/framework/screenTypefaces.h), or plain blocks in a test.
class Typefaces {
public:
    /// `pixels` is the font's size, 4/3 of its points at 96 DPI. The face lives as long as this does.
    virtual Typeface& get(int pixels, bool bold) = 0;

protected:
    ~Typefaces() = default;
};
