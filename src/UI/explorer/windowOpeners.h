#pragma once

class MdiArea;
class eChildFrame;
struct WindowFactories;
struct WindowSubject;

/// The window that shows this subject, wherever it lies; null when none is open.
eChildFrame* findWindow(const MdiArea& area, const WindowSubject& subject);

/// The same, built when there is none yet. Null when the client has no such window.
eChildFrame* findOrOpenWindow(const WindowFactories& factories, MdiArea& area, const WindowSubject& subject);
