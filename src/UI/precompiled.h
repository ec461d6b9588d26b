// What nearly every window includes; compiled once.
#pragma once

#include "Foundation/precompiled.h"

#include <wx/wx.h>
