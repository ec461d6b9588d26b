#pragma once

class QorFrame;

/// Writes the table of all connector pins and what is connected to them, for whoever builds the loom.
void writeWiringTable(QorFrame& frame);

/// Takes the gearbox coding of a car over from a recorded CAN trace.
void openVwTrace(QorFrame& frame);

void customizeKeys(QorFrame& frame);
void chooseStrategies(QorFrame& frame);
