#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <cstdlib>

/// How much fuel an ECU gives for the same VE: a checksum of its settings that bears small differences.
///
/// Every live frame carries that of the ECU which sent it, so that nobody learns about a VE table from what
/// was driven under other settings. `fuelScaleOf` makes it.
struct FuelScale {
    /// Each for another moment of a drive, in steps of 0.1 %. Only differences mean something.
    std::array<std::uint16_t, 16> numbers{};

    /// False for all zeros: the ECU was locked, or the frame is from a program that did not know.
    bool isKnown() const { return *this != FuelScale(); }
    /// Gives the same fuel, within 1 %.
    bool isLike(const FuelScale& other) const {
        return std::ranges::equal(numbers, other.numbers, [](std::uint16_t a, std::uint16_t b) {
            return std::abs(static_cast<std::int16_t>(a - b)) <= 10;
        });
    }
    bool operator==(const FuelScale&) const = default;

    /// Like no other: of an ECU whose settings are still being read.
    static constexpr FuelScale notYetRead() { return {{1}}; }
};
