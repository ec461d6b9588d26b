#pragma once

inline double secondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

inline double wallSeconds() {
    return secondsOf(CLOCK_MONOTONIC);
}

/// How long this thread has been at work.
inline double workingSeconds() {
    return secondsOf(CLOCK_THREAD_CPUTIME_ID);
}
