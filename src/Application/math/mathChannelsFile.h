#pragma once

#include "Application/math/mathChannels.h"

/// The file of the user's math channels, by rising id:
///
///     <mathChannels version="1" nextId="8193">
///       <channel id="8192" name="math.rise" expression="[RPM] - [RPM-2]" unit="rpm" decimalPoints="0">
///         <reference guid="3"/>
///         <reference guid="3" lookback="2"/>
///       </channel>
///     </mathChannels>
///
/// The n-th `reference` binds the n-th pair of brackets; the names in the brackets are not looked up again.
/// Other elements are passed over.

/// All of the file or, with words for the user, nothing of it. A missing file holds no channels.
Result<MathChannels> readMathChannels(const wxString& path);

Result<void> writeMathChannels(const wxString& path, const MathChannels& set);
