#pragma once

#include <wx/string.h>

#include <functional>

class wxWindow;

/// That of the car whose values are open. A project that lies elsewhere keeps its files beside it, as long as
/// no car runs on it.
wxString folderOfValues();

/// What a file dialog is opened with.
struct FileQuestion {
    wxString title{};
    wxString filters{};  ///< in the toolkit's form: "Data logs (*.qornlog3)|*.qornlog3|All files|*"
    wxString folder{};   ///< where the dialog starts; empty: at home, or where the user has been instead
    wxString fileName{}; ///< what is proposed for a file to save; with the date, where another one has it
    wxString home{};     ///< the folder that such files belong to; empty: that of the open values
};

/// Asks for a file that exists. Returns its full path, or an empty text when the user cancelled.
///
///     const wxString path = askFileToOpen(this, {.title = "Open Project", .filters = filters});
wxString askFileToOpen(wxWindow* parent, const FileQuestion& question);

/// Asks where to save. A name without the extension of the chosen filter gets it, and then the user is asked
/// before a file of that name is replaced, unless the open values are called by it. Returns the full path, or
/// an empty text when the user cancelled.
wxString askFileToSave(wxWindow* parent, const FileQuestion& question);

/// Asks for a folder that exists. Returns its path, or an empty text when the user cancelled.
wxString askFolder(wxWindow* parent, const wxString& title, const wxString& startFolder);

/// What the native dialog gave: an empty path when it was cancelled.
struct FileChoice {
    wxString path{};
    int filter = 0; ///< the chosen entry of the question's filters
};

enum class FileDialogKind { open, save, folder };

/// Shows the native dialog. A test puts a function in its place that answers at once (see `TestUser`); all
/// that happens around the dialog stays the same.
using FileChooser = std::function<FileChoice(wxWindow* parent, FileDialogKind, const FileQuestion&)>;
FileChooser& fileChooser();
