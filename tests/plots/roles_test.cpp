#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(PlotRoles, NameTheColumnsInTheirOrder) {
    const QString four = "a\tb\tc\td\n1\t2\t3\t4\n5\t3\t2\t6\n2\t8\t7\t1\n";
    const struct {
        QStringList command;
        QString sheet, line;
    } cases[] = {
        {{"XY graph"}, four, "x: a, y: b, x: c, y: d"},
        {{"XY with error bars"}, four, "x: a, y: b, error of x: c, error of y: d"},
        {{"Graph"}, four, "data: a to d"},
        {{"Barchart/Boxplot"}, "len\tsite:Group\n1\tN\n2\tN\n3\tS\n", "data: len, groups: site"},
        {{"3D plots", "Scatter/bubble/line"}, four, "x: a, y: b, z: c, size: d"},
        {{"3D plots", "Surface plot"}, four, "heights: a to d; rows and columns are a regular grid"},
        {{"3D plots", "Parametric surface"},
         "a\tb\tc\td\te\tf\tg\n0\t0\t1\t0\t1\t2\t0\n1\t0\t1\t1\t1\t4\t0\n",
         "x: a, y: b, z: c, x: d, y: e, z: f"},
        {{"Mosaic plot"},
         "Hair:Group\tEye:Group\tn\ndark\tblue\t3\ndark\tbrown\t5\nfair\tblue\t4\nfair\tbrown\t2\n",
         "counts: n, tiles: Hair, strips: Eye"},
    };
    for (const auto &[command, sheet, line] : cases) {
        Darv darv;
        darv.type(sheet);
        EXPECT_EQ(darv.choose(QStringList("Plot") + command).roles(), line) << command.last().toStdString();
    }
}

TEST(PlotRoles, FollowTheOptions) {
    Darv darv;
    darv.type("sand\tsilt\tclay\tiron\n1\t2\t3\t4\n5\t3\t2\t6\n2\t\t7\t1\n2\t8\t7\t1\n");
    OpenWindow window = darv.choose("Plot", "Ternary plot");
    const QString corners = "top: sand, lower left: silt, lower right: clay";
    EXPECT_EQ(window.roles(), corners + ", size: iron");
    EXPECT_EQ(window.notes(),
              QStringList{"1 unknown value in silt: 1 row left out. An empty cell is unknown, not 0"});
    window.set("Gridded map", true);
    EXPECT_EQ(window.roles(), corners + ", color: iron");
    window.set("Density map", true);
    EXPECT_EQ(window.roles(), corners);

    darv.selectColumns({"sand", "silt", "iron"});
    window = darv.choose("Plot", "Bubble plot");
    EXPECT_EQ(window.roles(), "x: sand, y: silt, size: iron");
    window.set("Color map", true);
    EXPECT_EQ(window.roles(), "x: sand, y: silt, color: iron");
    window.set("Flip axes", true);
    EXPECT_EQ(window.roles(), "y: sand, x: silt, color: iron");

    darv.type("a\tb\tc\td\tsite:Group\n1\t2\t3\t4\tN\n5\t3\t2\t6\tS\n");
    window = darv.choose("Plot", "XY with error bars");
    window.set("Flip axes", true);
    EXPECT_EQ(window.roles(), "y: a, x: b, error of y: c, error of x: d, groups: site");
    window = darv.choose("Plot", "XY graph");
    window.set("Flip axes", true);
    EXPECT_EQ(window.roles(), "y: a, x: b, y: c, x: d, groups: site");
    window.set("Group by columns", true);
    EXPECT_EQ(window.roles(), "y: a, x: b, y: c, x: d");
    window.set("Group labels", true);
    EXPECT_EQ(window.roles(), "y: a, x: b, y: c, x: d, groups: site");
}

} // namespace
