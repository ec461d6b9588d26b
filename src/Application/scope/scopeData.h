#pragma once

#include "Application/scope/scopeDecoder.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <span>

/// The scope capture that the program shows, from the ECU or from a file.
struct ScopeData {
    eScopeCapture capture;
    eDecodedScope decoded;
    wxString fileName;  ///< of the file it came from; empty for a capture of the ECU
    bool fresh = false; ///< fetched since the scope window has looked last; the window clears it

    /// Takes a capture record. Bytes of another size are refused and change nothing.
    bool show(std::span<const std::uint8_t> record, const wxString& file = {}) {
        if (record.size() != capture.bytes.size()) return false;
        std::ranges::copy(record, capture.bytes.begin());
        decoded = decodeScopeCapture(capture);
        fileName = file;
        fresh = file.empty();
        return true;
    }
};

inline ScopeData& scopeData() {
    return ProgramObject<ScopeData>::get();
}
