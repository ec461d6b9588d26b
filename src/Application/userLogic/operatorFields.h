#pragma once

#include "Application/userLogic/userFunctionsTable.h"

#include <wx/string.h>

#include <vector>

class eLogMap;
class eLogMapEntry;

/// What each of the 19 operations is called, which settings it has, where an operator keeps them, and how it
/// reads as a formula. One table says all of it (operatorFields.cpp).

/// Also for a code that a newer firmware may have stored.
const char* userFunctionOperationName(int code);

/// In the order in which the editor shows them.
enum class OperatorField {
    edge,
    channel1,
    channel2,
    count,
    threshold,
    polarity,
    constant,
    bitMask,
    lowerValue,
    upperValue,
    trueDelay,
    falseDelay,
    timeOn,
    timeOff,
    retrigger,
    defaultState
};
inline constexpr int operatorFieldCount = static_cast<int>(OperatorField::defaultState) + 1;

enum class FieldKind {
    channel,      ///< the id of a live channel
    channelValue, ///< a raw value of the first channel
    tenths,       ///< of a second
    number,
    choice ///< 0 or 1
};
FieldKind kindOf(OperatorField field);

/// An operation of a newer firmware has only its first channel.
bool hasField(int operation, OperatorField field);

/// The ids of the live channels that the operator looks at, one or two, with 0 for one that it lacks. Only
/// toggle and latch can do without their second one.
std::vector<int> channelsOf(const eUserOperatorRecord& record);

/// The live channel in whose raw numbers the operator's values are given. Record 1 stands in for one that the
/// map lacks.
const eLogMapEntry& channelOfId(const eLogMap& channels, int id);

/// That channel as it converts this field to the user's units. A threshold is a difference: a change by 10 °C
/// is one by 18 °F.
eLogMapEntry scaleOf(OperatorField field, const eLogMap& channels, int id);

/// The number in a field that the operator's operation has.
int readField(const eUserOperatorRecord& record, OperatorField field, const eLogMap& channels);
/// Changes no other bit.
void writeField(eUserOperatorRecord& record, OperatorField field, int number);

/// "RPM > 3000 RPM   ,Delay T= 0.1s", in the user's units.
wxString operatorText(const eUserOperatorRecord& record, const eLogMap& channels);

/// What lists call the channel with this id; "#600" when the map lacks it.
wxString nameOfChannelId(const eLogMap& channels, int id);
