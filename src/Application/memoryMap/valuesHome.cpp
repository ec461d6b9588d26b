/*
 * Tells whether the open values would be lost by comparing them with two copies: `kept`, of a file
 * or the defaults, and `flash`, of the car. Events such as `savedAs`, `movedTo` and
 * `madePermanent` renew the copies and flags, and the questions compare afresh. `giveWay` has to
 * come before other values take their place, but `replaced` after the map holds them, because it
 * copies the map as it is then. Listeners are told last, when the new state is in place.
 */
#include "Application/memoryMap/valuesHome.h"

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/helpers/firmwareVersions.h"

#include <wx/filefn.h>

namespace {

ValuesHome::Copy copyOf(const eMemoryMap& map) {
    return {map.firmwareVersion(), map.variablesImage, map.tablesImage, map.userNames.image};
}

} // namespace

bool ValuesHome::isOwnFile(const wxString& path) const {
    const DocumentPaths& paths = documentPaths();
    const wxString owner = paths.deviceOf(path);
    // A file in the folder of another device is not theirs, even if it was the last one opened.
    // One outside the device folders has no owner and passes.
    const bool isOthers = isFromCar() && !owner.empty() && owner != car().name;
    return m_state.ownsFile && path == file() && !isOthers && !DocumentPaths::isQuickSave(path) &&
           !path.StartsWith(paths.baseMapsFolder() + "/");
}

wxString ValuesHome::title() const {
    const wxString& name = isFromCar() ? car().name : file();
    const int version = isFromCar() ? m_map.firmwareVersion() : m_state.fileVersion;
    return name.empty() ? name : name + "  FV: " + firmwareVersionText(version);
}

DocumentPaths ValuesHome::folders() const {
    DocumentPaths paths = documentPaths();
    const wxString device = isFromCar() ? car().name : paths.deviceOf(file());
    if (!device.empty())
        paths.setDeviceName(device);
    else if (!areNobodys())
        paths.setDeviceName(DocumentPaths::defaultDeviceName);
    return paths;
}

bool ValuesHome::isInFile() const {
    return equals(m_state.kept) && wxFileExists(keptIn());
}

/// `fits` tells whether two images are those of the ECU.
ValuesHome::Memory ValuesHome::recogniseBy(const auto& fits) const {
    // The memory is tried before the flash, so where both hold the same the answer is `asLeft`.
    // The flash copy counts only for the same firmware, as its images are compared in the map's
    // layout.
    if (m_state.isMemoryKnown && fits(m_map.ecuVariables, m_map.ecuTables)) return Memory::asLeft;
    const Copy& flash = m_state.flash;
    return flash.firmwareVersion == m_map.firmwareVersion() && fits(flash.variables, flash.tables)
               ? Memory::permanent
               : Memory::other;
}

ValuesHome::Memory ValuesHome::recognise(std::uint16_t variablesCheck, std::uint16_t tablesCheck) const {
    return recogniseBy([&](const auto& variables, const auto& tables) {
        return m_map.variablesChecksum(variables) == variablesCheck &&
               m_map.tablesChecksum(tables) == tablesCheck;
    });
}

ValuesHome::Memory ValuesHome::recognise(const eMemoryMap& ecu) const {
    return recogniseBy([&](const auto& variables, const auto& tables) {
        return m_map.compareImages(variables, tables, ecu.variablesImage, ecu.tablesImage);
    });
}

Result<void> ValuesHome::giveWay() {
    // Without a callback, or with nothing to lose, this succeeds at once. Values that a file holds
    // are still copied when their car is away and its flash lacks them.
    return keepCopy && (needCopy() || areLeftBehind()) ? keepCopy(m_map) : Result<void>();
}

bool ValuesHome::areLeftBehind() const {
    // Without an `ecu` the car counts as there, so nothing is left behind.
    const bool isCarThere = !m_map.ecu || m_map.ecu->carInSight() == car().identity;
    return isMissingInFlash() && !car().isSecret && !isCarThere;
}

bool ValuesHome::areInCar() const {
    return m_map.ecu && m_map.ecu->runsProject();
}

bool ValuesHome::isCarInSight() const {
    return m_map.ecu && m_map.ecu->carInSight();
}

void ValuesHome::replaced(const Origin& origin) {
    m_map.undo.clear();
    // In a car, cells stay marked that are other than before. Without one nobody has edited any.
    if (!areInCar()) m_map.saveReferenceCopy();
    replacedInStep(origin);
}

void ValuesHome::replacedInStep(const Origin& origin) {
    // In a car the flag stays as it was, since the values run there whatever file they came from.
    if (!areInCar()) m_state.isFromCar = false;
    m_state.file = origin.file;
    m_state.keptIn = origin.keptIn;
    m_state.fileVersion = origin.firmwareVersion;
    m_state.ownsFile = origin.ownsFile;
    m_state.kept = origin.isHeld ? copyOf(m_map) : Copy();
    // An origin that holds nothing leaves an empty copy, so `needCopy` asks for a copy unless only
    // a secret car has the values. The defaults are held but have no path, by which `areNobodys`
    // knows them.
    m_state.areWanted = isCarInSight();
    tell(Successor::project);
}

void ValuesHome::exchange(State& state) {
    // The file that held those has been saved over with these.
    const bool isOverwritten = !keptIn().empty() && keptIn() == state.keptIn;
    std::swap(m_state, state);
    // After the swap `state` has what was current until now. The facts about the car are taken
    // back from there, because undoing a step on the PC changes neither its flash nor what is
    // known of its memory.
    m_state.car = state.car;
    m_state.isMemoryKnown = state.isMemoryKnown;
    m_state.hasStored = state.hasStored;
    m_state.flash = state.flash;
    if (areInCar()) m_state.isFromCar = true;
    // Otherwise the old copy would still match, and `isInFile` would vouch for a file that now has
    // other content.
    if (isOverwritten) m_state.kept = {};
    tell(Successor::former);
}

void ValuesHome::savedAs(const wxString& file) {
    m_state.file = file;
    m_state.fileVersion = m_map.firmwareVersion();
    m_state.ownsFile = true;
    copied(file);
}

void ValuesHome::copied(const wxString& path) {
    if (isInFile() && DocumentPaths::isQuickSave(path)) return; // the user knows that file
    m_state.kept = copyOf(m_map);
    m_state.keptIn = path;
}

void ValuesHome::movedTo(const Car& car, const eMemoryMap* flash) {
    // The former car is needed below to tell whether another one has come. The comparison leaves
    // out `isSecret`, so a new password alone does not make another car.
    const Car before = std::exchange(m_state.car, car);
    m_state.isFromCar = m_state.isMemoryKnown = true;
    ++m_stays;
    // With null the copy is empty, so `isInFlash` is false until the values are made permanent.
    m_state.flash = flash ? copyOf(*flash) : Copy();
    m_state.hasStored = false;
    // The first car with a name, or the same one coming back, takes nobody's place: the undo steps
    // stay and no listener is told.
    if (before.name.empty() || car == before) return;
    m_map.undo.clear();
    tell(Successor::car);
}

void ValuesHome::madePermanent() {
    m_state.flash = copyOf(m_map);
    m_state.hasStored = true;
}

void ValuesHome::restarted() {
    // From here on `recognise` finds the flash's images as the ones known last, and answers
    // `asLeft` instead of `permanent`.
    m_map.ecuVariables = m_state.flash.variables;
    m_map.ecuTables = m_state.flash.tables;
    m_state.isMemoryKnown = true;
}

void ValuesHome::metNewEcu(const wxString& identity, const wxString& name) {
    if (!isFromCar() || car().name != name) return;
    m_state.car.identity = identity;
    // With the flash copy empty and the memory unknown, `recognise` can only answer `other` for
    // the new ECU.
    m_state.flash = {};
    m_state.isMemoryKnown = false;
}

void ValuesHome::goOnIn(const Car& car) {
    m_state.car = car;
    m_state.hasStored = false;
    // Tables of another firmware are no reference for these cells; then the former reference
    // stays.
    if (m_state.flash.firmwareVersion == m_map.firmwareVersion())
        m_map.saveReferenceCopy(m_state.flash.tables);
}

void ValuesHome::tell(Successor successor) const {
    for (const auto& forget : m_listeners)
        forget(successor);
}

bool ValuesHome::equals(const Copy& copy) const {
    // The version is compared first, as images of two firmwares differ in layout. An empty copy
    // has −1 and drops out here, before its zeroed images could match.
    return copy.firmwareVersion == m_map.firmwareVersion() && copy.names == m_map.userNames.image &&
           m_map.compareImages(copy.variables, copy.tables, m_map.variablesImage, m_map.tablesImage);
}
