#pragma once

#include "Application/help/deadHelpItems.h"
#include "Application/help/helpEntries.h"

class wxWindow;

/// Lists the dead items that may hold a writer's work, and lets him carry their texts over to living ones.
///
/// OK saves those texts, and only when all are saved deletes the ticked items and all that were never edited.
void reviewDeadItems(wxWindow* parent, HelpFiles& files, const std::vector<eHelpDeadItem>& dead,
                     const HelpEntries& living);
