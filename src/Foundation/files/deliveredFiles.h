#pragma once

/// Copies the firmware files and base maps that the program brings into the user's documents. Each start
/// brings them up to date, but for those that the user has saved over.
void copyDeliveredFiles();
