#pragma once

#include <wx/stattext.h>

/// Says in red which numbers a field takes, while it holds or was given another one. It stands beside the
/// field; the rows of a `PropertyPage` do the same by themselves.
class LimitsNote : public wxStaticText {
public:
    explicit LimitsNote(wxWindow* parent);

    void setLimits(int lowest, int highest);
    /// Its place comes and goes with it.
    bool Show(bool show = true) override;
};
