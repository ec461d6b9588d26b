#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

class wxWindow;

/// The picture of a child window as it stands on the screen, line by line, three bytes for each pixel.
std::vector<std::string> screenLines(wxWindow& window);

/// Waits until the toolkit has drawn the content of a child window, dialog or frame, and more than a plain
/// ground stands on the screen there. A window that is hidden, frozen or empty fails.
testing::AssertionResult isPainted(wxWindow& window);
