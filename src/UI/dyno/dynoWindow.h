#pragma once

#include "UI/childWindows/childFrame.h"

class eDynoGraph;
struct WindowSubject;

/// The child window of the dyno. Its settings are variables of the project; the window keeps none.
class eDynoWindow : public eChildFrame {
public:
    explicit eDynoWindow(MdiArea& area);

    void rebuild() override { update(); }
    void update() override;

    const eDynoGraph& graph() const { return *m_graph; }

private:
    void savePicture();

    eDynoGraph* m_graph;
};

/// Null when the firmware has no dyno settings; the user is told.
eChildFrame* openDynoWindow(MdiArea& area, const WindowSubject& subject);

/// Takes the recorded frames between these two as the dyno's run, and brings its window to the front.
void createDynoGraph(int firstFrame, int endFrame);
