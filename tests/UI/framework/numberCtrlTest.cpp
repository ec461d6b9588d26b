#include "UI/framework/numberCtrl.h"

#include "support/common/foundation.h"
#include "support/windows/keyboard.h"

#include <gtest/gtest.h>

TEST(NumberCtrl, TakesWholeNumbersOfItsRange) {
    const TestFoundation settings;
    wxFrame frame(nullptr, wxID_ANY, "Number");
    auto* field = new wxNumberCtrl(&frame);
    frame.Show();
    field->SetFocus();
    ASSERT_TRUE(waitFor([&] { return frame.IsActive() && field->HasFocus(); }));
    const std::tuple<int, int, const char*, long> cases[] = {{50, -50, "-5", -5},
                                                             {-50, 50, "0a5", 5},
                                                             {-50, 50, "2.5", 3},
                                                             {1000, 15000, "-20000", 1000},
                                                             {1000, 15000, "12", 1000}};
    for (const auto& [a, b, typed, value] : cases) {
        field->setRange(a, b);
        field->setValue(0);
        field->SetInsertionPointEnd();
        typeText(typed);
        pressKey(WXK_RETURN);
        EXPECT_TRUE(waitFor([&] { return field->GetValue() == std::to_string(value); })) << typed;
    }
    field->setRange(1000, 15000);
    field->SetValue("6500 RPM");
    EXPECT_TRUE(field->commit());
    field->SetValue("7");
    EXPECT_FALSE(field->commit()) << "nobody has seen the number that would be stored";
    EXPECT_EQ(field->GetValue(), "1000");
    EXPECT_TRUE(field->limits->IsShown());
    EXPECT_TRUE(field->commit());
    field->SetValue("7");
    field->validateRange(); // as when the focus leaves
    field->SetValue("2000");
    EXPECT_FALSE(field->limits->IsShown());
    EXPECT_TRUE(field->commit());
}
