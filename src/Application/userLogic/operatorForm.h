#pragma once

#include "Application/userLogic/operatorFields.h"

/// An operator while the user edits it: every field that any operation has, as he reads it. Values are in his
/// units and times in seconds, so they stay what they are when he picks another operation or channel.
class OperatorForm {
public:
    OperatorForm(const eUserOperatorRecord& record, const eLogMap& channels);

    /// What the editor proposes: "Is True" with delays of 0.1 s.
    static eUserOperatorRecord proposal();

    int operation;

    double get(OperatorField field) const { return m_shown[static_cast<int>(field)]; }
    void set(OperatorField field, double shown) { m_shown[static_cast<int>(field)] = shown; }

    struct Range {
        double minimum, maximum, step;
        int decimals;
        wxString unit;
    };
    /// What a numeric field takes.
    Range rangeOf(OperatorField field) const;
    /// Whether the chosen channel can have this value. One typed for another channel may be beyond it.
    bool fits(OperatorField field) const;

    /// True when it had to exchange the two values of a hysteresis.
    bool orderLimits();

    /// The operator as it is now. What the user has not changed keeps its bits.
    eUserOperatorRecord record() const;

private:
    eLogMapEntry scaleOf(OperatorField field) const;
    double toShown(OperatorField field, int stored) const;
    int toStored(OperatorField field) const;

    eUserOperatorRecord m_original;
    const eLogMap& m_channels;
    std::array<double, operatorFieldCount> m_shown{};
    std::array<double, operatorFieldCount> m_opened{}; ///< as the user found them
};
