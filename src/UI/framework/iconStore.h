#pragma once

#include "Foundation/helpers/programObject.h"

#include <wx/bitmap.h>
#include <wx/icon.h>
#include <wx/image.h>

#include <map>
#include <vector>

/// All pictures of tool bars, menus, trees and window captions, by name.
///
/// The pictures are PNG files beside the program, made by the build in five sizes for light and for dark
/// ground (data/icons/). The store reads each when it is first asked for, in the size that fits the display
/// scale; a dark picture is taken where there is one. Names are case-sensitive. An unknown name gives the
/// picture "undefined", a missing file an empty one.
class eIconStore {
public:
    /// Finds every picture of the size and ground that the display and the settings ask for.
    void load();

    /// All names there are, in order.
    std::vector<wxString> names() const;

    /// Edge of every picture in pixels: 16, 20, 24, 28 or 32.
    int iconSize() const { return m_size; }

    const wxBitmap& getBitmap(const wxString& name) const;
    const wxIcon& getIcon(const wxString& name) const;

    /// The picture in grey, for tools that are switched off.
    wxBitmap getDisabledBitmap(const wxString& name) const;

private:
    struct Picture {
        wxString unreadFile;
        wxBitmap bitmap{};
        wxIcon icon{};
    };
    void readFolder(const wxString& folder);
    const Picture& find(const wxString& name) const;

    int m_size = 16;
    mutable std::map<wxString, Picture> m_pictures;
    Picture m_undefined;
};

/// The edge of the pictures that suit a display scale.
int iconSizeFor(double displayScale);

/// A picture in grey and more transparent.
wxImage disabledPicture(const wxImage& original, bool darkMode);

/// The store of the running program, filled before the first window is built.
inline eIconStore& iconStore() {
    return ProgramObject<eIconStore>::get();
}
