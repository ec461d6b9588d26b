#pragma once

#include "Application/liveData/frameStore.h"
#include "Application/liveData/logMap.h"
#include "Foundation/helpers/programObject.h"

/// The live channels of the run and the frames they are read from. The start-up builds and installs one.
struct LiveData {
    eLogMap liveMap{eLogMap::Role::live, &frames};
    eLogMap referenceMap{eLogMap::Role::reference};
    eFrameStore frames{liveMap};
};

inline eLogMap& liveLogMap() {
    return ProgramObject<LiveData>::get().liveMap;
}
inline eLogMap& referenceLogMap() {
    return ProgramObject<LiveData>::get().referenceMap;
}
inline eFrameStore& frameStore() {
    return ProgramObject<LiveData>::get().frames;
}
