/*
 * Offers trigger presets with a tick for each group of settings, and writes the wanted groups to
 * the map on OK. Choosing a preset sets the ticks, rows draws them from the same bit sets, and
 * onOk hands them to applyTriggerPreset. m_chosen is a position in m_presets, or noEntry while no
 * preset fits or is picked.
 */
#include "UI/wizards/triggerWizard.h"

#include "Application/configTree/configTree.h"
#include "Application/wizards/wizardTarget.h"
#include "Foundation/files/programPaths.h"
#include "Foundation/texts/textNames.h"
#include "Project/presets/triggerPreset.h"
#include "UI/framework/changeConsent.h"
#include "UI/framework/errorWindow.h"
#include "UI/framework/messageBoxes.h"
#include "UI/properties/propertyWindow.h"

namespace {

class eTriggerWizard : public ePropertyWindow {
public:
    eTriggerWizard(wxWindow* parent, const eParamBlock& node)
        : ePropertyWindow(parent, node.windowName, [this] { return rows(); }), m_node(node) {
        if (const int inUse = findTriggerPreset(mainMemoryMap(), configTree(), node, m_presets);
            inUse != noEntry)
            choose(inUse);
    }

private:
    PropertyRows rows() {
        PropertyRows rows{choiceRow("Predefined triggers", {m_chosen, [this](int preset) { choose(preset); }},
                                    choicesOf(m_presets, &TriggerPreset::name))};
        for (int group = 0; group < triggerGroupCount; ++group) {
            const auto tick = [this, group](bool wanted) {
                m_changedTicks.set(group);
                m_wanted[group] = wanted;
            };
            // m_wanted may hold groups that are not offered; they show as unticked and locked.
            rows.push_back(switchRow(triggerGroupLabel(group), {(m_wanted & m_offered).test(group), tick})
                               .enabledIf(m_offered[group]));
        }
        return rows;
    }

    /// What the user has set himself stays unless he ticks it. A second cam that the preset lacks ends, but
    /// for one that is controlled.
    void choose(int preset) {
        m_chosen = preset;
        m_offered = m_presets[preset].offeredGroups();
        TriggerGroups wanted = ~findOwnGroups(mainMemoryMap(), configTree(), m_node, m_presets, preset);
        // This has to look before the group is offered below. For a preset without a second cam
        // the tick means ending that cam, so by default it is set only if vvtCam2ControlType is 0.
        if (!m_offered[secondCamGroup])
            wanted[secondCamGroup] = mainMemoryMap().getRawValueByName("vvtCam2ControlType") == 0;
        // What the user ticked or cleared outlasts a change of preset, the rest takes the default:
        // with 0100 changed, 0010 wanted so far and 0111 now, the result is 0011.
        m_wanted = (m_wanted & m_changedTicks) | (wanted & ~m_changedTicks);
        m_offered.set(secondCamGroup);
    }

    void onOk() override {
        if (m_chosen == noEntry) return ePropertyWindow::onOk();
        // The result has two layers: an empty outer one ends this quietly, an error inside is
        // shown. Both return ahead of the base's onOk, so the user can choose again.
        const auto applied = changeWithConsent(
            this,
            [&](eMemoryMap& map) {
                return applyTriggerPreset(map, configTree(), m_node, m_presets, m_chosen, m_wanted);
            },
            ChangeSource::wizard);
        if (!applied) return;
        if (!*applied) return showWarning(this, applied->error(), Text::warning);
        showFailure(this, (*applied)->sent);
        const wxString lacks = describeNewFaults({}, faultsOf(mainMemoryMap()));
        showErrorWindow(this, localizedText(Text::summary), (*applied)->leftOut + lacks + (*applied)->summary,
                        {860, 900});
        ePropertyWindow::onOk();
    }

    const eParamBlock& m_node;
    const std::vector<TriggerPreset> m_presets = listTriggerPresets(programPaths().triggersFolder());
    int m_chosen = noEntry;
    TriggerGroups m_offered;
    TriggerGroups m_wanted;
    TriggerGroups m_changedTicks; ///< by the user
};

} // namespace

// The wizard is a temporary that ends with this statement, and it holds the node by reference
// only.
void showTriggerWizard(wxWindow* parent, const eParamBlock& node) {
    eTriggerWizard(parent, node).layoutAndShow(520, 220);
}
