/*
 * Indexes the PNG files of one size by name and decodes each on first use. `load` fixes the size,
 * maps names to paths and keeps a copy of the fallback picture; the getters then go through
 * `find`, which fills the map entry in place. Loading again drops the entries, and with them the
 * references to their pictures.
 */
#include "UI/framework/iconStore.h"

#include "Foundation/files/programPaths.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/settings/appSettings.h"
#include "UI/framework/displayScale.h"

#include <wx/filename.h>
#include <wx/image.h>
#include <wx/log.h>

#include <algorithm>
#include <cmath>
#include <utility>

int iconSizeFor(double displayScale) {
    // Goes to the nearest multiple of four: a scale of 1.3 gives 20.8 / 4 = 5.2, rounded to 5, so
    // 20 pixels. Scales above 2 stay at 32.
    const int step = 4;
    return std::clamp(static_cast<int>(std::lround(16 * displayScale / step)) * step, 16, 32);
}

void eIconStore::load() {
    m_size = iconSizeFor(getDpiScale());
    m_pictures.clear();
    readFolder(programPaths().iconsFolder());
    // Read second, so that a dark picture replaces the light one of the same name and the others
    // remain.
    if (appSettings().darkModeActive) readFolder(programPaths().darkIconsFolder());
    m_undefined = find("undefined");
}

void eIconStore::readFolder(const wxString& folder) {
    const wxString sizeFolder = m_size == 16 ? wxString() : wxString::Format("/%dx%d", m_size, m_size);
    for (const wxString& file : filesIn(folder + sizeFolder, "*.png"))
        m_pictures[wxFileName(file).GetName()] = {file};
}

const eIconStore::Picture& eIconStore::find(const wxString& name) const {
    const auto found = m_pictures.find(name);
    if (found == m_pictures.end()) return m_undefined;
    Picture& picture = found->second;
    // Emptying the path marks the file as read, so a broken one is tried once and stays an empty
    // picture.
    if (!picture.unreadFile.empty()) {
        const wxLogNull aBrokenFileIsAnEmptyPicture;
        picture.bitmap = wxBitmap(std::exchange(picture.unreadFile, {}), wxBITMAP_TYPE_PNG);
        picture.icon.CopyFromBitmap(picture.bitmap);
    }
    return picture;
}

std::vector<wxString> eIconStore::names() const {
    std::vector<wxString> names;
    for (const auto& [name, picture] : m_pictures)
        names.push_back(name);
    return names;
}

const wxBitmap& eIconStore::getBitmap(const wxString& name) const {
    return find(name).bitmap;
}

const wxIcon& eIconStore::getIcon(const wxString& name) const {
    return find(name).icon;
}

wxBitmap eIconStore::getDisabledBitmap(const wxString& name) const {
    const wxBitmap& bitmap = getBitmap(name);
    if (!bitmap.IsOk()) return bitmap;
    return disabledPicture(bitmap.ConvertToImage(), appSettings().darkModeActive);
}

wxImage disabledPicture(const wxImage& original, bool darkMode) {
    // Copies of a wxImage share their pixels, so writing into them needs a real duplicate.
    wxImage picture = original.Copy();
    if (!picture.HasAlpha()) picture.InitAlpha();
    unsigned char* colour = picture.GetData();
    unsigned char* alpha = picture.GetAlpha();
    for (int pixels = picture.GetWidth() * picture.GetHeight(); pixels > 0; --pixels, colour += 3, ++alpha) {
        // The weights add up to 255, so white gives 255 * 255 / 256 = 254 and the sum fits the
        // byte. An opaque pixel ends with alpha 102 for dark mode and 85 otherwise.
        const int grey = (54 * colour[0] + 183 * colour[1] + 18 * colour[2]) / 256;
        std::fill_n(colour, 3, static_cast<unsigned char>(grey));
        *alpha = static_cast<unsigned char>(darkMode ? *alpha * 2 / 5 : *alpha / 3);
    }
    return picture;
}
