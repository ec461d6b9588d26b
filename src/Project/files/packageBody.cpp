/*
 * Turns the three images of a package into one enciphered body and back, and derives the keys for
 * it. A password and salt go through derivePackageKeys first; its result serves both the cipher
 * and signPackage. Enciphering and deciphering share runBodyCipher and must get the same keys and
 * start value. Deciphering checks padding, lengths and sizes but compares no signature, which is
 * left to the caller.
 */
#include "Project/files/packageBody.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/helpers/littleEndian.h"
#include "Project/files/encryptedPackage.h"
#include "Project/files/fileCiphers.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>

namespace {

// Three 4-byte lengths at offsets 0, 4 and 8: variables, tables, user names.
constexpr std::size_t lengthsSize = 12;
// Another count gives other keys, so packages written with this one would no longer open.
constexpr int derivationRounds = 200'000;

void require(bool accepted) {
    if (!accepted) throw std::runtime_error("the cipher library refuses");
}

/// Runs the cipher over all bytes; the padding is added, or checked and removed. Empty when it is wrong.
std::optional<SecretBytes> runBodyCipher(std::span<const std::uint8_t> input, const PackageKeys& keys,
                                         std::span<const std::uint8_t, 8> startValue, bool encrypt) {
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    // Padding adds 1 to 8 bytes, a full block when the input already ends on one: 16 bytes become
    // 24. The real size is set at the end.
    SecretBytes output(input.size() + 8);
    int size = 0, lastSize = 0;
    require(context && EVP_CipherInit_ex(context.get(), EVP_des_ede3_cbc(), nullptr, keys.cipher.data(),
                                         startValue.data(), encrypt));
    require(EVP_CipherUpdate(context.get(), output.data(), &size, input.data(), int(input.size())));
    // Deciphering ends here when the padding is wrong or the input is not made of whole blocks. A
    // wrong key usually shows up this way, so it is a result for the caller and no exception.
    if (!EVP_CipherFinal_ex(context.get(), output.data() + size, &lastSize)) return std::nullopt;
    output.shrinkTo(size + lastSize);
    return output;
}

} // namespace

// One derivation yields 56 bytes: the first 24 become the cipher key, the other 32 the signature
// key. The split and its order belong to the format, because a reader has to arrive at the same
// two keys.
PackageKeys derivePackageKeys(const wxString& password, std::span<const std::uint8_t> salt) {
    const SecretBytes passwordKey = hexToKeyBytes(password);
    PackageKeys keys{SecretBytes(24), SecretBytes(32)};
    SecretBytes derived(keys.cipher.size() + keys.signature.size());
    require(PKCS5_PBKDF2_HMAC(reinterpret_cast<const char*>(passwordKey.data()), int(passwordKey.size()),
                              salt.data(), int(salt.size()), derivationRounds, EVP_sha256(),
                              int(derived.size()), derived.data()));
    std::copy_n(derived.data(), keys.cipher.size(), keys.cipher.data());
    std::copy_n(derived.data() + keys.cipher.size(), keys.signature.size(), keys.signature.data());
    return keys;
}

std::array<std::uint8_t, 32> signPackage(std::span<const std::uint8_t> data, const PackageKeys& keys) {
    std::array<std::uint8_t, 32> signature;
    require(HMAC(EVP_sha256(), keys.signature.data(), int(keys.signature.size()), data.data(), data.size(),
                 signature.data(), nullptr));
    return signature;
}

// Variables and tables may be shorter than their capacity but not empty; the user names have one
// exact size.
bool isPackageLayout(std::size_t variables, std::size_t tables, std::size_t userNames) {
    return variables >= 1 && variables <= eMemoryMap::variablesCapacity && tables >= 1 &&
           tables <= eMemoryMap::tablesCapacity && userNames == eUserNames::imageSize;
}

std::vector<std::uint8_t> encipherPackageBody(const eCryptedPackage& images, const PackageKeys& keys,
                                              std::span<const std::uint8_t, 8> startValue) {
    // This order fixes both the place of each length and the order of the images, and
    // decipherPackageBody relies on it.
    const std::vector<std::uint8_t>* const parts[] = {&images.variables, &images.tables, &images.userNames};
    SecretBytes plain(lengthsSize + images.variables.size() + images.tables.size() + images.userNames.size());
    std::uint8_t* end = plain.data() + lengthsSize;
    for (std::size_t i = 0; i < std::size(parts); ++i) {
        writeLittleEndian(std::span(plain.data(), lengthsSize), 4 * i, std::uint32_t(parts[i]->size()));
        end = std::copy(parts[i]->begin(), parts[i]->end(), end);
    }
    const auto body = runBodyCipher(plain, keys, startValue, true);
    require(body.has_value());
    return {body->data(), body->data() + body->size()};
}

bool decipherPackageBody(std::span<const std::uint8_t> body, const PackageKeys& keys,
                         std::span<const std::uint8_t, 8> startValue, eCryptedPackage& images) {
    const auto plain = runBodyCipher(body, keys, startValue, false);
    if (!plain || plain->size() < lengthsSize) return false;
    const std::span<const std::uint8_t> bytes = *plain;
    const std::uint32_t variables = readLittleEndian<std::uint32_t>(bytes, 0);
    const std::uint32_t tables = readLittleEndian<std::uint32_t>(bytes, 4);
    const std::uint32_t userNames = readLittleEndian<std::uint32_t>(bytes, 8);
    // Bounds the lengths before they are added up or used as offsets.
    if (!isPackageLayout(variables, tables, userNames)) return false;
    // The sizes must match exactly, so surplus bytes are refused as well as missing ones. The
    // images are first touched after this check.
    if (bytes.size() != lengthsSize + variables + tables + userNames) return false;
    const std::uint8_t* part = bytes.data() + lengthsSize;
    images.variables.assign(part, part + variables);
    images.tables.assign(part + variables, part + variables + tables);
    images.userNames.assign(part + variables + tables, part + variables + tables + userNames);
    return true;
}
