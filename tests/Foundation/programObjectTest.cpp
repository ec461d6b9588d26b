/*
 * Checks that the newest living object of a type is the one in force.
 */
#include "Foundation/helpers/programObject.h"

#include <gtest/gtest.h>

TEST(ProgramObject, AnInnerObjectStandsInUntilItsOwnerIsGone) {
    int outer = 1;
    const ProgramObject<int> outerIsKnown(outer);
    {
        int inner = 2;
        const ProgramObject<int> innerIsKnown(inner);
        EXPECT_EQ(&ProgramObject<int>::get(), &inner);
    }
    EXPECT_EQ(&ProgramObject<int>::get(), &outer);
}

TEST(ProgramObjectDeathTest, OneThatDoesNotExistEndsTheProgramWithItsName) {
    // A type local to this test cannot have an object that another test made known.
    struct Unbuilt {};
    EXPECT_DEATH(ProgramObject<Unbuilt>::get(), "used before it exists.*Unbuilt");
}
