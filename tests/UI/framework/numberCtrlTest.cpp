/*
 * Types texts into a number field and checks what commit makes of them. A number in range is
 * taken; anything else is refused, with the reason shown in a notice line. Each round clears the
 * field with real keys first, so commit sees an edit by the user.
 */
#include "UI/framework/numberCtrl.h"

#include "UI/framework/noticeLine.h"
#include "support/common/foundation.h"
#include "support/windows/controls.h"
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>

TEST(NumberCtrl, TakesANumberAsItWasMeantOrSaysWhyNot) {
    const TestFoundation settings;
    wxFrame frame(nullptr, wxID_ANY, "Number");
    auto* field = new wxNumberCtrl(&frame, 20000);
    frame.Show();
    field->SetFocus();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive() && field->HasFocus(); }));
    // The upper bound comes first: 12 is too small and 20001 too large.
    field->setRange(15000, 1000);
    EXPECT_TRUE(field->commit()) << "what nobody has changed stays";

    const std::pair<const char*, std::optional<int>> cases[] = {
        {"6500", 6500}, {"20001", {}},    {"6,500", {}},   {"12", {}},
        {"", {}},       {"6500 rpm", {}}, {"7000.4", 7000}};
    for (const auto& [typed, taken] : cases) {
        field->SelectAll();
        pressKey(WXK_DELETE);
        typeText(typed);
        EXPECT_EQ(field->commit(), taken.has_value()) << typed;
        if (taken) {
            EXPECT_EQ(*field->value(), *taken);
        }
        // The text stays as typed even where the value differs, as with 7000.4, taken as 7000.
        EXPECT_EQ(field->GetValue(), typed);
        const auto notices = findAll<NoticeLine>(frame);
        EXPECT_EQ(notices.empty() ? wxString() : notices[0]->text(),
                  taken ? wxString() : field->value().error());
    }
}
