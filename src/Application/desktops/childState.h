#pragma once

#include <array>
#include <cstdint>

/// What kind of window a child window is. Each has a row in windowKinds.cpp and one in the UI's
/// clientWindows.cpp.
enum class eChildKind {
    none,
    variables,
    table,
    gauge,
    graphLog,
    logGroup,
    scope,
    dyno,
    tuneDisplay,
    autotune,
    scatter,
    projectComparator,
    end
};

/// How a child window looks on one desktop: 192 numbers whose meaning only the window itself knows, for
/// example a splitter's place or the page shown.
///
/// The numbers come from layout files that users pass on, so a window takes each one back through
/// `within`, never as it stands.
struct eChildState {
    static constexpr int wordCount = 192;
    std::array<std::int32_t, wordCount> words{};

    std::int32_t& operator[](int index) { return words[index]; }
    std::int32_t operator[](int index) const { return words[index]; }
    bool operator==(const eChildState&) const = default;

    /// The word if it lies in lowest … highest, else `otherwise`.
    int within(int index, int lowest, int highest, int otherwise) const {
        const int word = words[index];
        return word >= lowest && word <= highest ? word : otherwise;
    }
};
