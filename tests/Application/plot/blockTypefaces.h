#pragma once

#include "Application/plot/typeface.h"

/// Every character is a block of 6 × 12 pixels, whatever the size asked for.
class BlockTypefaces final : public Typefaces, private Typeface {
public:
    Typeface& get(int, bool) override { return *this; }

private:
    int lineHeight() const override { return 12; }
    Glyph render(wxUniChar) const override {
        return {.place = {0, 0, 6, 12}, .ink = std::vector<std::uint8_t>(6 * 12, 255), .advance = 6};
    }
};
