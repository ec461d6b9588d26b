#pragma once

#include <wx/string.h>

#include <span>
#include <vector>

/// The connector of the ECU, which differs between the editions. Whoever names a pin asks here: lists of
/// settings and functions, output tests, and the wiring report.
struct EcuPin {
    const char* channel; ///< its name in value lists, without what stands in brackets there
    const char* nerox;
    const char* vetrano;   ///< empty where this edition lacks the channel
    const char* info = ""; ///< of an output its current; of an input what is connected to it in any case

    wxString name() const; ///< on the edition of this run
};

std::span<const EcuPin> inputPins();
/// Whether the edition of this run has the input. Those without a pin, such as CAN switches, it has.
bool hasInput(const wxString& channel);
/// In the order of `ecuOutputs`.
std::span<const EcuPin> outputPins();

/// A label of the definitions, which name the pins of the Nerox, as the edition of this run has it.
wxString labelWithOwnPin(wxString label);

/// All outputs by the codes that user functions and output tests store: "Aux 1 (5A, G21)". Code 0 is none.
std::vector<wxString> outputLabels(const wxString& none);
