#pragma once

#include <cstdint>
#include <span>

constexpr std::size_t largestXmlDocument = 16 << 20;

/// Whether a text from outside may go to the toolkit's XML parser.
///
/// The parser trusts its input: it frees nested elements recursively, so that a megabyte of opening tags
/// ends the program; it walks all attributes for each new one; it copies a text anew at each of its line
/// breaks, so that a megabyte of short lines takes minutes; and it expands entities, which a document type
/// declaration can make grow without limit. No document of this client reaches these limits: 16 MiB, 16
/// elements inside each other, 256 attributes in one element, no document type declaration, and 200 MB of
/// copied text.
bool isSafeForParser(std::span<const std::uint8_t> text);
