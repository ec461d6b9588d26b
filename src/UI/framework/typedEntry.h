#pragma once

class wxWindow;

/// A control in which a value can stand typed, but not yet stored.
///
/// What the user sees is what he means: before a command runs, and before a window goes out of sight, such
/// values are stored. A control takes part by deriving from this.
class TypedEntry {
public:
    /// Stores a value that is still being typed. False when it is not acceptable: the control then says why,
    /// and the edit goes on.
    virtual bool commitEdit() = 0;
    virtual bool hasTypedValue() const = 0;

protected:
    ~TypedEntry() = default;
};

/// Does so in all controls of a window that are shown. False when one refused.
bool commitTypedEntries(wxWindow& window);
/// Whether one stands where the keyboard is.
bool isValueBeingTyped();
