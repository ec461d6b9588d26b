#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

#include <optional>
#include <vector>

/// What the user asked for when he started the program.
///
///     qor-client [-nerox | -vetrano] [-dev] [-help] [file …]
///
/// Files are opened by their extension, which also tells the edition of a project: it wins over the switches,
/// and of several projects the last one counts. Everything unknown is ignored.
struct CommandLine {
    enum class FileKind { log, scope, project, oldProject, partialProject, package, loggerLog };
    struct File {
        FileKind kind;
        wxString path;
        wxString original{}; ///< of a project that a client before this one has copied
    };
    /// The switch before such a copy, with the original's path behind it.
    static constexpr char copyOf[] = "-copy-of=";

    bool developer = false;
    bool helpEditor = false;
    std::optional<Edition> edition{}; ///< none: as stored, or as the user chooses
    std::vector<File> files{};
};

CommandLine parseCommandLine(const std::vector<wxString>& arguments);

/// By its whole extension; none for a file that the client does not open.
std::optional<CommandLine::FileKind> fileKindOf(const wxString& path);
