/*
 * Gathers the program-wide objects that an OutputTester works with, so that its callers need not
 * fetch each one.
 */
#pragma once

#include "Application/configTree/configTree.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Core/actuators/actuatorParts.h"
#include "Core/link/communication.h"

/// The program's link, map and live data.
inline ActuatorParts actuatorParts() {
    return {communication(), mainMemoryMap(), configTree(), liveData(), frameRecorder()};
}
