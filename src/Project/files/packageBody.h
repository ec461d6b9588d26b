#pragma once

#include "Project/files/secretBytes.h"

#include <wx/string.h>

#include <array>

struct eCryptedPackage;

/// The part of a package that needs the password: the three images, enciphered with Triple-DES in CBC mode.
/// Before enciphering they stand behind each other, after their lengths (4 bytes each).

/// Whether images of these sizes can stand in a package.
bool isPackageLayout(std::size_t variables, std::size_t tables, std::size_t userNames);

/// What a password and a package's salt give: the three cipher keys, and the key by which a reader tells
/// that the password fits and nothing was changed.
struct PackageKeys {
    SecretBytes cipher;
    SecretBytes signature;
};

PackageKeys derivePackageKeys(const wxString& password, std::span<const std::uint8_t> salt);

/// HMAC-SHA-256.
std::array<std::uint8_t, 32> signPackage(std::span<const std::uint8_t> data, const PackageKeys& keys);

std::vector<std::uint8_t> encipherPackageBody(const eCryptedPackage& images, const PackageKeys& keys,
                                              std::span<const std::uint8_t, 8> startValue);

/// False when the body is no such thing; the images are then undefined.
bool decipherPackageBody(std::span<const std::uint8_t> body, const PackageKeys& keys,
                         std::span<const std::uint8_t, 8> startValue, eCryptedPackage& images);
