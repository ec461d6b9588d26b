#pragma once

/// Makes GTK behave as this program needs it. The application object calls it before the first window is
/// made.
void setUpToolkit();
