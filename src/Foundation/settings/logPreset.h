#pragma once

#include <wx/string.h>

#include <array>

class wxXmlNode;

/// A named choice of channels for one page of the log graph.
///
/// A page has eight strips with a left and a right channel: place 2 × strip + side. A place holds a channel's
/// reference text (its name, for a frame channel); an empty text leaves the place free.
struct eLogPreset {
    wxString name;
    std::array<wxString, 16> channels;

    bool operator==(const eLogPreset&) const = default;
};

/// Reads a preset as options and live-channel definitions store it:
///
///     <preset name="Idle"> <symbol name="RPM"/> <symbol name="idleTarget"/> … </preset>
eLogPreset readLogPreset(const wxXmlNode& element);
