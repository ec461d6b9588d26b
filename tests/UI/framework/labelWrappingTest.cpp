/*
 * Checks that wrapLabel breaks text without spaces to fill its lines, and other text at its
 * spaces.
 */
#include "UI/framework/labelWrapping.h"

#include "support/windows/windowTest.h"

#include <wx/stattext.h>

TEST(LabelWrapping, ATextWithoutSpacesFillsItsLines) {
    wxFrame frame(nullptr, wxID_ANY, "Frame");
    const wxString hint =
        L"QOR がプライマリトリガーやカムシャフトセンサーの信号を検出すると、進行状況バーが進みます。\n\n"
        L"バーが進まない場合は、信号が検出されていません。";
    wxStaticText label(&frame, wxID_ANY, hint);
    constexpr int width = 200;
    wrapLabel(label, width);

    EXPECT_LE(label.GetBestSize().x, width);
    // Breaking at the existing line ends and spaces alone would not give this filling.
    EXPECT_GT(label.GetTextExtent(label.GetLabelText().BeforeFirst('\n')).x, width / 2);
    // With line breaks removed from both, equality shows that no character was lost.
    wxString text = label.GetLabelText(), whole = hint;
    text.Replace("\n", "");
    whole.Replace("\n", "");
    EXPECT_EQ(text, whole);
}

TEST(LabelWrapping, WordsStayWhole) {
    wxFrame frame(nullptr, wxID_ANY, "Frame");
    wxStaticText label(&frame, wxID_ANY, "Fuel && spark");
    // Too narrow for "spark", so the break moves back to the space. The doubled ampersand is a
    // literal one.
    wrapLabel(label, label.GetTextExtent("Fuel & spa").x);
    EXPECT_EQ(label.GetLabelText(), "Fuel &\nspark");
}
