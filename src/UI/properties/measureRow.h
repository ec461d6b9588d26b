#pragma once

#include "UI/properties/propertyRows.h"

/// A number that is kept in the metric unit of a live channel. It is shown and entered as the user reads that
/// channel, with the unit behind it.
ePropertyItem measureRow(const wxString& label, const char* channel, Bound<double> number, NumberRules rules);

/// The same for one that he can only read.
ePropertyItem measureRow(const wxString& label, const char* channel, double value);
