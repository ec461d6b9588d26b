/*
 * Turns the names of help files and pictures into paths and back. The constructor settles the
 * language and image folders once, and the other methods only append to them or list them. Names
 * pass `isPlainName`, piece by piece for pictures, before they become part of a path.
 */
#include "Application/help/helpFolders.h"

#include "Foundation/files/wholeFiles.h"

#include <wx/filename.h>

#include <filesystem>

namespace {

constexpr HelpLanguage languages[] = {
    {L"English", "EN", L"Name|Description"},   {L"Polski", "PL", L"Nazwa|Opis"},
    {L"Espanol", "ES", L"Nombre|Descripción"}, {L"Français", "FR", L"Nom|Description"},
    {L"Deutsch", "DE", L"Name|Beschreibung"},  {L"Italiano", "IT", L"Nome|Descrizione"},
    {L"Nihongo", "JA", L"名前|説明"},
};

bool isPlainName(const wxString& name) {
    // Two dots are refused anywhere, so "a..b" fails as well as "..".
    return !name.empty() && !name.Contains("..") && name.find_first_of("/\\:") == wxString::npos;
}

} // namespace

std::span<const HelpLanguage> helpLanguages() {
    return languages;
}

HelpFolders::HelpFolders(const wxString& root, int language, bool isSourceTree) : m_language(language) {
    const wxString english = root + "/" + (isSourceTree ? "ROOT" : languages[0].folderCode);
    m_languageFolder = m_language == 0 ? english : root + "/" + languages[m_language].folderCode;
    m_imageFolder = english + "/Images";
}

wxString HelpFolders::scopePath(const wxString& scopeFile) const {
    wxString name = scopeFile;
    // Without a leading backslash `StartsWith` leaves `name` as it is, hence the assignment before
    // it.
    scopeFile.StartsWith("\\", &name);
    if (!isPlainName(name)) return {};
    const wxString path = m_languageFolder + "/" + name;
    if (!wxFileName::FileExists(path))
        for (const wxString& other : fileNames())
            if (other.IsSameAs(name, false)) return m_languageFolder + "/" + other;
    // May be a path at which nothing exists; callers find that out when they open it.
    return path;
}

wxString HelpFolders::picturePath(const wxString& name) const {
    // The null character turns escaping off in `wxSplit`. "tables/grid.png" is checked as two
    // names, and "tables//grid.png" fails on the empty one between them.
    if (!name.EndsWith(".png") || !std::ranges::all_of(wxSplit(name, '/', '\0'), isPlainName)) return {};
    return m_imageFolder + "/" + name;
}

wxString HelpFolders::pictureName(const wxString& path) const {
    std::error_code error; // leaves the path empty
    const auto relative = std::filesystem::relative(path.utf8_string(), m_imageFolder.utf8_string(), error);
    const wxString name = wxString::FromUTF8(relative.string());
    // A file outside the image folder has a relative path that begins with "..", which
    // `picturePath` refuses.
    return picturePath(name).empty() ? wxString() : name;
}

std::vector<wxString> HelpFolders::fileNames() const {
    std::vector<wxString> names;
    for (const wxString& path : filesIn(m_languageFolder, "*.xml"))
        names.push_back(path.AfterLast('/'));
    std::ranges::sort(names);
    return names;
}
