#pragma once

class eCommunication;
struct ScopeData;

/// For each tick of the connection: gets the ECU's scope capture if the user wants it. Without an answer the
/// shown capture stays.
void fetchWantedScope(eCommunication& link, ScopeData& scope);
