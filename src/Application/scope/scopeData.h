#pragma once

#include "Application/scope/scopeDecoder.h"
#include "Foundation/helpers/programObject.h"

#include <wx/string.h>

#include <span>
#include <utility>

/// The scope capture that the program shows, from the ECU or from a file.
struct ScopeData {
    eScopeCapture capture;
    eDecodedScope decoded;
    InjectorsOfCylinders injectors{1, 2, 3, 4, 5, 6, 7, 8}; ///< of the project
    wxString fileName; ///< of the file it came from; empty for a capture of the ECU
    int revision = 0;  ///< grows with every capture

    /// The user's wish for the ECU's capture. The connection's next tick fulfils it, or leaves the reason for
    /// the window to tell.
    enum class Fetch { none, wanted, failed, empty };
    Fetch fetch = Fetch::none;

    /// Takes the ECU's answer. What is shown stays until the ECU has recorded a signal.
    void finishFetch(std::span<const std::uint8_t> record) {
        eScopeCapture fetched;
        const bool isWhole = record.size() == fetched.bytes.size();
        if (isWhole) std::ranges::copy(record, fetched.bytes.begin());
        fetch = !isWhole ? Fetch::failed : fetched.sampleCount() == 0 ? Fetch::empty : Fetch::none;
        if (fetch == Fetch::none) show(record);
    }

    /// Takes a capture record. Bytes of another size are refused and change nothing.
    bool show(std::span<const std::uint8_t> record, const wxString& file = {}) {
        if (record.size() != capture.bytes.size()) return false;
        std::ranges::copy(record, capture.bytes.begin());
        decoded = decodeScopeCapture(capture, injectors);
        fileName = file;
        ++revision;
        return true;
    }
    void assignInjectors(const InjectorsOfCylinders& assigned) {
        if (std::exchange(injectors, assigned) != assigned) decoded = decodeScopeCapture(capture, injectors);
    }
};

inline ScopeData& scopeData() {
    return ProgramObject<ScopeData>::get();
}
