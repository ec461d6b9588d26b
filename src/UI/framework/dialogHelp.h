#pragma once

#include "Application/help/helpTopic.h"

#include <utility>

/// What F1 shows in the dialogs that open while this lives. Whoever opens them for the user knows their page:
///
///     const DialogHelp help(helpTopicOf(wizard));
///     showWizard(parent, wizard);
class DialogHelp {
public:
    explicit DialogHelp(const HelpTopic& topic) : m_before(std::exchange(current(), topic)) {}
    ~DialogHelp() { current() = m_before; }
    DialogHelp(const DialogHelp&) = delete;
    DialogHelp& operator=(const DialogHelp&) = delete;

    static const HelpTopic& topic() { return current(); }

private:
    static HelpTopic& current() {
        static HelpTopic topic = generalHelpTopic(introductionItem);
        return topic;
    }

    HelpTopic m_before;
};
