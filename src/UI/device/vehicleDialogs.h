#pragma once

#include <wx/string.h>

class wxWindow;

/// Shows the vehicle identification number that the ECU keeps, and lets the user change it. Needs a connected
/// ECU.
void editVehicleVin(wxWindow* parent);

/// Takes the gearbox coding of a car from a file with a CAN trace, for which it asks, over into the project
/// and the ECU, and tells the user what was found.
void decodeVwCoding(wxWindow* parent);
