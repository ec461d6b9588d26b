#pragma once

struct eScreenInfo;

/// Copies the layout that the program brings into the documents: as "programDefault", brought up to date by
/// each start, and as "userDefault", which stays once it is there. The delivered layout is made for a small
/// screen at 96 DPI. The copies fill the workspace, but their windows are at most half as large again as the
/// display scale asks for.
void copyDefaultLayouts(double displayScale, const eScreenInfo& screen);
