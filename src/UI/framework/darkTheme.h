#pragma once

/// Lets the toolkit draw its own controls light on dark. Must be called before the first window is built.
void useDarkTheme();
