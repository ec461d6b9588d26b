/*
 * Writes the general help of all languages into one zip archive. For each language a BookWriter
 * walks the tree of entries, writes a page per topic and gathers contents and index on the way,
 * then adds the project file that names both. File names begin with the language's folder code,
 * which keeps the languages apart in the shared archive. The pictures follow once, for all of
 * them.
 */
#include "Application/help/helpBook.h"

#include "Application/help/helpBodyParts.h"
#include "Application/help/helpDatabase.h"
#include "Application/help/helpEntries.h"
#include "Application/help/helpMarkup.h"
#include "Foundation/files/wholeFiles.h"

#include <wx/wfstream.h>
#include <wx/zipstrm.h>

namespace {

wxString forBothEditions(const wxString& body) {
    wxString text;
    for (eHelpTextPart part : splitParts(body)) {
        // The part "{{nerox:text}}" becomes "**Nerox:** text ". Setting the device to all editions
        // afterwards makes joinParts leave out the braces.
        if (part.device != allEditionWords)
            part.text = "**" + part.device.Capitalize() + ":** " + part.text + " ";
        part.device = allEditionWords;
        text += joinParts({part}, true);
    }
    return text;
}

wxString sitemapEntry(const wxString& label, const wxString& page) {
    const wxString name = eHelpItem{.text = label, .passHtml = false}.bodyHtml();
    return "<li><object type=\"text/sitemap\"><param name=\"Name\" value=\"" + name +
           "\"><param name=\"Local\" value=\"" + page + "\"></object>\n";
}

/// The files of one language. All lie side by side, so that the pages find the pictures by their names.
class BookWriter {
public:
    BookWriter(wxZipOutputStream& archive, const HelpFolders& folders)
        : m_archive(archive), m_files(folders), m_code(helpLanguages()[folders.language()].folderCode) {}

    void write() {
        const HelpEntries entries = generalHelpEntries(m_files);
        // Must run before the index is put: writeTopics fills m_index as it goes through the
        // entries.
        put(m_code + ".hhc", writeTopics(entries));
        put(m_code + ".hhk",
            "<ul>\n" + m_index + sitemapEntry(connectorsKeyword, pageOf(pinoutItem)) + "</ul>");
        put(helpBookProject(m_files.folders().language()),
            "Title=General Help\nContents file=" + m_code + ".hhc\nIndex file=" + m_code +
                ".hhk\nDefault topic=" + pageOf(introductionItem) + "\n");
    }

private:
    wxString pageOf(const wxString& itemId) const { return m_code + "_" + itemId + ".html"; }

    /// Writes the pages, and returns their part of the contents.
    wxString writeTopics(const HelpEntries& entries) {
        // A topic without children adds nothing, rather than an empty list; this also ends the
        // recursion.
        if (entries.empty()) return {};
        // The contents are collected in memory, because the archive takes one entry at a time and
        // the pages are being written meanwhile.
        wxString contents;
        for (const HelpEntry& entry : entries) {
            writePage(entry);
            const wxString line = sitemapEntry(entry.label, pageOf(entry.topic.itemId));
            m_index += line;
            contents += line + writeTopics(entry.children);
        }
        return "<ul>\n" + contents + "</ul>\n";
    }

    void writePage(const HelpEntry& entry) {
        HelpItemTexts texts = m_files.loadScope(entry.topic, HelpReading::editing);
        // The viewer cannot choose an edition, so the notation is resolved here, before the markup
        // is made into a page.
        texts.body = forBothEditions(texts.body);
        const wxString markup = pageMarkup(texts, m_files.footerText()).value_or(wxString());
        // Gives links the name of the item they lead to, read from the file of the link's scope in
        // the same language; nothing when there is no such item.
        eHelpItem page{.text = markup, .titleOf = [this](const HelpAddress& address) {
                           const wxXmlNode* item = m_files.findItem({address.scope + ".xml", address.itemId});
                           return item ? std::optional(item->GetAttribute("name")) : std::nullopt;
                       }};
        // The colours are spelled out, since the viewer would take those of a dark desktop.
        put(pageOf(entry.topic.itemId), "<html><head><title>" + entry.label +
                                            "</title></head><body bgcolor=\"#FFFFFF\" text=\"#000000\">" +
                                            withLinksOfBook(page.bodyHtml()) + "</body></html>");
    }

    // A link to a topic of the general help gets the name of its page in this language. For others
    // the whole href goes, so the tag becomes a plain "<a>" around the text. The search resumes
    // one character further on, so a rewritten link is not found again.
    wxString withLinksOfBook(wxString html) const {
        const wxString opening = "<a href=\"";
        for (std::size_t at = html.find(opening); at != wxString::npos; at = html.find(opening, at + 1)) {
            const wxString target = html.Mid(at + opening.length()).BeforeFirst('"');
            const auto address = HelpAddress::parse(target);
            const bool isPage = address && address->scope == generalHelpScope;
            html.replace(at, opening.length() + target.length() + 1,
                         isPage ? opening + pageOf(address->itemId) + "\"" : "<a");
        }
        return html;
    }

    void put(const wxString& name, const wxString& text) {
        // The length must be that of the UTF-8 bytes, which can exceed the number of characters.
        const std::string bytes = withCharacterReferences(text).utf8_string();
        m_archive.PutNextEntry(name);
        m_archive.Write(bytes.data(), bytes.size());
    }

    wxZipOutputStream& m_archive;
    HelpFiles m_files;
    wxString m_code;
    wxString m_index;
};

void addPictures(wxZipOutputStream& archive, const HelpFolders& folders) {
    for (const wxString& path : filesIn(folders.imageFolder(), "*.png", wxDIR_DEFAULT)) {
        wxFileInputStream picture(path);
        archive.PutNextEntry(folders.pictureName(path));
        archive.Write(picture);
    }
}

} // namespace

wxString helpBookProject(int language) {
    return wxString(helpLanguages()[language].folderCode) + ".hhp";
}

Result<void> writeHelpBook(const wxString& helpFolder, const wxString& archive) {
    return replaceFile(archive, [&](wxOutputStream& file) {
        wxZipOutputStream zip(file);
        for (int language = 0; language < std::ssize(helpLanguages()); ++language)
            BookWriter(zip, HelpFolders(helpFolder, language)).write();
        // Taken from the first language's folders only; adding them per language would repeat the
        // entries.
        addPictures(zip, HelpFolders(helpFolder, 0));
        // Closing writes the zip's directory, without which the archive cannot be read. Its result
        // tells replaceFile whether the writing worked.
        return zip.Close();
    });
}
