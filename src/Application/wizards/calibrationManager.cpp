/*
 * Reads the lists of sensors, injectors and coils from an XML file, once, in the constructor. Each
 * known section goes to its own parser, which appends to one list and logs its size. Injectors and
 * coils share one path through addCurves and curveOf, and differ in the name of their setting and
 * the scale of their numbers. Order matters in these lists, since an entry is known elsewhere by
 * its position.
 */
#include "Application/wizards/calibrationManager.h"

#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

#include <algorithm>
#include <cwchar>
#include <limits>

namespace {

constexpr char unnamedSensor[] = "undefined sensor";

/// A number of an entry stands in its first child, and keeps as many bits as its field has.
template <typename Field>
Field numberOf(const wxXmlNode& entry, const char* attribute, long fallback) {
    const wxXmlNode* const numbers = entry.GetChildren();
    // The cast drops the upper bits without a warning: 70000 in a 16-bit field becomes 4464, and
    // 130 in a signed byte becomes -126.
    return static_cast<Field>(numbers ? attributeAsLong(numbers, attribute, fallback) : fallback);
}

/// Hexadecimal numbers between runs of blanks. What follows a number's digits is passed over, and what is
/// missing reads 0.
std::array<float, BatteryCurve::length> curveOf(wxString data, float perMillisecond) {
    using Limits = std::numeric_limits<std::int32_t>;
    std::array<float, BatteryCurve::length> curve{};
    for (float& value : curve) {
        // Digits too many for the type saturate, and the clamp then brings the number into 32
        // bits. "7D0" is 2000, which at 1000 per millisecond gives 2 ms.
        const long long number = std::wcstoll(data.BeforeFirst(' ').wc_str(), nullptr, 16);
        value = float(std::clamp<long long>(number, Limits::min(), Limits::max())) / perMillisecond;
        // Cuts off the number and the blanks behind it. After the last number both searches find
        // nothing, the whole text is erased, and the remaining values read 0.
        data.erase(0, data.find_first_not_of(' ', data.find(' ')));
    }
    return curve;
}

void addCurves(std::vector<BatteryCurve>& list, const XmlChildren& entries, const char* unnamed,
               const char* setting, float perMillisecond) {
    for (const wxXmlNode& entry : entries) {
        const wxString data = entry.GetChildren() ? entry.GetChildren()->GetAttribute("data") : wxString();
        // An entry without data takes no position. Giving it data later moves those behind it, and
        // a position that an ECU has stored then means another part.
        if (data.empty()) continue;
        list.push_back({curveOf(data, perMillisecond), entry.GetAttribute("name", unnamed)});
        // Asks for the attribute first, because 0 is a valid coil type and must differ from no
        // setting at all.
        if (entry.HasAttribute(setting)) list.back().setting = attributeAsLong(&entry, setting, 0);
    }
}

} // namespace

eCalibrationManager::eCalibrationManager(const wxString& file) {
    wxLogStatus("eCalibrationManager::initialize()");
    const auto document = loadXmlFile(file);
    if (!document) {
        wxLogStatus("XML file %s not found! eCalibrationManager initialization aborted \n", file);
        return;
    }
    // Sections may come in any order, and a repeated one adds to the same list.
    for (const wxXmlNode& section : XmlChildren(document->GetRoot())) {
        if (section.GetName() == "tempSensors") parseTempSensors(section);
        if (section.GetName() == "injectors") parseInjectors(section);
        if (section.GetName() == "coils") parseCoils(section);
        if (section.GetName() == "pressureSensors") parsePressureSensors(section);
    }
}

void eCalibrationManager::parseTempSensors(const wxXmlNode& section) {
    for (const wxXmlNode& entry : XmlChildren(&section, "sensor"))
        temperatureSensors.push_back({.temp1 = numberOf<std::int8_t>(entry, "temp1", -40),
                                      .temp2 = numberOf<std::int8_t>(entry, "temp2", 0),
                                      .temp3 = numberOf<std::int8_t>(entry, "temp3", 120),
                                      .value1 = numberOf<std::uint16_t>(entry, "value1", 50000),
                                      .value2 = numberOf<std::uint16_t>(entry, "value2", 4000),
                                      .value3 = numberOf<std::uint16_t>(entry, "value3", 200),
                                      .name = entry.GetAttribute("name", unnamedSensor)});
    wxLogStatus("%d temperature sensors definitions found", int(temperatureSensors.size()));
}

void eCalibrationManager::parseInjectors(const wxXmlNode& section) {
    addCurves(injectors, XmlChildren(&section, "injector"), unnamedSensor, "flow", 1000);
    wxLogStatus("%d injectors definitions found", int(injectors.size()));
}

void eCalibrationManager::parseCoils(const wxXmlNode& section) {
    // Coil data counts 20 to the millisecond, so hexadecimal 50, which is 80, means 4 ms.
    addCurves(coils, XmlChildren(&section, "coil"), "undefined coil", "type", 20);
    wxLogStatus("%d coils definitions found", int(coils.size()));
}

// The fallbacks describe a sensor from 0.5 V (128 / 256) at 0 bar to 4.5 V (1152 / 256) at 10 bar
// (2560 / 256).
void eCalibrationManager::parsePressureSensors(const wxXmlNode& section) {
    for (const wxXmlNode& entry : XmlChildren(&section, "sensor"))
        pressureSensors.push_back({.temp1 = numberOf<std::uint16_t>(entry, "temp1", 128),
                                   .temp2 = numberOf<std::uint16_t>(entry, "temp2", 1152),
                                   .value1 = numberOf<std::uint16_t>(entry, "value1", 0),
                                   .value2 = numberOf<std::uint16_t>(entry, "value2", 2560),
                                   .name = entry.GetAttribute("name", unnamedSensor)});
    wxLogStatus("%d pressure sensors definitions found", int(pressureSensors.size()));
}
