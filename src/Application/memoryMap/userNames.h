#pragma once

#include <wx/string.h>

#include <array>
#include <bitset>
#include <cstdint>
#include <span>

class wxXmlNode;

/// The names that the user gave to the ECU's outputs, analog inputs and switches.
///
/// They live in the ECU's EEPROM: one slot of 16 bytes for each default label, 8-bit characters, ended by a
/// zero byte when shorter. An empty name means that the default label stands alone. Slots are reached only
/// up to the number of labels; numbers outside are ignored and read as empty names.
///
/// The pages of 32 bytes whose bytes change are marked; making the settings permanent writes them to the
/// ECU. The names of a map that only serves to read another project are never marked.
class eUserNames {
public:
    static constexpr int nameLength = 16;
    static constexpr int imageSize = 1792;
    static constexpr int pageSize = 32;
    static constexpr int pageCount = 64; ///< flags; the image covers the first 56

    explicit eUserNames(bool marksPages) : m_marksPages(marksPages) { markAllPages(); }

    std::array<std::uint8_t, imageSize> image{}; ///< as in the ECU's EEPROM
    std::bitset<pageCount> dirtyPages;

    /// "Injector 1", "Aux 3", "CAN switch 20" …, in the order of the slots.
    static std::span<const wxString> defaultLabels();
    static int slotCount() { return static_cast<int>(defaultLabels().size()); }

    wxString getUserName(int slot) const;
    bool isEmpty() const;
    void setUserName(int slot, const wxString& name);
    /// Replaces the whole image, and marks only the pages that differ.
    void setImage(std::span<const std::uint8_t> bytes);
    /// Zeroes the whole image and marks every page.
    void reset();

    /// Empties what is no name: a slot whose EEPROM was never written, or one with control characters.
    void clearInvalidNames();
    /// Moves the names of firmware before 3.026 to their present slots.
    void convertLayout();
    /// Reads the `userNames` of a project's root element; without them all names are empty.
    void load(const wxXmlNode& project);

    enum class LabelStyle { nameFirst, nameInBrackets };
    /// Adds the user's name to a text that shows a default label: "Brake, CAN switch 3" or
    /// "CAN switch 3 (Brake)". Other texts come back unchanged.
    wxString labelWithUserName(const wxString& text, LabelStyle style) const;

private:
    void markAllPages();
    void store(int position, std::uint8_t byte);

    bool m_marksPages;
};
