#pragma once

/// From now on a test fails when code asks the newest definition for a variable, table or channel that it
/// lacks, unless the code marks the name with `ifDefined`. A misspelt name reads 0 and takes no value
/// otherwise.
void failForMissingNames();
