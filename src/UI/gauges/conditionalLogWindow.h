#pragma once

/// The dialog "Conditional log": outside the range of engine speed, throttle and manifold pressure that the
/// user sets here, live frames are shown but not recorded.
void editConditionalLogging();
