#pragma once

#include "Application/plot/typeface.h"

#include <map>
#include <memory>

/// The desktop's font, for texts in a `PixelBuffer`. A window that plots keeps one.
class ScreenTypefaces final : public Typefaces {
public:
    Typeface& get(int pixels, bool bold) override;

private:
    std::map<std::pair<int, bool>, std::unique_ptr<Typeface>> m_faces;
};
