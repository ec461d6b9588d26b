#pragma once

#include "Application/parameters/parameterEdit.h"
#include "UI/childWindows/childFrame.h"
#include "UI/framework/typedEntry.h"
#include "UI/properties/propertyPage.h"

class wxStaticText;
struct ParameterRow;
struct WindowSubject;

/// A page of settings. Every change goes to the ECU at once, and all pages show at once what it allows,
/// forbids or conflicts with.
///
/// What cannot stay as it is stands on red, with the reason as its hint. A page that asks for a sensor's
/// voltage shows below what it gives now. The page can link to another one that belongs to the same subject.
class eVariablesWindow : public eChildFrame, public TypedEntry {
public:
    eVariablesWindow(MdiArea& area, const eParamBlock& page);

    void rebuild() override;
    void update() override;
    void fitToContents() override;
    void applyColourScheme() override;

protected:
    void enableEditing(bool enabled) override;

    /// A value that a rule refuses stops a command, like one out of its limits.
    bool commitEdit() override;
    void cancelEdit() override { m_page->cancelEdit(); }
    bool hasTypedValue() const override { return m_page->hasTypedValue(); }
    bool isRefused() const override { return m_page->isRefused(); }
    void selectNothing() override { m_page->selectNothing(); }

private:
    void buildToolBar();
    wxWindow* createLink(const eParamBlock& target);

    PropertyRows rows();
    ePropertyItem rowOf(const ParameterRow& row);
    void store(const eParamBlockItem& row, const ParameterValue& value);
    void askPassword(const eParamBlockItem& row, const wxString& typed);
    void restoreDefaults();

    const eParamBlock& m_block;
    PropertyPage* m_page;
    wxStaticText* m_readings;  ///< empty for most pages
    bool m_wasRefused = false; ///< the last value that was entered
};

/// Opens the page of a configuration node.
eChildFrame* openParameterPage(MdiArea& area, const WindowSubject& subject);
