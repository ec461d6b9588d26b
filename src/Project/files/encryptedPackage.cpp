/*
 * Writes and reads project packages that are enciphered with a password. Building derives the keys
 * from password and salt, enciphers the body, and then appends description, body, signature and
 * digest to the header in that order. Reading goes back in stages: divide checks the structure and
 * the digest without a password, readCryptedPackage compares the signature and only then
 * deciphers, and applyCryptedPackage copies the result into a memory map. The salt and the start
 * value travel in the header, as the reader needs the same ones.
 */
#include "Project/files/encryptedPackage.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/wizards/throttleBench.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/helpers/littleEndian.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "Project/files/packageBody.h"
#include "Project/files/projectFile.h"

#include <openssl/crypto.h>
#include <openssl/rand.h>
#include <wx/log.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <string>

namespace {

/// The file: this header, the description in UTF-8, the enciphered body, the signature over all that and a
/// SHA-1 digest over all before it. Numbers are little-endian.
///
///     0  "QORPKG3" and a zero byte        16  salt of the password
///     8  format version, 2 bytes          32  start value of the cipher
///    10  edition: 0 Nerox, 1 Vetrano      40  length of the description, 4 bytes
///    12  firmware version, 4 bytes        44  length of the body, 4 bytes
constexpr std::size_t headerSize = 48;
constexpr std::size_t signatureSize = 32;
constexpr std::size_t digestSize = 20;
// Seven letters and the closing zero fill the eight bytes exactly, and the zero is compared too.
constexpr char magic[8] = "QORPKG3";
constexpr int formatVersion = 1;

// In bytes: 1000 characters of at most 4 bytes each in UTF-8. Whoever changes longestDescription
// has to change this with it, or divide refuses packages that were just written.
constexpr std::size_t largestDescription = 4000;
constexpr std::size_t largestBody = 22'288;
// 48 + 4000 + 22288 + 32 + 20 = 26388 bytes.
constexpr std::size_t largestFile =
    headerSize + largestDescription + largestBody + signatureSize + digestSize;
constexpr std::size_t longestDescription = 1000; ///< characters

// Holds for writing and for reading, so a package that could not be read back is not written.
constexpr int oldestPackageFirmware = 3072;

/// A package file that is whole, with its parts told apart.
struct PackageFile {
    // Owns the bytes; the spans below point into it and must not outlive it. The two sizes stay 0
    // until divide has set them, and the accessors check nothing themselves.
    std::vector<std::uint8_t> content;
    std::size_t descriptionSize = 0;
    std::size_t bodySize = 0;

    std::span<const std::uint8_t> bytes() const { return content; }
    // Every value other than 0 counts as Vetrano.
    Edition edition() const { return content[10] == 0 ? Edition::nerox : Edition::vetrano; }
    std::uint32_t firmwareVersion() const { return readLittleEndian<std::uint32_t>(bytes(), 12); }
    std::span<const std::uint8_t> salt() const { return bytes().subspan(16, 16); }
    std::span<const std::uint8_t, 8> startValue() const { return bytes().subspan<32, 8>(); }
    wxString description() const {
        return wxString::FromUTF8(reinterpret_cast<const char*>(content.data()) + headerSize,
                                  descriptionSize);
    }
    std::span<const std::uint8_t> body() const {
        return bytes().subspan(headerSize + descriptionSize, bodySize);
    }
    // Has to cover the same bytes that buildCryptedPackage signs: header, description and body.
    // The signature begins right where this part ends.
    std::span<const std::uint8_t> signedPart() const {
        return bytes().first(headerSize + descriptionSize + bodySize);
    }
    std::span<const std::uint8_t> signature() const {
        return bytes().subspan(signedPart().size(), signatureSize);
    }
};

/// Tells the parts apart, or says that the bytes are no whole package.
bool divide(PackageFile& file) {
    const auto bytes = file.bytes();
    // At least 48 + 32 + 20 = 100 bytes, so that the reads from the header below stay inside the
    // content.
    if (bytes.size() < headerSize + signatureSize + digestSize || bytes.size() > largestFile) return false;
    if (std::memcmp(bytes.data(), magic, sizeof magic) != 0) return false;
    if (readLittleEndian<std::uint16_t>(bytes, 8) != formatVersion) return false;
    file.descriptionSize = readLittleEndian<std::uint32_t>(bytes, 40);
    file.bodySize = readLittleEndian<std::uint32_t>(bytes, 44);
    // The sizes come from the file, so they are limited before they are used in the sum.
    if (file.descriptionSize > largestDescription || file.bodySize > largestBody) return false;
    const auto digested = bytes.first(bytes.size() - digestSize);
    // The parts must fill the file exactly. A description of 10 bytes and a body of 1000 need 48 +
    // 10 + 1000 + 32 = 1090 bytes before the digest, and 1110 in all.
    if (digested.size() != headerSize + file.descriptionSize + file.bodySize + signatureSize) return false;
    return std::ranges::equal(sha1Digest(digested), bytes.last(digestSize));
}

Result<PackageFile> readPackage(const wxString& path) {
    auto content = readWholeFile(path);
    if (!content) return Failure{content.error()};
    PackageFile file{std::move(*content)};
    if (!divide(file)) return Failure{localizedText(Text::packageDamaged, path)};
    return file;
}

} // namespace

PackageSeed PackageSeed::random() {
    PackageSeed seed;
    // RAND_bytes reports success with 1 only. A failure throws, as a seed left at its initial
    // values would be the same for each package.
    if (RAND_bytes(seed.salt.data(), int(seed.salt.size())) != 1 ||
        RAND_bytes(seed.startValue.data(), int(seed.startValue.size())) != 1)
        throw std::runtime_error("the cipher library has no random bytes");
    return seed;
}

Result<std::vector<std::uint8_t>> buildCryptedPackage(const eCryptedPackage& package,
                                                      const wxString& password, const PackageSeed& seed) {
    if (!isPackageLayout(package.variables.size(), package.tables.size(), package.userNames.size()))
        return Failure{localizedText(Text::projectLayoutInvalid)};
    if (password.empty()) return Failure{localizedText(Text::enterPassword)};

    const PackageKeys keys = derivePackageKeys(password, seed.salt);
    // Cut by characters before the conversion, so that no UTF-8 sequence is split.
    const std::string description = package.description.Left(longestDescription).utf8_string();
    const std::vector<std::uint8_t> body = encipherPackageBody(package, keys, seed.startValue);

    // The header starts out as zeros, so byte 11, which no field uses, is 0.
    std::vector<std::uint8_t> file(headerSize);
    std::copy(std::begin(magic), std::end(magic), file.begin());
    writeLittleEndian<std::uint16_t>(file, 8, formatVersion);
    file[10] = package.edition == Edition::vetrano;
    writeLittleEndian<std::uint32_t>(file, 12, package.firmwareVersion);
    std::ranges::copy(seed.salt, file.begin() + 16);
    std::ranges::copy(seed.startValue, file.begin() + 32);
    // The length in bytes, not in characters: a "ż" counts 2.
    writeLittleEndian<std::uint32_t>(file, 40, description.length());
    writeLittleEndian<std::uint32_t>(file, 44, body.size());
    const auto append = [&file](const auto& bytes) { file.insert(file.end(), bytes.begin(), bytes.end()); };
    append(description);
    append(body);
    // The order matters: the signature covers all that stands in the file so far, which includes
    // the readable header and description, and the digest then covers the signature as well.
    append(signPackage(file, keys));
    append(sha1Digest(file));
    return file;
}

// Collects the map's contents and leaves the format to buildCryptedPackage. A runtime error on the
// way goes to the status log in detail, while the caller gets a general failure text.
Result<void> writeCryptedPackage(const eMemoryMap& map, const wxString& path, const wxString& password,
                                 const wxString& description) {
    if (map.firmwareVersion() < oldestPackageFirmware)
        return Failure{localizedText(Text::packageNeedsNewerProject)};
    const auto& userNames = map.userNames.image;
    try {
        const auto file = buildCryptedPackage({.firmwareVersion = map.firmwareVersion(),
                                               .edition = runMode().edition,
                                               .description = description,
                                               .variables = copyVariablesForFile(map),
                                               .tables = copyTablesForFile(map),
                                               .userNames = {userNames.begin(), userNames.end()}},
                                              password);
        if (!file) return Failure{file.error()};
        return writePackageFile(path, *file);
    } catch (const std::runtime_error& error) {
        wxLogStatus("Package not written: %s", error.what());
        return Failure{localizedText(Text::failedToWriteFile, path)};
    }
}

// Needs no password, as the description is not enciphered. Edition and firmware version are not
// looked at, so packages that readCryptedPackage would refuse can still be described.
Result<wxString> readPackageDescriptionFile(const wxString& path) {
    const auto file = readPackage(path);
    if (!file) return Failure{file.error()};
    return file->description();
}

Result<eCryptedPackage> readCryptedPackage(const wxString& path, const wxString& password) {
    const auto file = readPackage(path);
    if (!file) return Failure{file.error()};
    // Edition and firmware version are compared before the keys are derived, so a package that
    // does not fit is refused whatever the password.
    if (file->edition() != runMode().edition) return Failure{localizedText(Text::packageForOtherEdition)};
    if (file->firmwareVersion() < oldestPackageFirmware || file->firmwareVersion() > newestFirmwareVersion)
        return Failure{localizedText(Text::definitionUnavailable)};
    try {
        const PackageKeys keys = derivePackageKeys(password, file->salt());
        const auto signature = signPackage(file->signedPart(), keys);
        // The keys depend on the password, so a wrong one gives another signature. As the digest
        // has already matched, the difference is reported as a wrong password and not as damage.
        // CRYPTO_memcmp takes the same time wherever the bytes differ.
        if (CRYPTO_memcmp(signature.data(), file->signature().data(), signature.size()) != 0)
            return Failure{localizedText(Text::packagePasswordWrong)};
        eCryptedPackage package;
        package.firmwareVersion = int(file->firmwareVersion());
        package.edition = file->edition();
        package.description = file->description();
        // The package is local, so a body that fails halfway hands nothing to the caller.
        if (!decipherPackageBody(file->body(), keys, file->startValue(), package))
            return Failure{localizedText(Text::packageDamaged, path)};
        return package;
    } catch (const std::runtime_error& error) {
        wxLogStatus("Package not read: %s", error.what());
        return Failure{localizedText(Text::fileNotRead, path)};
    }
}

bool applyCryptedPackage(eMemoryMap& map, const eCryptedPackage& package) {
    // All comparisons come before the first copy: either the whole package goes in or the map
    // stays as it was. The equal sizes also keep the copies below within the images.
    if (map.firmwareVersion() != package.firmwareVersion ||
        std::size_t(map.variableSize()) != package.variables.size() ||
        std::size_t(map.tablesSize()) != package.tables.size() ||
        map.userNames.image.size() != package.userNames.size())
        return false;
    // Read before the images are overwritten and put back afterwards, so the map keeps its own
    // password settings and not those of the package.
    const ePasswordSettings own = map.getPasswordSettings();
    std::ranges::copy(package.variables, map.variablesImage.begin());
    std::ranges::copy(package.tables, map.tablesImage.begin());
    std::ranges::copy(package.userNames, map.userNames.image.begin());
    // Every page of the user names counts as changed, since the whole image was replaced.
    map.userNames.dirtyPages.set();
    map.setPasswordSettings(own);
    // Comes after the copies, so that it works on the contents that the package brought.
    clearThrottleOverrides(map);
    return true;
}
