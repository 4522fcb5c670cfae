// The plots that show values as colours or sizes.
#include "harness/darv.h"
#include "plots/items.h"

#include <gtest/gtest.h>

namespace {

TEST(MatrixPlot, ColoursSpanTheKnownValues) {
    Darv darv;
    darv.type("a\tb\n2000000\t\n3000000\t4000000\n");
    OpenWindow window = darv.choose("Plot", "Matrix plot");
    window.set("Contours", true);
    const grcontext &g = window.graph();
    EXPECT_EQ(g.colorscalemin, 2e6);
    EXPECT_EQ(g.colorscalemax, 4e6);
    EXPECT_EQ(boxesOf(g, otype::Matrix), (Boxes{{0, -2, 2, 0}}));
}

TEST(BubblePlot, SizeShowsTheThirdColumn) {
    Darv darv;
    darv.type("x\ty\tz\n1\t2\t3\n2\t3\t-1\n3\t4\t5\n4\t5\t\n");
    OpenWindow window = darv.choose("Plot", "Bubble plot");
    window.set("Bubble size", "50");
    const auto radii = [&] {
        std::vector<double> result;
        for (const grobject &item : window.graph().grobjects)
            if (item.otyp == otype::Bubble) result.push_back(item.detail().r);
        return result;
    };
    EXPECT_EQ(radii(), (std::vector<double>{5, 3, 0}));
    window.set("Subtract minimum", true);
    EXPECT_EQ(radii(), (std::vector<double>{6, 4, 0}));
    window.set("Color map", true);
    EXPECT_EQ(radii(), (std::vector<double>{50, 50, 50}));
    EXPECT_EQ(window.graph().colorscalemin, -1);

    darv.type("x\ty\td13C\n1\t2\t-28\n2\t3\t-25\n");
    darv.choose("Plot", "Bubble plot");
    EXPECT_EQ(window.graph().colorscalemax, -25);

    darv.selectColumns({"x", "y"});
    darv.choose("Plot", "Bubble plot");
    EXPECT_EQ(darv.messages(), QStringList{"3 columns required"});
}

} // namespace
