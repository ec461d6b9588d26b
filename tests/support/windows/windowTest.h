#pragma once

#include <wx/wx.h>

#include <functional>

/// Lets the toolkit handle everything that is pending, then until `done` says so or the time is over.
/// Returns what `done` said last.
bool waitFor(const std::function<bool()>& done, int milliseconds = 5000);

/// Lets the toolkit lay out, paint and deliver what is pending.
void settle();
