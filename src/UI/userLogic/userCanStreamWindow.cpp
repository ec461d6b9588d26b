/*
 * Edits the user CAN stream of the main memory map in a modal dialog: a list of messages, the
 * details and items of the selected one, and a picture of its bits. Changes go through `m_edit`,
 * and their result goes to `refresh`, which brings the selection back into range and fills the
 * parts from the table again. `m_message` and `m_item` are the selection that lists, tools and
 * picture share. The edit starts with the window and ends in `run`, with `finish` after OK and
 * `takeBack` otherwise.
 */
#include "UI/userLogic/userCanStreamWindow.h"

#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/canFaults.h"
#include "Application/parameters/missingChannels.h"
#include "Application/shell/commandTable.h"
#include "Application/userLogic/canStreamEdit.h"
#include "Application/userLogic/operatorFields.h"
#include "Foundation/files/documentPaths.h"
#include "Foundation/files/fileNames.h"
#include "Foundation/texts/textNames.h"
#include "Project/files/canStreamFile.h"
#include "UI/childWindows/childToolBar.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/dialogButtons.h"
#include "UI/framework/dialogFitting.h"
#include "UI/framework/displayScale.h"
#include "UI/framework/fileDialogs.h"
#include "UI/framework/iconStore.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/popupMenu.h"
#include "UI/userLogic/canMessagePicture.h"
#include "UI/userLogic/canRecordDialogs.h"
#include "UI/userLogic/recordList.h"

#include <wx/dialog.h>
#include <wx/stattext.h>

namespace {

wxString whole(int number) {
    return wxString::Format("%d", number);
}

wxString idText(const eUserCANMessage& message) {
    return wxString::Format("%Xh", unsigned{message.id});
}

// Saving and opening both use this, so they offer the same filter and start in the same folder.
FileQuestion streamFileQuestion(Text title) {
    const wxString pattern = wxString("*") + canStreamExtension;
    return {localizedText(title), "CAN Stream files (" + pattern + ")|" + pattern,
            documentPaths().productFolder()};
}

// The lists can end with a row for adding, whose number equals the count of records. A handler
// therefore compares the row with that count before it takes it for a record.
class eUserCanStreamWindow : public wxDialog {
public:
    explicit eUserCanStreamWindow(wxWindow* parent)
        : wxDialog(parent, wxID_ANY, commandTitle(Command::userCanStream, "User defined CAN stream"),
                   wxDefaultPosition, wxDefaultSize, wxDEFAULT_DIALOG_STYLE | wxRESIZE_BORDER),
          m_edit(mainMemoryMap()), m_toolbar(createToolbar()),
          m_messageList(new RecordList(this, {240, 340})), m_detailList(new RecordList(this, {600, 62})),
          m_itemList(new RecordList(this, {600, 270})), m_picture(new CanMessagePicture(this)),
          m_fault(new wxStaticText(this, wxID_ANY, wxString())) {
        SetIcon(iconStore().getIcon("canStream"));
        // A list control can contain windows of its own, which could take the focus even if the
        // list does not. The details are only there to be read, so both are kept out of the
        // keyboard's way.
        for (wxWindow* part : m_detailList->GetChildren())
            part->SetCanFocus(false);
        m_detailList->DisableFocusFromKeyboard();

        const int border = scaled(6);
        auto* message = new wxBoxSizer(wxVERTICAL);
        message->Add(m_detailList, 0, wxEXPAND | wxBOTTOM, border);
        message->Add(m_itemList, 1, wxEXPAND);
        message->Add(m_fault, 0, wxEXPAND | wxTOP, border);
        auto* columns = new wxBoxSizer(wxHORIZONTAL);
        columns->Add(m_messageList, 0, wxEXPAND);
        columns->Add(message, 1, wxEXPAND | wxLEFT | wxRIGHT, border);
        columns->Add(m_picture);
        auto* rows = new wxBoxSizer(wxVERTICAL);
        rows->Add(m_toolbar, 0, wxEXPAND);
        rows->Add(columns, 1, wxEXPAND | wxLEFT | wxRIGHT, border);
        rows->Add(new DialogButtons(*this), 0, wxEXPAND | wxALL, border);
        SetSizer(rows);
        fitFrameToSizer(*this);

        connectLists();
        refresh();
        m_messageList->SetFocus();
    }

    /// Shows the dialog, and ends the edit as the user ends the dialog.
    void run() { showFailure(GetParent(), ShowModal() == wxID_OK ? m_edit.finish() : m_edit.takeBack()); }

private:
    const eUserCANStreamTable& table() const { return m_edit.table(); }
    bool hasMessage() const { return m_message < table().messageCount(); }
    bool hasRoomForMessage() const { return table().messageCount() < eUserCANStreamTable::messageSlots; }
    // Empty when there is no message, so callers can count items without asking `hasMessage`
    // first. The span looks into the table and should not be kept across a change.
    std::span<const eUserCANItem> items() const {
        return hasMessage() ? table().itemsOf(m_message) : std::span<const eUserCANItem>();
    }

    // Made anew for each question, so there is nothing to renew after an edit.
    CanFaults faults() const { return {mainMemoryMap(), configTree(), &projectLogMap()}; }

    bool hasRoomForItem() const {
        return hasMessage() && std::ssize(items()) < eUserCANStreamTable::maxItemsPerMessage;
    }

    // Runs among the member initialisers, when `m_edit` and the selection exist but the lists do
    // not. The tools therefore get functions that reach the lists only when the user runs them.
    wxWindow* createToolbar() {
        const auto withMessage = [this] { return hasMessage(); };
        auto* toolbar = new ChildToolBar(this);
        toolbar->setTools({
            {.label = "Add new CAN message",
             .icon = "addCanMessage",
             .run = [this] { addMessage(); },
             .isPossible = [this] { return hasRoomForMessage(); }},
            {.label = "Remove CAN message",
             .icon = "removeCanMessage",
             .run = [this] { removeMessage(); },
             .isPossible = withMessage},
            {},
            {.label = "Save user CAN stream", .icon = "save_for_all_modes", .run = [this] { saveStream(); }},
            {.label = "Open user CAN stream", .icon = "open_for_all_modes", .run = [this] { openStream(); }},
            {},
            {.label = "Export message as .CANX",
             .icon = "saveCanx",
             .run = [this] { exportCanx(); },
             .isPossible = withMessage},
        });
        return toolbar;
    }

    void connectLists() {
        const auto isMessage = [this](int row) { return row < table().messageCount(); };
        m_messageList->onSelect = [=, this](int row) {
            // The row "Add new..." leaves `m_message` as it is, so the other parts go on showing
            // the last selected message.
            if (!isMessage(row) || row == m_message) return;
            m_message = row;
            // The old number belonged to the items of the other message. The message list is not
            // filled again here, as its contents are the same and it is just reporting this
            // selection.
            m_item = 0;
            fillMessageDetails();
            fillItemList();
            showFault();
        };
        // Editing and removing act on `m_message` and not on `row`; `onSelect` has set it when the
        // row was selected.
        m_messageList->onActivate = [=, this](int row) { isMessage(row) ? editMessage() : addMessage(); };
        m_messageList->onDelete = [=, this](int row) {
            if (isMessage(row)) removeMessage();
        };
        m_messageList->onMenu = [=, this](int row) {
            if (!isMessage(row)) return;
            showPopupMenu(*m_messageList,
                          {{localizedText(Text::removeMessage), [this] { removeMessage(); }},
                           {localizedText(Text::addMessage), [this] { addMessage(); }, hasRoomForMessage()}});
        };

        const auto isItem = [this](int row) { return row < std::ssize(items()); };
        // Here the row "Add new ..." is taken over as well. `m_item` then equals the number of
        // items, for which the picture draws no outline and `showFault` asks only about the
        // message.
        m_itemList->onSelect = [this](int row) {
            m_picture->show(items(), m_item = row);
            showFault();
        };
        // The row behind the items exists only with a message that has room for another one, so
        // `insertItem` can count on both.
        m_itemList->onActivate = [=, this](int row) { isItem(m_item = row) ? editItem() : insertItem(); };
        m_itemList->onDelete = [=, this](int row) {
            if (isItem(row)) removeItem();
        };
        m_itemList->onMenu = [=, this](int row) {
            if (!isItem(row)) return;
            showPopupMenu(*m_itemList,
                          {{localizedText(Text::removeItem), [this] { removeItem(); }},
                           {localizedText(Text::addItem), [this] { insertItem(); }, hasRoomForItem()}});
        };
    }

    /// Shows the table as it is now, and then what went wrong with the change.
    void refresh(const Result<void>& changed = {}) {
        // With 3 messages left, a selection of 3 becomes 2. With none left it becomes 0, and
        // `hasMessage` is false.
        m_message = std::min(m_message, std::max(0, table().messageCount() - 1));
        // Has to follow the line above, as `items` depends on `m_message`. The number of items
        // itself is allowed, since it stands for "Add new ...".
        m_item = std::min<int>(m_item, items().size());
        fillMessageList();
        fillMessageDetails();
        fillItemList();
        showFault();
        showFailure(this, changed, Text::information);
    }

    // Faults of the items count too, so a message is red in the list even while another message is
    // selected and its items are out of sight.
    bool hasFault(int message) const {
        bool found = !faults().of(message).empty();
        for (int item = 0; item < std::ssize(table().itemsOf(message)); ++item)
            found |= !faults().of(message, item).empty();
        return found;
    }

    /// Why the selected message or item is red.
    void showFault() {
        // A fault of the message goes before one of the item, which is shown only if the message
        // has none. Without a message `items` is empty, so the second question is never put for a
        // message that does not exist.
        wxString fault = hasMessage() ? faults().of(m_message) : wxString();
        if (fault.empty() && m_item < std::ssize(items())) fault = faults().of(m_message, m_item);
        m_fault->SetLabelText(fault);
    }

    void fillMessageList() {
        std::vector<RecordList::Row> rows;
        for (int m = 0; m < table().messageCount(); ++m) {
            const eUserCANMessage& message = table().messages[m];
            // Messages count from 1 on the screen and from 0 in the table.
            rows.push_back({{"Message " + whole(m + 1), idText(message), message.isReceived ? "Rx" : "Tx"}});
            if (hasFault(m)) rows.back().ground = faultyRow;
        }
        // This row has a single cell, so its ID and direction stay blank. In a full table it is
        // left out, and with it the way to add by a double click.
        if (hasRoomForMessage()) rows.push_back({{"Add new..."}});
        m_messageList->show({{"Message", 65}, {"ID", 75}, {"Tx/Rx", 45}}, rows, m_message);
    }

    void fillMessageDetails() {
        std::vector<RecordList::Row> rows;
        if (hasMessage()) {
            const eUserCANMessage& message = table().messages[m_message];
            wxString data;
            // `lastDataByte` is an index, so one more gives the count: 3 shows the first four
            // bytes. It must not exceed the last index of `defaultData`.
            for (const int byte : std::span(message.defaultData).first(message.lastDataByte + 1))
                data += wxString::Format("%02X  ", byte);
            // The rate is an index into `canIntervals`. A stored one beyond the table leaves the
            // cell blank instead of reading behind its end.
            rows.push_back(
                {{idText(message), whole(message.lastDataByte + 1), data,
                  message.rate < canIntervals.size() ? whole(canIntervals[message.rate]) + " ms" : wxString(),
                  message.isExtended ? "Yes" : "No", message.isReceived ? "RX" : "TX"}});
        }
        m_detailList->show(
            {{"ID", 65}, {"DLC", 35}, {"Default data", 160}, {"Rate", 50}, {"Ext.", 35}, {"Rx/Tx", 43}}, rows,
            -1);
    }

    void fillItemList() {
        // Comes before the check, so that without a message the picture is repainted as an empty
        // grid and keeps no items of a removed one.
        m_picture->show(items(), m_item);
        if (!hasMessage()) return m_itemList->show({}, {}, -1);
        std::vector<RecordList::Row> rows;
        for (const eUserCANItem& item : items()) {
            // Taken before the row is added, so it is the item's own number. It picks the fault
            // and also the colour, which is why list and picture agree.
            const int row = static_cast<int>(rows.size());
            // A bit field has no offset to show, as its position and count are kept in the same
            // place. A faulty item is red only in this list; the picture leaves it its own colour.
            rows.push_back({{nameOfChannelId(projectLogMap(), item.channel()), namesOf(item.type()).inList,
                             whole(item.bytePosition), whole(item.multiplier), whole(item.divider),
                             item.isBitField() ? wxString("NA") : whole(item.offset)},
                            faults().of(m_message, row).empty() ? userCanItemColour(row) : faultyRow});
        }
        if (hasRoomForItem()) rows.push_back({{"Add new ..."}});
        m_itemList->show(
            {{"Channel", 100}, {"Type", 130}, {"Pos.", 35}, {"Mult.", 40}, {"Divider", 45}, {"Offset", 50}},
            rows, m_item);
    }

    void addMessage() {
        const auto added = editCanMessage(this, table().nextMessage());
        if (!added) return;
        // The new message goes behind the last one, so the old count becomes its number: with 3
        // messages it is 3. If appending fails, `refresh` brings the selection back to 2.
        m_message = table().messageCount();
        refresh(m_edit.appendMessage(*added));
    }

    void editMessage() {
        if (const auto changed = editCanMessage(this, table().messages[m_message]))
            refresh(m_edit.changeMessage(m_message, *changed));
    }

    // The selection keeps its number, so it then lies on the message that followed, or on the new
    // last one if there was none.
    void removeMessage() {
        if (confirm(this, {.text = Text::askRemoveCanMessage, .caption = Text::pleaseConfirm}))
            refresh(m_edit.removeMessage(m_message));
    }

    void insertItem() {
        // The direction of the message decides both what a new item starts with and which channels
        // the editor offers.
        const bool isReceived = table().messages[m_message].isReceived;
        const auto added = editCanItem(this, eUserCANItem::proposal(isReceived), isReceived);
        if (!added) return;
        // As for a new message, the old count is the new item's number. If inserting fails, it
        // stands for "Add new ..." again.
        m_item = static_cast<int>(items().size());
        refresh(m_edit.insertItem(m_message, *added));
    }

    void editItem() {
        if (const auto changed = editCanItem(this, items()[m_item], table().messages[m_message].isReceived))
            refresh(m_edit.changeItem(m_message, m_item, *changed));
    }

    // Asks no question, unlike the removal of a message. The selection then lies on the item that
    // followed, or on "Add new ..." behind the last.
    void removeItem() { refresh(m_edit.removeItem(m_message, m_item)); }

    void saveStream() {
        const wxString path = askFileToSave(this, streamFileQuestion(Text::saveCanStreamTitle));
        if (!path.empty()) showFailure(this, ::saveStream(mainMemoryMap(), path));
    }

    void openStream() {
        const wxString path = askFileToOpen(this, streamFileQuestion(Text::openCanStreamTitle));
        if (path.empty()) return;
        Result<LoadedCanStream> loaded = readStream(path);
        if (showFailure(this, loaded, Text::warning)) return;
        std::set<wxString> lost;
        // The channels of an old file are carried from the reference log map to the project's. The
        // names that this returns are added to the faults below, so the user hears of them before
        // he agrees.
        if (loaded->isOld) {
            showWarning(this, Text::v2FileWillBeConverted, Text::warning);
            lost = loaded->table.remapChannels(referenceLogMap(), projectLogMap());
        }
        // The faults are judged on a copy of the whole map with the loaded table in it. If the
        // user declines, the stream being edited has not been touched.
        const auto changed = std::make_unique<eMemoryMap>(mainMemoryMap());
        *canStreamOf(*changed) = loaded->table;
        std::vector<Fault> faults = faultsOf(*changed);
        for (const wxString& channel : lost)
            faults.push_back({Fault::Kind::channel, channel, {}});
        if (!acceptsFaults(this, *changed, faults)) return;
        // Only after consent: the old selection means nothing in the new table, so it starts at
        // the first message.
        m_message = m_item = 0;
        refresh(m_edit.replaceTable(loaded->table));
    }

    void exportCanx() {
        wxString leftOut;
        // The lines cover the whole project and are told apart by how they begin, so this text
        // must match the wording in `missingChannels`. The colon keeps message 1 from also
        // catching message 10.
        for (const wxString& line : missingChannels(mainMemoryMap(), projectLogMap()))
            if (line.StartsWith(wxString::Format("CAN message %d:", m_message + 1))) leftOut += line + "\n";
        // Only a warning: the export goes on without these channels unless the user gives no file.
        if (!leftOut.empty())
            showWarning(this, localizedText(Text::channelsWouldBeMissing, leftOut), Text::warning);
        // The ID makes the proposed name, so a message with the ID 1A0h is offered as "x_1A0".
        const wxString path = askFileToSave(
            this, {.title = localizedText(Text::exportCanxTitle),
                   .filters = "CANX files (*.canx)|*.canx",
                   .folder = documentPaths().productFolder(),
                   .fileName = wxString::Format("x_%X", unsigned{table().messages[m_message].id})});
        if (!path.empty()) showFailure(this, ::exportCanx(table(), m_message, projectLogMap(), path));
    }

    // Must stay ahead of `m_toolbar`, as members are built in this order and the conditions of the
    // tools read the table.
    CanStreamEdit m_edit;
    int m_message = 0; ///< the selected one
    int m_item = 0;    ///< likewise within it; one behind the last while "Add new ..." is selected
    // This and the windows below are children of the dialog, which deletes them; the pointers only
    // borrow.
    wxWindow* m_toolbar;
    RecordList* m_messageList;
    RecordList* m_detailList;
    RecordList* m_itemList;
    CanMessagePicture* m_picture;
    wxStaticText* m_fault;
};

} // namespace

void editUserCanStream(wxWindow* parent) {
    // A map without the stream gives null here. The window is opened only past this check, so its
    // code takes the table for granted.
    if (canStreamOf(mainMemoryMap()))
        eUserCanStreamWindow(parent).run();
    else
        showInformation(parent, Text::canStreamNeedsNewerFirmware);
}
