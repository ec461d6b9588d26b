#include "UI/framework/fileDialogs.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/texts/textNames.h"
#include "UI/framework/messageBoxes.h"

#include <wx/datetime.h>
#include <wx/dirdlg.h>
#include <wx/filedlg.h>
#include <wx/filename.h>
#include <wx/intl.h>
#include <wx/stockitem.h>
#include <wx/tokenzr.h>

#include <gtk/gtk.h>

#include <map>

namespace {

struct FileFilter {
    wxString description;
    std::vector<wxString> patterns;
};

/// Takes the toolkit's filter text apart. Blanks around a pattern and empty patterns would match no file.
std::vector<FileFilter> parseFilters(const wxString& text) {
    wxArrayString descriptions, patterns;
    wxParseCommonDialogsFilter(text, descriptions, patterns);
    std::vector<FileFilter> filters;
    for (size_t i = 0; i < patterns.size(); ++i) {
        FileFilter& filter = filters.emplace_back(descriptions[i].Strip(wxString::both));
        for (const wxString& pattern : wxStringTokenize(patterns[i], "; ", wxTOKEN_STRTOK))
            filter.patterns.push_back(pattern);
    }
    return filters;
}

/// Files come from systems where the case of a name means nothing: "*.nq3" finds "LOG.NQ3" as well.
wxString inAnyCase(const wxString& pattern) {
    wxString result;
    for (const wxUniChar character : pattern) {
        const wxString one(character);
        if (one.Lower() == one.Upper())
            result += character;
        else
            result += "[" + one.Lower() + one.Upper() + "]";
    }
    return result;
}

wxString filterText(const std::vector<FileFilter>& filters, bool anyCase) {
    wxString text;
    for (const FileFilter& filter : filters) {
        text += (text.empty() ? "" : "|") + filter.description + "|";
        for (const wxString& pattern : filter.patterns)
            text += (text.EndsWith("|") ? "" : ";") + (anyCase ? inAnyCase(pattern) : pattern);
    }
    return text;
}

/// The desktop's own dialog labels its buttons in the desktop's language.
void labelButtons(wxDialog& dialog, wxWindowID acceptLabel) {
    for (const auto& [response, label] :
         {std::pair{GTK_RESPONSE_ACCEPT, acceptLabel}, {GTK_RESPONSE_CANCEL, wxID_CANCEL}}) {
        GtkWidget* button = gtk_dialog_get_widget_for_response(GTK_DIALOG(dialog.GetHandle()), response);
        const wxString text = wxControl::RemoveMnemonics(wxGetStockLabel(label, wxSTOCK_FOR_BUTTON));
        gtk_button_set_label(GTK_BUTTON(button), text.utf8_str());
    }
}

/// Without its folder the desktop's dialog would list recent files of all programs.
wxString existingFolder(wxString path) {
    while (!path.empty() && !wxDirExists(path))
        path = wxPathOnly(path);
    return path;
}

FileChoice showNativeDialog(wxWindow* parent, FileDialogKind kind, const FileQuestion& question) {
    if (kind == FileDialogKind::folder) {
        wxDirDialog dialog(parent, question.title, existingFolder(question.folder),
                           wxDD_DEFAULT_STYLE | wxDD_DIR_MUST_EXIST);
        labelButtons(dialog, wxID_OPEN);
        if (dialog.ShowModal() != wxID_OK) return {};
        return {.path = dialog.GetPath()};
    }
    const bool open = kind == FileDialogKind::open;
    wxFileDialog dialog(parent, question.title, existingFolder(question.folder), question.fileName,
                        filterText(parseFilters(question.filters), open),
                        open ? wxFD_OPEN | wxFD_FILE_MUST_EXIST : wxFD_SAVE);
    labelButtons(dialog, open ? wxID_OPEN : wxID_SAVE);
    if (dialog.ShowModal() != wxID_OK) return {};
    return {.path = dialog.GetPath(), .filter = dialog.GetFilterIndex()};
}

/// Where the user had such files last, in place of the folder that they belong to.
wxString& chosenFolder(FileDialogKind kind, const wxString& home) {
    static std::map<std::pair<FileDialogKind, wxString>, wxString> folders;
    return folders[{kind, home}];
}

wxString homeOf(const FileQuestion& question) {
    return question.home.empty() ? folderOfValues() : question.home;
}

/// Customers' cars have files of the same names. So files go to the folder of their car, or where the user
/// has saved for it last. A look into other folders changes only where he looks next.
FileQuestion withFolder(FileQuestion question, FileDialogKind kind) {
    const wxString home = homeOf(question), chosen = chosenFolder(kind, home);
    if (question.folder.empty()) question.folder = chosen.empty() ? home : chosen;
    return question;
}

wxString remembered(const wxString& path, const FileQuestion& question, FileDialogKind kind) {
    if (question.folder.empty() && !path.empty()) chosenFolder(kind, homeOf(question)) = wxPathOnly(path);
    return path;
}

wxString extensionOf(const FileFilter& filter) {
    return filter.patterns.empty() ? wxString() : filter.patterns.front().AfterFirst('*');
}

/// The desktop's dialog selects a proposed name up to its last dot, and leaves the rest behind what is typed:
/// "new.qorn3.qorn3", or "new.qorn3" for a "new.xml.qorn3".
wxString withExtension(wxString path, const FileFilter& filter) {
    const wxString extension = extensionOf(filter);
    if (extension.empty()) return path;
    const wxString left = "." + extension.AfterLast('.');
    if (path.Lower().EndsWith(left + left)) path.RemoveLast(left.length());
    const auto fits = [&](const wxString& pattern) { return path.Lower().Matches(pattern.Lower()); };
    if (std::ranges::any_of(filter.patterns, fits)) return path;
    wxString name = path;
    path.EndsWith(left, &name);
    return name + extension;
}

/// What is proposed never belongs to another file: the date stands behind it then, and the time if need be.
wxString freeName(const wxString& folder, const wxString& proposed, const FileFilter& filter) {
    const auto isFree = [&](const wxString& name) {
        const wxString path = folder + "/" + withExtension(name, filter);
        return !wxFileExists(path) || mainMemoryMap().home.isOwnFile(path);
    };
    if (proposed.empty() || isFree(proposed)) return proposed;
    const wxString extension = extensionOf(filter);
    wxString stem = proposed;
    const wxString ending = proposed.EndsWith(extension, &stem) ? extension : wxString();
    const auto dated = [&](const char* format) { return stem + wxDateTime::Now().Format(format) + ending; };
    const wxString byDay = dated(" %Y-%m-%d");
    return isFree(byDay) ? byDay : dated(" %Y-%m-%d %H-%M-%S");
}

bool mayReplace(wxWindow* parent, const wxString& path) {
    if (mainMemoryMap().home.isOwnFile(path)) return true;
    const wxString question = wxGetTranslation("\"%s\" already exists.\nDo you want to replace it?");
    return confirm(
        parent,
        {.text = wxString::Format(question, path), .caption = Text::pleaseConfirm, .isHarmless = true});
}

} // namespace

FileChooser& fileChooser() {
    static FileChooser chooser = showNativeDialog;
    return chooser;
}

wxString folderOfValues() {
    const ValuesHome& home = mainMemoryMap().home;
    const DocumentPaths paths = home.folders();
    const bool isElsewhere =
        wxIsAbsolutePath(home.file()) && !home.file().StartsWith(paths.productFolder() + "/");
    if (!home.isFromCar() && isElsewhere) return wxPathOnly(home.file());
    const bool hasCar = paths.deviceName() != DocumentPaths::defaultDeviceName;
    return hasCar ? paths.deviceFolder() : paths.productFolder();
}

wxString askFileToOpen(wxWindow* parent, const FileQuestion& question) {
    constexpr auto kind = FileDialogKind::open;
    return remembered(fileChooser()(parent, kind, withFolder(question, kind)).path, question, kind);
}

wxString askFileToSave(wxWindow* parent, const FileQuestion& question) {
    const std::vector<FileFilter> filters = parseFilters(question.filters);
    constexpr auto kind = FileDialogKind::save;
    FileQuestion current = withFolder(question, kind);
    current.fileName = freeName(current.folder, question.fileName, filters.front());
    for (;;) {
        const FileChoice choice = fileChooser()(parent, kind, current);
        if (choice.path.empty()) return {};
        const wxString path = withExtension(choice.path, filters.at(choice.filter));
        if (!wxFileExists(path) || mayReplace(parent, path)) return remembered(path, question, kind);
        current.folder = wxPathOnly(path);
        current.fileName = wxFileNameFromPath(path);
    }
}

wxString askFolder(wxWindow* parent, const wxString& title, const wxString& startFolder) {
    return fileChooser()(parent, FileDialogKind::folder, {.title = title, .folder = startFolder}).path;
}
