#pragma once

#include <cstdint>

/// A colour below the windows, which turn it into the toolkit's own.
struct Rgb {
    std::uint8_t red = 0;
    std::uint8_t green = 0;
    std::uint8_t blue = 0;

    constexpr bool operator==(const Rgb&) const = default;

    /// Files and options hold a colour as one number: red in bits 0 to 7, green in 8 to 15, blue in 16 to 23.
    constexpr int packed() const { return red | green << 8 | blue << 16; }
    static constexpr Rgb fromPacked(int packed) {
        return {static_cast<std::uint8_t>(packed), static_cast<std::uint8_t>(packed >> 8),
                static_cast<std::uint8_t>(packed >> 16)};
    }
};
