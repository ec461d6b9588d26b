#pragma once

#include "Foundation/helpers/rgb.h"

/// The pale colours by which dialogs group their rows (`ePropertyItem::tinted`). None has a meaning of its
/// own.
namespace Tints {

inline constexpr Rgb none{255, 255, 255}, grey{239, 239, 239};
inline constexpr Rgb peach{254, 236, 226}, rose{255, 221, 221}, salmon{255, 213, 213};
inline constexpr Rgb yellow{255, 255, 221}, lime{233, 255, 164}, green{234, 254, 226}, mint{238, 255, 238};
inline constexpr Rgb turquoise{162, 240, 240}, cyan{221, 255, 255}, sky{226, 247, 254}, blue{221, 221, 255};
inline constexpr Rgb pink{255, 221, 255}, lilac{238, 204, 255}, violet{226, 176, 240};

} // namespace Tints
