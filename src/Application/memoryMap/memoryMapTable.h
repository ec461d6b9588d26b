#pragma once

#include "Application/memoryMap/memoryMapEntry.h"

#include <utility>

/// One calibration table: width × height cells of one storage, row by row.
///
/// The cells of an axis table are the breakpoints of other tables, which name it in `xBins` or `yBins`.
/// Cells follow the rules of variables, with one difference: what is written is limited to min … max first.
/// 12-bit cells share bytes in pairs, so such a table needs an even width.
class eMemoryMapTblEntry : public eMemoryMapEntry {
public:
    int width = 1;
    int height = 1;
    bool isAxis = false;
    bool defHex = false;   ///< `cellDefaults` holds the defaults, as it does for every axis table
    wxString cellDefaults; ///< raw values in hexadecimal, divided by blanks, row by row
    wxString xBins;
    wxString yBins;
    wxString logdep;
    wxString desc;
    int prec = 1; ///< decimals shown
    int step = 5;
    int stepFine = 1;
    int stepCoarse = 10;
    int reinterpolationType = 0; ///< how the cells of a project with other dimensions are fitted
    bool isReadOnly = false;

    /// `min` and `max` follow what an axis measures at present. These are the definition's, for good.
    struct Limits {
        int min = 0;
        int max = 0;
    };
    Limits definedLimits;
    /// Sets `min` and `max`, and returns what they were.
    Limits exchangeLimits(Limits limits) {
        return {std::exchange(min, limits.min), std::exchange(max, limits.max)};
    }
    /// The stored numbers that a cell has room for.
    Limits storageLimits() const;

    /// The image with which `compareCellWithEcu` compares.
    void setReferenceImage(std::span<const std::uint8_t> image) { m_reference = image; }

    int cellCount() const { return width * height; }
    /// A pressure sensor by two points of its data sheet. Both are typed, voltages and cells: each stays.
    bool isSensorLine() const { return cellCount() == 2 && !xBins.empty(); }
    int getByteSize() const;
    /// All bytes of the table; empty when it has no image.
    std::span<const std::uint8_t> bytes() const { return bytesAt(byteOffset, getByteSize()); }
    std::span<std::uint8_t> bytes() { return writableBytesAt(byteOffset, getByteSize()); }

    int getRawCell(int x, int y) const { return rawCellIn(image(), x, y); }
    void setRawCell(int x, int y, int raw);
    /// The raw cells of an axis or a curve.
    std::vector<int> firstRow() const;
    /// True when it changes one.
    bool setFirstRow(std::span<const int> cells);
    float getCellValue(int x, int y, bool display = false) const;
    void setCellValue(int x, int y, float value);

    void setDefault() override;
    /// Fills the cells from `cellDefaults`. A short list leaves the remaining cells as they are; without a
    /// list the first row becomes 0.
    void applyHexDefaults();
    /// Both of the above, as the definition asks for: what "restore defaults" means for a table.
    void restoreDefaults();

    /// 1 when the cell was raised since the reference was taken, −1 when it was lowered, else 0.
    int compareCellWithEcu(int x, int y) const;

    struct Cell {
        int value = 0; ///< raw
        int x = 0;
        int y = 0;
    };
    /// The largest raw cell, at least 0; the first one met column by column.
    Cell findMaxCell() const;

private:
    int rawCellIn(std::span<const std::uint8_t> image, int x, int y) const;
    bool hasCell(int x, int y) const { return x >= 0 && x < width && y >= 0 && y < height; }

    std::span<const std::uint8_t> m_reference;
};
