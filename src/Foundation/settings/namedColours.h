#pragma once

#include "Foundation/helpers/rgb.h"

/// A colour as the light and the dark scheme have it.
struct SchemeColour {
    Rgb light;
    Rgb dark;

    constexpr Rgb in(bool darkScheme) const { return darkScheme ? dark : light; }
};

/// The colours that mean the same in every window. What only one picture needs (the needle of a dial, the
/// grid of a graph) is a `SchemeColour` beside its painter.
namespace Colours {

/// For what stands on a ground that is the same in both schemes.
inline constexpr Rgb black{0, 0, 0}, white{255, 255, 255};
/// The letters of the colour scheme that does without tints.
inline constexpr Rgb plainText{0, 255, 0};

inline constexpr SchemeColour ground{{255, 255, 255}, {32, 32, 32}};
inline constexpr SchemeColour panel{{240, 240, 240}, {45, 45, 45}}; ///< of toolbars, and around pictures
inline constexpr SchemeColour divider{{130, 135, 144}, {130, 135, 144}};

inline constexpr SchemeColour text{{0, 0, 0}, {255, 255, 255}};
inline constexpr SchemeColour faintText{{128, 128, 128}, {128, 128, 128}}; ///< notes, and what is not there
inline constexpr SchemeColour link{{0, 0, 238}, {100, 180, 255}};
inline constexpr SchemeColour touchedLink{{238, 0, 0}, {180, 220, 255}};

inline constexpr SchemeColour selection{{0, 120, 215}, {0, 120, 215}};
inline constexpr SchemeColour selectedText{{255, 255, 255}, {255, 255, 255}};

/// A live value under its name, on a gauge or in the quick-tune display.
inline constexpr SchemeColour valueGround{{16, 16, 16}, {32, 32, 32}};
inline constexpr SchemeColour labelGround{{200, 200, 200}, {51, 51, 51}};

/// Something is wrong, and the user has to see it.
inline constexpr SchemeColour alert{{200, 0, 0}, {200, 0, 0}};
inline constexpr SchemeColour alertText{{255, 255, 255}, {255, 255, 255}};

} // namespace Colours
