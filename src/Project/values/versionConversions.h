#pragma once

#include "Foundation/helpers/result.h"

#include <set>

class eMemoryMap;

/// Several firmware releases changed how some values are stored. These rules carry the values of a project
/// saved with one version (× 1000) over to the map's version.

/// How the raw numbers of one variable or table changed. They are converted on their way into the map, whose
/// storage may have no room for the old ones.
class NumberConversion {
public:
    NumberConversion(const wxString& name, int savedVersion, int mapVersion);

    bool isNeeded() const { return m_factor != 1 || m_addend != 0; }
    int operator()(int raw) const;

private:
    double m_factor = 1;
    double m_addend = 0;
};

/// What a project held, for the rules that must not touch a default: defaults suit the map's version already.
struct ProjectSymbols {
    std::set<wxString> variables;
    std::set<wxString> tables;
    // Two variables of older firmware that live on in `dbwMode`.
    bool dbwEnable = false;
    bool dbwBMWITB = false;
};

/// Applies the rules between different variables and tables, to a map that holds the project's values.
void convertProjectValues(eMemoryMap& map, int savedVersion, const ProjectSymbols& project);

/// For a table that was split off another: it gets that one's raw cells, as far as both have them.
void copyCells(eMemoryMap& map, const char* from, const char* to);

/// Firmware 3.074 reads the angle of the RENIX triggers 17 degrees later. True when the angle was raised for
/// it or lowered for an older one, false when the rule does not apply. Fails, without a change, when the
/// angle would leave its range.
Result<bool> convertTriggerAngle(eMemoryMap& map, int savedVersion);

/// True when the user should check the phase of the cam wheel: the trigger that the variable
/// `primTrigerType` now holds is read in another way since firmware 2.124.
bool warnCamWheelPhase(const eMemoryMap& map, int savedVersion);
