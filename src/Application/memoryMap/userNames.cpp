#include "Application/memoryMap/userNames.h"

#include "Foundation/files/ansiText.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

#include <algorithm>
#include <vector>

namespace {

struct LabelRow {
    const char* text;
    int count;
};

/// Numbered families stand for "… 1" to "… count".
constexpr LabelRow labelRows[] = {
    {"Injector %d", 6},          {"Aux %d", 6},
    {"HBRIDGE1 A", 1},           {"HBRIDGE1 B", 1},
    {"HBRIDGE2 A", 1},           {"HBRIDGE2 B", 1},
    {"Ignition output %d", 6},   {"Analog input %d", 6},
    {"Analog input CAN %d", 12}, {"Switch %d", 3},
    {"MUX switch %d", 3},        {"User switch %d", 8},
    {"Latching switch %d", 4},   {"Rotary switch %d", 5},
    {"CAN switch %d", 20},       {"Rotary switch CAN %d", 4},
};

std::vector<wxString> buildLabels() {
    std::vector<wxString> labels;
    for (const LabelRow& row : labelRows)
        for (int number = 1; number <= row.count; ++number) {
            wxString label = row.text;
            label.Replace("%d", wxString() << number);
            labels.push_back(label);
        }
    return labels;
}

/// The slot whose default label a text shows, or −1. A label counts wherever it occurs in the text; only
/// the CAN inputs, whose labels hold those of other inputs, have to agree as a whole.
int slotOfLabel(const wxString& text) {
    const bool isCanAnalog = text.StartsWith("Analog input CAN");
    const bool isCanSwitch = text.StartsWith("CAN switch");
    wxString whole = text;
    if (isCanSwitch) text.EndsWith(" inverted", &whole);

    const auto labels = eUserNames::defaultLabels();
    const auto label = std::ranges::find_if(labels, [&](const wxString& candidate) {
        return isCanAnalog || isCanSwitch ? candidate == whole : text.Contains(candidate);
    });
    return label == labels.end() ? -1 : static_cast<int>(label - labels.begin());
}

} // namespace

std::span<const wxString> eUserNames::defaultLabels() {
    static const std::vector<wxString> labels = buildLabels();
    return labels;
}

wxString eUserNames::getUserName(int slot) const {
    if (slot < 0 || slot >= slotCount()) return {};
    const auto name = std::span(image).subspan(slot * nameLength, nameLength);
    return fromAnsi(name.first(std::ranges::find(name, 0) - name.begin()));
}

bool eUserNames::isEmpty() const {
    for (int slot = 0; slot < slotCount(); ++slot)
        if (!getUserName(slot).empty()) return false;
    return true;
}

void eUserNames::setUserName(int slot, const wxString& name) {
    if (slot < 0 || slot >= slotCount()) return;
    const std::string characters = toAnsi(name.Left(nameLength));
    const int start = slot * nameLength;
    for (std::size_t i = 0; i < characters.size(); ++i)
        store(start + i, static_cast<std::uint8_t>(characters[i]));
    if (characters.size() < nameLength) store(start + characters.size(), 0);
}

void eUserNames::store(int position, std::uint8_t byte) {
    if (image[position] == byte) return;
    image[position] = byte;
    const int page = position / pageSize;
    if (!m_marksPages || dirtyPages[page]) return;
    dirtyPages.set(page);
    wxLogStatus("Dirty page: %d", page);
}

void eUserNames::setImage(std::span<const std::uint8_t> bytes) {
    for (int i = 0; i < imageSize; ++i)
        store(i, bytes[i]);
}

void eUserNames::reset() {
    image.fill(0);
    markAllPages();
}

void eUserNames::markAllPages() {
    dirtyPages.reset();
    if (m_marksPages) dirtyPages.set();
}

void eUserNames::clearInvalidNames() {
    for (int slot = 0; slot < slotCount(); ++slot) {
        const wxString name = getUserName(slot);
        const bool isInvalid = std::ranges::any_of(name, [](wxUniChar c) { return c < 32 || c == 255; });
        if (isInvalid) setUserName(slot, {});
    }
}

void eUserNames::convertLayout() {
    // Four slots more for each: CAN analog inputs 9 to 12 at 36, CAN switches 17 to 20 at 79.
    for (const int opened : {36, 79}) {
        const auto first = image.begin() + opened * nameLength;
        const auto end = image.begin() + slotCount() * nameLength;
        std::copy_backward(first, end - 4 * nameLength, end);
    }
    markAllPages();
    for (const int opened : {36, 79})
        for (int slot = opened; slot < opened + 4; ++slot)
            setUserName(slot, {});
}

void eUserNames::load(const wxXmlNode& project) {
    reset();
    for (const wxXmlNode& element : XmlChildren(findXmlChild(&project, "userNames"), "userName")) {
        const long slot = attributeAsLong(&element, "id", -1);
        if (slot >= 0 && slot < slotCount())
            setUserName(static_cast<int>(slot), element.GetAttribute("name"));
    }
}

wxString eUserNames::labelWithUserName(const wxString& text, LabelStyle style) const {
    const wxString name = getUserName(slotOfLabel(text));
    if (name.empty()) return text;
    return style == LabelStyle::nameInBrackets ? text + " (" + name + ")" : name + ", " + text;
}
