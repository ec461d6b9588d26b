#pragma once

#include "Application/memoryMap/initMaskMap.h"
#include "Application/memoryMap/memoryMapDefinition.h"
#include "Application/memoryMap/nameIndex.h"
#include "Application/memoryMap/undo.h"
#include "Application/memoryMap/userNames.h"
#include "Application/memoryMap/valuesHome.h"
#include "Foundation/helpers/programObject.h"
#include "Foundation/helpers/result.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

class EcuWriter;
class EditFollower;
class MemoryMapWatcher;
class wxXmlNode;

/// The device password as an ECU holds it. It lies among the variables, but belongs to the ECU and not to the
/// project: files lack it, and a map keeps its own when its other values are replaced.
struct ePasswordSettings {
    std::vector<std::uint8_t> password;
    int enabled = 0; ///< raw value of `passwdEnabled`

    bool operator==(const ePasswordSettings&) const = default;
};

/// True for the two variables that hold the device password and its switch.
bool isDevicePassword(const eMemoryMapEntry& variable);
/// True for what belongs to an ECU and to no project: the device password, and what the ECU writes itself. It
/// is taken from the ECU, and makes no difference between one and a project.
bool belongsToEcu(const eMemoryMapEntry& variable);

/// The memory of one ECU: the definition of its firmware's variables and tables, and their values.
///
/// The values lie in two images, byte for byte as in the ECU. Beside them stand the copies that tell what
/// changed: what the ECU was last read with, the reference for marking edited cells, and what files and flash
/// hold (`home`).
///
/// The whole program works on the main memory map. Further maps are built where another project or firmware
/// version has to be read: as scratch maps, which mark no names for writing and leave the checksum variables
/// alone. A copy is always a scratch map with images, names and an empty undo history of its own.
class eMemoryMap {
public:
    static constexpr int variablesCapacity = MemoryMapDefinition::variablesCapacity;
    static constexpr int tablesCapacity = MemoryMapDefinition::tablesCapacity;
    using VariablesImage = std::array<std::uint8_t, variablesCapacity>;
    using TablesImage = std::array<std::uint8_t, tablesCapacity>;

    enum class Use { main, scratch };

    explicit eMemoryMap(Use use = Use::main);
    eMemoryMap(const eMemoryMap& other);
    eMemoryMap& operator=(const eMemoryMap&) = delete;

    bool isScratch() const { return m_use == Use::scratch; }

    // Definition

    /// Loads the definition of a firmware version (× 1000) and sets all values to its defaults. The error
    /// names file and element; the map is then as it was before.
    Result<void> parseXMLFile(const wxString& path, int firmwareVersion);
    /// The same for a document that is already loaded, since the configuration tree stands in the same file.
    Result<void> parseXML(const wxXmlNode& root, const wxString& path, int firmwareVersion);
    const std::vector<wxString>& definitionWarnings() const { return m_definition.warnings; }

    std::span<eMemoryMapEntry> variables() { return m_definition.variables; }
    std::span<const eMemoryMapEntry> variables() const { return m_definition.variables; }
    std::span<eMemoryMapTblEntry> tables() { return m_definition.tables; }
    std::span<const eMemoryMapTblEntry> tables() const { return m_definition.tables; }
    std::span<const eMemoryMapStructure> structures() const { return m_definition.structures; }

    int firmwareVersion() const { return m_definition.firmwareVersion; }     ///< × 1000: 3075 is 3.075
    int variableSize() const { return m_definition.variableSize; }           ///< bytes of the image in use
    int tablesSize() const { return m_definition.tablesSize; }               ///< likewise
    int usedVariableBytes() const { return m_definition.usedVariableBytes; } ///< bytes that variables occupy
    int getTablesUsedSize() const;                                           ///< bytes that tables occupy

    // Lookups. Variables are found whatever the case of letters, tables and structures only as written.

    int findVariableIndex(SymbolName name) const;
    eMemoryMapEntry* getVariable(SymbolName name);
    const eMemoryMapEntry* getVariable(SymbolName name) const;
    float getVariableValue(SymbolName name, float otherwise = 0) const;
    /// The raw value; a name that the definition lacks reads `otherwise` and takes no value.
    int getRawValueByName(SymbolName name, int otherwise = 0) const;
    void setRawValueByName(SymbolName name, int raw);

    /// "Autotune" is another word for the eleventh table.
    int findTableIndex(SymbolName name) const;
    eMemoryMapTblEntry* getTable(SymbolName name);
    const eMemoryMapTblEntry* getTable(SymbolName name) const;

    // Values

    VariablesImage variablesImage{};
    TablesImage tablesImage{};
    VariablesImage ecuVariables{}; ///< as the ECU last sent or confirmed them
    TablesImage ecuTables{};       ///< likewise
    eUserNames userNames;

    int projectFirmwareVersion = 0; ///< × 1000, of the project loaded last
    float projectVersion = 0;       ///< the same as written in the project

    /// Puts every variable and table to its default and empties the user names. The device password stays.
    void setDefaults();
    ePasswordSettings getPasswordSettings() const;
    void setPasswordSettings(const ePasswordSettings& settings);
    /// Reads the user names of a project's root element, in the layout of the project's firmware.
    void loadUserNames(const wxXmlNode& project);

    std::uint16_t variablesChecksum() const { return variablesChecksum(variablesImage); }
    std::uint16_t tablesChecksum() const { return tablesChecksum(tablesImage); }
    std::uint16_t variablesChecksum(const VariablesImage& image) const;
    std::uint16_t tablesChecksum(const TablesImage& image) const;
    /// Stores both in the variables from which the ECU reads them.
    void updateChecksums();
    /// The variables hold the checksums of the present values. In an ECU they do while its RAM equals its
    /// flash, since they are written when it is made permanent. To a client that knows nothing of the past it
    /// is the one sign. So an undo leaves them alone, and whoever else sends them outdates them first.
    bool areChecksumsCurrent() const;
    void outdateChecksums();
    /// Those that the definition has.
    std::vector<const eMemoryMapEntry*> checksumVariables() const;

    /// Multiplies all raw cells of a table and adds to them. A name that the definition lacks changes
    /// nothing.
    void scaleTable(SymbolName name, float factor, int addend);

    // Changes

    /// True when the live images differ from what the ECU was last read with.
    bool differsFromEcuImage() const;
    /// Compares the parts in use, without what belongs to an ECU.
    bool compareImages(const VariablesImage& variablesA, const TablesImage& tablesA,
                       const VariablesImage& variablesB, const TablesImage& tablesB) const;
    /// Copies the variables that belong to an ECU and to no project.
    void copyEcuOnlyVariables(std::span<const std::uint8_t> from, std::span<std::uint8_t> to) const;
    /// From now on, cells count as edited when they differ from these, or from their present values.
    void saveReferenceCopy() { saveReferenceCopy(tablesImage); }
    void saveReferenceCopy(const TablesImage& tables) { m_referenceTables = tables; }

    // Init masks

    void addInitMask(const eMemoryMapEntry& variable, std::uint32_t mask) { m_initMasks.add(variable, mask); }
    void clearInitMasks() { m_initMasks.clear(); }
    std::uint32_t initMaskOf(const eMemoryMapEntry& variable) const { return m_initMasks.of(variable); }
    std::uint32_t initMaskOfChangedBits(int byteIndex, std::uint8_t bits) const {
        return m_initMasks.ofChangedBits(byteIndex, bits);
    }

    // Surroundings of the main memory map; the start-up sets them, all other maps have none.

    EcuWriter* ecu = nullptr;
    MemoryMapWatcher* watcher = nullptr;
    EditFollower* follower = nullptr;

    eUndo undo;
    ValuesHome home{*this};

    // The project as a whole, to be put aside while other definitions are loaded

    struct ProjectState {
        VariablesImage variables{};
        TablesImage tables{};
        TablesImage referenceTables{};
        eUserNames names{true};
        VariablesImage ecuVariables{};
        TablesImage ecuTables{};
        ValuesHome::State home;
        eUndo::History history;
    };
    ProjectState projectState() const;
    /// The definition is the one under which the state was taken.
    void restoreProjectState(const ProjectState& state);

private:
    void adopt(MemoryMapDefinition definition, const wxString& path);
    void bindImages();

    Use m_use;
    MemoryMapDefinition m_definition;
    NameIndex m_variableNames{NameIndex::Case::ignored};
    NameIndex m_tableNames{NameIndex::Case::sensitive};
    InitMaskMap m_initMasks;
    TablesImage m_referenceTables{};
};

/// The map of the firmware version in use, with the open project and the connected ECU's values.
inline eMemoryMap& mainMemoryMap() {
    return ProgramObject<eMemoryMap>::get();
}
