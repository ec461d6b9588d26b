#pragma once

/// Lets the toolkit draw its own controls light on dark. Must be called before the windows that stay are
/// built; a dialog may have been shown.
void useDarkTheme();

/// Lets menus show the pictures of their items, which the toolkit leaves out by itself.
void showMenuPictures();
