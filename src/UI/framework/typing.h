#pragma once

#include <wx/stopwatch.h>

class wxKeyEvent;

/// Whether a box that comes up by itself would come in between: a value stands half-typed, or a key was
/// pressed just now. The box would take the keyboard, and the user's next Return would answer it. A value
/// that was left alone for a while holds nothing up: the ECU has to come back, whoever forgot it.
bool isUserTyping();

/// Whether the key that is being handled repeats itself, since the user holds it down. What is to happen once
/// for each press asks this.
bool isKeyRepeating();

/// What is typed where only numbers and single letters mean something. A letter without a meaning belongs to
/// a word that is meant for another window, and so does what is typed right behind it.
class TypedWord {
public:
    /// Whether the key goes on with such a word.
    bool goesOnWith(const wxKeyEvent& key);
    bool isStray = false; ///< the last letter had no meaning

private:
    wxStopWatch m_sinceKey;
};

/// Notes when keys are pressed, wherever. The main frame's shortcuts keep one.
class KeyWatch {
public:
    KeyWatch();
    ~KeyWatch();
    KeyWatch(const KeyWatch&) = delete;
    KeyWatch& operator=(const KeyWatch&) = delete;

private:
    unsigned m_snooper;
};

/// Keeps keys from a message box that an edit has opened, for as long as they follow each other as in typing:
/// they were meant for what stood there before. Escape and function keys always work.
class TypingShield {
public:
    TypingShield();
    ~TypingShield();
    TypingShield(const TypingShield&) = delete;
    TypingShield& operator=(const TypingShield&) = delete;
};
