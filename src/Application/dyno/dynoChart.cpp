/*
 * Draws the sheet of a dyno run into a picture, and reads from the settings what it is to show.
 * drawDynoChart first checks that the range and the picture leave room for a plot, as DynoChart
 * fixes its layout and the peaks on construction and divides by the range while drawing. Axes and
 * scales draw their lines at once but collect their labels in m_texts, which are written after the
 * curves. Samples stay metric; values are converted for the labels, and torque and power curves
 * are scaled by a conversion factor.
 */
#include "Application/dyno/dynoChart.h"

#include "Application/memoryMap/memoryMap.h"
#include "Application/memoryMap/unitConversion.h"
#include "Foundation/settings/appSettings.h"
#include "Foundation/texts/textNames.h"

#include <algorithm>

namespace {

using Mixture = DynoDisplay::Mixture;
using Pressure = DynoDisplay::Pressure;
using Line = ChartCanvas::Line;

constexpr SchemeColour ground{{244, 254, 255}, {32, 32, 32}};
constexpr SchemeColour gridColour{{168, 168, 168}, {110, 110, 110}};
constexpr SchemeColour faintGridColour{{200, 200, 200}, {80, 80, 80}};
constexpr SchemeColour torqueColour{{255, 0, 0}, {255, 90, 90}};
constexpr SchemeColour powerColour{{0, 0, 255}, {90, 165, 255}};
constexpr SchemeColour pressureColour{{255, 0, 255}, {255, 110, 255}};
constexpr SchemeColour mixtureColour{{204, 50, 50}, {255, 170, 70}};
constexpr SchemeColour iatColour{{0, 160, 0}, {80, 210, 100}};

constexpr int left = 30;       ///< of the plot
// 30 pixels on the left and 30 on the right, and 20 more between the highest engine speed and the
// right end of the grid.
constexpr int besidePlot = 80; ///< what the scales take of the width
// A lower picture is laid out as if it had this height, which keeps m_base and both vertical
// scales positive.
constexpr int lowestHeight = 200;
constexpr int pressureSpan = 428; ///< kPa

/// A quantity of the chart as the user reads it.
struct Quantity {
    const wchar_t* metric;
    bool isImperial;

    wxString unit() const { return isImperial ? imperialUnit(metric) : wxString(metric); }
    double shown(double value) const {
        return isImperial ? toImperial(unitKindOf(metric), static_cast<float>(value)) : value;
    }
};

wxString whole(double value) {
    // Cuts off the fraction before the format can round it. Adding 0.0 turns a negative zero into
    // a positive one, so -0.4 is written as 0 and not as -0.
    return wxString::Format("%.0f", std::trunc(value) + 0.0);
}

class DynoChart {
public:
    DynoChart(ChartCanvas& canvas, const DynoRows& result, const DynoDisplay& display)
        : m_canvas(canvas), m_result(result), m_display(display) {}

    void draw() {
        drawAxes();
        if (m_strip > 0) drawStripGrid();
        drawRpmScale();
        drawValueScale();
        drawCurves();
        for (const ChartLabel& text : m_texts) // no curve crosses one
            m_canvas.write(text);
        // Has to follow the labels, because it changes the font of the canvas.
        writeSummary();
    }

private:
    float xOf(double rpm) const {
        return static_cast<float>(left + (m_width - besidePlot) * (rpm - m_display.minRpm) / m_range);
    }

    void drawAxes() {
        m_canvas.row(m_axis, left - 4, m_right, Colours::text);
        m_canvas.row(25, left - 4, m_right, Colours::text);
        m_canvas.column(left, 20, m_axis, Colours::text);
        m_texts.push_back({m_speed.unit(), m_width - 40.0, 10});
        if (m_display.pressure == Pressure::none) return;
        m_texts.push_back({m_pressure.unit(), m_width - 40.0, m_base - 30.0, pressureColour});
    }

    /// Ten lines over lambda 0.6 … 1.1, AFR 10 … 20 and −20 … 130 °C.
    void drawStripGrid() {
        const bool isAfr = m_display.mixture == Mixture::afr;
        m_canvas.column(left, m_base + 12, m_stripBottom, Colours::text);
        // A step is 0.05 lambda, 1 AFR or 15 °C. Start and span have to match those in drawCurves:
        // k = 4 is marked 0.8 or 14 and 40 °C, and the curves reach these values at 4/10 of the
        // strip's height.
        for (int k = 0; k < 10; ++k) {
            const int y = m_stripBottom - k * m_strip / 10;
            if (k == 0)
                m_canvas.row(y, left - 3, m_right, Colours::text);
            else
                m_canvas.row(y, left - 3, m_right, k % 2 ? faintGridColour : gridColour, Line::dotted);
            if (k % 2) continue;
            const wxString mixture = isAfr ? whole(10 + k) : wxString::Format("%.1f", 0.6 + k / 20.0);
            m_texts.push_back({mixture, 7, y - 7.0, mixtureColour});
            m_texts.push_back({whole(m_temperature.shown(15 * k - 20)), m_right + 2.0, y - 7.0, iatColour});
        }
        m_texts.push_back({isAfr ? L"AFR" : L"λ", left + 4.0, m_base + 9.0, mixtureColour});
        m_texts.push_back({m_temperature.unit(), m_right - 2.0, m_base + 9.0, iatColour, ChartLabel::right});
    }

    void drawRpmScale() {
        for (int rpm = m_display.minRpm; rpm <= m_display.maxRpm; rpm += dynoRpmStep(m_range)) {
            const int x = static_cast<int>(xOf(rpm));
            if (rpm > m_display.minRpm) {
                m_canvas.column(x, 22, m_axis, gridColour, Line::dotted);
                if (m_strip > 0) m_canvas.column(x, m_base + 10, m_stripBottom, gridColour, Line::dotted);
            }
            m_texts.push_back({whole(rpm), 1.0 * x, m_axis + 2.0, Colours::text, ChartLabel::centre});
            if (const auto row = m_result.rowAtRpm(rpm)) {
                const float speed = m_display.speedFromRpm ? row->rpmSpeed : row->vssSpeed;
                // whole cuts off the fraction, so the 0.001 keeps a speed that rounding left just
                // below 80 from being written as 79.
                m_texts.push_back({whole(m_speed.shown(speed / metresPerSecondInKmh) + 0.001), 1.0 * x, 8,
                                   Colours::text, ChartLabel::centre});
            }
        }
    }

    void drawValueScale() {
        const int step = dynoValueStep(m_fullScale);
        // Goes up to one step beyond the full scale if there is room, so that a peak between two
        // marks can have a line above it: a full scale of 250 may be marked up to 260.
        for (int value = step; value <= m_fullScale + step; value += step) {
            const int height = static_cast<int>(m_perUnit * value), y = m_base - height;
            if (y < 20) break;
            m_canvas.row(y, left - 3, m_right, m_strip > 0 ? faintGridColour : gridColour, Line::dotted);
            m_texts.push_back({whole(value), left - 4.0, y - 8.0, Colours::text, ChartLabel::right});
            m_texts.push_back(
                {whole(m_pressure.shown(height / m_perKilopascal)), m_right + 2.0, y - 8.0, pressureColour});
        }
    }

    void drawCurves() {
        using Sample = eDynoSample;
        // Both areas end 2 pixels below their zero line, which is why the curves are measured from
        // area.bottom() - 2.
        const PixelRect main{left, 0, m_right - left, m_base + 2},
            strip{left, m_base, main.width, m_strip + 2};
        const auto drawCurve = [&](float Sample::*field, double zero, double perUnit, const PixelRect& area,
                                   SchemeColour colour, int width = 2) {
            // Each stretch is a curve of its own, so that no line bridges the gap between two.
            for (const std::vector<Sample>& stretch : m_stretches) {
                std::vector<PlotPoint> points;
                for (const Sample& row : stretch)
                    points.push_back({xOf(row.rpm),
                                      static_cast<float>(area.bottom() - 2 - perUnit * (row.*field - zero))});
                m_canvas.curve(std::move(points), area, colour, width);
            }
        };
        if (m_display.pressure != Pressure::none)
            drawCurve(m_display.pressure == Pressure::boost ? &Sample::boost : &Sample::map, 0,
                      m_perKilopascal, main, pressureColour, 1);
        if (m_display.showsIat) drawCurve(&Sample::iat, -20, m_strip / 150.0, strip, iatColour);
        if (m_display.mixture == Mixture::afr)
            drawCurve(&Sample::afr, 10, m_strip / 10.0, strip, mixtureColour);
        if (m_display.mixture == Mixture::lambda)
            drawCurve(&Sample::lambda, 0.6, m_strip / 0.5, strip, mixtureColour);
        // m_perUnit counts pixels per displayed unit while the samples are in kW and Nm, hence the
        // factor shown(1). It works because these conversions have no offset.
        drawCurve(&Sample::power, 0, m_perUnit * m_powerUnit.shown(1), main, powerColour);
        drawCurve(&Sample::torque, 0, m_perUnit * m_torqueUnit.shown(1), main, torqueColour);
    }

    void writeSummary() {
        const auto peakLine = [](Text text, DynoPeak peak, const Quantity& quantity) {
            return localizedText(text, static_cast<int>(quantity.shown(peak.value)), quantity.unit(),
                                 static_cast<int>(peak.rpm));
        };
        using Lines = std::vector<std::pair<wxString, SchemeColour>>;
        Lines lines{{peakLine(Text::dynoMaxTorque, m_torque, m_torqueUnit), torqueColour},
                    {peakLine(Text::dynoMaxPower, m_power, m_powerUnit), powerColour}};
        // A mismatch replaces the peaks by warnings. The other two cases keep them and add one
        // line, and a missing pull goes before a doubtful gear.
        if (m_result.speedRpmMismatch)
            lines = Lines{{localizedText(Text::dynoUnreliable), torqueColour},
                          {localizedText(Text::dynoCheckSpeedSignal), torqueColour}};
        else if (m_stretches.empty())
            lines.emplace_back(localizedText(Text::dynoNoPull), Colours::text);
        else if (m_result.isGearDoubtful)
            lines.emplace_back(localizedText(Text::dynoCheckSpeedSignal), Colours::text);

        const auto isTooWide = [&](const auto& line) { return m_canvas.widthOf(line.first) > m_right - 50; };
        // A picture of 800 × 450 starts with 600 / 200 + 8 = 11 points.
        int points = static_cast<int>(std::sqrt(m_width * m_height) / 200 + 8);
        // The font is set before the widths are taken, as they depend on it. The size falls by one
        // until every line fits; 7 is the last one tried and stays even if a line is still too
        // wide.
        do
            m_canvas.setFont(points);
        while (--points >= 7 && std::ranges::any_of(lines, isTooWide));
        double y = 32;
        for (const auto& [text, colour] : lines) {
            m_canvas.write({text, 50, y, colour});
            y += m_canvas.lineHeight() + 4;
        }
        m_canvas.setFont(8);
        m_canvas.write({m_result.log, 50, y});
    }

    ChartCanvas& m_canvas;
    const DynoRows& m_result;
    const DynoDisplay& m_display;
    std::vector<ChartLabel> m_texts; ///< of axes and scales
    // Members are initialised in the order of their declaration and many use earlier ones, so
    // moving one up can make it read a value that is not set yet.
    const int m_range = m_display.maxRpm - m_display.minRpm;
    const std::vector<std::vector<eDynoSample>> m_stretches =
        m_result.stretches(m_display.minRpm, m_display.maxRpm);
    const DynoPeak m_torque = m_result.findPeak(&eDynoSample::torque, m_display.minRpm, m_display.maxRpm);
    const DynoPeak m_power = m_result.findPeak(&eDynoSample::power, m_display.minRpm, m_display.maxRpm);
    const Quantity m_torqueUnit{L"Nm", m_display.isImperial}, m_powerUnit{L"kW", m_display.isImperial};
    const Quantity m_speed{L"km/h", m_display.isImperial}, m_temperature{L"°C", m_display.isImperial};
    const Quantity m_pressure{m_display.pressure == Pressure::boost ? L"kPa g" : L"kPa",
                              m_display.isImperial};
    // At least 100, so that a run without a pull still has a scale and m_perUnit no zero divisor.
    // The upper bound keeps the value within the range of int.
    const int m_fullScale = static_cast<int>(std::clamp(
        std::max(m_torqueUnit.shown(m_torque.value), m_powerUnit.shown(m_power.value)), 100.0, 1e6));

    const int m_width = m_canvas.width();
    const int m_height = std::max(m_canvas.height(), lowestHeight);
    const int m_right = m_width - 30;
    const int m_strip = m_display.mixture != Mixture::none || m_display.showsIat ? m_height / 4 : 0;
    // A picture 400 high with a strip has m_strip = 100, m_base = 285 and m_stripBottom = 385;
    // without a strip m_base is 385.
    const int m_base = m_height - m_strip - 15; ///< where torque, power and pressure are 0
    const int m_axis = m_base - 7;
    const int m_stripBottom = m_base + m_strip;
    const double m_perUnit = (m_base - 45.0) / m_fullScale;
    const double m_perKilopascal = (m_base - 51.0) / pressureSpan;
};

} // namespace

DynoDisplay DynoDisplay::of(const eMemoryMap& map) {
    const auto number = [&](const char* name) { return static_cast<int>(map.getVariableValue(name)); };
    const int mixture = number("dynoShowMixture"), pressure = number("dynoShowPressure");
    // The stored numbers are the positions of the enumerators, so the order of these must not
    // change. Numbers above 2 count as lambda and as manifold pressure.
    return {.minRpm = number("dynoMinRPM"),
            .maxRpm = number("dynoMaxRPM"),
            .mixture = mixture <= 2 ? static_cast<Mixture>(mixture) : Mixture::lambda,
            .pressure = pressure <= 2 ? static_cast<Pressure>(pressure) : Pressure::manifold,
            .showsIat = number("dynoShowIAT") > 0,
            .speedFromRpm = DynoVehicle::of(map).speedFromRpm,
            .isImperial = appSettings().imperialUnits()};
}

bool drawDynoChart(PixelBuffer& picture, const ChartFormat& format, Typefaces& faces, const DynoRows& result,
                   const DynoDisplay& display) {
    ChartCanvas canvas(picture, format, faces, ground);
    // Keeps the range, by which xOf divides, and the width of the plot above 0.
    const bool fits = display.maxRpm > display.minRpm && canvas.width() > besidePlot;
    if (fits) {
        DynoChart(canvas, result, display).draw();
    } else {
        canvas.setFont(10);
        canvas.write({localizedText(Text::dynoRangeInvalid), 30, 40});
    }
    return fits;
}

int dynoRpmStep(int range) {
    // Rounds up to whole 8000s: a range of 8000 gives 500 and one of 8001 gives 1000, so there are
    // at most 16 steps. The range has to be above 0, or the step would be 0 and the loop in
    // drawRpmScale would not end.
    return 500 * ((range + 7999) / 8000);
}

int dynoValueStep(int fullScale) {
    int step = fullScale < 260 ? 20 : 50;
    // Doubles the step until at most 12 whole ones fit: for 1400 it goes from 50 over 100 to 200.
    while (fullScale / step > 12)
        step *= 2;
    return step;
}
