/*
 * Packs a memory map into an enciphered ZIP project and gets the project XML back out of one.
 * Writing goes through memory: buildProjectFile collects the members in a stream, and
 * writePackageFile then puts the finished bytes on the disk. Reading goes the other way through
 * readArchive, or parses the file directly when it is no archive. Both directions share the member
 * name and the size limit, so a change to either constant affects them together.
 */
#include "Project/files/projectFile.h"

#include "Application/memoryMap/memoryMap.h"
#include "Foundation/files/wholeFiles.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/fileCiphers.h"
#include "Project/files/projectXml.h"
#include "Project/values/projectReader.h"

#include <wx/log.h>
#include <wx/mstream.h>
#include <wx/zipstrm.h>

#include <memory>
#include <stdexcept>

namespace {

constexpr char projectMember[] = "projectqorneroxv3.crypted";
constexpr std::size_t largestProject = 1 << 20;
constexpr int mostEntries = 64;

// The view points into the stream's own buffer, so the stream has to outlive it and must not be
// written to meanwhile.
std::span<const std::uint8_t> bytesOf(const wxMemoryOutputStream& stream) {
    return {static_cast<const std::uint8_t*>(stream.GetOutputStreamBuffer()->GetBufferStart()),
            std::size_t(stream.GetLength())};
}

// Takes the content by value because both ciphers work in place. Their order is bound to
// readArchive, which undoes the last one first.
bool addMember(wxZipOutputStream& archive, const char* name, std::vector<std::uint8_t> content) {
    desEncryptBlocksFixedKey(content, 0);
    tdesEncryptBlocks(content);
    return archive.PutNextEntry(name) && archive.WriteAll(content.data(), content.size());
}

/// The whole project file; empty when it cannot be built.
bool buildProjectFile(const eMemoryMap& map, wxMemoryOutputStream& file) {
    wxMemoryOutputStream text;
    if (!writeProjectXml(map, text) || text.GetLength() > wxFileOffset(largestProject)) return false;
    const auto xml = bytesOf(text);
    wxZipOutputStream archive(file);
    return addMember(archive, projectMember, {xml.begin(), xml.end()}) &&
           addMember(archive, "variables.crypted", copyVariablesForFile(map)) &&
           addMember(archive, "tables.crypted", copyTablesForFile(map)) && archive.Close();
}

/// Reads an entry to its end, where the archive's checksum is tested. Empty for one that is damaged or larger
/// than any project; the size that the archive claims does not count.
std::vector<std::uint8_t> readEntry(wxInputStream& archive) {
    // One byte more than the limit: an entry of 1,048,577 bytes fills the buffer and is refused by
    // its size, while one of exactly 1,048,576 leaves room for the read that meets the end.
    std::vector<std::uint8_t> content(largestProject + 1);
    std::size_t size = 0;
    while (size < content.size() && archive.Read(content.data() + size, content.size() - size).LastRead() > 0)
        size += archive.LastRead();
    if (size > largestProject || archive.GetLastError() != wxSTREAM_EOF) return {};
    content.resize(size);
    return content;
}

bool readArchive(std::span<const std::uint8_t> file, wxXmlDocument& document) {
    wxMemoryInputStream stream(file.data(), file.size());
    wxZipInputStream archive(stream);
    for (int i = 0; i < mostEntries; ++i) {
        const std::unique_ptr<wxZipEntry> entry(archive.GetNextEntry());
        if (!entry) return false;
        if (entry->GetInternalName() != projectMember) continue;
        std::vector<std::uint8_t> content = readEntry(archive);
        tdesDecryptBlocks(content);
        desDecryptBlocksFixedKey(content, 0);
        // An entry that does not parse does not end the search; a later one of the same name gets
        // its turn, within the first 64 entries.
        if (parseXml(content, document)) return true;
    }
    return false;
}

Failure notWritten(const wxString& path) {
    return {localizedText(Text::failedToWriteFile, path)};
}

} // namespace

Result<void> writeProjectFile(eMemoryMap& map, const wxString& path, bool recordName) {
    wxMemoryOutputStream file;
    try {
        // The archive is complete in memory before the path is touched, so a failure up to here
        // leaves an existing file alone.
        if (!buildProjectFile(map, file)) return notWritten(path);
    } catch (const std::runtime_error& error) {
        wxLogStatus("Project not written: %s", error.what());
        return notWritten(path);
    }
    const auto written = writePackageFile(path, bytesOf(file));
    // Recorded after the bytes are written; a failed save leaves the map with its former file.
    if (written && recordName) map.home.savedAs(path);
    return written;
}

Result<void> writeProjectXmlFile(const eMemoryMap& map, const wxString& path) {
    wxMemoryOutputStream text;
    if (!writeProjectXml(map, text)) return notWritten(path);
    return writePackageFile(path, bytesOf(text));
}

Result<void> readCryptedProject(const wxString& path, wxXmlDocument& document) {
    const auto file = readWholeFile(path);
    if (!file) return Failure{file.error()};
    const bool isArchive = file->size() > 2 && (*file)[0] == 'P' && (*file)[1] == 'K';
    try {
        // A parse that returns false leads to the message at the end, an exception to the one
        // about a file that cannot be read.
        if (isArchive ? readArchive(*file, document) : parseXml(*file, document)) return {};
    } catch (const std::runtime_error& error) {
        wxLogStatus("Project not read: %s", error.what());
        return Failure{localizedText(Text::fileNotRead, path)};
    }
    return Failure{localizedText(Text::notAProject)};
}

std::vector<std::uint8_t> copyVariablesForFile(const eMemoryMap& map) {
    std::vector<std::uint8_t> copy(map.variablesImage.begin(),
                                   map.variablesImage.begin() + map.variableSize());
    for (const eMemoryMapEntry& variable : map.variables()) {
        if (!isDevicePassword(variable)) continue;
        // This entry is a copy that is pointed at the copied image, so the default replaces the
        // password there and the live image keeps it.
        eMemoryMapEntry inCopy = variable;
        inCopy.setImage(copy);
        inCopy.setDefault();
    }
    return copy;
}

std::vector<std::uint8_t> copyTablesForFile(const eMemoryMap& map) {
    return {map.tablesImage.begin(), map.tablesImage.begin() + map.tablesSize()};
}

Result<void> writePackageFile(const wxString& path, std::span<const std::uint8_t> bytes) {
    ReplacingFile file(path);
    if (!file.isOpen()) return Failure{localizedText(Text::failedToCreateFile, path)};
    if (!file.WriteAll(bytes.data(), bytes.size()) || !file.commit()) return notWritten(path);
    return {};
}
