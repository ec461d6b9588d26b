/*
 * Loads and saves a scope capture as one packed block: magic, version, then the record from byte
 * 8. Both directions go through a buffer of exactly that size.
 */
#include "Core/logs/scopeFile.h"

#include "Application/scope/scopeData.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/texts/textNames.h"

#include <wx/log.h>
#include <wx/wfstream.h>
#include <wx/zstream.h>

namespace {

constexpr std::uint32_t magic = 0x10306080;
constexpr std::uint32_t version = 1;
constexpr std::size_t headSize = 8;

using Content = std::array<std::uint8_t, headSize + sizeof(eScopeCapture)>;

} // namespace

Result<void> loadScopeFile(ScopeData& scope, const wxString& path) {
    const wxLogNull quiet; // the failure names the file
    wxFFileInputStream file(path);
    Content content;
    // ReadAll succeeds only with the full size, so a file that ends early is refused before the
    // scope is touched.
    if (!file.IsOk() || !wxZlibInputStream(file, wxZLIB_ZLIB).ReadAll(content.data(), content.size()) ||
        readLittleEndian<std::uint32_t>(content, 0) != magic)
        return Failure{localizedText(Text::fileNotRead, path)};
    scope.show(std::span(content).subspan(headSize), path);
    return {};
}

Result<void> saveScopeFile(const ScopeData& scope, const wxString& path) {
    Content content;
    writeLittleEndian(content, 0, magic);
    writeLittleEndian(content, 4, version);
    std::ranges::copy(scope.capture.bytes, content.begin() + headSize);
    return replaceFile(path, [&](wxOutputStream& file) {
        wxZlibOutputStream stream(file, wxZ_DEFAULT_COMPRESSION, wxZLIB_ZLIB);
        const bool written = stream.WriteAll(content.data(), content.size());
        // Close stands first so that it runs even after a failed write; both must succeed for the
        // file to count as written.
        return stream.Close() && written;
    });
}
