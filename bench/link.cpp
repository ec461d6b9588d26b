#include "Application/memoryMap/memoryMap.h"
#include "Core/converter/serialConverter.h"
#include "Core/link/commThread.h"
#include "Core/link/communication.h"
#include "Core/link/ecuLine.h"
#include "support/endToEnd/simulatedEcu.h"

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

/// Reading an ECU takes at most 1.1 times what its bytes need on the line (`perByteTime`). A confirmed write
/// of a cell, with live frames coming in, takes less than 5 ms (`median`, in seconds).

namespace {

using Clock = std::chrono::steady_clock;

class ConnectedEcu {
public:
    explicit ConnectedEcu(const std::vector<std::string>& switches) : m_ecu(switches) {
        const wxString definition = wxString(QOR_SOURCE_DIR) + "/data/XML/project/version3_075.xml";
        auto port = std::make_unique<eSerialConverter>();
        if (!map.parseXMLFile(definition, 3075) || !port->open({m_ecu.port()}, linkBaudRate(Edition::nerox)))
            std::abort();
        link.attach(std::make_unique<EcuLine>(std::move(port)), {});
        if (!link.receiveFirmware()) std::abort(); // live frames come from now on
        link.line()->worker().startLive(500);
        link.setConnected(false);
    }

    eMemoryMap map;
    eCommunication link{map};

private:
    SimulatedEcu m_ecu;
};

void readImages(benchmark::State& state) {
    ConnectedEcu ecu({"--pace"});
    const auto start = Clock::now();
    for (auto _ : state)
        if (!ecu.link.receiveImages()) state.SkipWithError("not read");
    const std::chrono::duration<double> time = Clock::now() - start;
    const double bytes = ecu.map.variableSize() + ecu.map.tablesSize();
    const double bytesPerSecond = linkBaudRate(Edition::nerox) / 10.0; // 8 bits, start and stop
    state.counters["perByteTime"] = time.count() / state.iterations() / (bytes / bytesPerSecond);
}
BENCHMARK(readImages)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

void writeCell(benchmark::State& state) {
    ConnectedEcu ecu({});
    std::vector<double> times;
    for (auto _ : state) {
        const auto start = Clock::now();
        if (!ecu.link.writeTables(static_cast<int>(times.size()), 1)) state.SkipWithError("not confirmed");
        times.push_back(std::chrono::duration<double>(Clock::now() - start).count());
    }
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    state.counters["median"] = times[times.size() / 2];
}
BENCHMARK(writeCell)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1000);

} // namespace
