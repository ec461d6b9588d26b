#pragma once

#include "Application/help/helpDatabase.h"
#include "Application/liveData/logMap.h"
#include "Foundation/files/fileNames.h"
#include "support/common/configTrees.h"
#include "support/common/foundation.h"

#include <gtest/gtest.h>

/// A run in some mode for as long as it lives.
struct RunIn {
    explicit RunIn(RunMode mode) { runMode() = mode; }
    ~RunIn() { runMode() = {}; }
};

/// A help folder that starts with nothing but English meta data.
struct HelpFolderTest : testing::Test, TestFoundation {
    HelpFolderTest() { write("EN/meta.xml", R"(<meta minimumProjectVersion="3075"/>)"); }

    void write(const wxString& name, std::string_view content) const {
        ensureFolder(folder.path(name.BeforeLast('/')));
        folder.write(name, content);
    }
    void writeItems(const wxString& name, const std::string& items) const {
        write(name, "<content><items>" + items + "</items></content>");
    }
};
