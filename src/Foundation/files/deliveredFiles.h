#pragma once

/// Copies what the program brings for the user into his documents: firmware files, base maps and the layouts
/// that the desktops start with. Each start brings them up to date, but for the layout "userDefault", which
/// the user may replace by his own.
void copyDeliveredFiles();
