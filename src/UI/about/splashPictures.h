#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/bitmap.h>

/// The pictures behind the start-up, About and Contributors screens, 681 × 485 pixels at scale 1. They are
/// painted, so they stay sharp at every scale.
///
/// White text stands on them in the places that are kept dark: in the splash picture the upper corners and
/// the lower 85 pixels, in the contributors picture everywhere.
wxBitmap splashPicture(double scale = 1);
wxBitmap contributorsPicture(double scale = 1);

/// The ECU of an edition on white ground, 300 × 271 pixels at scale 1.
wxBitmap editionPicture(Edition edition, double scale = 1);
