#pragma once

#include "UI/framework/messageBoxes.h"

/// The editor's questions say what is about to happen, and are answered by OK or Cancel.
inline bool confirmStep(wxWindow* parent, const Wording& text, const Wording& caption) {
    return confirm(parent, {.text = text,
                            .caption = caption,
                            .yesLabel = Text::ok,
                            .noLabel = Text::cancel,
                            .isHarmless = true});
}
