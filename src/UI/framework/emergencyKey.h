#pragma once

#include <functional>
#include <memory>

class wxWindow;

/// A key of the frame's menu that also works while a dialog, a message box or a menu has the keyboard. Each
/// press counts once, however long it is held.
class EmergencyKey {
public:
    /// `functionKey` is WXK_F1 … WXK_F12. `work` runs in the event loop that is running then.
    EmergencyKey(wxWindow& frame, int functionKey, std::function<void()> work);
    ~EmergencyKey();
    EmergencyKey(const EmergencyKey&) = delete;
    EmergencyKey& operator=(const EmergencyKey&) = delete;

    struct Watch;

private:
    std::shared_ptr<Watch> m_watch;
};
