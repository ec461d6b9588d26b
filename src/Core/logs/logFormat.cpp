/*
 * Encodes and checks the 12-byte head and writes packed log files from a frame source. The head
 * goes out before the first frame is fetched, so the caller must know the frame count beforehand.
 */
#include "Core/logs/logFormat.h"

#include "Core/logs/packedStream.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/littleEndian.h"

LogHead::Bytes LogHead::encode() const {
    Bytes bytes{};
    writeLittleEndian(bytes, 0, magic);
    writeLittleEndian(bytes, 4, version);
    writeLittleEndian(bytes, 8, frameCount);
    return bytes;
}

std::optional<LogHead> LogHead::decode(const Bytes& bytes) {
    // Only the magic is judged here; a caller that cares about the version has to compare it
    // itself.
    if (readLittleEndian<std::uint32_t>(bytes, 0) != magic) return std::nullopt;
    return LogHead{readLittleEndian<std::uint32_t>(bytes, 4), readLittleEndian<std::uint32_t>(bytes, 8)};
}

Result<void> writeLogFile(const wxString& path, int frameCount, const FrameSource& next) {
    return replaceFile(path, [&](wxOutputStream& file) {
        PackingStream stream(file);
        const auto head = LogHead{.frameCount = static_cast<std::uint32_t>(frameCount)}.encode();
        bool written = stream.WriteAll(head.data(), head.size());
        for (auto frames = next(); written && !frames.empty(); frames = next())
            written = stream.WriteAll(frames.data(), frames.size_bytes());
        // Close() stands first so that it also runs after a failed write, and its own failure
        // makes the whole file fail.
        return stream.Close() && written;
    });
}
