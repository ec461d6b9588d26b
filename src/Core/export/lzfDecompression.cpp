#include "Core/export/lzf.h"

#include <cerrno>
#include <optional>

namespace {

struct Token {
    std::size_t length = 0;
    std::size_t distance = 0; ///< 0: the bytes follow as they are
    LzfInput literals;
};

/// The token at this place, which it advances; none when the input ends within it.
std::optional<Token> readToken(LzfInput input, std::size_t& at) {
    const std::size_t control = input[at];
    const std::size_t following = control < 32 ? control + 1 : control < 248 ? 1 : 2;
    if (following >= input.size() - at) return std::nullopt;
    const LzfInput rest = input.subspan(at + 1, following);
    at += 1 + following;
    if (control < 32) return Token{.length = following, .literals = rest};
    return Token{.length = control / 8 - 1 + (control < 248 ? 0 : rest.front()),
                 .distance = control % 8 * 256 + rest.back() + 1};
}

std::size_t fail(int reason) {
    errno = reason;
    return 0;
}

} // namespace

std::size_t lzfDecompress(LzfInput input, LzfOutput output, std::size_t history) {
    std::size_t end = history;
    for (std::size_t at = 0; at < input.size();) {
        const std::optional<Token> token = readToken(input, at);
        if (!token) return fail(EINVAL);
        if (end + token->length + (token->distance ? 3 : 0) > output.size()) return fail(E2BIG);
        if (token->distance > end) return fail(EINVAL);
        for (std::size_t i = 0; i < token->length; ++i, ++end)
            output[end] = token->distance ? output[end - token->distance] : token->literals[i];
    }
    return end - history;
}

std::size_t lzufDecompressChunk(LzfInput input, std::size_t& inputPosition, LzfRing& ring,
                                std::size_t outputPosition, std::size_t wanted) {
    std::size_t end = outputPosition;
    while (end - outputPosition < wanted && inputPosition < input.size()) {
        const std::optional<Token> token = readToken(input, inputPosition);
        if (!token || token->distance > end) return fail(EINVAL);
        for (std::size_t i = 0; i < token->length; ++i, ++end)
            ring[end % ring.size()] =
                token->distance ? ring[(end - token->distance) % ring.size()] : token->literals[i];
    }
    return end - outputPosition;
}
