/*
 * Turns the program's arguments into switches, an edition and a list of files to open. Files are
 * recognised by matching their extension against one table, which fileKindOf shares, so both agree
 * on what can be opened.
 */
#include "Application/shell/commandLine.h"

#include <wx/filename.h>

#include <algorithm>
#include <utility>

namespace {

using Kind = CommandLine::FileKind;

struct FileRow {
    const char* extension; ///< logs and captures have the number of their format behind it
    Kind kind;
    std::optional<Edition> edition{};
};
// The first match wins. A pattern must cover the whole extension, so qorn3 does not catch
// qorn3part, and only the patterns with a star allow something behind them.
constexpr FileRow fileRows[] = {
    {"qornlog*", Kind::log},
    {"qorlog*", Kind::log},
    {"qornscp*", Kind::scope},
    {"qorscp*", Kind::scope},
    {"qorn3", Kind::project, Edition::nerox},
    {"qor3", Kind::project, Edition::vetrano},
    {"qorn", Kind::oldProject, Edition::nerox},
    {"qor", Kind::oldProject}, // both editions import it
    {"qorn3part", Kind::partialProject, Edition::nerox},
    {"qor3part", Kind::partialProject, Edition::vetrano},
    {"qorn3package", Kind::package, Edition::nerox},
    {"qor3package", Kind::package, Edition::vetrano},
    {"nq3", Kind::loggerLog},
};

const FileRow* findFileRow(const wxString& path) {
    wxString extension;
    // Lowering the path first makes the match ignore case: Run.QORLOG2 gives qorlog2, which is a
    // log.
    wxFileName::SplitPath(path.Lower(), nullptr, nullptr, &extension);
    const auto row = std::ranges::find_if(
        fileRows, [&](const FileRow& each) { return extension.Matches(each.extension); });
    return row == std::end(fileRows) ? nullptr : row;
}

} // namespace

std::optional<Kind> fileKindOf(const wxString& path) {
    const FileRow* const row = findFileRow(path);
    return row ? std::optional(row->kind) : std::nullopt;
}

CommandLine parseCommandLine(const std::vector<wxString>& arguments) {
    CommandLine result;
    bool nerox = false, vetrano = false;
    std::optional<Edition> editionOfProject;
    wxString original;
    for (const wxString& argument : arguments) {
        // The path behind the switch is held until the next recognised file. Skipping the rest
        // keeps the switch itself, whose path may end in a project extension, from being opened as
        // a file.
        if (argument.StartsWith(CommandLine::copyOf, &original)) continue;
        const wxString word = argument.Lower();
        result.developer |= word == "-dev";
        result.helpEditor |= word == "-help";
        nerox |= word == "-nerox";
        vetrano |= word == "-vetrano";

        const FileRow* const row = findFileRow(argument);
        if (!row) continue;
        // The exchange empties the held path, so it belongs to this one file and not to those
        // after it.
        result.files.push_back({row->kind, argument, std::exchange(original, {})});
        // A file without an edition, such as a log or a .qor project, leaves an earlier project's
        // choice in place.
        if (row->edition) editionOfProject = row->edition;
    }
    // Later assignments win: -vetrano beats -nerox in whatever order they were given, and a
    // project's edition beats both.
    if (nerox) result.edition = Edition::nerox;
    if (vetrano) result.edition = Edition::vetrano;
    if (editionOfProject) result.edition = editionOfProject;
    return result;
}
