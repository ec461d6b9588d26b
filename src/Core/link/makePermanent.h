#pragma once

class eCommunication;
class eMemoryMap;

struct PermanentResult {
    bool stored = false; ///< the ECU confirmed that its flash holds what the client shows
    int pagesLeft = 0;   ///< pages of user names that did not reach the ECU; the next time tries them again
};

/// Lets the ECU keep what it holds in RAM when its power goes, together with the user names.
///
/// After success, cells count as edited from their present values on. Without a connection this is all that
/// happens, and nothing counts as stored.
PermanentResult makeMapsPermanent(eCommunication& link, eMemoryMap& map);
