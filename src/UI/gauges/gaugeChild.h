#pragma once

#include "UI/childWindows/childFrame.h"
#include "UI/gauges/gauge.h"

/// The child window that shows one live channel as a gauge: the newest value, or the one under the log
/// graph's cursor. Its menu offers the types and sizes, and the channel's settings.
///
/// A dial stays square, whatever the user does to the window.
class eGaugeChild : public eChildFrame {
public:
    enum class Size { small, medium, big }; ///< numbers as in the option

    /// `channel` is a record index of the live log map.
    eGaugeChild(MdiArea& area, int channel);

    GaugeType type() const { return m_type; }
    void setType(GaugeType type);
    void setSize(Size size);

    void getState(eChildState& state) override;
    void setState(const eChildState& state) override;
    void rebuild() override { update(); }
    void update() override;
    bool needsFastUpdate() const override { return true; }
    void showLiveFrame() override { update(); }
    /// A gauge that is put on a desktop has the type and the size that the user prefers.
    void fitToContents() override;
    bool keepsSquare() const override { return m_type == GaugeType::round; }

private:
    void makeSquare();
    void showMenu();

    int m_channel;
    GaugeType m_type = GaugeType::round;
    eGauge* m_gauge;
};
