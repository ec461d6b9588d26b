/*
 * Opens a scatter plot as a child window in the given area.
 */
#pragma once

class MdiArea;
class eChildFrame;
struct WindowSubject;

eChildFrame* openScatterWindow(MdiArea& area, const WindowSubject& subject);
