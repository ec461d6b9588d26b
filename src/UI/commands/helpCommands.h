#pragma once

class QorFrame;

void showGeneralHelp(QorFrame& frame);
void showPinout(QorFrame& frame);

/// Opens the help editor at what the explorer has selected, in a run that was started for it.
void editHelp(QorFrame& frame);
