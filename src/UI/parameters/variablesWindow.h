#pragma once

class MdiArea;
class eChildFrame;
struct WindowSubject;

/// Opens the page of a configuration node.
eChildFrame* openParameterPage(MdiArea& area, const WindowSubject& subject);
