/*
 * Drives one serial port through direct kernel calls on a non-blocking descriptor. Opening
 * reserves the port, sets it raw at the wanted rate and empties its queues. After that
 * waitForBytes does the waiting for read, which takes what is there, while write waits by itself
 * whenever the port is full. The methods share the descriptor, which is −1 while the port is
 * closed.
 */
#include "Core/converter/serialConverter.h"

#include <wx/log.h>

#include <asm/termbits.h>
#include <linux/serial.h>
#include <sys/file.h>
#include <sys/ioctl.h>

#include <fcntl.h>
#include <poll.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>

namespace {

constexpr int writeMilliseconds = 500;

int pollPort(int descriptor, short events, int milliseconds) {
    pollfd port{.fd = descriptor, .events = events, .revents = 0};
    // An interrupted poll counts as one without events, so the caller sees the time as over and
    // not the port as gone.
    const int ready = poll(&port, 1, milliseconds);
    return ready < 0 && errno != EINTR ? POLLERR : port.revents;
}

/// The terminal interface names only some rates; BOTHER takes any. It is not in <termios.h>, whose types
/// clash with the kernel's, so everything is set through the kernel's own structure.
bool setRaw(int descriptor, int baudRate) {
    termios2 settings{};
    if (ioctl(descriptor, TCGETS2, &settings) != 0) return false;
    settings.c_iflag = IGNBRK | IGNPAR;
    settings.c_oflag = 0;
    settings.c_lflag = 0;
    // CLOCAL ignores the modem lines. BOTHER stands twice because output and input each have a
    // rate field, and each must be told to take the number below.
    settings.c_cflag = CS8 | CREAD | CLOCAL | HUPCL | BOTHER | (BOTHER << IBSHIFT);
    settings.c_ispeed = settings.c_ospeed = static_cast<speed_t>(baudRate);
    settings.c_cc[VMIN] = 1; // a read of nothing then means that the other end has gone
    settings.c_cc[VTIME] = 0;
    return ioctl(descriptor, TCSETS2, &settings) == 0;
}

/// The kernel's driver may hold received bytes back for some milliseconds to fill its packets.
void askForLowLatency(int descriptor) {
    serial_struct serial{};
    // A pseudo terminal may not know this request. The port works without it, so a failure is
    // ignored.
    if (ioctl(descriptor, TIOCGSERIAL, &serial) != 0) return;
    serial.flags |= ASYNC_LOW_LATENCY;
    ioctl(descriptor, TIOCSSERIAL, &serial);
}

} // namespace

bool eSerialConverter::open(const eConverterInfo& info, int baudRate) {
    close();
    m_info = info;
    m_descriptor = ::open(info.path.fn_str(), O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
    // The chain stops at the first failure, so errno belongs to that step. flock turns away
    // programs that lock too, and TIOCEXCL makes later opens by ordinary users fail.
    const bool reserved = m_descriptor >= 0 && isatty(m_descriptor) &&
                          flock(m_descriptor, LOCK_EX | LOCK_NB) == 0 && ioctl(m_descriptor, TIOCEXCL) == 0;
    if (!reserved || !setBaudRate(baudRate)) {
        // errno is saved first, because building the text and closing can change it.
        const int reason = errno;
        const bool isTaken = reason == EWOULDBLOCK || reason == EBUSY;
        m_lastError = info.path + ": " + (isTaken ? "Another program uses it" : wxSysErrorMsgStr(reason));
        if (reason == EACCES) m_lastError += ". The user must belong to the group that owns the port.";
        close();
        return false;
    }
    askForLowLatency(m_descriptor);
    ioctl(m_descriptor, TCFLSH, TCIOFLUSH);
    m_lastError.clear();
    return true;
}

void eSerialConverter::close() {
    if (m_descriptor >= 0) ::close(m_descriptor);
    m_descriptor = -1;
}

bool eSerialConverter::setBaudRate(int baudRate) {
    return setRaw(m_descriptor, baudRate);
}

bool eSerialConverter::waitForBytes(int milliseconds) const {
    const int events = pollPort(m_descriptor, POLLIN, milliseconds);
    // Waiting bytes count even after a hang-up, so the last ones can still be read before the port
    // is reported as gone.
    return (events & POLLIN) != 0 || (events & (POLLHUP | POLLERR | POLLNVAL)) == 0;
}

int eSerialConverter::read(std::span<std::uint8_t> buffer) {
    const auto count = ::read(m_descriptor, buffer.data(), buffer.size());
    if (count > 0) return static_cast<int>(count);
    // With VMIN at 1 an idle port gives EAGAIN, hence a count of 0 means a hang-up. The buffer
    // must not be empty, as that would give 0 too.
    return count < 0 && (errno == EAGAIN || errno == EINTR) ? 0 : -1;
}

bool eSerialConverter::write(std::span<const std::uint8_t> bytes) {
    using Clock = std::chrono::steady_clock;
    const auto end = Clock::now() + std::chrono::milliseconds(writeMilliseconds);
    while (!bytes.empty()) {
        const auto written = ::write(m_descriptor, bytes.data(), bytes.size());
        if (written > 0)
            bytes = bytes.subspan(written);
        else if (written < 0 && errno != EAGAIN && errno != EINTR)
            return false;
        else if (Clock::now() >= end)
            return false;
        else
            pollPort(m_descriptor, POLLOUT, 20);
    }
    return true;
}
