#pragma once

struct WindowFactories;

/// The child windows and dialogs that this client has: one row for each kind.
const WindowFactories& clientWindows();
