/*
 * Loads an XML document while a temporary log target collects the toolkit's messages, and turns a
 * failed load into a text for the user.
 */
#include "Application/memoryMap/definitionFile.h"

#include "Foundation/helpers/xmlHelpers.h"
#include "Foundation/texts/textNames.h"

#include <wx/filename.h>
#include <wx/log.h>

namespace {

/// The toolkit reports what is wrong with a document only to the log.
class LogCatcher : public wxLog {
public:
    // Logging is switched on as well, since a disabled log would drop the message; the destructor
    // restores both.
    LogCatcher() : m_previous(SetActiveTarget(this)), m_wasEnabled(EnableLogging()) {}
    ~LogCatcher() override {
        EnableLogging(m_wasEnabled);
        SetActiveTarget(m_previous);
    }

    const wxString& firstMessage() const { return m_message; }

protected:
    void DoLogRecord(wxLogLevel, const wxString& message, const wxLogRecordInfo&) override {
        if (m_message.empty()) m_message = message;
    }

private:
    wxLog* m_previous;
    bool m_wasEnabled;
    wxString m_message;
};

} // namespace

Result<std::unique_ptr<wxXmlDocument>> loadDefinitionFile(const wxString& path) {
    // Must stand before the load, and live until its message has been read below.
    const LogCatcher log;
    if (auto document = loadXmlFile(path)) return document;
    if (!wxFileName::FileExists(path)) return Failure{localizedText(Text::fileNotOpened, path)};
    return Failure{wxFileName(path).GetFullName() + ": " + log.firstMessage()};
}
