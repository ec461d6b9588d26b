#pragma once

#include "Foundation/helpers/result.h"

#include <wx/string.h>

struct ScopeData;

/// Scope files (`.qornscp3`): one zlib stream of the magic 0x10306080, the version 1 and the capture record
/// of 654 bytes. Readers take any version; what stands behind the record is ignored.

/// A refused file leaves the shown capture as it is.
Result<void> loadScopeFile(ScopeData& scope, const wxString& path);
Result<void> saveScopeFile(const ScopeData& scope, const wxString& path);
