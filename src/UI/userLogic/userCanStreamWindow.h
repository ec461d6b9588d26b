#pragma once

#include "Application/parameters/canFaults.h"
#include "Application/userLogic/canStreamEdit.h"

#include <wx/dialog.h>

class CanMessagePicture;
class RecordList;
class wxStaticText;

/// Builds the user CAN stream: the messages, the items of the selected one, and a picture of its data bytes.
///
/// Every change reaches the ECU at once. Cancel takes all of them back.
class eUserCanStreamWindow : public wxDialog {
public:
    explicit eUserCanStreamWindow(wxWindow* parent);

    /// Shows the dialog, and ends the edit as the user ends the dialog.
    void run();

private:
    const eUserCANStreamTable& table() const { return m_edit.table(); }
    bool hasMessage() const { return m_message < table().messageCount(); }
    bool hasRoomForMessage() const { return table().messageCount() < eUserCANStreamTable::messageSlots; }
    std::span<const eUserCANItem> items() const;
    CanFaults faults() const;
    bool hasRoomForItem() const {
        return hasMessage() && std::ssize(items()) < eUserCANStreamTable::maxItemsPerMessage;
    }

    wxWindow* createToolbar();
    void connectLists();
    /// Shows the table as it is now, and then what went wrong with the change.
    void refresh(const Result<void>& changed = {});
    bool hasFault(int message) const;
    /// Why the selected message or item is red.
    void showFault();
    void fillMessageList();
    void fillMessageDetails();
    void fillItemList();

    void addMessage(bool restartsEcuModules);
    void editMessage();
    void removeMessage();
    void insertItem();
    void editItem();
    void removeItem();
    void saveStream();
    void openStream();
    void exportCanx();

    CanStreamEdit m_edit;
    int m_message = 0; ///< the selected one
    int m_item = 0;    ///< likewise within it; one behind the last while "Add new ..." is selected
    wxWindow* m_toolbar;
    RecordList* m_messageList;
    RecordList* m_detailList;
    RecordList* m_itemList;
    CanMessagePicture* m_picture;
    wxStaticText* m_fault;
};

/// Tells the user when the firmware has no user CAN stream.
void editUserCanStream(wxWindow* parent);
