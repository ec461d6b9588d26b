/*
 * Fetches two images one after the other without blocking: each step asks for the next image or
 * looks whether its answer has come, so it has to be called again until it reports done or failed.
 */
#include "Core/link/ecuReading.h"

#include "Core/link/ecuLine.h"

namespace {

constexpr std::string_view commands[] = {"gvr", "gtb"};
constexpr std::chrono::seconds patience{3};
constexpr int mostQuestions = 2;

} // namespace

EcuReading::Progress EcuReading::step(EcuLine& line) {
    if (m_done == m_images.size()) return Progress::done;
    const auto now = std::chrono::steady_clock::now();
    if (m_questions > 0) {
        EcuReply reply = line.lookForReply(commands[m_done]);
        if (reply) {
            m_images[m_done++] = std::move(reply.payload);
            m_questions = 0;
            return step(line);
        }
        if (reply.outcome == EcuReply::Outcome::refused) return Progress::failed;
        if (now - m_lastQuestion < patience) return Progress::underWay;
        // An answer that came late is still taken above. Only two questions with three seconds of
        // silence each end the reading, after about six seconds.
        if (m_questions == mostQuestions) return Progress::failed;
    }
    line.ask(commands[m_done]);
    m_lastQuestion = now;
    ++m_questions;
    return Progress::underWay;
}
