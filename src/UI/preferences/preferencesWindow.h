#pragma once

class QorFrame;

/// Lets the user edit the client's own preferences. After OK they are saved and the open windows follow;
/// for another language or appearance he is offered a restart.
void showPreferencesWindow(QorFrame& frame);
