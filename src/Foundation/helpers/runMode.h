#pragma once

/// The two editions of the ECU that one program serves. The edition decides file extensions, folder names,
/// the link's speed and which list items and parameters exist.
enum class Edition { nerox, vetrano };

/// What the command line and the start-up settle once for the whole run.
struct RunMode {
    Edition edition = Edition::nerox;
    bool developer = false;  ///< started with -dev: more menus, more diagnostics
    bool helpEditor = false; ///< started with -help: the help texts can be edited
};

/// The start-up writes it before anything else is built; everybody else reads.
inline RunMode& runMode() {
    static RunMode mode;
    return mode;
}

inline bool isVetrano() {
    return runMode().edition == Edition::vetrano;
}
