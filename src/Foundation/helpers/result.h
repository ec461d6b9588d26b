#pragma once

#include <wx/string.h>

#include <optional>
#include <utility>
#include <variant>

/// Why an operation failed, in words that a window can show to the user as they stand.
struct Failure {
    wxString text;
};

/// What an operation returns that yields a value or fails. Nothing below the windows shows a message:
/// it returns the failure, and the caller tells the user.
template <typename T>
class [[nodiscard]] Result {
public:
    Result(T value) : m_content(std::move(value)) {}
    Result(Failure failure) : m_content(std::move(failure)) {}

    explicit operator bool() const { return std::holds_alternative<T>(m_content); }
    T& operator*() { return std::get<T>(m_content); }
    const T& operator*() const { return std::get<T>(m_content); }
    T* operator->() { return &std::get<T>(m_content); }
    const T* operator->() const { return &std::get<T>(m_content); }
    const wxString& error() const { return std::get<Failure>(m_content).text; }

private:
    std::variant<T, Failure> m_content;
};

/// The same for an operation that only succeeds or fails.
template <>
class [[nodiscard]] Result<void> {
public:
    Result() = default;
    Result(Failure failure) : m_failure(std::move(failure)) {}

    explicit operator bool() const { return !m_failure; }
    const wxString& error() const { return m_failure->text; }

    /// For a series that goes on after a failure: the first one is kept.
    void operator&=(const Result& next) {
        if (!m_failure) m_failure = next.m_failure;
    }

private:
    std::optional<Failure> m_failure;
};
