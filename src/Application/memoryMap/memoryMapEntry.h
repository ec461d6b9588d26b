#pragma once

#include "Application/memoryMap/storage.h"
#include "Application/memoryMap/unitConversion.h"
#include "Application/memoryMap/valueList.h"
#include "Foundation/helpers/result.h"

#include <wx/string.h>

#include <cstdint>
#include <span>

/// One variable of the ECU's memory: where its bytes lie and what they mean.
///
/// Three numbers describe the same quantity:
///  - the stored value, the integer in the image's bytes;
///  - the raw value, stored value + offset; defaults and value lists are raw;
///  - the value, raw value / divider (a negative divider multiplies by its amount). The display value is
///    the same in the units that the user chose.
///
/// Writes never fail: a number is limited to what its storage holds, except that whole words keep the low
/// 16 bits. An entry without an image, an element outside of it and a storage without a number read 0 and
/// take no writes.
///
/// Tables and live channels derive from it, so that every number in the program is decoded here.
class eMemoryMapEntry {
public:
    eMemoryMapEntry() = default;
    eMemoryMapEntry(const eMemoryMapEntry&) = default;
    eMemoryMapEntry(eMemoryMapEntry&&) = default;
    eMemoryMapEntry& operator=(const eMemoryMapEntry&) = default;
    eMemoryMapEntry& operator=(eMemoryMapEntry&&) = default;
    virtual ~eMemoryMapEntry() = default;

    wxString name; ///< the key of every lookup; never changed once a map holds the entry
    int byteOffset = 0;
    std::uint8_t bitPosition = 0; ///< first bit of a bit field in its container
    std::uint8_t freeBits = 0;    ///< bits that stay unused behind this field
    float divider = 1;
    int defaultValue = 0; ///< raw
    int min = 0;          ///< stored; without a range when not below max
    int max = 0;          ///< stored
    int offset = 0;
    int radix = 10;       ///< 16 shows integers in hexadecimal
    int elementCount = 1; ///< live channels: samples in one frame
    bool cylindersDependent = false;
    bool movable = true; ///< the memory layout may pack this bit field behind all other variables
    bool temperatureDifference = false;
    ValueList values;

    // Definition. Each setter returns what is wrong with the text.

    /// "value", "bool", "struct", or "paramList", which may name its list behind a colon; without one the
    /// list is named like the entry. Set the name first.
    Result<void> setType(const wxString& text);
    /// A storage name, for a bit field followed by a colon and the width in bits ("ubyte:3").
    Result<void> setStorage(const wxString& text);
    void setStorage(Storage storage);
    /// Makes the entry a record of `size` bytes that the definition file calls `structureName`.
    void setStructure(const wxString& structureName, int size);
    void setUnit(const wxString& text);

    const wxString& getType() const { return m_type; }
    const wxString& listName() const { return m_listName; }
    Storage storage() const { return m_storage; }
    /// As written in the definition file, without the bit width; a structure gives its definition's name,
    /// a string "char".
    wxString getStorageName() const;
    /// The type in a C declaration, padded to six characters.
    wxString getCTypeName() const;
    /// Bytes of one element.
    int getStorageSize() const { return m_storageSize; }
    int bitWidth() const { return m_bitWidth; } ///< 0 = no bit field
    bool isString() const { return isStringStorage(m_storage); }
    bool isStructure() const { return m_storage == Storage::structure; }
    const wxString& unit() const { return m_unit; } ///< as defined, metric
    UnitKind unitKind() const { return m_unitKind; }

    // The image that the entry reads. It is not owned and has to outlive the entry or be replaced.

    void setImage(std::span<std::uint8_t> image);
    void setReadOnlyImage(std::span<const std::uint8_t> image);

    /// All bytes of the first element; empty when it does not lie in the image.
    std::span<const std::uint8_t> elementBytes() const { return bytesAt(byteOffset, m_storageSize); }
    /// Replaces the first element as a whole, for texts and structures. Bytes of another length belong to
    /// another definition, and zero it.
    void setElementBytes(std::span<const std::uint8_t> bytes);
    /// Takes over what another entry of its kind holds.
    void copyValue(const eMemoryMapEntry& source);

    // Numbers

    int getRawValue(int index = 0) const { return rawValueIn(m_image, index); }
    /// The raw value that the entry has in another image of the same layout.
    int rawValueIn(std::span<const std::uint8_t> image, int index = 0) const;
    void setRawValue(int raw, int index = 0);
    virtual float getValue(int index = 0) const;
    void setValue(float value, int index = 0);
    float getDisplayValue() const;
    /// A number in the user's units as somebody would type it: the shortest decimal one that is stored alike.
    /// In steps of 1/256 the ECU holds 14.69921875 for 14.7.
    double readableNumber(double shown) const;

    /// A value as the nearest raw number, halves away from zero.
    int toRaw(float value) const;
    float fromRaw(float raw) const;

    float getMinValue() const;
    float getMaxValue() const;
    float getMinDisplay() const;
    float getMaxDisplay() const;

    /// Texts and structures have no default and become zero bytes.
    virtual void setDefault();
    /// Puts the default in place of a number outside its range, and the first item in place of a value that
    /// the list or this edition does not have. For values that come from a file.
    void checkValueInRange();

    // Texts and lists

    /// The unit that the user chose.
    virtual wxString getUnitText() const;
    wxString getValueText() const { return getValueText(getRawValue()); }
    wxString getValueText(int raw) const { return values.textOf(raw); }
    bool isValueAllowed(int raw) const { return values.isAllowed(raw); }
    int listIndexOf(int raw) const { return values.indexOf(raw); }

    /// Text of a string storage, up to its first zero byte; control characters and double quotes read as
    /// blanks.
    wxString getStringValue() const;
    void setStringValue(const wxString& text);

    // Units. Both leave a value unchanged while the user reads metric units.

    float toDisplayUnits(float value) const;
    float fromDisplayUnits(float value) const;
    /// True for a pressure that is shown in psi: it needs decimals even where the metric value has none.
    bool usesImperialUnits() const;

protected:
    // Bytes of an image, for entries with a layout of their own. Empty when they do not lie in it.

    static std::span<const std::uint8_t> bytesIn(std::span<const std::uint8_t> image, std::int64_t position,
                                                 std::int64_t count);
    std::span<const std::uint8_t> bytesAt(std::int64_t position, std::int64_t count) const;
    std::span<std::uint8_t> writableBytesAt(std::int64_t position, std::int64_t count);
    std::span<const std::uint8_t> image() const { return m_image; }

    void setStoredValue(std::int64_t stored, int index);

private:
    int fieldWidth() const { return m_bitWidth ? m_bitWidth : 8 * m_storageSize; }
    std::int64_t positionOf(int index) const { return byteOffset + std::int64_t{index} * m_storageSize; }

    wxString m_type = "value";
    wxString m_listName;
    wxString m_storageText;
    wxString m_unit;
    Storage m_storage = Storage::unknown;
    UnitKind m_unitKind = UnitKind::none;
    std::uint8_t m_bitWidth = 0;
    int m_storageSize = 0;
    std::span<const std::uint8_t> m_image;
    std::uint8_t* m_writable = nullptr; ///< start of the same image, null when it may only be read
};
