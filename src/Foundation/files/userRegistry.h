#pragma once

#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <initializer_list>

/// The few values that belong to the user and not to an edition or a documents folder: which edition starts,
/// where the documents lie, the keys of project files, the support address.
///
/// Two files hold them. The program is delivered with one (data/defaults.conf), and the user's own goes
/// before it. Every access reads the files anew, so that two running clients see each other's changes.
class UserRegistry {
public:
    UserRegistry(const wxString& userFile, const wxString& deliveredFile)
        : m_userFile(userFile), m_deliveredFile(deliveredFile) {}

    /// Where the user's file lies, beside the settings of other programs.
    static wxString standardFile();

    /// The user's value, else the delivered one, else an empty text or 0.
    wxString text(const wxString& name) const;
    long number(const wxString& name) const;

    /// What the program was delivered with, for a user's value that turns out to be unusable.
    wxString deliveredText(const wxString& name) const;

    Result<void> setText(const wxString& name, const wxString& value) { return setTexts({{name, value}}); }
    Result<void> setNumber(const wxString& name, long value);

    /// Several values that belong together, all or none.
    struct NamedText {
        wxString name, value;
    };
    Result<void> setTexts(std::initializer_list<NamedText> texts);

private:
    wxString m_userFile;
    wxString m_deliveredFile;
};

inline UserRegistry& userRegistry() {
    return ProgramObject<UserRegistry>::get();
}

/// The names of the stored values.
namespace StoredValue {
inline constexpr char startupDeviceType[] = "startupDeviceType"; ///< 0 ask, 1 Nerox, 2 Vetrano
inline constexpr char documentsPath[] = "DocumentsPath";
inline constexpr char configurationMode[] = "KeepConfigInDefalutDocumentDirectory";
inline constexpr char previousDocumentsRoot[] =
    "PreviousDocumentsRoot"; ///< set from a change to the next start
inline constexpr char previousConfigurationRoot[] = "PreviousConfigurationRoot";
inline constexpr char supportEmail[] = "supportEmail";
inline constexpr char updateHost[] = "updateHost";
inline constexpr char projectTripleKey[] = "projectTripleKey"; ///< hexadecimal digits, as the next two
inline constexpr char projectFixedKey0[] = "projectFixedKey0";
inline constexpr char projectFixedKey1[] = "projectFixedKey1";
inline constexpr char customCommandMarker[] = "customCommandMarker";
inline constexpr char helpSourceFolder[] =
    "helpSourceFolder"; ///< what "-help" edits; empty: the delivered help
} // namespace StoredValue
