#pragma once

#include "Application/userLogic/canStreamTable.h"
#include "Foundation/helpers/rgb.h"

#include <wx/window.h>

#include <vector>

/// The colour of a message's item with this number, in the picture and in the list.
Rgb userCanItemColour(int item);

/// The 64 bits of a message's data, a byte to a row, with the bits that each item fills in its colour.
class CanMessagePicture : public wxWindow {
public:
    explicit CanMessagePicture(wxWindow* parent);

    /// The item with the number `current` gets a red outline.
    void show(std::span<const eUserCANItem> items, int current);

    bool AcceptsFocus() const override { return false; }

private:
    void paint();

    std::vector<eUserCANItem> m_items;
    int m_current = -1;
};
