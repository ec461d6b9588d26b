/*
 * Keeps the user's names in a byte image laid out as the ECU's EEPROM and tracks which pages
 * differ. The default labels fix the number and the order of the slots, and a text is matched to a
 * label to find its slot. Names are written through `store`, which marks a page when a byte really
 * changes; code that alters the image directly calls `markAllPages` afterwards.
 */
#include "Application/memoryMap/userNames.h"

#include "Application/memoryMap/ecuChannels.h"
#include "Foundation/files/ansiText.h"
#include "Foundation/helpers/xmlHelpers.h"

#include <wx/log.h>

#include <algorithm>
#include <vector>

namespace {

/// Functions have their names in the table of functions.
std::vector<wxString> buildLabels() {
    std::vector<wxString> labels;
    // Outputs come before inputs, and skipped functions take no slot. This order decides where a
    // name lies in the EEPROM, so changing it would give stored names to other labels.
    for (const auto channels : {ecuOutputs(), ecuInputs()})
        for (const EcuChannel& channel : channels)
            if (!channel.name.StartsWith("Fn ")) labels.push_back(channel.name);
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
    // "CAN switch 12" contains "CAN switch 1", so a search by content would stop at the wrong
    // label. "CAN switch 3 inverted" is compared as "CAN switch 3".
    const auto label = std::ranges::find_if(labels, [&](const wxString& candidate) {
        return isCanAnalog || isCanSwitch ? candidate == whole : text.Contains(candidate);
    });
    return label == labels.end() ? -1 : static_cast<int>(label - labels.begin());
}

} // namespace

std::span<const wxString> eUserNames::defaultLabels() {
    // Built at the first call and kept until the program ends, so the returned span stays valid.
    static const std::vector<wxString> labels = buildLabels();
    return labels;
}

wxString eUserNames::getUserName(int slot) const {
    if (slot < 0 || slot >= slotCount()) return {};
    return fromAnsiField(std::span(image).subspan(slot * nameLength, nameLength));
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
    // A name of 16 characters fills its slot and has no zero behind it. After a shorter one the
    // old bytes stay, so emptying a slot changes its first byte at most.
    if (characters.size() < nameLength) store(start + characters.size(), 0);
}

void eUserNames::store(int position, std::uint8_t byte) {
    // Writing the same byte again marks nothing, which lets `setImage` go over the whole image and
    // mark only real differences. Slot 5 starts at byte 80 and so lies in page 2, together with
    // slot 4.
    if (image[position] == byte) return;
    image[position] = byte;
    const int page = position / pageSize;
    if (!m_marksPages || dirtyPages[page]) return;
    dirtyPages.set(page);
    wxLogStatus("Dirty page: %d", page);
}

// `bytes` must hold at least `imageSize` bytes, as the loop does not look at its length.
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
        // Source and target overlap, so the copy runs from the back. The gap at 36 is opened
        // first: 79 already counts those four slots, as what begins there was at 75 before. The
        // last four slots drop out each time.
        std::copy_backward(first, end - 4 * nameLength, end);
    }
    markAllPages();
    // The opened slots still hold the names that were copied upwards, which would otherwise appear
    // twice.
    for (const int opened : {36, 79})
        for (int slot = opened; slot < opened + 4; ++slot)
            setUserName(slot, {});
}

void eUserNames::load(const wxXmlNode& project) {
    reset();
    for (const wxXmlNode& element : XmlChildren(findXmlChild(&project, "userNames"), "userName")) {
        const long slot = attributeAsLong(&element, "id", -1);
        // A missing `id` gives −1 and is skipped. The range is checked before the cast to `int`,
        // so a large number cannot turn into a valid slot.
        if (slot >= 0 && slot < slotCount())
            setUserName(static_cast<int>(slot), element.GetAttribute("name"));
    }
}

wxString eUserNames::labelWithUserName(const wxString& text, LabelStyle style) const {
    // A text without a label gives slot −1, which `getUserName` answers with an empty name.
    const wxString name = getUserName(slotOfLabel(text));
    if (name.empty()) return text;
    return style == LabelStyle::nameInBrackets ? text + " (" + name + ")" : name + ", " + text;
}
