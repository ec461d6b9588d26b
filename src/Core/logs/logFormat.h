#pragma once

#include "Application/liveData/logFrame.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <functional>
#include <span>

/// Log files (`.qornlog3`): one zlib stream of the magic 0x32446082, the version 16, the number of frames and
/// the frames of 520 bytes, all numbers 32 bits wide and little-endian.
///
/// A log may be cut short: the program was killed, the disk was full. So the number of frames is not trusted,
/// and every whole frame before a damaged or missing tail counts.
struct LogHead {
    static constexpr std::uint32_t magic = 0x32446082;
    static constexpr std::uint32_t oldestVersion = 11;
    static constexpr std::uint32_t newestVersion = 16;
    using Bytes = std::array<std::uint8_t, 12>;

    std::uint32_t version = newestVersion;
    std::uint32_t frameCount = 0;

    Bytes encode() const;
    /// Nothing when the magic is missing.
    static std::optional<LogHead> decode(const Bytes& bytes);
};

/// Gives the frames of a log piece by piece, and an empty piece at the end.
using FrameSource = std::function<std::span<const eLogFrame>()>;

/// Writes a log file, or leaves an older one of that name whole.
Result<void> writeLogFile(const wxString& path, int frameCount, const FrameSource& next);
