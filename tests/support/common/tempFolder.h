#pragma once

#include <wx/string.h>

#include <string_view>

/// A new folder for the files of one test. It goes with everything in it when the test ends.
class TempFolder {
public:
    TempFolder();
    ~TempFolder();
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;

    const wxString& path() const { return m_path; }
    wxString path(const wxString& fileName) const { return m_path + "/" + fileName; }
    /// Creates a file with these bytes and returns its path.
    wxString write(const wxString& fileName, std::string_view bytes) const;
    /// How many files and folders lie directly in it.
    int entryCount() const;

private:
    wxString m_path;
};

/// The whole content of a text file, empty when there is none.
wxString fileContent(const wxString& path);
