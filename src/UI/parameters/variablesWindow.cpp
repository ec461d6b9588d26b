#include "UI/parameters/variablesWindow.h"

#include "Application/configTree/configTree.h"
#include "Application/configTree/windowTitles.h"
#include "Application/liveData/channelChoices.h"
#include "Application/liveData/liveData.h"
#include "Application/memoryMap/memoryMap.h"
#include "Application/parameters/liveReadings.h"
#include "Application/parameters/parameterEdit.h"
#include "Application/parameters/parameterPage.h"
#include "Core/link/communication.h"
#include "Foundation/texts/textNames.h"
#include "UI/childWindows/childFrame.h"
#include "UI/childWindows/mdiArea.h"
#include "UI/device/devicePasswordDialog.h"
#include "UI/explorer/windowOpener.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/colours.h"
#include "UI/framework/messageBoxes.h"
#include "UI/framework/passwordField.h"
#include "UI/help/showHelp.h"
#include "UI/projects/selectedData.h"
#include "UI/properties/propertyPage.h"

#include <wx/hyperlink.h>
#include <wx/sizer.h>
#include <wx/stattext.h>

namespace {

/// The linked page comes and goes with the same click.
void toggleWindow(const WindowSubject& subject) {
    const eChildFrame* window = windowOpener().find(subject);
    if (window && window->IsShown())
        windowOpener().putAway(subject);
    else
        windowOpener().bringToFront(subject);
}

/// A page of settings. Every change goes to the ECU at once, and all pages show at once what it allows,
/// forbids or conflicts with.
///
/// What cannot stay as it is stands on red, with the reason as its hint. A page that asks for a sensor's
/// voltage shows below what it gives now. The page can link to another one that belongs to the same subject.
class eVariablesWindow : public eChildFrame {
public:
    eVariablesWindow(MdiArea& area, const eParamBlock& block)
        : eChildFrame(area, {.title = windowTitle(block, mainMemoryMap())}), m_block(block),
          m_page(new PropertyPage(this, [this] { return rows(); })),
          m_readings(new wxStaticText(this, wxID_ANY, "")) {
        buildToolBar();
        auto* content = new wxBoxSizer(wxVERTICAL);
        content->Add(m_page, wxSizerFlags(1).Expand());
        content->Add(m_readings, wxSizerFlags().Expand().Border(wxALL, dpiScale(6)));
        m_readings->Show(!findReadings(m_block, mainMemoryMap(), liveLogMap()).empty());
        if (const eParamBlock* target = configTree().findLinkedBlock(block))
            content->Add(createLink(*target), wxSizerFlags().Border(wxALL, dpiScale(6)));
        SetSizer(content);
        m_page->onRowsChanged = [this] { followContentSize(GetSizer()->CalcMin()); };
        rebuild();
        update();
    }

    void rebuild() override {
        showNotice({}); // all values may be others, and those in the ECU, too
        m_page->refresh();
    }

    void update() override {
        if (!m_readings->IsShown()) return;
        wxString text;
        for (const int index : findReadings(m_block, mainMemoryMap(), liveLogMap())) {
            const eLogMapEntry& channel = liveLogMap().entryAt(index);
            const wxString value =
                communication().isEngineInSight() && frameStore().hasFrames()
                    ? formatValue(channel, channel.rawValueIn(liveData().newestFrame().bytes))
                    : wxString("-");
            text += (text.empty() ? "" : "\n") + channel.userName + ": " + value;
        }
        if (text != m_readings->GetLabelText()) m_readings->SetLabelText(text);
    }

    void fitToContents() override {
        SetClientSize(GetSizer()->CalcMin());
        SetSize(std::max(GetSize().x, captionWidth()), GetSize().y);
    }

    void applyColourScheme() override { m_page->applyColourScheme(); }
    void offerFirstValue() override { m_page->beginAnew(); }

protected:
    void enableEditing(bool enabled) override { m_page->setEditable(enabled); }

private:
    void buildToolBar() {
        std::vector<ChildTool> tools = partialProjectTools(this, m_block);
        tools.insert(tools.end(), {{.label = "Restore to defaults",
                                    .icon = "default",
                                    .run = [this] { restoreDefaults(); },
                                    .edits = true},
                                   {},
                                   {.label = "Help", .icon = "help", .run = [this] { showHelp(m_block); }}});
        setTools(std::move(tools));
    }

    wxWindow* createLink(const eParamBlock& target) {
        const wxString label = configTree().findTopItem(target)->name + " / " + target.windowName;
        auto* link = new wxGenericHyperlinkCtrl(this, wxID_ANY, label, label, wxDefaultPosition,
                                                wxDefaultSize, wxHL_ALIGN_LEFT | wxBORDER_NONE);
        link->SetNormalColour(colourOf(Colours::link));
        link->SetVisitedColour(colourOf(Colours::link));
        link->SetHoverColour(colourOf(Colours::touchedLink));
        link->Bind(wxEVT_HYPERLINK, [&target](wxHyperlinkEvent&) {
            toggleWindow({.kind = eChildKind::variables, .node = &target});
        });
        return link;
    }

    PropertyRows rows() {
        PropertyRows rows{categoryRow(m_block.name)};
        for (const ParameterRow& row : describeParameters(m_block, mainMemoryMap(), configTree()))
            rows.push_back(rowOf(row));
        return rows;
    }

    ePropertyItem rowOf(const ParameterRow& row) {
        const eParamBlockItem& param = *row.param;
        const auto storeNumber = [this, &param](double value) { store(param, value); };
        const auto storeText = [this, &param](const wxString& text) { store(param, text); };
        const auto item = [&]() -> ePropertyItem {
            switch (row.kind) {
            case ParameterRow::Kind::choice: {
                ePropertyEnumList choices;
                for (const ListChoice& choice : row.choices)
                    choices.push_back({choice.label, choice.value, choice.users});
                return choiceRow(param.name, {static_cast<int>(row.number), storeNumber}, choices);
            }
            case ParameterRow::Kind::check:
                return switchRow(param.name, {row.number != 0, storeNumber});
            case ParameterRow::Kind::number:
                return numberRow(param.name, {row.number, storeNumber},
                                 {.minimum = row.minimum,
                                  .maximum = row.maximum,
                                  .step = row.step,
                                  .decimals = row.decimals,
                                  .units = row.unit,
                                  .hexadecimal = row.hexadecimal});
            case ParameterRow::Kind::text:
                return textRow(param.name, {row.text, storeText}, row.maximumLength);
            case ParameterRow::Kind::password:
                break;
            }
            return {param.name,
                    TextValue{.value = row.text,
                              .open = [this, &param](const wxString& typed) { askPassword(param, typed); },
                              .clear = [=] { storeText({}); }}};
        };
        return item()
            .tinted(row.tint)
            .enabledIf(row.enabled)
            .conflictIf(!row.conflict.empty())
            .hinted(row.conflict);
    }

    void store(const eParamBlockItem& row, const ParameterValue& value) {
        takeNoticeAway(); // was about an earlier one
        const auto change = changeWithConsent(
            wxGetTopLevelParent(this),
            [&](eMemoryMap& map) { return editParameter(m_block, row, value, map); }, ChangeSource::page);
        m_page->wasTurnedDown = !change || !change->refusal.empty();
        catchUp();
        if (!change) return;
        showNotice(m_page->wasTurnedDown ? change->refusal
                   : !change->sent
                       ? change->sent.error()
                       : faultOf(*mainMemoryMap().getVariable(row.variable), faultsOf(mainMemoryMap())));

        for (const ParameterNotice& notice : change->notices)
            showInformation(wxGetTopLevelParent(this), notice.text, notice.caption);
    }

    void askPassword(const eParamBlockItem& row, const wxString& typed) {
        wxString password = mainMemoryMap().getVariable(row.variable)->getStringValue();
        eSetPasswordDialog dialog(wxGetTopLevelParent(this), password, eSetPasswordDialog::Mode::set, typed);
        wipe(password);
        if (dialog.ShowModal() != wxID_OK) return;
        password = dialog.password();
        store(row, password);
        wipe(password);
    }

    void restoreDefaults() {
        if (!confirm(wxGetTopLevelParent(this),
                     {.text = Text::askRestorePageDefaults, .caption = Text::pleaseConfirm}))
            return;
        const auto sent = changeWithConsent(
            wxGetTopLevelParent(this),
            [&](eMemoryMap& map) { return restoreParameterDefaults(m_block, map); }, ChangeSource::page);
        if (!sent) return;
        catchUp();
        showNotice(*sent ? wxString() : sent->error());
    }

    const eParamBlock& m_block;
    PropertyPage* m_page;
    wxStaticText* m_readings; ///< empty for most pages
};

} // namespace

eChildFrame* openParameterPage(MdiArea& area, const WindowSubject& subject) {
    return openChild<eVariablesWindow>(area, *subject.node);
}
