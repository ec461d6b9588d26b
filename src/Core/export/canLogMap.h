#pragma once

#include "Core/export/generatedFile.h"

class eLogMap;

/// canLogMapData.c and .h: for each channel id, where the firmware finds the value in the live frame, and how
/// it is stored and scaled. An id without a channel has the type LD_UNKNOWN.
GeneratedFiles buildCANLogMap(const eLogMap& map);

/// The three scripts that build both editions' images and join them. They name the images by their full
/// path below `buildRoot`.
GeneratedFiles buildBatFile(const wxString& buildRoot);
