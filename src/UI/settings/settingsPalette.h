/*
 * Holds two constant sets of colours, light and dark, with the same fields, so drawing code takes
 * a reference to one of them and needs no question about the theme. The controls keep that
 * reference, which stays valid because both sets live as long as the program.
 */
#pragma once

#include "Foundation/helpers/rgb.h"

/// The colours of the settings dialog and its controls, which are drawn flat and alike on every desktop.
struct SettingsPalette {
    Rgb background; ///< around the pages
    Rgb page;
    Rgb text;
    Rgb secondaryText;
    Rgb divider;
    Rgb field;     ///< of what takes input
    Rgb selection; ///< of the shown category
    Rgb arrows;    ///< behind those of a number
    Rgb hover;

    // These are the same in both sets, so they are static and take no part in the initializers
    // below.
    static constexpr Rgb accent{61, 155, 243}, pressed{36, 99, 160}, frame{100, 106, 114},
        idleBorder{136, 146, 160}, invalidField{255, 210, 210};
};

// Designated initializers have to follow the order in which the fields are declared. A field left
// out would compile and turn into a value-initialized colour.
inline constexpr SettingsPalette lightSettingsPalette{.background = {243, 245, 248},
                                                      .page = {255, 255, 255},
                                                      .text = {29, 38, 50},
                                                      .secondaryText = {97, 109, 126},
                                                      .divider = {224, 229, 235},
                                                      .field = {255, 255, 255},
                                                      .selection = {219, 235, 251},
                                                      .arrows = {243, 245, 248},
                                                      .hover = {219, 235, 251}};

// Input fields are darker than their page here, while the light set gives both the same white.
inline constexpr SettingsPalette darkSettingsPalette{.background = {27, 30, 35},
                                                     .page = {35, 39, 45},
                                                     .text = {235, 239, 245},
                                                     .secondaryText = {163, 173, 188},
                                                     .divider = {51, 57, 66},
                                                     .field = {0, 0, 0},
                                                     .selection = {40, 66, 94},
                                                     .arrows = {35, 39, 45},
                                                     .hover = {55, 65, 78}};
