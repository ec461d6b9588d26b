#pragma once

class MdiArea;
class eChildFrame;
struct WindowSubject;

/// Opens the window that edits the table of a configuration node.
eChildFrame* openTable(MdiArea& area, const WindowSubject& subject);
