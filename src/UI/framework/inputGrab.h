#pragma once

#include <vector>

using GtkWidget = struct _GtkWidget;
class wxTopLevelWindow;
class wxWindow;

/// Whether a dialog, a menu, a list that drops down or a drag has taken the user's input for itself.
bool isInputGrabbed();

/// A dialog keeps keys and mouse from all other windows, and what it opens has to take them from it. Does so
/// for a window whose owner has them, until it is closed.
void takeInputFrom(const wxWindow& owner, wxTopLevelWindow& window);

/// Who has the keyboard in each window, and which windows keep the input from all others. GTK forgets both
/// when a window is switched off; this gives them back when it goes.
class KeptInput {
public:
    KeptInput();
    ~KeptInput();
    KeptInput(const KeptInput&) = delete;
    KeptInput& operator=(const KeptInput&) = delete;

private:
    std::vector<GtkWidget*> m_focused;
};

/// For a dialog that asks for a key: meanwhile no key of the program works.
void letUserAssignKey(wxWindow& dialog, bool isAsking);
bool isKeyBeingAssigned();

/// Whether the user works with this program, be it in a dialog or a menu, and not with another one.
bool isProgramInFront();
