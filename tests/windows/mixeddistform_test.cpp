#include "windows/shared/mixeddistform.h"

#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(MixedIndices, AreAskedForTheTypesThatOccur) {
    Darv darv;
    auto &form = getform<TmixeddistForm>(darv.mainForm());
    std::optional<num::MixedIndices> chosen;
    form.execute(columntypes({"-", "Binary", "Group"}),
                 [&](const num::MixedIndices &indices) { chosen = indices; });

    OpenWindow window(&form);
    EXPECT_TRUE(window.isEnabled("Continuous or unspecified variables"));
    EXPECT_FALSE(window.isEnabled("Ordinal variates"));
    EXPECT_FALSE(window.isEnabled("Nominal variates"));
    window.set("Continuous or unspecified variables", "Bray-Curtis");
    window.set("Binary variates", "Dice");
    EXPECT_FALSE(chosen);
    window.press("Close");

    ASSERT_TRUE(chosen);
    EXPECT_EQ(chosen->continuous, num::SimilarityIndex::BrayCurtis);
    EXPECT_EQ(chosen->nominal, num::SimilarityIndex::Hamming);
    EXPECT_EQ(chosen->binary, num::SimilarityIndex::Dice);
    EXPECT_FALSE(window.isShown());
}

} // namespace
