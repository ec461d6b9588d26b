/*
 * Runs the simulator as a child process and talks to it through two pipes, one line of command to
 * its input and one line of reply from its output. Every command reads its reply before the next
 * is sent, or later replies would go to the wrong question. The first line comes unasked and ends
 * the constructor's wait.
 */
#include "support/endToEnd/simulatedEcu.h"

#include "Project/values/hexBytes.h"
#include "support/common/paths.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <sstream>
#include <stdexcept>

SimulatedEcu::SimulatedEcu(const std::vector<std::string>& switches) {
    const std::string program = (programFolder() + "/qor-ecu-sim").utf8_string();
    std::vector<std::string> words = {program, "--xml=" + (sourceFolder() + "/data/XML").utf8_string(),
                                      "--link=" + port().utf8_string()};
    words.insert(words.end(), switches.begin(), switches.end());
    // execv() wants a list of pointers that ends with null. They point into `words`, which must
    // not change from here on. All this is built before fork(), so that the child has only system
    // calls left to make.
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int input[2], output[2];
    // The flag closes these descriptors when a program is started. The copies that dup2() makes do
    // not inherit it, so the ECU keeps just its input and output.
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) throw std::runtime_error("no pipes");
    m_process = fork();
    if (m_process == 0) {
        prctl(PR_SET_PDEATHSIG, SIGTERM); // also when the test crashes
        dup2(input[0], STDIN_FILENO);
        dup2(output[1], STDOUT_FILENO);
        execv(arguments[0], arguments.data());
        // Reached only when the program cannot be started. Skips the exit handlers that the child
        // has inherited from the test; the parent then finds the pipe closed and receiveLine()
        // throws.
        _exit(127);
    }
    // With the child's ends left open here, a read would wait forever after the ECU's end instead
    // of reporting it.
    close(input[0]);
    close(output[1]);
    m_toEcu = input[1];
    m_fromEcu = output[0];
    receiveLine(); // tells that the port is there
}

SimulatedEcu::~SimulatedEcu() {
    kill(m_process, SIGTERM);
    // Waits until the process is gone, before the folder with its port is removed.
    waitpid(m_process, nullptr, 0);
    close(m_toEcu);
    close(m_fromEcu);
}

void SimulatedEcu::setFault(const std::string& text) {
    send("fault " + text);
    if (receiveLine() != "ok") throw std::runtime_error("the simulated ECU does not know " + text);
}

void SimulatedEcu::setEngine(const std::string& mode) {
    send("engine " + mode);
    if (receiveLine() != "ok") throw std::runtime_error("the simulated engine has no mode " + mode);
}

int SimulatedEcu::count(const std::string& letters) {
    send("stat");
    std::istringstream counts(receiveLine());
    for (std::string entry; counts >> entry;)
        if (entry.starts_with(letters + "=")) return std::stoi(entry.substr(letters.size() + 1));
    // The reply is a row of entries such as "wvr=12", of which "wvr" yields 12. The "=" in the
    // comparison keeps "w" from matching it. A command that is not listed counts as 0.
    return 0;
}

SimulatedEcu::Memory SimulatedEcu::memory() {
    send("memory");
    std::istringstream words(receiveLine());
    const auto next = [&] {
        std::string word;
        words >> word;
        std::vector<std::uint8_t> bytes(word.size() / 2);
        hexToBytes(word, bytes);
        return bytes;
    };
    // Braces evaluate from left to right, so the five words of the reply fill the members in the
    // order of their declaration. Two hex digits make one byte, and a missing word leaves its
    // member empty.
    return {next(), next(), next(), next(), next()};
}

void SimulatedEcu::send(const std::string& line) {
    const std::string bytes = line + "\n";
    if (write(m_toEcu, bytes.data(), bytes.size()) < 0)
        throw std::runtime_error("the simulated ECU has ended");
}

/// The ECU says one line, and only when it is asked.
std::string SimulatedEcu::receiveLine() {
    std::string line;
    // One read may bring only part of a long reply, such as the memory, so the pieces are joined
    // until the line is complete.
    while (!line.ends_with('\n')) {
        char bytes[4096];
        const ssize_t count = read(m_fromEcu, bytes, sizeof bytes);
        if (count <= 0) throw std::runtime_error("the simulated ECU has ended");
        line.append(bytes, count);
    }
    line.pop_back();
    return line;
}
