#include "Core/link/scopeFetching.h"

#include "Application/scope/scopeData.h"
#include "Core/link/communication.h"

void fetchWantedScope(eCommunication& link, ScopeData& scope) {
    if (scope.fetch != ScopeData::Fetch::wanted) return;
    const auto record = link.receiveScope();
    scope.fetch = record && scope.show(*record) ? ScopeData::Fetch::none : ScopeData::Fetch::failed;
}
