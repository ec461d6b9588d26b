/*
 * Draws lines of text into a painted picture and then shows the finished bitmap in a frame that
 * closes by itself. The start screen uses fixed scale and no ECU data, the About screen first
 * collects the identity and checksums of the connection and the memory map, and the contributors
 * screen centres a fixed list. The frames all go through show, and none of the callers keeps a
 * pointer to them.
 */
#include "UI/about/splashScreens.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/shell/aboutLines.h"
#include "Core/link/communication.h"
#include "Core/link/deviceManager.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/systemLanguage.h"
#include "UI/about/splashPictures.h"
#include "UI/framework/displayScale.h"

#include <wx/dcmemory.h>
#include <wx/modalhook.h>
#include <wx/splash.h>

#include <algorithm>

namespace {

constexpr int startTime = 2000, readingTime = 10000; ///< milliseconds
// These must equal the size of the splash picture at scale 1, since aboutScale divides by them.
constexpr int pictureWidth = 681, pictureHeight = 485;

/// It lies above all other windows, and so it goes when the program has something to ask or tell.
class PictureScreen : public wxSplashScreen, private wxModalDialogHook {
public:
    PictureScreen(const wxBitmap& picture, long style, int time, wxWindow* parent)
        : wxSplashScreen(picture, style | wxSPLASH_TIMEOUT, time, parent, wxID_ANY, wxDefaultPosition,
                         wxDefaultSize, wxBORDER_SIMPLE | wxFRAME_NO_TASKBAR | wxSTAY_ON_TOP) {
        // From here on Enter is called for modal dialogs; the destructor of the hook ends that.
        Register();
    }

private:
    // The answer wxID_NONE lets the dialog open as usual. Any other value would be taken for its
    // result, and the dialog would not appear.
    int Enter(wxDialog*) override {
        Hide(); // its time closes it
        return wxID_NONE;
    }
};

void show(const wxBitmap& picture, long style, int time, wxWindow* parent = nullptr) {
    // A splash screen destroys itself when it closes, so there is nothing to delete here.
    new PictureScreen(picture, style, time, parent);
}

wxBitmap pictureWith(const std::vector<AboutLine>& lines, double scale) {
    wxBitmap picture = splashPicture(scale);
    wxMemoryDC dc(picture);
    // Adding 0.5 rounds to the nearest pixel: scale 1.3 gives 20.8 and so 21. The lower limit
    // keeps a tiny scale from asking for a font of height 0.
    const int height = std::max(1, static_cast<int>(16 * scale + 0.5));
    dc.SetFont(wxFontInfo(wxSize(0, height)).Bold());
    dc.SetTextForeground(*wxWHITE);
    // Positions are given for scale 1 and grow with the picture, so the lines stay in its dark
    // places.
    for (const AboutLine& line : lines)
        dc.DrawText(line.text, static_cast<int>(line.x * scale), static_cast<int>(line.y * scale));
    return picture;
}

AboutEcu describe(const eFirmwareInfo& ecu) {
    return {.serial = deviceManager().getCurrentDeviceId(),
            .deviceId = ecu.deviceIdText(),
            .cpuRevision = static_cast<char>('A' + ecu.deviceId.back()),
            .boardRevision = ecu.boardRevisionLetter(),
            .hardwareVariant = ecu.hardwareVariant(),
            .firmware = firmwareVersionText(ecu.version) + wxString::Format(".%02d", ecu.subVersion),
            .bootloader = firmwareVersionText(ecu.bootloaderVersion)};
}

/// As large as the display scale asks for, and as the screen has room.
double aboutScale(const wxWindow* parent) {
    const wxSize room = workArea(parent).GetSize();
    constexpr double usedPart = 0.9;
    // The smallest of the three wins. With a display scale of 2 and a work area of 1366 × 728, the
    // width allows 1.81 and the height 1.35, so the picture is painted at 1.35.
    return std::min({getDpiScale(), room.x * usedPart / pictureWidth, room.y * usedPart / pictureHeight});
}

// Each name takes 25 units from 75 on, so the sixteenth starts at 450 of 485. There is no room for
// another without closer lines.
constexpr const char* contributors[] = {
    "Beta testers",  "Dyno operators",      "Engine builders", "Drag racers",
    "Drift drivers", "Rally crews",         "Hill climbers",   "Track day drivers",
    "Calibrators",   "Wiring specialists",  "Workshops",       "Dealers",
    "Translators",   "Authors of the help", "Students",        "Everyone who reports a fault",
};

} // namespace

void showStartScreen() {
    show(pictureWith(aboutLines(nullptr, nullptr), 1), wxSPLASH_CENTRE_ON_SCREEN, startTime);
}

void showAboutScreen(wxWindow* parent) {
    const eCommunication& link = communication();
    const eFirmwareInfo& firmware = link.firmware();
    const eMemoryMap& map = mainMemoryMap();
    // This is filled in without a connection too, but passed on only when the link is connected.
    const AboutEcu ecu = describe(firmware);
    const AboutDiagnosis diagnosis{.passwordSet = firmware.has(eFirmwareInfo::passwordSet),
                                   .ecuLocked = firmware.has(eFirmwareInfo::locked),
                                   .variablesChecksum = map.variablesChecksum(),
                                   .tablesChecksum = map.tablesChecksum()};
    show(pictureWith(aboutLines(link.isConnected() ? &ecu : nullptr, &diagnosis), aboutScale(parent)),
         wxSPLASH_CENTRE_ON_PARENT, readingTime, parent);
}

void showContributorsScreen() {
    const double scale = getDpiScale();
    wxBitmap picture = contributorsPicture(scale);
    {
        // The block releases the bitmap from the DC before the frame gets it; a bitmap should not
        // be used elsewhere while it is selected.
        wxMemoryDC dc(picture);
        dc.SetTextForeground(*wxWHITE);
        // The x position comes from the real width of bitmap and text in pixels, whereas y is
        // given for scale 1. The font must be set before the call, because the text is measured
        // with it.
        const auto draw = [&](const wxString& text, int y) {
            dc.DrawText(text, (picture.GetWidth() - dc.GetTextExtent(text).x) / 2,
                        static_cast<int>(y * scale));
        };
        dc.SetFont(wxFontInfo(20).Bold());
        draw(detectSystemLanguage() == SystemRegion::polish ? L"SPECJALNE PODZIĘKOWANIA DLA"
                                                            : L"SPECIAL THANKS TO",
             30);
        dc.SetFont(wxFontInfo(16).Bold());
        int y = 75;
        // The exchange hands over the old y and moves on: 75, 100, 125 and so forth.
        for (const char* name : contributors)
            draw(name, std::exchange(y, y + 25));
    }
    show(picture, wxSPLASH_CENTRE_ON_SCREEN, readingTime);
}
