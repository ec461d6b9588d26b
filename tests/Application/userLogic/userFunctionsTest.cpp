/*
 * Checks the 380-byte table of user functions: 12 functions of 13 bytes, followed by a pool of 32
 * operators of 7 bytes that they share. Each function refers to a run of the pool by its start and
 * count, so inserting or removing an operator in one function moves the runs behind it. The
 * fixture lets eUserFunctions work directly on its own byte array, which is why the tests can
 * change or compare bytes and see the same table through the methods. The XML tests save and load
 * that table as an element of a project.
 */
#include "Application/userLogic/userFunctions.h"
#include "Application/userLogic/operatorFields.h"
#include "Application/userLogic/userFunctionsXml.h"

#include <gmock/gmock.h>
#include <wx/xml/xml.h>

namespace {

using testing::ElementsAre;

using Bytes = std::array<std::uint8_t, 380>;

class UserFunctions : public testing::Test {
protected:
    /// Appends operators that tell in their value whose they are: 100 × function + position.
    void fill(std::initializer_list<int> counts) {
        // ASSERT_TRUE below leaves only this helper, not the calling test. Calling fill again adds
        // to what is there, since each count is appended to its function.
        int n = 0;
        for (const int count : counts) {
            for (int i = 0; i < count; ++i) {
                eUserOperatorRecord added{};
                added.value = 100 * n + i;
                // All ten bits are set in channel and trueDelay, so a bit lost on the way shows in
                // the comparisons of whole tables.
                added.channel = 1023;
                added.trueDelay = 1023;
                // The group has three bits, hence 0 to 7.
                ASSERT_TRUE(functions.insertOperator(n, i % 8, added));
            }
            ++n;
        }
    }

    // Goes through the pool in table order and ignores the functions, so a gap or a wrong order
    // between them becomes visible.
    std::vector<int> pool() {
        std::vector<int> values;
        for (const eUserOperatorRecord& each : functions.table().operators)
            if (each.inUse) values.push_back(each.value);
        return values;
    }

    // Declared before functions, which refers to it.
    Bytes bytes{};
    eUserFunctions functions{bytes};
};

// The name has 8 bytes in a single-byte encoding, so the ninth character, the 2, is cut off. The
// output shares its byte with the invert bit 0x80, and the last byte has the action above a 5-bit
// operator count.
TEST_F(UserFunctions, FieldsLieWhereTheEcuExpectsThem) {
    eUserOperatorRecord added{};
    added.value = -2;
    added.channel = 0x155;
    added.trueDelay = 1023;
    added.falseDelay = 1;
    added.operation = static_cast<int>(UserOperation::hysteresis);
    ASSERT_TRUE(functions.insertOperator(1, 5, added));
    functions.setFunctionName(1, L"Ölpumpe 2");
    functions.function(1).output = 22;
    functions.function(1).invert = 1;
    functions.function(1).value = 0x1234;
    functions.function(1).action = 4;

    EXPECT_THAT(std::vector(bytes.begin() + 13, bytes.begin() + 26),
                ElementsAre(0xD6, 'l', 'p', 'u', 'm', 'p', 'e', ' ', 0x80 | 22, 0x34, 0x12, 0, 4 << 5 | 1));
    // The pool begins at 12 * 13 = 156. The 0x40 was not set by the test: it is the in-use bit,
    // which insertOperator adds.
    EXPECT_THAT(std::vector(bytes.begin() + 156, bytes.begin() + 163),
                ElementsAre(0xFE, 0xFF, 0x55, 0xFD, 0x1F, 0x40, 5 << 5 | 18));
    EXPECT_EQ(functions.functionName(1), L"Ölpumpe ");
}

// The new operator goes behind 400, the last of function 4, and pushes 500 and 600 on. Function 5
// then starts at 6 instead of 5, and even the empty function 11 moves to the end of the pool at 8.
TEST_F(UserFunctions, OperatorsOfAllFunctionsStayPacked) {
    fill({2, 0, 2, 0, 1, 1, 1});
    eUserOperatorRecord added{};
    added.value = 999;
    ASSERT_TRUE(functions.insertOperator(4, 0, added));
    EXPECT_THAT(pool(), ElementsAre(0, 1, 200, 201, 400, 999, 500, 600));
    EXPECT_EQ(functions.function(5).firstOperator, 6);
    EXPECT_EQ(functions.function(11).firstOperator, 8);

    functions.removeOperator(2, 0);
    EXPECT_THAT(pool(), ElementsAre(0, 1, 201, 400, 999, 500, 600));
    functions.removeAllOperators(0);
    EXPECT_THAT(pool(), ElementsAre(201, 400, 999, 500, 600));
    // With function 0 emptied and function 1 empty from the start, function 2 begins the pool.
    // Five operators remain, which leaves 27 of 32.
    EXPECT_EQ(functions.function(2).firstOperator, 0);
    EXPECT_EQ(functions.freeOperatorCount(), 27);
}

TEST_F(UserFunctions, RefusesOperatorsWithoutRoom) {
    // 31 is the most that the 5-bit count can hold, although the pool still has one place.
    fill({31});
    const Bytes before = bytes;
    EXPECT_FALSE(functions.insertOperator(0, 0, {})) << "the count would wrap to 0";
    EXPECT_EQ(bytes, before);
    // The leading 0 skips function 0, and function 1 takes the last place. Function 2 is then
    // refused although it has no operators itself.
    fill({0, 1});
    EXPECT_FALSE(functions.insertOperator(2, 0, {})) << "the pool is full";
}

TEST_F(UserFunctions, GroupsCloseUp) {
    for (const int group : {0, 2, 2, 7})
        ASSERT_TRUE(functions.insertOperator(3, group, {}));
    // One more than the highest group in use, here 7 + 1. Closing up keeps operators of one group
    // together: 0, 2, 2, 7 become 0, 1, 1, 2.
    EXPECT_EQ(functions.maxOrGroup(3), 8);
    functions.compactOrGroups(3);
    std::vector<int> groups;
    for (int i = 0; i < functions.operatorCount(3); ++i)
        groups.push_back(functions.orGroupOf(3, i));
    EXPECT_THAT(groups, ElementsAre(0, 1, 1, 2));
}

TEST_F(UserFunctions, ADamagedTableLeadsNowhereElse) {
    // Each start now points past the pool and each count is 31. No call may follow them there, and
    // the insert afterwards finds the whole pool free.
    bytes.fill(0xFF);
    for (int n = 0; n < 12; ++n) {
        functions.compactOrGroups(n);
        functions.removeOperator(n, 3);
    }
    EXPECT_TRUE(functions.insertOperator(11, 0, {}));
    EXPECT_EQ(functions.freeOperatorCount(), 31);

    // Two runs that overlap: from 20 only 32 - 20 = 12 operators fit, and from 5 there are 27.
    // Together that is more than the pool, and the next change has to settle it at 32.
    functions.table().functions[2].firstOperator = 20;
    functions.table().functions[2].operatorCount = 31;
    functions.table().functions[3].firstOperator = 5;
    functions.table().functions[3].operatorCount = 31;
    EXPECT_EQ(functions.operatorCount(2), 12);
    functions.removeOperator(2, 0);
    EXPECT_EQ(functions.operatorCount(2) + functions.operatorCount(3), 32);
    // One byte short of the table is enough to be refused.
    EXPECT_FALSE(eUserFunctions(std::span(bytes).first(379)).isBound());
}

TEST_F(UserFunctions, ProjectElementKeepsEveryByte) {
    // 2 + 27 + 3 operators fill the pool, so its last place is saved and loaded too.
    fill({2, 0, 31 - 4, 0, 0, 0, 0, 0, 0, 0, 0, 3});
    functions.setFunctionName(0, "PUMP1234");
    functions.function(0).output = 22;
    functions.function(0).invert = 1;
    functions.function(11).value = -50;
    functions.function(11).action = 2;
    // Even the spare bit has to survive.
    functions.table().operators[1].spare = 1;
    const Bytes before = bytes;

    wxXmlNode root(wxXML_ELEMENT_NODE, "project");
    saveUserFunctions(functions, root, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
    // A pattern that is nowhere zero shows whether loading also writes the zeros.
    bytes.fill(0x55);
    loadUserFunctions(functions, root);
    EXPECT_EQ(bytes, before);

    loadUserFunctions(functions, wxXmlNode(wxXML_ELEMENT_NODE, "project"));
    EXPECT_EQ(bytes, Bytes{}) << "a project without the element has empty functions";
}

TEST_F(UserFunctions, ProjectElementHoldsWhatWasSelected) {
    fill({1, 1, 1});
    bytes[13] = 3; // a control character in function 1's name
    wxXmlNode root(wxXML_ELEMENT_NODE, "project");
    // Function 40 does not exist and is passed over. Operators are saved with their function and
    // keep their number in the pool, so operator 0 of the unselected function 0 is missing.
    saveUserFunctions(functions, root, {1, 2, 40});
    ASSERT_TRUE(root.GetChildren());
    std::string names;
    for (const wxXmlNode* child = root.GetChildren()->GetChildren(); child; child = child->GetNext())
        names += (child->GetName() + child->GetAttribute("id") + " ").utf8_string();
    EXPECT_EQ(names, "function1 function2 operator1 operator2 ");
    EXPECT_EQ(root.GetChildren()->GetChildren()->GetAttribute("name"), "");

    wxXmlNode empty(wxXML_ELEMENT_NODE, "project");
    saveUserFunctions(functions, empty, {});
    EXPECT_FALSE(empty.GetChildren());
}

TEST_F(UserFunctions, ProjectElementFromOutsideStaysInTheTable) {
    wxXmlNode root(wxXML_ELEMENT_NODE, "project");
    // Given its parent, the node attaches itself to root, which then owns it. AddChild below hands
    // over the elements in the same way.
    auto* list = new wxXmlNode(&root, wxXML_ELEMENT_NODE, "userFunctions");
    const auto add = [&](const char* name, const char* id, const char* attribute, const char* value) {
        auto* element = new wxXmlNode(wxXML_ELEMENT_NODE, name);
        element->AddAttribute("id", id);
        element->AddAttribute(attribute, value);
        list->AddChild(element);
    };
    // The ids lie just outside 0 to 11 for functions and 0 to 31 for operators, or below zero.
    add("function", "12", "output", "1");
    add("function", "-1", "output", "1");
    add("operator", "32", "value", "1");
    add("operator", "-5", "value", "1");
    loadUserFunctions(functions, root);
    EXPECT_EQ(bytes, Bytes{});

    // An id that is no number counts as 0. The output has seven bits, so of 130 = 128 + 2 only the
    // 2 remains.
    add("function", "x", "output", "130");
    loadUserFunctions(functions, root);
    EXPECT_EQ(functions.function(0).output, 2) << "a function without a number is the first one";
}

// Labels count from 1 and the index from 0. Text behind the number is allowed, but without "Fn"
// the answer is -1.
TEST(UserFunctionLabels, NameTheirFunction) {
    const std::pair<const char*, int> cases[] = {{"Fn 1", 0},      {"Fn 10", 9},        {"Fn 12", 11},
                                                 {"Function", -1}, {"Fn 3 (PUMP2)", 2}, {"5", -1}};
    for (const auto& [label, index] : cases)
        EXPECT_EQ(functionIndexFromName(label), index) << label;
    // 18 is hysteresis, the last operation, so 19 must get the fallback name.
    EXPECT_STREQ(userFunctionOperationName(18), "Hysteresis");
    EXPECT_STREQ(userFunctionOperationName(19), "Unknown function");
}

} // namespace
