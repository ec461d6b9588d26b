#pragma once

#include "Foundation/helpers/rgb.h"

#include <wx/string.h>

#include <optional>

/// The scale on which the tune display sets the measured mixture against its target. Places are shares of the
/// window's width.
struct MixtureScale {
    const char* name;
    double lowest;
    double highest;
    double neutral; ///< where a marker without a value stands
    int decimals;
    int segments;
    int tickDecimals;
    int firstColour; ///< of the segments

    static constexpr double left = 0.25, segmentsWidth = 8.0 / 11;

    /// A value beyond the scale stands at its end.
    double placeOf(double value) const;
    double segmentLeft(int segment) const { return left + segmentsWidth * segment / segments; }
    wxString tickText(int segment) const;
    Rgb segmentColour(int segment) const;
};

inline constexpr MixtureScale lambdaScale{"LAM.", 0.6, 1.4, 1.0, 2, 8, 2, 1};
inline constexpr MixtureScale afrScale{"AFR", 7, 17, 14.7, 1, 10, 0, 0};

/// What the channels say; nothing without a frame, or where the definition lacks one.
struct MixtureValues {
    std::optional<double> lambda{};
    std::optional<double> lambdaTarget{};
    std::optional<double> afr{};
};

struct MixtureBar {
    struct Marker {
        wxString text;
        double place = 0;
        bool operator==(const Marker&) const = default;
    };

    const MixtureScale* scale = &lambdaScale;
    Marker measured{};
    Marker target{};

    bool operator==(const MixtureBar&) const = default;
    /// Of the bar between the markers: yellow on target, red far from it.
    Rgb differenceColour() const;
};

/// The ECU has no target for the air-fuel ratio: it follows from the lambda target and from the fuel's own
/// ratio, which is known only while the sensor reads.
MixtureBar mixtureBarOf(const MixtureValues& values, bool showsAfr);
