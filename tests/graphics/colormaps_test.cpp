#include "graphics/colormaps.h"

#include <gtest/gtest.h>

#include <set>

TEST(Colormaps, Ends) {
    struct Case {
        int scheme;
        double value;
        Argb color;
    };
    grcontext g;
    g.colorscalemin = 10;
    g.colorscalemax = 20;
    for (const Case &c :
         {Case{0, 10, 0xFF0000FF}, Case{0, 15, 0xFF7FFF7F}, Case{0, 20, 0xFFFF0000}, Case{1, 10, 0xFFFFFFFF},
          Case{1, 20, 0xFF000000}, Case{2, 10, 0xFF000032}, Case{2, 20, 0xFFFFFFFF}, Case{3, 10, 0xFF9B0000},
          Case{3, 20, 0xFFFFFF00}, Case{4, 10, 0xFF7F0000}, Case{4, 15, 0xFFFFFFFF}, Case{4, 20, 0xFF00007F},
          Case{4, 20.001, white}, Case{0, 9.999, white}}) {
        g.colorscheme = c.scheme;
        EXPECT_EQ(valuecolor(g, c.value), c.color) << c.scheme << " at " << c.value;
    }
    g.colorscheme = 1;
    g.colorscalemax = 10;
    EXPECT_EQ(valuecolor(g, 7), 0xFF7F7F7Fu);
    EXPECT_EQ(valuecolor(g, num::missing), white);
}

TEST(Colormaps, ManySeriesHaveColoursOfTheirOwn) {
    std::set<Argb> colors;
    for (int i = 0; i < 200; ++i) colors.insert(defaultcolor(i));
    EXPECT_EQ(colors.size(), 200);
    EXPECT_FALSE(colors.contains(white));
    EXPECT_EQ(defaultcolor(15), 0xFFC0C0C0u); // those of the files that there are
}

TEST(Colormaps, Gray) { EXPECT_EQ(graycolor(0xFFFF0000), 0xFF555555u); }
