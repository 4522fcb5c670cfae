/*
 * Loads sample sheets and checks the sentence in which each window tells the user what part every
 * column plays, as the order of the columns decides it.
 */
#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(StratigraphicRoles, SayWhatTheOrderDecides) {
    Darv darv;
    darv.load("windows/MenuItemCONOP.txt");
    EXPECT_EQ(darv.choose("Stratigraphy", "Constrained optimization").roles(),
              "first appearance: A, last appearance: A end, others: B to C end; 3 taxa");
    darv.load("windows/MenuItemUA.txt");
    EXPECT_EQ(darv.choose("Stratigraphy", "Unitary Associations").roles(),
              "sections: Section, taxa: A to G; each section's uppermost sample comes first");
}

} // namespace
