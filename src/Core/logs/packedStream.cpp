/*
 * Adapts ISA-L's zlib coding to wxWidgets streams. Each direction keeps its coder's state and a 64
 * KiB buffer for the packed side, while plain bytes go directly to or from the caller's memory.
 * Reading refills the buffer whenever it is used up; writing empties it after each call of the
 * coder. A written stream must be finished with Close.
 */
#include "Core/logs/packedStream.h"

#include <isa-l/igzip_lib.h>

namespace {

constexpr std::size_t packedBytesAtOnce = 64 * 1024;

} // namespace

struct UnpackingStream::State {
    inflate_state inflate;
};

UnpackingStream::UnpackingStream(wxInputStream& packed)
    : m_packed(packed), m_input(packedBytesAtOnce), m_state(std::make_unique<State>()) {
    isal_inflate_init(&m_state->inflate);
    // Set after the initialization, which resets it.
    m_state->inflate.crc_flag = ISAL_ZLIB;
}

// Defined here because the unique_ptr needs the complete State to delete it.
UnpackingStream::~UnpackingStream() = default;

size_t UnpackingStream::OnSysRead(void* buffer, size_t size) {
    inflate_state& inflate = m_state->inflate;
    inflate.next_out = static_cast<std::uint8_t*>(buffer);
    inflate.avail_out = static_cast<std::uint32_t>(size);
    while (inflate.avail_out > 0 && inflate.block_state != ISAL_BLOCK_FINISH) {
        if (inflate.avail_in == 0) {
            inflate.next_in = m_input.data();
            inflate.avail_in =
                static_cast<std::uint32_t>(m_packed.Read(m_input.data(), m_input.size()).LastRead());
        }
        // Behind the last byte there may still be output that had no room before.
        const bool isCut = inflate.avail_in == 0;
        const std::uint32_t room = inflate.avail_out;
        // A call that gets no input and yields no output can make no progress. Unless the stream
        // has ended, the rest is missing, and without this test the loop would not end.
        if (isal_inflate(&inflate) != ISAL_DECOMP_OK ||
            (isCut && inflate.avail_out == room && inflate.block_state != ISAL_BLOCK_FINISH)) {
            m_lasterror = wxSTREAM_READ_ERROR;
            break;
        }
    }
    const std::size_t read = size - inflate.avail_out;
    // Bytes unpacked before an end or error are still handed over; the end is told only by a read
    // that yields nothing.
    if (read == 0 && IsOk()) m_lasterror = wxSTREAM_EOF;
    return read;
}

struct PackingStream::State {
    isal_zstream deflate;
    // Level 1 works in memory that the caller provides. It lies beside the coder's state, so that
    // both live equally long.
    std::array<std::uint8_t, ISAL_DEF_LVL1_DEFAULT> levelBuffer;
};

PackingStream::PackingStream(wxOutputStream& packed)
    : m_packed(packed), m_output(packedBytesAtOnce), m_state(std::make_unique<State>()) {
    isal_zstream& deflate = m_state->deflate;
    isal_deflate_init(&deflate);
    deflate.gzip_flag = IGZIP_ZLIB;
    deflate.level = 1;
    deflate.level_buf = m_state->levelBuffer.data();
    deflate.level_buf_size = static_cast<std::uint32_t>(m_state->levelBuffer.size());
}

// Does not finish the stream, so Close has to come first.
PackingStream::~PackingStream() = default;

size_t PackingStream::OnSysWrite(const void* data, size_t size) {
    return pack(data, size, false) ? size : 0;
}

bool PackingStream::Close() {
    return IsOk() && pack(nullptr, 0, true);
}

bool PackingStream::pack(const void* data, size_t size, bool isEnd) {
    isal_zstream& deflate = m_state->deflate;
    deflate.next_in = static_cast<std::uint8_t*>(const_cast<void*>(data)); // is only read
    deflate.avail_in = static_cast<std::uint32_t>(size);
    deflate.end_of_stream = isEnd;
    // Runs at least once, as the end comes without input. A completely filled buffer may mean that
    // more output is waiting, so the coder is called again.
    do {
        deflate.next_out = m_output.data();
        deflate.avail_out = static_cast<std::uint32_t>(m_output.size());
        if (isal_deflate(&deflate) != COMP_OK ||
            !m_packed.WriteAll(m_output.data(), m_output.size() - deflate.avail_out))
            m_lasterror = wxSTREAM_WRITE_ERROR;
    } while (IsOk() && deflate.avail_out == 0);
    return IsOk();
}
