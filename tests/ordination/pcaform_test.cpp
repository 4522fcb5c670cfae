#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

class Pca : public testing::Test {
protected:
    void typeIris() { darv.type(testFile("iris.txt").replace("Species", "Species:Group")); }
    OpenWindow open() { return darv.choose("Multivariate", "Ordination", "Principal components (PCA)"); }

    Darv darv;
};

// Expected values: R's prcomp.
TEST_F(Pca, ResultsOfIrises) {
    typeIris();
    OpenWindow pca = open();
    EXPECT_EQ(pca.copy(), "PC\tEigenvalue\t% variance\r\n1\t4.22824\t92.462\r\n2\t0.242671\t5.3066\r\n"
                          "3\t0.0782095\t1.7103\r\n4\t0.0238351\t0.52122\r\n");
    EXPECT_FALSE(pca.isEnabled("Missing values"));

    pca.tab("Scores");
    EXPECT_EQ(pca.cell("150", "PC 1"), "1.3902");
    pca.set("Eigenvalue scale", true);
    pca.tab("Scores");
    EXPECT_EQ(pca.cell("150", "PC 1"), "0.67607");

    pca.tab("Loadings");
    EXPECT_EQ(pca.cell("Sepal.Width", "PC 2"), "0.73016");
    pca.set("Correlations", true);
    pca.tab("Loadings");
    EXPECT_EQ(pca.cell("Sepal.Width", "PC 2"), "0.82523");
    EXPECT_EQ(darv.messages(), QStringList{});
}

TEST_F(Pca, CorrelationMatrix) {
    darv.type("Murder\tAssault\tUrbanPop\tRape\n" + testFile("usarrests.txt").replace(' ', '\t'));
    OpenWindow pca = open();
    EXPECT_FALSE(pca.isEnabled("Groups"));
    EXPECT_EQ(pca.notes(), QStringList{"95% of the variance is in Assault: the other columns hardly count. "
                                       "\"Correlation\" weighs all alike"});
    pca.set("Matrix", "Correlation");
    pca.press("Recompute");
    EXPECT_EQ(pca.notes(), QStringList());
    EXPECT_EQ(pca.cell("1", "Eigenvalue"), "2.48024");
    EXPECT_EQ(pca.cell("4", "% variance"), "4.3358");
}

TEST_F(Pca, GroupsAndBootstrap) {
    typeIris();
    OpenWindow pca = open();
    pca.set("Bootstrap N:", "100");
    pca.press("Recompute");
    const double lower = pca.cell("1", "Eig 2.5%").toDouble(), upper = pca.cell("1", "Eig 97.5%").toDouble();
    EXPECT_GT(lower, 88);
    EXPECT_LT(lower, 92.462);
    EXPECT_GT(upper, 92.462);
    EXPECT_LT(upper, 96);
    EXPECT_EQ(darv.messages(), QStringList{});

    pca.set("Groups", "Between-group");
    pca.press("Recompute");
    EXPECT_EQ(pca.copy(), "PC\tEigenvalue\t% variance\r\n1\t5.87\t99.143\r\n2\t0.0507295\t0.85681\r\n");
    const QStringList refusal{"Bootstrapping not yet supported for within- or between-group PCA"};
    EXPECT_EQ(darv.messages(), refusal);
    pca.press("Recompute"); // the number of replicates is 0 now
    EXPECT_EQ(darv.messages(), QStringList{});

    pca.set("Bootstrap N:", "-1");
    pca.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Invalid numerical value"});
}

// Expected values: R's cor of the variables with the scores.
TEST_F(Pca, CorrelationsWithGroups) {
    typeIris();
    OpenWindow pca = open();
    pca.set("Correlations", true);
    for (const auto &[groups, r] : {std::pair{"Between-group", "0.99834"}, {"Within-group", "0.97215"}}) {
        pca.set("Groups", groups);
        pca.press("Recompute");
        pca.tab("Loadings");
        EXPECT_EQ(pca.cell("Petal.Length", "PC 1"), r);
    }
}

TEST_F(Pca, PlotsFollowTheirOptions) {
    typeIris();
    OpenWindow pca = open();
    const auto changesPicture = [&](const char *option) {
        const QImage before = pca.copyImage();
        pca.set(option, true);
        return pca.copyImage() != before;
    };
    pca.tab("Scatter plot");
    for (const char *option : {"95% ellipses", "Convex hulls", "Min. spanning tree", "Row labels",
                               "Group labels", "Biplot", "Eigenvalue scale"})
        EXPECT_TRUE(changesPicture(option)) << option;
    pca.set("Y axis:", "PC 4");
    EXPECT_EQ(pca.graph().ylabeltext, "Component 4");
    pca.tab("Loadings plot");
    EXPECT_TRUE(changesPicture("Correlations"));
    pca.tab("Scree plot");
    EXPECT_TRUE(changesPicture("Broken stick"));
    const_cast<grcontext &>(pca.graph()).logx = true;
    pca.set("Broken stick", false);
    EXPECT_LE(pca.graph().xscaleend, 1); // an exponent
}

TEST_F(Pca, ScaledBiplotHasTheLoadingsTimesTheDeviations) {
    darv.type("Murder\tAssault\tUrbanPop\tRape\n" + testFile("usarrests.txt").replace(' ', '\t'));
    OpenWindow pca = open();
    pca.set("Biplot", true);
    pca.set("Eigenvalue scale", true);
    std::vector<grobject> lines = pca.graph().grobjects;
    std::erase_if(lines, [](const grobject &item) { return item.otyp != otype::Line; });
    ASSERT_EQ(lines.size(), 4U);
    EXPECT_NEAR(lines[1].x2, 2.728003, 1e-6); // 70% of the points' height
    EXPECT_NEAR(lines[2].x2, 0.127011, 1e-6);
    EXPECT_NEAR(lines[2].y2, 0.454496, 1e-6);
}

TEST_F(Pca, ScreePlotForgetsTheTicksOfFormerData) {
    typeIris();
    OpenWindow pca = open();
    pca.tab("Scree plot");
    EXPECT_EQ(pca.graph().mintick, 6);
    darv.type(testFile("mites.txt").replace(' ', '\t'));
    open();
    pca.tab("Scree plot");
    ASSERT_GT(pca.graph().xscaleend, 19);
    EXPECT_EQ(pca.graph().mintick, grcontext().mintick);
}

TEST_F(Pca, DetachedTabStaysInUse) {
    typeIris();
    OpenWindow pca = open();
    const QStringList tabs = pca.tabs();
    pca.tab("Scatter plot");
    pca.press("Detach tab");
    EXPECT_FALSE(pca.tabs().contains("Scatter plot"));
    pca.set("X axis:", "PC 3");
    pca.press("Reattach tab");
    EXPECT_EQ(pca.tabs(), tabs);
    EXPECT_EQ(pca.graph().xlabeltext, "Component 3");
}

// A selection that is refused opens no window, and leaves an open one as it was.
TEST_F(Pca, Refusals) {
    const QStringList sheets{"a\n1\n2\n3\n", "a\tb\tc\n1\t?\t5\n2\t?\t3\n", "a\tb\n1\t2\n1\t2\n"};
    const QStringList messages{"At least 2 rows and 2 columns required; selected: 1 column of numbers",
                               "No values for variable b", "Total variance is zero"};
    for (const QString &sheet : sheets) {
        darv.type(sheet);
        EXPECT_FALSE(open().isShown());
    }
    EXPECT_EQ(darv.messages(), messages);

    typeIris();
    OpenWindow pca = open();
    for (const QString &sheet : sheets) {
        darv.type(sheet);
        open();
    }
    EXPECT_EQ(darv.messages(), messages);
    pca.press("Recompute");
    EXPECT_EQ(pca.cell("1", "Eigenvalue"), "4.22824");
}

TEST_F(Pca, OneComponent) {
    darv.type("a\tb\n1\t2\n2\t5\n");
    OpenWindow pca = open();
    EXPECT_EQ(pca.copy(), "PC\tEigenvalue\t% variance\r\n1\t5\t100\r\n");
    pca.tab("Scatter plot");
    EXPECT_EQ(pca.graph().ylabeltext, "Component 1");
}

} // namespace
