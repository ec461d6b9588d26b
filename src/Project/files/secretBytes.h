#pragma once

#include <cstdint>
#include <span>
#include <vector>

/// Bytes that are overwritten before their memory is given back: a key, the bytes of a password, what a
/// password protects.
class SecretBytes {
public:
    explicit SecretBytes(std::size_t size) : m_bytes(size) {}
    SecretBytes(const SecretBytes&) = default;
    SecretBytes(SecretBytes&&) = default;
    SecretBytes& operator=(const SecretBytes&) = delete;
    ~SecretBytes();

    std::uint8_t* data() { return m_bytes.data(); }
    const std::uint8_t* data() const { return m_bytes.data(); }
    std::size_t size() const { return m_bytes.size(); }

    /// Drops bytes at the end.
    void shrinkTo(std::size_t size);

    operator std::span<std::uint8_t>() { return m_bytes; }
    operator std::span<const std::uint8_t>() const { return m_bytes; }

private:
    std::vector<std::uint8_t> m_bytes;
};
