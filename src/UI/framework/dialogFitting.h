#pragma once

#include <wx/modalhook.h>

class wxTopLevelWindow;
class wxWindow;

/// Gives a window the height of its sizer's shown rows, and the width that they need; at least `leastWidth`
/// in 96-DPI units.
void fitFrameToSizer(wxWindow& window, int leastWidth = 0);

/// The width at which a notebook shows all its tabs, without arrows to the others.
int widthOfTabs(const wxWindow& notebook);

/// For a window that is about to be shown: makes it as small as the work area asks for, and puts it over the
/// middle of the window that `owner` lies in, as far as it stays on the screen. Without an owner it stands in
/// the middle of the screen.
void placeOver(wxTopLevelWindow& window, wxWindow* owner);

/// While one lives, every modal dialog is placed over its parent as it opens: a dialog chooses its size, and
/// never its place. The application object holds one.
///
/// It also keeps the keyboard in the program when a dialog and the one below it close in one go, as a wizard
/// does after its summary. The desktop hands the keyboard to the lower one, which is gone by then, and some
/// desktops leave it nowhere.
class DialogPlacer : private wxModalDialogHook {
public:
    DialogPlacer() { Register(); }

private:
    int Enter(wxDialog* dialog) override;
    void Exit(wxDialog* dialog) override;
};
