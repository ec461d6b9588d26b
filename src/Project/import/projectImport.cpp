/*
 * Builds a project of today's firmware from an old one in two scratch maps, and later puts the
 * result into the open map. convertOldProject picks the loader by file extension, fills the source
 * map, and lets convertWith check and convert it. A step that cannot go on throws ImportError,
 * which ends as the report's abort and a null result. applyImport runs separately on the finished
 * map, and is the part that writes to the open project.
 */
#include "Project/import/projectImport.h"

#include "Application/memoryMap/mapEdit.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/helpers/firmwareVersions.h"
#include "Foundation/texts/textNames.h"
#include "Project/import/v1/v1Groups.h"
#include "Project/import/v2/v2Groups.h"
#include "Project/values/oldProjectReader.h"
#include "Project/values/versionConversions.h"

namespace {

constexpr int v1Firmware = 1227, v2Firmware = 2174;
/// The first generation's tables are copied cell by cell, and have the sizes that ours have since then.
constexpr int firmwareForV1 = 3075;

void loadV1(eMemoryMap& source, const ImportRequest& request, ImportReport& report) {
    if (request.firmwareVersion < firmwareForV1)
        throwImportError(localizedText(Text::v1NeedsNewerFirmware, firmwareVersionText(firmwareForV1)));
    if (!source.parseXMLFile(programPaths().firstGenerationDefinition(), v1Firmware))
        throwImportError(Text::v1DefinitionNotLoaded);
    if (const auto loaded = loadV1Project(source, request.path); !loaded)
        throwImportError(localizedText(Text::v1ProjectNotLoaded, loaded.error()));
    report.addReport(localizedText(Text::v1ProjectLoaded));
}

std::set<wxString> loadV2(eMemoryMap& source, const ImportRequest& request, ImportReport& report) {
    if (!source.parseXMLFile(programPaths().secondGenerationDefinition(), v2Firmware))
        throwImportError(Text::v2DefinitionNotLoaded);
    std::optional<std::set<wxString>> lacking = loadV2Project(source, request.path);
    // An empty optional is a failure to load; an empty set is a good result and passes.
    if (!lacking) throwImportError(Text::v2ProjectNotLoaded);
    report.addReport("Definition file 2.174 loaded sucesfull. \nProject loaded sucesfull. \n");
    if (warnCamWheelPhase(source, source.projectFirmwareVersion))
        report.addWarning(localizedText(Text::camTriggerChanged) + '\n');
    return std::move(*lacking);
}

/// Both generations have the slots of firmware before 3.026. What stands behind them names nothing there.
void convertUserNames(const eUserNames& old, eUserNames& names, ImportReport& report) {
    // Slots 0 to 78 carry over; a name in slot 79 or above is only reported.
    constexpr int oldSlots = 79;
    // Nothing is copied then, and applyImport tests the converted names for emptiness before it
    // replaces any.
    if (old.isEmpty()) return;
    names.image = old.image;
    // Works on the image assigned above, so it has to follow it. The loop below reads the old
    // names in their own layout.
    names.convertLayout();
    report.addReport(localizedText(Text::userNamesImported));
    for (int slot = oldSlots; slot < eUserNames::slotCount(); ++slot)
        if (const wxString name = old.getUserName(slot); !name.empty())
            report.addWarning(localizedText(Text::userNameNotImported, name));
}

// The importer type selects the overloads of checkSourceProject and convertProject, so both
// generations share this order of steps.
template <typename Importer>
void convertWith(const eProjectImporterBase::Surroundings& surroundings, int firmwareVersion) {
    Importer importer(surroundings);
    checkSourceProject(importer);
    if (!importer.destMap().parseXMLFile(programPaths().projectDefinition(firmwareVersion), firmwareVersion))
        throwImportError(Text::importDefinitionNotLoaded);
    convertProject(importer);
    convertUserNames(importer.sourceMap().userNames, importer.destMap().userNames, surroundings.report);

    // Follows convertProject because it works on values already converted. An error ends the
    // import, true brings the warning, false passes silently.
    const Result<bool> raised =
        convertTriggerAngle(importer.destMap(), importer.sourceMap().firmwareVersion());
    if (!raised) throwImportError(raised.error());
    if (*raised) importer.addWarning(localizedText(Text::renixTriggerAngleRaised) + '\n');
}

} // namespace

OldGeneration generationOfFile(const wxString& path) {
    return wxFileName(path).GetExt().Lower() == "qor" ? OldGeneration::v1 : OldGeneration::v2;
}

wxString generationName(OldGeneration generation) {
    return generation == OldGeneration::v1 ? "V1" : "V2";
}

std::unique_ptr<eMemoryMap> convertOldProject(const ImportRequest& request, ImportReport& report) {
    // An abort drops both maps with their pointers, so no half-converted project gets out.
    const auto source = std::make_unique<eMemoryMap>(eMemoryMap::Use::scratch);
    auto converted = std::make_unique<eMemoryMap>(eMemoryMap::Use::scratch);
    eProjectImporterBase::Surroundings surroundings{*source, *converted, request.channels, report,
                                                    request.advanceProgress};
    try {
        if (generationOfFile(request.path) == OldGeneration::v1) {
            loadV1(*source, request, report);
            convertWith<eProjectImporterV1>(surroundings, request.firmwareVersion);
        } else {
            // Has to be filled in before convertWith builds the importer from the surroundings.
            // The first generation leaves it as it was.
            surroundings.lackingTables = loadV2(*source, request, report);
            convertWith<eProjectImporter>(surroundings, request.firmwareVersion);
        }
    } catch (const ImportError& error) {
        report.addAbort(error.text);
        return nullptr;
    }
    return converted;
}

Result<void> applyImport(eMemoryMap& map, const eMemoryMap& converted, OldGeneration generation) {
    // The images are assigned whole below, so both maps must have the same layout. Equal sizes
    // under another version are refused too, as the same bytes could then mean other settings.
    if (map.firmwareVersion() != converted.firmwareVersion() ||
        map.variableSize() != converted.variableSize() || map.tablesSize() != converted.tablesSize())
        return Failure{localizedText(Text::importDefinitionChanged)};

    const wxString step = localizedText(Text::importProjectOfGeneration, generationName(generation));
    return replaceProjectInStep(map, ValuesHome::Origin::noFile(), step, [&](EcuSender& ecu) {
        ecu.leaveToCaller();
        // Read before the images are overwritten and put back after them, or the converted
        // project's settings would take their place. The checksums follow, since they have to
        // match the bytes as they finally stand.
        const ePasswordSettings password = map.getPasswordSettings();
        map.variablesImage = converted.variablesImage;
        map.tablesImage = converted.tablesImage;
        if (!converted.userNames.isEmpty()) map.userNames.setImage(converted.userNames.image);
        map.setPasswordSettings(password);
        map.updateChecksums();
        describePwmAxes(map);
        for (const eMemoryMapEntry& variable : map.variables())
            ecu.sendVariable(variable);
        for (const eMemoryMapTblEntry& table : map.tables())
            ecu.sendTable(table);
    });
}
