#pragma once

#include "Foundation/files/documentPaths.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/files/userRegistry.h"
#include "Foundation/settings/optionsFile.h"
#include "support/common/tempFolder.h"

/// The ground floor as a fresh start-up leaves it: the delivered data, default settings and shortcuts, and
/// the user's files in a folder that ends with the test. Put it into a fixture, or on top of a test.
struct TestFoundation {
    TempFolder folder;
    ProgramPaths program;
    UserRegistry registry;
    DocumentPaths documents;
    eShortcutTable shortcuts;
    eAppSettings settings;
    StoredOptions stored;

    TestFoundation();

private:
    ProgramObject<ProgramPaths> m_program{program};
    ProgramObject<UserRegistry> m_registry{registry};
    ProgramObject<DocumentPaths> m_documents{documents};
    ProgramObject<eShortcutTable> m_shortcuts{shortcuts};
    ProgramObject<eAppSettings> m_settings{settings};
    ProgramObject<StoredOptions> m_stored{stored};
};
