/*
 * Checks which firmware version a project is opened with, given the project's version, the loaded
 * one, that of a connected ECU if there is one, and whether a definition for the project exists.
 */
#include "Application/shell/openProjectPlan.h"

#include <gtest/gtest.h>

namespace {

TEST(OpenProjectPlan, FollowsTheVersionsAtHand) {
    struct Case {
        int project, loaded;
        std::optional<int> ecu;
        int target;
        // The version used if the user answers no. It stays empty in the ECU rows although they
        // ask.
        std::optional<int> ifNo;
        std::vector<wxString> inQuestion; ///< none: nothing is asked
        bool hasDefinition = true;
    };
    // With an ECU the target is its version and a question always comes, even if all versions
    // agree. Without one, 3070 against 3075 asks which to use, while a project lacking its
    // definition goes to 3075 unasked.
    const Case cases[] = {
        {3075, 3075, {}, 3075, {}, {}},
        {3070, 3075, {}, 3075, 3070, {"3.070", "3.075"}},
        {3072, 3070, {}, 3075, {}, {}, false},
        {3075, 3070, {}, 3075, {}, {}}, // both answers would do the same
        {3072, 3075, 3075, 3075, {}, {"FW 3.072", "FW 3.075"}},
        {3075, 3070, 3070, 3070, {}, {"Proceed?"}}, // newer than the ECU
        {3075, 3075, 3075, 3075, {}, {"Proceed?"}},
    };
    for (const Case& each : cases) {
        const OpenProjectPlan plan =
            planProjectOpening(each.project, each.loaded, each.ecu, each.hasDefinition);
        SCOPED_TRACE(plan.question);
        EXPECT_EQ(plan.target, each.target);
        EXPECT_EQ(plan.ifNo, each.ifNo);
        EXPECT_EQ(plan.question.empty(), each.inQuestion.empty());
        for (const wxString& words : each.inQuestion)
            EXPECT_TRUE(plan.question.Contains(words)) << words;
    }
}

} // namespace
