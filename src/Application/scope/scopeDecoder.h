#pragma once

#include "Application/scope/scopeRecord.h"

#include <array>
#include <optional>
#include <vector>

/// A scope capture made readable: edges, pulses and top dead centres over time.
///
/// Times are tenths of a millisecond from the first timed sample; angles are degrees of the crankshaft, of
/// which a working cycle has 720.
struct eDecodedScope {
    struct PrimaryEdge {
        enum class Kind { ordinary = 0, flagged = 3, reference = 4 };
        double time;
        int tooth; ///< -1 before the first reference tooth, 0 there, then 1, 2, …
        Kind kind;
        int marker; ///< value of the last marker that flags edges; 0: none
    };
    struct CamEdge {
        double time;
        int kind;  ///< 0 or 1
        int level; ///< after the edge
        int tooth; ///< CAM#2: of the nearest primary edge; -1 without one
    };
    /// Switching an output on or off. The off event that closes a pulse tells about it.
    struct OutputEvent {
        double time;
        bool on;
        std::optional<double> duration = {}; ///< in milliseconds
        std::optional<double> angle = {};    ///< degrees before top dead centre; negative: behind it
    };
    struct CylinderMarker {
        static constexpr int spark = 255;
        double time;
        int label; ///< firing position from 1 at its top dead centre, or `spark`
    };

    std::vector<PrimaryEdge> primaryEdges;
    std::vector<double> referenceTimes;
    std::array<std::vector<CamEdge>, 2> camEdges;
    std::array<std::vector<OutputEvent>, 6> ignitionPulses;
    std::array<std::vector<OutputEvent>, 8> injectionPulses;
    std::vector<CylinderMarker> cylinderMarkers;
    std::array<int, 8> cylinders{}; ///< cylinder of each firing position; 0: none
    double toothPitch = 0;          ///< in degrees; 0: no trigger wheel

    /// The crank angle at a time, 0 to below 720. Nothing where the teeth do not tell.
    std::optional<double> angleAt(double time) const;

    /// How far the crankshaft turned between two times, given in either order. Nothing outside the capture or
    /// where it cannot be estimated.
    std::optional<double> angleBetween(double timeA, double timeB) const;
};

eDecodedScope decodeScopeCapture(const eScopeCapture& capture);
