#pragma once

#include "Application/channels/gaugeContent.h"

#include <wx/gdicmn.h>

class wxGraphicsContext;

/// What the settings say about the look of all gauges.
struct GaugeLook {
    int dialStyle = 1;    ///< 2: blue, 3: amber, else white
    bool isDark = true;   ///< of the program's windows; the body of a gauge always is
    bool isGreen = false; ///< the colour scheme for dark mode that writes in green

    bool operator==(const GaugeLook&) const = default;
    static GaugeLook ofSettings();
};

/// Everything that decides how a gauge looks.
struct GaugePicture {
    GaugeType type = GaugeType::round;
    wxSize size{0, 0};
    GaugeContent content = {};
    GaugeLook look = {};
    bool isLit = false; ///< the channel is in alarm, in the bright half of its blinking

    bool operator==(const GaugePicture&) const = default;
    /// Whether only the value differs.
    bool hasFaceOf(const GaugePicture& other) const;
};

/// How one type of gauge is painted.
///
/// The face is everything that stays while the value changes. It is painted once and kept as a bitmap, so
/// that a new value costs a fraction of a millisecond.
struct GaugePainter {
    void (*paintFace)(wxGraphicsContext& context, const GaugePicture& gauge);
    void (*paintValue)(wxGraphicsContext& context, const GaugePicture& gauge);
};

extern const GaugePainter dialPainter;
extern const GaugePainter tilePainter;
extern const GaugePainter barPainter;
