#pragma once

#include "Project/files/secretBytes.h"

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

/// The key that the device password and the package password stand for: the first 16 bytes of SHA-1 over
/// the password's UTF-8 bytes. The ECU keeps these bytes and the link needs the same ones to unlock it, so
/// no salt can enter here.
SecretBytes hexToKeyBytes(const wxString& password);
