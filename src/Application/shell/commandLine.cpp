#include "Application/shell/commandLine.h"

#include <algorithm>

namespace {

/// The first row whose text the argument holds decides.
struct FileRow {
    const char* text;
    CommandLine::FileKind kind;
};
constexpr FileRow fileRows[] = {
    {".QORNLOG", CommandLine::FileKind::log},   {".QORLOG", CommandLine::FileKind::log},
    {".QORNSCP", CommandLine::FileKind::scope}, {".QORSCP", CommandLine::FileKind::scope},
    {".QORN3", CommandLine::FileKind::project}, {".QOR3", CommandLine::FileKind::project},
    {".NQ3", CommandLine::FileKind::loggerLog},
};

} // namespace

CommandLine parseCommandLine(const std::vector<wxString>& arguments) {
    CommandLine result;
    bool nerox = false, vetrano = false;
    std::optional<Edition> editionOfProject;
    for (const wxString& argument : arguments) {
        const wxString word = argument.Lower();
        result.developer |= word == "-dev";
        result.helpEditor |= word == "-help";
        nerox |= word == "-nerox";
        vetrano |= word == "-vetrano";

        const wxString name = argument.Upper();
        if (name.Contains(".QORN3"))
            editionOfProject = Edition::nerox;
        else if (name.Contains(".QOR3"))
            editionOfProject = Edition::vetrano;
        const auto row =
            std::ranges::find_if(fileRows, [&](const FileRow& each) { return name.Contains(each.text); });
        if (row != std::end(fileRows)) result.files.push_back({row->kind, argument});
    }
    if (nerox) result.edition = Edition::nerox;
    if (vetrano) result.edition = Edition::vetrano;
    if (editionOfProject) result.edition = editionOfProject;
    return result;
}
