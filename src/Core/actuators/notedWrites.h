#pragma once

#include "Application/memoryMap/ecuWriter.h"
#include "Application/memoryMap/memoryMap.h"

#include <compare>
#include <set>

/// Stands between the memory map and its ECU for as long as a tool works, and notes what it writes: whole
/// variables and tables, as `EcuSender` sends them. An ECU that got lost meanwhile can be owed just these.
class NotedWrites : public EcuWriter {
public:
    struct Range {
        enum class Image { variables, tables } image;
        int byteOffset;
        int byteCount;
        auto operator<=>(const Range&) const = default;
    };

    explicit NotedWrites(eMemoryMap& map) : m_map(map), m_ecu(*map.ecu) { m_map.ecu = this; }
    ~NotedWrites() override { m_map.ecu = &m_ecu; }
    NotedWrites(const NotedWrites&) = delete;
    NotedWrites& operator=(const NotedWrites&) = delete;

    const std::set<Range>& ranges() const { return m_ranges; }

    bool runsProject() const override { return m_ecu.runsProject(); }
    /// To the map the engine stands: what a tool has written has to go back even into one that was started
    /// meanwhile.
    bool isEngineRunning() override { return false; }
    bool writeVariables(int byteOffset, int byteCount) override {
        m_ranges.insert({Range::Image::variables, byteOffset, byteCount});
        return m_ecu.writeVariables(byteOffset, byteCount);
    }
    bool writeTables(int byteOffset, int byteCount) override {
        m_ranges.insert({Range::Image::tables, byteOffset, byteCount});
        return m_ecu.writeTables(byteOffset, byteCount);
    }
    bool writeInitMask(std::uint32_t mask) override { return m_ecu.writeInitMask(mask); }

private:
    eMemoryMap& m_map;
    EcuWriter& m_ecu;
    std::set<Range> m_ranges;
};
