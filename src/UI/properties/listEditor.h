#pragma once

class wxPGEditor;

/// The drop-down list of a choice row, see `listPopup.h`.
const wxPGEditor* listEditor();
