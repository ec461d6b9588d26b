#pragma once

class QorFrame;

/// The commands that act on the open project's values as a whole, or on the history of edits. They tell the
/// user when a connected ECU did not take what they changed.

/// Lets the ECU keep its present values without power, and leaves a dated copy of the project in the quick
/// saves of the device. Offline only cells cease to count as edited.
void makePermanent(QorFrame& frame);

/// Puts all values to their defaults after the user has agreed, here and in a connected ECU.
void restoreDefaults(QorFrame& frame);
/// The same without the question. `isForEcu`: the user expects an ECU to get them, and is told when it has
/// gone meanwhile.
void resetProject(QorFrame& frame, bool isForEcu);

/// These go one step for each press of their keys, and name it in the status bar.
void undoEdit(QorFrame& frame);
void redoEdit(QorFrame& frame);
