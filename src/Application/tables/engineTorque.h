#pragma once

class EcuSender;
class eMemoryMap;

/// Brings the three variables up to date that the ECU derives gearbox torque from: the largest cell of
/// "engineTorqueNm" in tenths, its inverse as a 16-bit fraction, and the row in which it stands.
///
/// Call it whenever that table or the gearbox settings may have changed. Only what has changed is sent.
/// Firmware before 2.104 has none of it.
void updateEngineTorque(eMemoryMap& map, EcuSender& ecu);
