#include "windows/shared/indexchoice.h"

#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(MixedIndices, AreAskedForTheTypesThatOccur) {
    Darv darv;
    int asked = 0;
    darv.answerMixed = [&asked](OpenWindow window) {
        ++asked;
        EXPECT_TRUE(window.isEnabled("Continuous or unspecified variables"));
        EXPECT_FALSE(window.isEnabled("Ordinal variates"));
        EXPECT_FALSE(window.isEnabled("Nominal variates"));
        window.set("Continuous or unspecified variables", "Bray-Curtis");
        window.set("Binary variates", "Dice");
    };
    using enum num::SimilarityIndex;
    const QStringList types{"-", "Binary", "Group"};
    askIndex(Gower, types, {}, {});
    const num::MixedIndices chosen = askIndex(Mixed, types, {}, {}).mixed;

    EXPECT_EQ(asked, 1);
    EXPECT_EQ(chosen.continuous, BrayCurtis);
    EXPECT_EQ(chosen.nominal, Hamming);
    EXPECT_EQ(chosen.binary, Dice);
}

} // namespace
