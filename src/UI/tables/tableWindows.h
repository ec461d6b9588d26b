#pragma once

class MdiArea;
class eChildFrame;
struct WindowSubject;

/// Opens the window that edits the table of a configuration node.
eChildFrame* openTable(MdiArea& area, const WindowSubject& subject);

/// Whether tables show where the engine has just been, as the user likes it in all of them.
bool historyLinesShown();
void setHistoryLines(bool show);
