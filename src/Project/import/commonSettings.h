#pragma once

class eProjectImporterBase;

/// Settings that come over from both earlier generations in the same way.

void copySoftRevLimiter(eProjectImporterBase& importer);
/// All but its output.
void copyShiftLight(eProjectImporterBase& importer);
/// Fail-safe values, failure reports, the speed of the CAN bus and the dyno's settings.
void copyFailSafeAndDyno(eProjectImporterBase& importer);
/// Today's defaults have an idle valve, and hold the idling engine at another angle than its ignition table.
void switchIdleOff(eProjectImporterBase& importer);
/// Today's defaults have a boost valve.
void switchBoostOff(eProjectImporterBase& importer);
