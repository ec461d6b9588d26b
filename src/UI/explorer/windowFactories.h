#pragma once

#include "Application/configTree/windowTitles.h"

#include <span>

class MdiArea;
class eChildFrame;
class wxWindow;

/// How one kind of child window is built and shown.
struct ChildFactory {
    eChildKind kind;
    eChildFrame* (*open)(MdiArea& area, const WindowSubject& subject);
};

/// How one kind of dialog of the configuration tree is shown until the user closes it.
struct DialogFactory {
    NodeWindow window;
    void (*show)(wxWindow* parent, const eParamBlock& node);
};

/// Everything that the explorer, commands and layout files can open. The shell has the table
/// (UI/commands/clientWindows.cpp).
struct WindowFactories {
    std::span<const ChildFactory> children{};
    std::span<const DialogFactory> dialogs{};

    const ChildFactory* find(eChildKind kind) const;
    const DialogFactory* find(NodeWindow window) const;
};
