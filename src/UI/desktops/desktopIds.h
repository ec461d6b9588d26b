#pragma once

#include "Application/shell/desktopModel.h"

/// Numbers of the commands that the desktops serve.
namespace DesktopCommand {
inline constexpr int restore = 8356;
inline constexpr int store = 8357;
inline constexpr int next = 8358;
inline constexpr int previous = 8359;
inline constexpr int rename = 8360;
inline constexpr int select = 8363; ///< and those behind it, one for each desktop
inline constexpr int lastSelect = select + maxDesktops - 1;
inline constexpr int openLayout = 8408;
inline constexpr int saveLayout = 8409;
} // namespace DesktopCommand
