#pragma once

class wxWindow;

/// A control in which a value can stand typed, but not yet stored.
///
/// What the user sees is what he means: before a command takes the project's values somewhere, and before a
/// window goes out of sight, such values are stored. No other command touches one: it may be half a number,
/// and the engine runs. A control takes part by deriving from this.
class TypedEntry {
public:
    /// Stores a value that is still being typed. False when it is not acceptable: the control then says why,
    /// and the edit goes on.
    virtual bool commitEdit() = 0;
    /// Ends the edit with the value as it was.
    virtual void cancelEdit() = 0;
    virtual bool hasTypedValue() const = 0;
    /// Whether the value that stands there has been refused already, and the user has read why.
    virtual bool isRefused() const = 0;
    /// Stores the value, or drops a refused one, so that it holds nobody up who wants to go on.
    bool leaveEdit();
    /// Ends the edit, and selects no value: the next number goes nowhere until the user selects one.
    virtual void selectNothing() = 0;

protected:
    ~TypedEntry() = default;
};

/// Stores the values in all controls of a window that are shown. When one is refused, the answer is false,
/// and whatever needs the value has to wait.
[[nodiscard]] bool commitTypedEntries(wxWindow& window);
/// The same before their window goes out of sight. What was refused before is dropped.
[[nodiscard]] bool leaveTypedEntries(wxWindow& window);
/// Takes them back. True when there were any.
bool cancelTypedEntries(wxWindow& window);
/// Other values come where the user was. Neither what he has half typed nor the next number is meant for
/// them, also in windows that are out of sight: nothing is selected, and the status bar tells what was
/// dropped.
void forgetTypedEntries(wxWindow& window);
/// Whether one stands where the keyboard is.
bool isValueBeingTyped();
/// Whether the keyboard is in the same frame or dialog as a control. Once it is with another control there,
/// the user has gone on. While it is in a dialog above or in another program, he has not finished typing.
bool isKeyboardBeside(wxWindow& control);
