#pragma once

#include <wx/stream.h>

#include <cstdint>
#include <memory>
#include <vector>

/// Log files are packed in zlib's format. These streams read and write it several times as fast as zlib, for
/// files of the same size: ten hours of log are half a gigabyte.
class UnpackingStream : public wxInputStream {
public:
    explicit UnpackingStream(wxInputStream& packed);
    ~UnpackingStream() override;

protected:
    /// At the end of a whole stream that is the end; where it is cut or damaged, it is an error.
    size_t OnSysRead(void* buffer, size_t size) override;

private:
    struct State;
    wxInputStream& m_packed;
    std::vector<std::uint8_t> m_input;
    std::unique_ptr<State> m_state;
};

/// Live frames repeat each other, so the fastest level already finds nearly everything.
class PackingStream : public wxOutputStream {
public:
    explicit PackingStream(wxOutputStream& packed);
    ~PackingStream() override;

    /// Writes the end, without which the stream counts as cut. The stream below stays open.
    bool Close() override;

protected:
    size_t OnSysWrite(const void* data, size_t size) override;

private:
    struct State;
    bool pack(const void* data, size_t size, bool isEnd);

    wxOutputStream& m_packed;
    std::vector<std::uint8_t> m_output;
    std::unique_ptr<State> m_state;
};
