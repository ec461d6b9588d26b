/*
 * Enciphers and deciphers buffers in place, computes SHA-1 and turns a password into a 16-byte
 * key. The four block functions choose a key from one shared set and hand it to runCipher, which
 * does the library work for both directions. The set is filled at the first use or by
 * initCipherKeys; a later call of that reads the settings again and ends the life of references
 * into the old set.
 */
#include "Project/files/fileCiphers.h"

#include "Foundation/files/userRegistry.h"
#include "Project/values/hexBytes.h"

#include <openssl/evp.h>
#include <wx/log.h>
#include <wx/strconv.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>

namespace {

constexpr std::size_t blockSize = 8;

/// Single DES is Triple-DES with three equal keys, which spares the library's legacy provider. So every key
/// is kept as 24 bytes, whatever number of digits its setting has.
SecretBytes readKey(const char* setting, std::size_t size) {
    SecretBytes key(3 * blockSize);
    const std::span<std::uint8_t> given(key.data(), size);
    if (!hexToBytes(userRegistry().text(setting), given)) {
        wxLogStatus("The setting %s is no key of %d digits. The delivered one is used.", setting,
                    int(2 * size));
        if (!hexToBytes(userRegistry().deliveredText(setting), given))
            throw std::runtime_error("the program was delivered without the keys of project files");
    }
    // Repeats the key upwards: with size 8, byte 8 takes byte 0 and byte 16 takes byte 8, which is
    // filled by then. With size 24 nothing is left to fill.
    for (std::size_t i = size; i < key.size(); ++i)
        key.data()[i] = key.data()[i - size];
    return key;
}

// Constructing it reads all three settings. When one of them throws, theKeys stays empty and the
// next use tries again.
struct FileKeys {
    SecretBytes triple = readKey(StoredValue::projectTripleKey, 3 * blockSize);
    SecretBytes fixed[2] = {readKey(StoredValue::projectFixedKey0, blockSize),
                            readKey(StoredValue::projectFixedKey1, blockSize)};
};

std::optional<FileKeys> theKeys;

const FileKeys& fileKeys() {
    if (!theKeys) initCipherKeys();
    return *theKeys;
}

const SecretBytes& fixedKey(int selector) {
    if (selector != 0 && selector != 1) throw std::runtime_error("no such file key");
    return fileKeys().fixed[selector];
}

/// Blocks do not depend on each other (ECB).
void runCipher(std::span<std::uint8_t> buffer, const SecretBytes& key, bool encrypt) {
    // 21 bytes give 16 here, so the last 5 stay untouched; fewer than 8 give 0.
    const int size = int(buffer.size() / blockSize * blockSize);
    if (size == 0) return;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  &EVP_CIPHER_CTX_free);
    int done = 0;
    // With padding off, the update returns all the blocks at once and no final call is needed.
    // With padding on, deciphering would hold the last block back and done would fall short of
    // size.
    if (!context ||
        !EVP_CipherInit_ex(context.get(), EVP_des_ede3_ecb(), nullptr, key.data(), nullptr, encrypt) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), buffer.data(), &done, buffer.data(), size) || done != size)
        throw std::runtime_error("the cipher library refuses");
}

} // namespace

void initCipherKeys() {
    theKeys.emplace();
}

void tdesEncryptBlocks(std::span<std::uint8_t> buffer) {
    runCipher(buffer, fileKeys().triple, true);
}

void tdesDecryptBlocks(std::span<std::uint8_t> buffer) {
    runCipher(buffer, fileKeys().triple, false);
}

void desEncryptBlocksFixedKey(std::span<std::uint8_t> buffer, int selector) {
    runCipher(buffer, fixedKey(selector), true);
}

void desDecryptBlocksFixedKey(std::span<std::uint8_t> buffer, int selector) {
    runCipher(buffer, fixedKey(selector), false);
}

std::array<std::uint8_t, 20> sha1Digest(std::span<const std::uint8_t> data) {
    std::array<std::uint8_t, 20> digest;
    if (!EVP_Digest(data.data(), data.size(), digest.data(), nullptr, EVP_sha1(), nullptr))
        throw std::runtime_error("the cipher library refuses");
    return digest;
}

SecretBytes hexToKeyBytes(const wxString& password) {
    const wxMBConvUTF8 utf8;
    // This call measures the text. The length is passed explicitly, so no terminating zero enters
    // the digest.
    const std::size_t size = utf8.FromWChar(nullptr, 0, password.wc_str(), password.length());
    if (size == wxCONV_FAILED) throw std::runtime_error("the password is no text");
    SecretBytes text(size);
    utf8.FromWChar(reinterpret_cast<char*>(text.data()), size, password.wc_str(), password.length());
    auto digest = sha1Digest(text);
    SecretBytes key(16);
    std::copy_n(digest.begin(), key.size(), key.data());
    // The digest begins with the key itself and lies in a plain array, so it is wiped by hand.
    OPENSSL_cleanse(digest.data(), digest.size());
    return key;
}
