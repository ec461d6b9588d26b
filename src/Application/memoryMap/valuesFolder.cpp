/*
 * Starts from the general document paths and sets the device name: the car's for values from a
 * car, else the device of their file, with the car's name as fallback.
 */
#include "Application/memoryMap/valuesFolder.h"

#include "Application/memoryMap/valuesHome.h"

DocumentPaths foldersOf(const ValuesHome& home) {
    DocumentPaths paths = documentPaths();
    const wxString device = home.isFromCar() ? wxString() : paths.deviceOf(home.file());
    const wxString& name = device.empty() ? home.car().name : device;
    if (!name.empty()) paths.setDeviceName(name);
    return paths;
}
