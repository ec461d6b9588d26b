#pragma once

#include <wx/string.h>

class QorFrame;

/// Packages hand a calibration to somebody else: it opens with a password, and only into an ECU.

void savePackage(QorFrame& frame);

/// Loads a package into the connected ECU and makes it permanent there. Offline the user only sees what its
/// maker says about it.
void openPackage(QorFrame& frame);
void openPackageFile(QorFrame& frame, const wxString& path);
