#pragma once

#include "Foundation/helpers/result.h"

#include <wx/xml/xml.h>

#include <memory>

/// How far the writers are with an item.
enum class HelpState { generated, edited, unmarked };

/// One file of help items: those of a top-level item of the configuration tree, those of the windows with
/// live data, or the general help.
///
///     <content version="4">
///       <items>
///         <item id="VE/Parameters" edited="1" name="Parameters">
///           <headerTD>##Parameters</headerTD>
///           <bodyTD>
///             <device device="nerox,vetrano" endsWithNewLine="1" startsWithNewLine="0">See {1}.
///             {#1}</device>
///           </bodyTD>
///           <defaults>
///             <Parameters type="4"><param varName="v" name="Label" device="nerox">Text</param></Parameters>
///           </defaults>
///           <links><link id="1" linkText="[Auto](help://Idle/Idle)"/></links>
///
/// "{1}" stands for a link, so that translators leave it alone, and "{#1}" for a child of `defaults`, which
/// is made from the definitions. An older body holds its text itself, without parts. helpItemTexts.h reads
/// and writes an item.
class HelpScopeFile {
public:
    /// Without items, and not yet on the disk.
    explicit HelpScopeFile(const wxString& path);
    /// None for a file that is missing or no XML.
    static std::optional<HelpScopeFile> load(const wxString& path);

    Result<void> save() const;

    /// Null in a file without that element.
    wxXmlNode* items() const;
    /// The first item with this id, or null.
    wxXmlNode* findItemById(const wxString& id) const;
    /// Appends an item that no writer has touched, with its header.
    wxXmlNode& addItem(const wxString& id, const wxString& name, const wxString& header);

private:
    wxString m_path;
    std::unique_ptr<wxXmlDocument> m_document = std::make_unique<wxXmlDocument>();
};

HelpState helpStateOf(const wxXmlNode* item);

/// Replaces all that an element holds by a text.
void setElementText(wxXmlNode& element, const wxString& text);
/// Gives an attribute its value, where it stands or as the last.
void setAttribute(wxXmlNode& element, const wxString& name, const wxString& value);
/// Takes a node out of its parent and destroys it; null is fine.
void removeNode(wxXmlNode* node);
