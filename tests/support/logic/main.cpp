#include "support/common/missingNames.h"

#include <gtest/gtest.h>
#include <wx/init.h>
#include <wx/log.h>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    failForMissingNames();
    wxInitializer toolkit(argc, argv);
    wxLog::EnableLogging(false);
    return RUN_ALL_TESTS();
}
