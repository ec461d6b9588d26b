/*
 * Writes a changed copy of a sample, converts it and keeps the converted map and the report for
 * the test. importSample changes values and cells by name and hands the copy to importFile, which
 * tests also call with a path of their own and which replaces both results. expectValues and row
 * need an import that succeeded, while said and beginsWithAbort work after a refusal too.
 */
#pragma once

#include "Application/liveData/liveData.h"
#include "Foundation/helpers/xmlHelpers.h"
#include "Project/import/projectImport.h"
#include "support/common/foundation.h"
#include "support/common/memoryMaps.h"
#include "support/common/paths.h"

#include <gmock/gmock.h>

#include <map>

/// The two sample projects, changed as a test likes, and imported.
class OldProjects : public testing::Test {
protected:
    static constexpr char v1[] = "aspirated4.qor", v2[] = "turbo4.qorn";
    /// Raw values by name.
    using Values = std::map<wxString, int>;
    using Change = std::function<void(wxXmlNode& symbol)>;

    // EXPECT, because ASSERT contains a return that a constructor does not allow.
    OldProjects() { EXPECT_TRUE(channels.parseXMLFile(foundation.program.liveDefinition(3075))); }

    static wxString samplePath(const wxString& sample) {
        return sourceFolder() + "/tests/Project/import/" + sample;
    }

    static void setAttribute(wxXmlNode& node, const wxString& name, const wxString& text) {
        // AddAttribute appends without looking for the same name, so the old attribute has to go
        // first.
        node.DeleteAttribute(name);
        node.AddAttribute(name, text);
    }

    /// A copy of the sample in which `change` has seen the root and every symbol.
    wxString changed(const wxString& sample, const Change& change) {
        const auto document = loadXmlFile(samplePath(sample));
        change(*document->GetRoot());
        for (const wxXmlNode& list : XmlChildren(document->GetRoot()))
            for (wxXmlNode& symbol : XmlChildren(&list, "symbol"))
                change(symbol);
        // Saved under the sample's name, so the next copy of the same sample replaces this one.
        document->Save(foundation.folder.path(sample));
        return foundation.folder.path(sample);
    }

    bool importFile(const wxString& path, int firmwareVersion = 3075) {
        report = {};
        converted = convertOldProject({path, firmwareVersion, channels}, report);
        return converted != nullptr;
    }

    /// `cells` replaces the data of tables.
    bool importSample(const wxString& sample, Values values = {}, std::map<wxString, wxString> cells = {}) {
        const wxString path = changed(sample, [&](wxXmlNode& symbol) {
            const bool isTable = symbol.HasAttribute("data");
            const wxString name = symbol.GetAttribute("name");
            // extract takes each used entry out of the map; what is left at the end are names that
            // no symbol had.
            if (!isTable && values.contains(name))
                setAttribute(symbol, "value", wxString() << values.extract(name).mapped());
            if (isTable && cells.contains(name)) setAttribute(symbol, "data", cells.extract(name).mapped());
        });
        EXPECT_TRUE(values.empty() && cells.empty()) << "the sample lacks a name";
        return importFile(path);
    }

    std::string said() const { return report.plainText().utf8_string(); }
    bool beginsWithAbort() const {
        return report.plainText().StartsWith(localizedText(Text::warningPrefix) +
                                             localizedText(Text::importAborted));
    }
    static auto says(Text text) { return testing::HasSubstr(localizedText(text).utf8_string()); }

    void expectValues(const Values& expected) const {
        // The fallback -99999 makes a name that the map lacks show up as a mismatch.
        for (const auto& [name, raw] : expected)
            EXPECT_EQ(converted->getRawValueByName(name, -99999), raw) << name;
    }

    /// The raw cells of a row of the new project.
    std::vector<int> row(const char* name, int y = 0) const {
        const eMemoryMapTblEntry& table = *converted->getTable(name);
        std::vector<int> cells;
        for (int x = 0; x < table.width; ++x)
            cells.push_back(table.getRawCell(x, y));
        return cells;
    }

    // Declared first, so it is built before the other members and outlives them.
    TestFoundation foundation;
    eLogMap channels;
    ImportReport report;
    // Null after a refused import.
    std::unique_ptr<eMemoryMap> converted;
};
