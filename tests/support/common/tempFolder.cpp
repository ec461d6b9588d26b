/*
 * Makes a uniquely named directory under the system's temporary path and removes it with its whole
 * tree at the end.
 */
#include "support/common/tempFolder.h"

#include <filesystem>
#include <fstream>

TempFolder::TempFolder() {
    // mkdtemp() fills in the six X in place, so it needs a string that it may change.
    std::string name = std::filesystem::temp_directory_path() / "qor-test-XXXXXX";
    m_path = wxString::FromUTF8(mkdtemp(name.data()));
}

TempFolder::~TempFolder() {
    // A removal that fails reports here and does not throw out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(m_path.utf8_string(), ignored);
}

wxString TempFolder::write(const wxString& fileName, std::string_view bytes) const {
    std::ofstream(path(fileName).utf8_string(), std::ios::binary) << bytes;
    return path(fileName);
}

int TempFolder::entryCount() const {
    return std::distance(std::filesystem::directory_iterator(m_path.utf8_string()), {});
}

wxString fileContent(const wxString& path) {
    std::ifstream file(path.utf8_string(), std::ios::binary);
    return wxString::FromUTF8(std::string(std::istreambuf_iterator(file), {}));
}
