#pragma once

#include "Core/export/generatedFile.h"

class eLogMap;

/// btDataStructure.h: which channel the ECU sends to a data logger in each of the 48 time slots of a cycle.
/// The slots of a channel that the map lacks stay empty, and the status log names it.
GeneratedFile channelScheduleHeader(const eLogMap& map);

/// fastBinDiv.c: 65536 / i, rounded up, with which the firmware multiplies in place of dividing.
GeneratedFile fastDivisionSource();

/// The offsets and sizes of all channels by their logger number, for programs that import a logger's files.
/// Numbers above 255 have no place in it, and the status log names their channels.
wxString importTablesHeader(const eLogMap& map);

/// How the headers for the data logger begin.
wxString loggerHeaderOpening();
