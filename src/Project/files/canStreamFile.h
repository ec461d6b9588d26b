#pragma once

#include "Application/userLogic/canStreamTable.h"
#include "Foundation/helpers/result.h"

class eMemoryMap;

/// A stream file (.canstr) holds the whole user CAN stream, as a project holds that table:
///
///     <UserCANStream version="3.0"><tables><symbol name="userCANStream" … data="0 1 0 5
///     …"/></tables></UserCANStream>
///
/// A version below 3, or none, is that of the previous generation.

Result<void> saveStream(const eMemoryMap& map, const wxString& path);

struct LoadedCanStream {
    eUserCANStreamTable table;
    bool isOld = false; ///< its channels still have to be remapped
};

/// Takes nothing from the file but this one table, and only a whole and sound one.
Result<LoadedCanStream> readStream(const wxString& path);

/// Describes one message for a receiver (.canx): where each item lies, and the inverse of its scaling.
///
///     <CANbuseXport><mob id="m_500" canbusID="500" …><frame frequency="10"><channel id="c_RPM" type="u8" …/>
///
/// Items that cannot be read back are left out: those with a factor of 0, or of a channel that the map lacks.
Result<void> exportCanx(const eUserCANStreamTable& table, int message, const eLogMap& channels,
                        const wxString& path);
