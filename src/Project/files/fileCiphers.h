#pragma once

#include <wx/string.h>

#include <array>
#include <cstdint>
#include <span>

/// The ciphers of project files and the key that a password stands for.
///
/// The file keys are the same in every copy of the client: they keep a project from being read or changed
/// by chance and guard no secret. They are settings (`projectTripleKey`, `projectFixedKey0`,
/// `projectFixedKey1`, upper-case hexadecimal), so that files enciphered with other keys can be opened.
/// What really protects is a password, as in an encrypted package.
///
/// All block functions work in place on the whole 8-byte blocks of the buffer; the bytes after the last
/// whole block stay as they are. They throw `std::runtime_error` when the library refuses, so that nothing
/// is ever stored in the clear by mistake.

/// Reads the file keys from the settings. Runs by itself at the first use of a cipher.
void initCipherKeys();

void tdesEncryptBlocks(std::span<std::uint8_t> buffer);
void tdesDecryptBlocks(std::span<std::uint8_t> buffer);

/// The selector names one of two fixed keys, 0 or 1.
void desEncryptBlocksFixedKey(std::span<std::uint8_t> buffer, int selector);
void desDecryptBlocksFixedKey(std::span<std::uint8_t> buffer, int selector);

std::array<std::uint8_t, 20> sha1Digest(std::span<const std::uint8_t> data);

/// Bytes that are overwritten before their memory is given back.
template <std::size_t size>
class SecretBytes {
public:
    SecretBytes() = default;
    SecretBytes(const SecretBytes&) = default;
    SecretBytes& operator=(const SecretBytes&) = default;
    ~SecretBytes() { wipe(m_bytes); }

    std::uint8_t* data() { return m_bytes.data(); }
    const std::uint8_t* data() const { return m_bytes.data(); }
    operator std::span<const std::uint8_t, size>() const { return m_bytes; }

private:
    std::array<std::uint8_t, size> m_bytes{};
};

/// Overwrites the bytes in a way that the compiler does not leave out.
void wipe(std::span<std::uint8_t> bytes);

/// The key that the device password and the package password stand for: the first 16 bytes of SHA-1 over
/// the password's UTF-8 bytes. The ECU keeps these bytes and the link needs the same ones to unlock it, so
/// no salt can enter here.
using PasswordKey = SecretBytes<16>;
PasswordKey hexToKeyBytes(const wxString& password);
