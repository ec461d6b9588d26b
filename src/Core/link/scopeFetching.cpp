/*
 * Turns a wanted capture into one request: success or failure both leave `wanted`, so later ticks
 * send nothing.
 */
#include "Core/link/scopeFetching.h"

#include "Application/scope/scopeData.h"
#include "Core/link/ecuCommands.h"

void fetchWantedScope(eCommunication& link, ScopeData& scope) {
    if (scope.fetch != ScopeData::Fetch::wanted) return;
    const auto record = receiveScope(link);
    scope.fetch = record && scope.show(*record) ? ScopeData::Fetch::none : ScopeData::Fetch::failed;
}
