#pragma once

class eAppSettings;
struct eScreenInfo;

/// Copies the layout that the program brings into the documents: as "programDefault", brought up to date by
/// each start, and as "userDefault", which stays once it is there. The delivered layout is made for a small
/// screen at 96 DPI. The copies fill the workspace, or follow the display scale where that is not known.
void copyDefaultLayouts(double displayScale, const eScreenInfo& screen);

/// The channels of the delivered tune display, which are options and no part of a layout. They hold until an
/// options file is read.
void fillQuickTuneCells(eAppSettings& settings);
