#pragma once

/// Copies the layout that the program brings into the documents: as "programDefault", brought up to date by
/// each start, and as "userDefault", which stays once it is there. The delivered layout is made for 96 DPI;
/// the copies fit the display.
void copyDefaultLayouts(double displayScale);
