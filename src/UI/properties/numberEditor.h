#pragma once

class wxPGEditor;

/// The field of a number row in a `PropertyGrid`, with the unit and a pair of arrows beside it.
///
/// A click on an arrow is one step. Held, it goes on stepping; dragged up or down, the number follows the
/// mouse. It is stored when the button comes up: as one change, however far it went.
const wxPGEditor* numberEditor();
