#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <vector>

class EcuLine;

/// Reads both images of an ECU. They take most of a second on the wire, which is left to pass between the
/// steps: whoever calls them has his hands free.
class EcuReading {
public:
    enum class Progress { underWay, done, failed };
    Progress step(EcuLine& line);

    const std::vector<std::uint8_t>& variables() const { return m_images[0]; }
    const std::vector<std::uint8_t>& tables() const { return m_images[1]; }

private:
    std::array<std::vector<std::uint8_t>, 2> m_images;
    std::size_t m_done = 0;
    int m_questions = 0; ///< for the image that is next
    std::chrono::steady_clock::time_point m_lastQuestion;
};
