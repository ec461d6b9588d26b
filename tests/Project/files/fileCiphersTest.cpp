/*
 * Checks the block ciphers for project files against known results, where their keys come from,
 * and how a password becomes a key. The ciphers work in place on a buffer with keys held outside
 * the tests, so initCipherKeys has to run before them and again after a key setting changes.
 */
#include "Project/files/fileCiphers.h"

#include "Project/values/hexBytes.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

#include <stdexcept>
#include <string_view>

namespace {

using Bytes = std::vector<std::uint8_t>;

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

TEST(FileCiphers, EncipherWholeBlocksWithTheDeliveredKeys) {
    const TestFoundation foundation;
    initCipherKeys();
    // These 25 bytes are three blocks of 8 and one byte over. The last one, 3E, stays as it is,
    // which is why every result below ends in 3E.
    const Bytes text = bytesOf("<project version=\"3.075\">");
    struct Case {
        void (*encipher)(std::span<std::uint8_t>);
        void (*decipher)(std::span<std::uint8_t>);
        const char* result;
    };
    const Case cases[] = {
        {tdesEncryptBlocks, tdesDecryptBlocks, "4A1A89F0FC051A97ED47CA0358D4C5721400D7777B4861223E"},
        {[](auto b) { desEncryptBlocksFixedKey(b, 0); }, [](auto b) { desDecryptBlocksFixedKey(b, 0); },
         "FF7462D44515FED85BA624BD2597E008B1092688D1C807AC3E"},
        {[](auto b) { desEncryptBlocksFixedKey(b, 1); }, [](auto b) { desDecryptBlocksFixedKey(b, 1); },
         "E1C225781CF279FF43625E9181DF2DA121CEA3E7BBC81FC03E"},
    };
    for (const Case& one : cases) {
        Bytes buffer = text;
        one.encipher(buffer);
        EXPECT_EQ(bytesToHex(buffer), one.result);
        one.decipher(buffer);
        EXPECT_EQ(buffer, text);
    }

    Bytes member = text;
    // The order counts: first the fixed key 0, then triple DES over that result. Undoing it takes
    // the reverse order.
    desEncryptBlocksFixedKey(member, 0);
    tdesEncryptBlocks(member);
    EXPECT_EQ(bytesToHex(member), "2A1783BFFC2C391C59E892A03885D8C0D1FDF1872FEE4A803E");

    Bytes noWholeBlock = bytesOf("1234567");
    tdesEncryptBlocks(noWholeBlock);
    EXPECT_EQ(noWholeBlock, bytesOf("1234567"));
    EXPECT_THROW(desEncryptBlocksFixedKey(member, 2), std::runtime_error);
}

TEST(FileCiphers, TakeTheirKeysFromTheSettings) {
    TestFoundation foundation;
    const auto enciphered = [] {
        // Run on every call, so that each result reflects the setting stored just before.
        initCipherKeys();
        Bytes block(8);
        desEncryptBlocksFixedKey(block, 1);
        return bytesToHex(block);
    };
    const wxString delivered = enciphered();
    EXPECT_TRUE(foundation.registry.setText(StoredValue::projectFixedKey1, "0123456789ABCDEF"));
    EXPECT_EQ(enciphered(), "D5D44FF720683D0D");
    // A DES key takes 16 hex digits and this has 15, so the delivered key applies again, not the
    // one set before.
    EXPECT_TRUE(foundation.registry.setText(StoredValue::projectFixedKey1, "0123456789ABCDE"));
    EXPECT_EQ(enciphered(), delivered) << "what is no key counts as absent";
}

TEST(FileCiphers, APasswordStandsForTheStartOfItsDigest) {
    // The key is the first 16 of the 20 bytes of the SHA-1 digest, so its size does not depend on
    // the password, not even with letters outside ASCII.
    EXPECT_EQ(bytesToHex(hexToKeyBytes("secret")), "E5A34DA63DBAE8747FE47AC6C1A214EB");
    EXPECT_EQ(hexToKeyBytes(L"żółć").size(), 16U);
}

} // namespace
