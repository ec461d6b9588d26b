/*
 * Wipes bytes before they are dropped, since a plain resize would leave them in the vector's
 * memory.
 */
#include "Project/files/secretBytes.h"

#include <openssl/crypto.h>

#include <algorithm>

SecretBytes::~SecretBytes() {
    OPENSSL_cleanse(m_bytes.data(), m_bytes.size());
}

void SecretBytes::shrinkTo(std::size_t size) {
    const std::size_t kept = std::min(size, m_bytes.size());
    OPENSSL_cleanse(m_bytes.data() + kept, m_bytes.size() - kept);
    m_bytes.resize(kept);
}
