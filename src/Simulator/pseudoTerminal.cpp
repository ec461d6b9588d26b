/*
 * Opens a pseudo terminal, keeps both of its ends and, if asked, puts a symbolic link to the
 * client's end at a fixed path. Data goes through our own end without blocking, while the speed
 * that a client has set is read from the other. open has to succeed before data can pass; the
 * destructor calls close.
 */
#include "Simulator/pseudoTerminal.h"

// The kernel's own header, because the C library's knows no rates without a name, such as 160000 baud.
#include <asm/termbits.h>
#include <fcntl.h>
#include <stdlib.h>
#include <sys/ioctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace {

Failure systemFailure(const wxString& what) {
    return {what + ": " + wxString::FromUTF8(std::strerror(errno))};
}

/// Without this the port would echo our own frames and change line ends until a client sets it up.
bool makeRaw(int descriptor) {
    termios2 settings;
    if (ioctl(descriptor, TCGETS2, &settings) != 0) return false;
    settings.c_iflag = 0;
    settings.c_oflag = 0;
    settings.c_lflag = 0;
    settings.c_cc[VMIN] = 1;
    settings.c_cc[VTIME] = 0;
    return ioctl(descriptor, TCSETS2, &settings) == 0;
}

} // namespace

Result<void> PseudoTerminal::open() {
    m_ours = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
    char name[64];
    if (m_ours < 0 || grantpt(m_ours) != 0 || unlockpt(m_ours) != 0 ||
        ptsname_r(m_ours, name, sizeof name) != 0)
        return systemFailure("no pseudo terminal");
    m_theirs = ::open(name, O_RDWR | O_NOCTTY | O_CLOEXEC);
    if (m_theirs < 0 || !makeRaw(m_theirs)) return systemFailure(name);
    m_portName = name;
    return makeLink();
}

Result<void> PseudoTerminal::makeLink() {
    if (m_link.empty()) return {};
    const std::string path = m_link.utf8_string();
    struct stat status;
    // lstat looks at the link itself, so a leftover link whose port is gone is found and replaced;
    // stat would report nothing there, and symlink would then fail because the name is taken.
    if (lstat(path.c_str(), &status) == 0) {
        if (!S_ISLNK(status.st_mode)) return Failure{m_link + ": exists and is no link"};
        unlink(path.c_str());
    }
    if (symlink(m_portName.utf8_string().c_str(), path.c_str()) != 0) return systemFailure(m_link);
    return {};
}

void PseudoTerminal::close() {
    if (m_ours >= 0) ::close(m_ours);
    if (m_theirs >= 0) ::close(m_theirs);
    if (m_ours >= 0 && !m_link.empty()) unlink(m_link.utf8_string().c_str());
    // Keeps a second close, such as the destructor's, from closing a descriptor number that has
    // since been given to another file.
    m_ours = m_theirs = -1;
}

int PseudoTerminal::baudRate() const {
    termios2 settings;
    return ioctl(m_theirs, TCGETS2, &settings) == 0 ? static_cast<int>(settings.c_ospeed) : 0;
}

std::vector<std::uint8_t> PseudoTerminal::read() {
    std::vector<std::uint8_t> bytes(4096);
    const ssize_t count = ::read(m_ours, bytes.data(), bytes.size());
    // As the descriptor does not block, read returns -1 when nothing has come; that gives an empty
    // vector, as errors do.
    bytes.resize(count > 0 ? count : 0);
    return bytes;
}

std::size_t PseudoTerminal::write(std::span<const std::uint8_t> bytes) {
    const ssize_t count = ::write(m_ours, bytes.data(), bytes.size());
    return count > 0 ? count : 0;
}
