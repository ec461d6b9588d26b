#include "Application/tables/windowClass.h"

#include <algorithm>

namespace {

struct WindowClass {
    const char* name;
    bool turnsWithLoad = false;
};

constexpr WindowClass windowClasses[] = {
    {"undefined class"}, // what a node without a class says
    {"eTable3DWithLoad", true},
    {"eTable3DWithLoad8", true},
    {"eTable3DWithLoadAFR", true},
    {"eTable3DIgnition", true},
    {"eTable3DEngineTorque", true},
    {"eTable3DVVTi", true},
    {"eTableInjAngle", true},
    {"eTable3DWithLoad8B"},
    {"eTable3DWithLoadWarmup"},
    {"eTable3DWithLoadFuelTrim"},
    {"eTable3DBoost"},
    {"eTable3DPWM1"},
    {"eTable3DPWM2"},
    {"eTable3DCustomFuelCorr"},
    {"eTable3DCustomIgnCorr"},
    {"eTable3DDiffCtrl"},
    {"eTableCustomAirflowCorr"},
    {"eTableETCOpening"},
    {"eTableDSGReduction"},
    {"eLCTableWithLoad"},
    {"eAccEnrichTable"},
    {"eAccEnrichCorrectionTable"},
    {"eBoostTargetTable"},
    {"eUpshiftPreload"},
    {"eUpshiftTrqReduction"},
    {"eALSTable"},
    {"eEngineNoise"},
    {"eRotarySwitchTable"},
    {"eCustomFreqTb"},
    {"eNitrousTable"},
    {"eBoostDCCCor"},
};

const WindowClass* findWindowClass(const wxString& name) {
    const auto* found =
        std::ranges::find_if(windowClasses, [&](const auto& row) { return name == row.name; });
    return found == std::end(windowClasses) ? nullptr : found;
}

} // namespace

bool isKnownWindowClass(const wxString& wndClass) {
    return findWindowClass(wndClass);
}

bool turnsWithLoad(const wxString& wndClass) {
    const WindowClass* row = findWindowClass(wndClass);
    return row && row->turnsWithLoad;
}
