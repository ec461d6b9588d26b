#pragma once

#include "Application/scope/scopeRecord.h"

#include <array>
#include <optional>
#include <vector>

/// A scope capture made readable: edges, pulses and top dead centres over time.
///
/// Times are tenths of a millisecond from the first timed sample; angles are degrees of the crankshaft, of
/// which a working cycle has 720. All lists are in time order.
struct eDecodedScope {
    struct PrimaryEdge {
        enum class Kind { ordinary = 0, flagged = 3, reference = 4 };
        double time = 0;
        int tooth = -1;   ///< -1 before the first reference tooth, 0 there, then 1, 2, …
        double angle = 0; ///< of the crankshaft, for a numbered tooth
        Kind kind = Kind::ordinary;
        int marker = 0; ///< value of the last marker that flags edges; 0: none
    };
    struct CamEdge {
        double time = 0;
        int kind = 0;   ///< 0 or 1
        int level = 0;  ///< after the edge
        int tooth = -1; ///< CAM#2: of the primary edge nearest in time; -1 without one
    };
    /// An output goes on or off. The event that closes a pulse tells about it.
    struct OutputEvent {
        double time = 0;
        bool on = false;
        std::optional<double> duration = {}; ///< in milliseconds
        /// Degrees before top dead centre: of the nearest one for a spark, which may come behind it; of the
        /// served cylinder for the end of injection.
        std::optional<double> angle = {};
    };
    struct CylinderMarker {
        static constexpr int spark = 255; ///< where the capture's ignition angle places a spark
        double time = 0;
        int label = 0; ///< firing position from 1 at its top dead centre, or `spark`
    };

    std::vector<PrimaryEdge> primaryEdges;
    std::vector<double> referenceTimes;
    std::array<std::vector<CamEdge>, 2> camEdges;
    std::array<std::vector<OutputEvent>, 6> ignitionPulses;
    std::array<std::vector<OutputEvent>, 8> injectionPulses;
    std::vector<CylinderMarker> cylinderMarkers;

    double toothPitch = 0; ///< degrees between two teeth; 0: no trigger wheel
    double meanSpeed = 0;  ///< degrees in a tenth of a millisecond; 0: no teeth to tell

    /// The crank angle at a time, 0 to below 720. Nothing outside the gaps between numbered teeth.
    std::optional<double> angleAt(double time) const;

    /// How far the crankshaft turned between two times, given in either order. A gap that is too wide to be
    /// measured counts with the capture's mean speed. Nothing outside the capture, before the first reference
    /// tooth or when there is no mean.
    std::optional<double> angleBetween(double timeA, double timeB) const;

    /// How far the crankshaft turned from the edge before to this one, where their numbers tell.
    std::optional<double> measuredSweep(std::size_t edge) const;
};

/// The injector of each cylinder, from 1; 0: none. Captures do not tell it.
using InjectorsOfCylinders = std::array<int, eScopeCapture::mostCylinders>;

eDecodedScope decodeScopeCapture(const eScopeCapture& capture,
                                 const InjectorsOfCylinders& injectors = {1, 2, 3, 4, 5, 6, 7, 8});
