#include "Application/memoryMap/memoryMap.h"
#include "Core/converter/serialConverter.h"
#include "Core/link/commThread.h"
#include "Core/link/communication.h"
#include "Core/link/ecuLine.h"
#include "clocks.h"
#include "support/endToEnd/simulatedEcu.h"
#include "wire.h"

#include <benchmark/benchmark.h>

#include <algorithm>

/// Reading an ECU takes at most 1.1 times what its bytes need on the line (`perByteTime`). A confirmed write
/// of a cell, with live frames coming in, takes less than 5 ms (`median`, in seconds).

namespace {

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
    const double start = wallSeconds();
    for (auto _ : state)
        if (!ecu.link.receiveImages()) state.SkipWithError("not read");
    state.counters["perByteTime"] = (wallSeconds() - start) / state.iterations() / wireSeconds(ecu.map);
}
BENCHMARK(readImages)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(5);

void writeCell(benchmark::State& state) {
    ConnectedEcu ecu({});
    std::vector<double> times;
    for (auto _ : state) {
        const double start = wallSeconds();
        if (!ecu.link.writeTables(static_cast<int>(times.size()), 1)) state.SkipWithError("not confirmed");
        times.push_back(wallSeconds() - start);
    }
    std::ranges::nth_element(times, times.begin() + times.size() / 2);
    state.counters["median"] = times[times.size() / 2];
}
BENCHMARK(writeCell)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1000);

} // namespace
