#pragma once

#include "Foundation/helpers/result.h"
#include "Foundation/helpers/runMode.h"

#include <array>
#include <cstdint>
#include <vector>

class eMemoryMap;

/// What a package (.qorn3package, .qor3package) hands to somebody else: the calibration of one project.
struct eCryptedPackage {
    int firmwareVersion = 0; ///< version × 1000
    Edition edition = Edition::nerox;
    wxString description; ///< readable without the password; at most 1000 characters
    std::vector<std::uint8_t> variables;
    std::vector<std::uint8_t> tables;
    std::vector<std::uint8_t> userNames;
};

/// The random part of a package: two packages of the same project have nothing in common.
struct PackageSeed {
    std::array<std::uint8_t, 16> salt;
    std::array<std::uint8_t, 8> startValue;

    static PackageSeed random();
};

/// The whole file. Fails for images that no ECU has, and without a password.
Result<std::vector<std::uint8_t>> buildCryptedPackage(const eCryptedPackage& package,
                                                      const wxString& password,
                                                      const PackageSeed& seed = PackageSeed::random());

/// Saves the map's calibration as a package that opens with the password. The device password does not
/// travel with it.
Result<void> writeCryptedPackage(const eMemoryMap& map, const wxString& path, const wxString& password,
                                 const wxString& description);

/// Reads only the description; needs no password, and takes packages of both editions.
Result<wxString> readPackageDescriptionFile(const wxString& path);

/// Reads, checks and deciphers the whole file.
Result<eCryptedPackage> readCryptedPackage(const wxString& path, const wxString& password);

/// Puts a read package into the map, whose own device password stays. False, without a change, unless the
/// map has the package's firmware version and image sizes.
bool applyCryptedPackage(eMemoryMap& map, const eCryptedPackage& package);
