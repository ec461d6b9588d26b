#pragma once

#include <cstdint>

/// The texts of data/texts.tsv as constant data, which the build makes with tools/makeTextTable.py: all
/// wordings in UTF-8 one behind the other, each ended by a zero byte, and where each begins. It costs the
/// start-up nothing, and a lookup one index.
extern const std::uint32_t textOffsets[]; ///< `Text` × languageCount + language
extern const char textPool[];
