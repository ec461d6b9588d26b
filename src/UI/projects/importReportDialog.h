#pragma once

class ImportReport;
class wxString;
class wxWindow;

/// Shows what an import did and did not bring over, until the user closes it. He can save it as a text file.
void showImportReport(wxWindow* parent, const wxString& title, const ImportReport& report);
