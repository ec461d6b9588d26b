#pragma once

#include <source_location>

/// Names the function that was called too early on the standard error stream, and ends the program.
[[noreturn]] void abortForMissingObject(std::source_location accessor = std::source_location::current());

/// The one object of a class that the whole program knows by name.
///
/// Whoever owns the object (the start-up, or a test) holds a `ProgramObject` beside it; for as long as
/// that lives, `get()` answers with the object. Nothing is built before the program starts, and a test can
/// put an object of its own in place for its duration. Beside the class stands the accessor that callers
/// use:
///
///     inline eMemoryMap& mainMemoryMap() { return ProgramObject<eMemoryMap>::get(); }
template <typename T>
class ProgramObject {
public:
    explicit ProgramObject(T& object) : m_previous(s_current) { s_current = &object; }
    ~ProgramObject() { s_current = m_previous; }
    ProgramObject(const ProgramObject&) = delete;
    ProgramObject& operator=(const ProgramObject&) = delete;

    static T& get() {
        if (!s_current) abortForMissingObject();
        return *s_current;
    }
    static bool exists() { return s_current != nullptr; }

private:
    T* m_previous;
    static inline T* s_current = nullptr;
};
