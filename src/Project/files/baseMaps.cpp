/*
 * Lists the project files of a folder, each with the text file beside it as description, sorted
 * without regard to case.
 */
#include "Project/files/baseMaps.h"

#include "Foundation/files/ansiText.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/filename.h>

#include <algorithm>

namespace {

/// Nothing for a map without a description.
wxString readDescription(const wxString& path) {
    constexpr std::size_t longest = 16384;
    if (!wxFileName::Exists(path)) return {};
    const auto content = readWholeFile(path);
    if (!content) return {};
    const auto bytes = std::span(*content).first(std::min(content->size(), longest));
    const wxString text = wxString::FromUTF8(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // FromUTF8 gives an empty string for bytes that are not valid UTF-8; these are then read as
    // ANSI.
    return text.empty() ? fromAnsi(bytes) : text;
}

} // namespace

std::vector<BaseMap> findBaseMaps(const wxString& folder) {
    std::vector<BaseMap> maps;
    for (const wxString& path : filesIn(folder)) {
        const wxFileName file(path);
        const wxString extension = file.GetExt().Lower();
        if (extension != "qor3" && extension != "qorn3") continue;
        // Only the last extension is replaced: "street.v2.qor3" looks for "street.v2.txt". Files
        // of both editions with the same name share one description.
        maps.push_back(
            {file.GetFullName(), readDescription(file.GetPathWithSep() + file.GetName() + ".txt")});
    }
    std::ranges::sort(
        maps, [](const BaseMap& a, const BaseMap& b) { return a.fileName.CmpNoCase(b.fileName) < 0; });
    return maps;
}
