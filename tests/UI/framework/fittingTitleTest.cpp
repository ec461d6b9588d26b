/*
 * Checks how fittingTitle shortens a title to a width in pixels, measured with a memory bitmap's
 * font, so no window is needed. The whole text is expected while it fits, then the text without
 * the part before the dash, then a shortening that keeps both ends.
 */
#include "UI/framework/fittingTitle.h"

#include "support/windows/windowTest.h"

#include <wx/dcmemory.h>

using testing::AllOf;
using testing::EndsWith;
using testing::StartsWith;

TEST(FittingTitle, LosesTheGroupFirstAndTheUnitNever) {
    wxBitmap picture(10, 10);
    wxMemoryDC dc(picture);
    dc.SetFont(*wxNORMAL_FONT);
    const wxString enrichment = "Short term trim - Maximum enrichment [%]";
    const wxString enleanment = "Short term trim - Maximum enleanment [%]";
    const auto widthOf = [&](const wxString& text) { return dc.GetTextExtent(text).x; };

    EXPECT_EQ(fittingTitle(enrichment, dc, widthOf(enrichment)), enrichment);
    EXPECT_EQ(fittingTitle(enrichment, dc, widthOf(enrichment) - 1), "Maximum enrichment [%]");

    const int narrow = widthOf("Maximum enrichment [%]") - 8;
    const wxString shortened = fittingTitle(enrichment, dc, narrow);
    EXPECT_LE(widthOf(shortened), narrow);
    EXPECT_THAT(shortened.utf8_string(), AllOf(StartsWith("Max"), EndsWith("ment [%]")));
    // The titles differ in "rich" and "lean" alone, so a cut that dropped the whole middle would
    // make them equal.
    EXPECT_NE(shortened, fittingTitle(enleanment, dc, narrow));

    EXPECT_THAT(fittingTitle("Engine RPM (RPM)", dc, 60).utf8_string(), EndsWith(" (RPM)"));
}
