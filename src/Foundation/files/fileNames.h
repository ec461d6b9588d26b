#pragma once

#include "Foundation/helpers/runMode.h"

#include <wx/string.h>

/// Names of files and folders that differ between the editions, or that several rooms need. Extensions begin
/// with their dot.

/// The folder of an edition inside the documents.
wxString getProductFolderName(Edition edition = runMode().edition);

wxString getProjectExtension();
wxString getPartialProjectExtension();
wxString getPackageExtension();
wxString getLayoutExtension();

inline constexpr char logExtension[] = ".qornlog3";
inline constexpr char loggerLogExtension[] = ".nq3";
inline constexpr char scopeExtension[] = ".qornscp3";
inline constexpr char canStreamExtension[] = ".canstr";
