#pragma once

#include "Application/liveData/channelIds.h"
#include "Application/memoryMap/memoryMapEntry.h"
#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

#include <vector>

class eMemoryMap;
struct eLogFrame;

enum class AlarmCondition { none = 0, greater = 1, lower = 2 };

/// Whether a value has crossed a limit, be it the alarm value or the red line. What is no number never does.
bool isBeyond(AlarmCondition condition, float value, float limit);

/// How a channel is shown, and when it warns.
struct ChannelDisplaySettings {
    float min = 0;
    float max = 1;
    float redline = 1;
    float alarm = 1;
    AlarmCondition alarmCondition = AlarmCondition::none;
    bool alarmEnabled = false;
    bool autoscale = true; ///< the log graph fits its scale to the values

    bool operator==(const ChannelDisplaySettings&) const = default;
    /// Finite numbers, and a range that can be drawn.
    bool isValid() const;
};

/// One channel of the live frame.
///
/// The inherited part tells where the channel's bytes lie in a frame and how they become a value.
/// What is new here is how the channel is shown: range, alarm, groups, order. All values
/// are metric; `convert` asks for the units that the user chose.
///
/// A channel can be bound to one of the ECU's analog inputs. Its range and unit then come from that input's
/// calibration in the project; where the project lacks it, the channel's own definition counts.
class eLogMapEntry : public eMemoryMapEntry {
public:
    struct Membership {
        wxString group;
        bool negated = false;
    };

    /// The value of one of the channel's samples in a frame. For many frames there is `readSamples`.
    float valueIn(const eLogFrame& frame, bool convert, int sample = 0) const;

    /// For those who make frames: `setValue` and `setRawValue` write into this one from now on. Use it on a
    /// copy of a record that others know.
    void bindTo(eLogFrame& frame);

    wxString getUnitText() const override;

    float getMinValue(bool convert) const;
    float getMaxValue(bool convert) const;
    /// As defined, in the user's units.
    float getGaugeMin() const;
    float getGaugeMax() const;
    float getGaugeTick() const;

    /// Whether a value of the channel sets off its alarm.
    bool isAlarm(float value) const {
        return display.alarmEnabled && isBeyond(display.alarmCondition, value, display.alarm);
    }

    bool isInGroup(const wxString& group) const;
    /// It only keeps bytes of the frame free.
    bool isPlaceholder() const { return name == "deleted" || name.StartsWith("placeholder"); }
    /// Whether the edition of this run has the channel.
    bool isAvailable() const { return isVetrano() ? !neroxOnly : !vetranoOnly; }

    ChannelId guid = noChannelId;
    wxString userName; ///< what people read
    std::vector<Membership> groups;

    bool gauge = false; ///< offered as a gauge
    float gaugeMin = 0; ///< the range as defined …
    float gaugeMax = 1;
    ChannelDisplaySettings display{.autoscale = false}; ///< … and with all else as the user set it
    float observedMin = 0;                              ///< of the values that the log graph has drawn so far
    float observedMax = 0;
    float tick = 100;
    int gaugeDiv = 1;
    int precision = 0; ///< decimals shown

    float minLimit = 0; ///< bounds of what users may enter as range or alarm
    float maxLimit = 1;

    bool interpolate = true;             ///< a slow channel may change in a straight line between its updates
    int analogInput = 0;                 ///< 0: none; n: bound to the ECU's analog input n …
    const eMemoryMap* project = nullptr; ///< … as this project calibrates it; null: by the definition alone
    int colour = 0;
    int priority = 255;    ///< orders lists of channels, lowest first
    int channel = 0;       ///< lasting number for data loggers and dashboards; 0: not sent to them
    int eVistarnTicks = 9; ///< for the dashboard export
    bool neroxOnly = false;
    bool vetranoOnly = false;

private:
    const eMemoryMapEntry* calibration(const char* name) const;
    float rangeEnd(const char* calibrated, float own, bool convert) const;
};
