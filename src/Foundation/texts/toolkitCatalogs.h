#pragma once

/// Lets the few texts that come from the toolkit itself ("&Help", "Close") follow a language of
/// localizedTexts.h. All others stay in English.
void installToolkitCatalog(int language);
