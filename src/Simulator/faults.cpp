/*
 * Parses one fault request of the form `name=value` and stores it in the fields that the simulated
 * ECU consults later; nothing is carried out here. Names that take command letters are handled
 * first and return at once, and what remains must hold a number. A text that fails changes no
 * field.
 */
#include "Simulator/faults.h"

namespace {

Failure unknown(const wxString& text) {
    return {wxString::Format("unknown fault \"%s\"", text)};
}

} // namespace

// Without an equals sign the whole text is the name and the value is empty, so a bare `hangup`
// works.
Result<void> Faults::set(const wxString& text) {
    const wxString name = text.BeforeFirst('=');
    const wxString value = text.AfterFirst('=');
    const std::string letters = value.BeforeFirst(':').utf8_string();

    if (name == "hangup") {
        hangUpInAnswerTo = letters;
        // No letters ask for a hang-up at once; letters arm one for later and withdraw a pending
        // immediate request.
        hangUp = letters.empty();
        return {};
    }
    if (name == "refuse") {
        unsigned long status = static_cast<unsigned long>(AckStatus::outOfRange);
        // Checked before anything is stored: `a:300` fails, while `a` keeps the default status.
        if (value.Contains(":") && (!value.AfterFirst(':').ToCULong(&status) || status > 255))
            return unknown(text);
        if (letters.empty())
            refused.clear();
        else
            refused[letters] = static_cast<AckStatus>(status);
        return {};
    }
    if (name == "mute" || name == "unconfirmed") {
        auto& commands = name == "mute" ? muted : unconfirmed;
        if (letters.empty())
            commands.clear();
        else
            commands.insert(letters);
        return {};
    }
    if (name == "resetbefore") {
        resetBefore = letters;
        return {};
    }
    if (name == "reset") {
        if (letters == "now")
            resetNow = true;
        else
            resetInBlockOf = letters;
        return {};
    }

    long number;
    // An empty value is no number either, so `drop=` fails, whereas `drop=0` is accepted.
    if (!value.ToCLong(&number) || number < 0 || number > 1'000'000) return unknown(text);
    if (name == "drop")
        dropEvery = number;
    else if (name == "flip")
        flipEvery = number;
    else if (name == "dropin")
        dropIncoming = number;
    else if (name == "flipin")
        flipIncoming = number;
    else if (name == "unplugged")
        unplugged = std::chrono::milliseconds(number);
    else if (name == "late")
        late = std::chrono::milliseconds(number);
    else if (name == "pace")
        pace = number > 0;
    else if (name == "silence")
        silence = std::chrono::milliseconds(number);
    else
        return unknown(text);
    return {};
}
