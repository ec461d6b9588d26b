#pragma once

class QorFrame;

/// For developers: the variables, tables, structures and live channels of the loaded definitions, as they are
/// at the moment when their list is chosen.
void showMemoryMapView(QorFrame& frame);

/// "Build memory map": generates all sources. The event log tells what could not be written, and is shown
/// then.
void buildMemoryMap(QorFrame& frame);
