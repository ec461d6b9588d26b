#pragma once

class DocumentPaths;

/// Takes options, channel settings, the list of devices and all desktops along after the user has chosen
/// another documents folder. A file that the new place has already stays as it is, but its list of devices
/// learns of those that it lacks. Projects, quick saves and logs are the user's own and stay where they are.
///
/// What an unfinished firmware upgrade has saved is moved: as long as it lies in a device's folder, the ECU
/// waits for it.
void takeClientFilesAlong(const DocumentPaths& from, const DocumentPaths& to);
