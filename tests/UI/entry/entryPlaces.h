#pragma once

#include <wx/defs.h>
#include <wx/string.h>

#include <array>
#include <memory>

/// Three neighbours somewhere in the client that hold whole numbers up to 2000 at least.
class EntryPlace {
public:
    using Values = std::array<int, 3>;

    virtual ~EntryPlace() = default;
    /// Gives them these values, and leads the keyboard to the first one with nothing typed.
    virtual void begin(const Values& values) = 0;
    virtual Values values() const = 0;
    virtual int keyToNext() const = 0; ///< an arrow
    virtual void clickFirst() = 0;
    virtual void clickElsewhere() = 0;
    /// Why a text was refused; empty when none was.
    virtual wxString complaint() const = 0;
};

std::unique_ptr<EntryPlace> openCells();
std::unique_ptr<EntryPlace> openBreakpoints();
std::unique_ptr<EntryPlace> openPageRows();
std::unique_ptr<EntryPlace> openDialogRows();
