/*
 * Runs the tests with wxWidgets initialised for as long as they last, but with its logging
 * switched off.
 */
#include "support/common/missingNames.h"

#include "Foundation/helpers/textHelpers.h"

#include <gtest/gtest.h>
#include <wx/init.h>
#include <wx/log.h>

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    failForMissingNames();
    learnAllLetters();
    wxInitializer toolkit(argc, argv);
    wxLog::EnableLogging(false);
    return RUN_ALL_TESTS();
}
