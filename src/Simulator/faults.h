#pragma once

#include "Core/link/wireFormat.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <chrono>
#include <map>
#include <set>
#include <string>

/// The faults that the simulated ECU shows on request, so that tests can see how the client takes them.
///
/// Each is set by a text `name=value`, on the command line and, while the program runs, from standard input:
///
/// | fault | effect |
/// |---|---|
/// | `drop`=n | every n-th byte to the client is missing; 0: none |
/// | `flip`=n | every n-th byte to the client has one bit changed; 0: none |
/// | `dropin`=n | the n-th byte from the client, counted from now, is lost |
/// | `flipin`=n | the n-th byte from the client, counted from now, has its lowest bit changed |
/// | `late`=ms | every answer comes this much later |
/// | `refuse`=letters, `refuse`=letters:status | the command is refused, with status 2 or this one |
/// | `mute`=letters | the command gets no answer |
/// | `unconfirmed`=letters | the command is carried out, but its last answer gets lost |
/// | `reset`=letters | the ECU resets in the middle of this command's data block or work, once |
/// | `resetbefore`=letters | the ECU has just come back from a reset when this command arrives, once |
/// | `reset`=now | the ECU resets at once |
/// | `silence`=ms | no live frames for this long |
/// | `hangup` | the terminal is gone for two seconds, or for `unplugged`=ms |
/// | `hangup`=letters | the same in the middle of the answer to this command, once |
///
/// `refuse`, `mute` and `unconfirmed` with an empty value end what they began. `pace`=1 is no fault: it lets
/// bytes to the client leave no faster than a real link sends them; 0: as fast as the client reads.
struct Faults {
    int dropEvery = 0;
    int flipEvery = 0;
    int dropIncoming = 0; ///< counts down; the byte that makes it 0 is lost
    int flipIncoming = 0; ///< likewise
    std::chrono::milliseconds late{0};
    std::chrono::milliseconds unplugged{2000};
    std::map<std::string, AckStatus, std::less<>> refused;
    std::set<std::string, std::less<>> muted;
    std::set<std::string, std::less<>> unconfirmed;
    std::string resetInBlockOf;
    std::string resetBefore;
    std::string hangUpInAnswerTo;
    bool pace = false;

    // Requests, taken back by whoever carries them out.
    bool resetNow = false;
    bool hangUp = false;
    std::chrono::milliseconds silence{0};

    Result<void> set(const wxString& text);
};
