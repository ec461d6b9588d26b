/*
 * Turns the user's list of ports into descriptions of those that exist now. The list comes from
 * the environment and is walked entry by entry: a named path is taken when it exists, while "usb"
 * leads through the kernel's folder of serial ports, from a port up to its USB device, whose
 * serial number decides. Both ways end in one lambda, which stamps the time and drops repeated
 * paths.
 */
#include "Core/converter/converterList.h"

#include "Foundation/helpers/ecuSerial.h"

#include <wx/arrstr.h>
#include <wx/utils.h>

#include <algorithm>
#include <fstream>

#include <sys/stat.h>

namespace fs = std::filesystem;

namespace {

wxString readAttribute(const fs::path& device, const char* name) {
    std::ifstream file(device / name);
    std::string text;
    std::getline(file, text);
    return wxString::FromUTF8(text);
}

/// Reading and writing a device change its other two times, but not this one.
std::int64_t timeOfSetUp(const wxString& path) {
    struct stat status {};
    stat(path.fn_str(), &status);
    return std::int64_t{status.st_ctim.tv_sec} * 1'000'000'000 + status.st_ctim.tv_nsec;
}

/// A port belongs to an interface of its USB device, so the device is one of the folders above the port's.
fs::path usbDeviceOf(const fs::path& port) {
    std::error_code none;
    // The path is resolved first, because the parents of an unresolved link are not those of the
    // device. On failure the path is empty and the loop ends at once.
    fs::path folder = fs::canonical(port / "device", none);
    while (folder.has_relative_path() && !fs::exists(folder / "idVendor", none))
        folder = folder.parent_path();
    return folder.has_relative_path() ? folder : fs::path();
}

std::vector<eConverterInfo> findUsbConverters(const fs::path& ttyClass) {
    std::vector<eConverterInfo> found;
    std::error_code none;
    for (const auto& port : fs::directory_iterator(ttyClass, none)) {
        const fs::path device = usbDeviceOf(port.path());
        if (device.empty()) continue;
        const wxString serial = readAttribute(device, "serial");
        if (EcuSerial::decodeField(serial))
            found.push_back({wxString::FromUTF8(("/dev" / port.path().filename()).string()), serial,
                             readAttribute(device, "product")});
    }
    std::ranges::sort(found, {}, &eConverterInfo::path);
    return found;
}

} // namespace

wxString wantedPorts() {
    wxString ports;
    wxGetEnv("QOR_ECU_PORT", &ports);
    return ports;
}

std::vector<eConverterInfo> findConverters(const wxString& wanted, const fs::path& ttyClass) {
    std::vector<eConverterInfo> found;
    const auto add = [&found](eConverterInfo port) {
        port.pluggedAt = timeOfSetUp(port.path);
        if (std::ranges::find(found, port.path, &eConverterInfo::path) == found.end()) found.push_back(port);
    };
    std::error_code none;
    // The null character switches escaping off, so a backslash in a path survives.
    for (const wxString& entry : wxSplit(wanted, ',', '\0')) {
        if (entry == "usb") {
            std::ranges::for_each(findUsbConverters(ttyClass), add);
            continue;
        }
        wxString serial;
        // Without "=" the whole entry is the path and the serial number is empty.
        const wxString path = entry.BeforeFirst('=', &serial);
        if (fs::exists(fs::path(path.fn_str().data()), none)) add({path, serial, {}});
    }
    return found;
}
