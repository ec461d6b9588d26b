#pragma once

#include "Application/memoryMap/ecuWriter.h"

#include <wx/string.h>

#include <vector>

/// Stands in for a connected ECU and notes what it is sent: "tables 100 5" is offset and byte count.
struct EcuRecorder : EcuWriter {
    bool runsProject() const override { return connected; }
    bool writeVariables(int offset, int count) override {
        return note(wxString::Format("variables %d %d", offset, count));
    }
    bool writeTables(int offset, int count) override {
        return note(wxString::Format("tables %d %d", offset, count));
    }
    bool writeInitMask(std::uint32_t mask) override { return note(wxString::Format("mask %u", mask)); }

    bool connected = true;
    int refusals = 0; ///< how many of the next writes fail
    std::vector<wxString> writes;

private:
    bool note(const wxString& write) {
        writes.push_back(write);
        return refusals-- <= 0;
    }
};
