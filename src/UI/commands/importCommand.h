#pragma once

class QorFrame;

/// Asks for a project of an earlier generation, makes it the open one, writes it to a connected ECU, and
/// shows the report.
void importOldProject(QorFrame& frame);
