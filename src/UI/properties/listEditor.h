#pragma once

class wxPGEditor;

/// The drop-down list of a choice row.
///
/// Keys only move its highlight, and a letter opens it; nothing is chosen before Return or a click. The
/// toolkit's own list takes every entry that the keys pass, and each would go to the engine.
const wxPGEditor* listEditor();
