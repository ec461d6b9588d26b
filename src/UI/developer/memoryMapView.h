#pragma once

#include "UI/childWindows/childFrame.h"

class DefinitionListCtrl;
class QorFrame;

/// For developers: the variables, tables, structures and live channels of the loaded definitions, as they are
/// at the moment when their list is chosen.
class eMemoryDumpWindow : public eChildFrame {
public:
    eMemoryDumpWindow(MdiArea& area, std::function<void()> buildHeaders);

private:
    DefinitionListCtrl* m_list;
};

void showMemoryMapView(QorFrame& frame);

/// "Build memory map": generates all sources. The event log tells what could not be written, and is shown
/// then.
void buildMemoryMap(QorFrame& frame);
