// What nearly every file below the windows includes; compiled once.
#pragma once

#include <wx/filename.h>
#include <wx/string.h>
#include <wx/xml/xml.h>

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>
