#pragma once

#include "Application/liveData/liveData.h"
#include "Core/link/communication.h"
#include "support/endToEnd/simulatedEcu.h"
#include "support/windows/testClient.h"

#include <gtest/gtest.h>

/// The whole client with the simulated ECU plugged in.
class ConnectedClient : public testing::Test, protected TestClient {
protected:
    explicit ConnectedClient(const std::vector<std::string>& switches = {}, RunMode mode = {})
        : TestClient(mode), ecu(switches) {
        start(ecu.port());
        EXPECT_TRUE(connects());
    }

    /// And the first live frame has come: before, nothing is known about the engine.
    bool connects() {
        return waitFor([] { return communication().isConnected() && !liveData().history.empty(); });
    }

    /// The ECU holds what the client shows.
    static testing::AssertionResult ecuAgrees() {
        if (!communication().receiveImages()) return testing::AssertionFailure() << "the ECU does not answer";
        if (mainMemoryMap().differsFromEcuImage()) return testing::AssertionFailure() << "the ECU differs";
        return testing::AssertionSuccess();
    }

    SimulatedEcu ecu;
};
