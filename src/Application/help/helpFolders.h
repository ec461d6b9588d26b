#pragma once

#include <wx/string.h>

#include <span>

struct HelpLanguage {
    const wchar_t* name;
    const char* folderCode;
    const wchar_t* columnTitles; ///< of the tables of parameters and channels, as markup
};

/// In the order of `Option::helpLanguage`; English is the first.
std::span<const HelpLanguage> helpLanguages();

/// Where the help of one language lies.
///
/// Help files come from outside, and so do the names in their links and pictures. Every such name becomes a
/// path here, and one that would lead out of its folder becomes the empty path, at which no file is found.
class HelpFolders {
public:
    /// The writers' source tree has a name of its own for the English folder.
    HelpFolders(const wxString& root, int language, bool isSourceTree = false);

    int language() const { return m_language; }
    const wxString& languageFolder() const { return m_languageFolder; }
    const wxString& imageFolder() const { return m_imageFolder; } ///< the English one serves all

    /// Of a name such as "\Fueling.xml". A file whose name differs only in case is found too.
    wxString scopePath(const wxString& scopeFile) const;
    /// Of a name such as "grid.png" or "tables/grid.png".
    wxString picturePath(const wxString& name) const;
    /// The other way; empty for a file that is not below the image folder.
    wxString pictureName(const wxString& path) const;

    /// The names of the XML files in the language folder, sorted.
    std::vector<wxString> fileNames() const;

private:
    int m_language;
    wxString m_languageFolder;
    wxString m_imageFolder;
};

inline constexpr char helpMetaFile[] = "meta.xml";
inline constexpr char helpContentsFile[] = "TOC.xml";
