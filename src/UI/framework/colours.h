#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/colour.h>

inline wxColour colourOf(Rgb colour) {
    return {colour.red, colour.green, colour.blue};
}
