#include "harness/darv.h"

#include <gtest/gtest.h>

namespace {

TEST(SpatialRoles, NameTheColumnsInTheirOrder) {
    const QString pairs = "North\tEast\n1\t2\n4\t3\n2\t8\n",
                  triples = "North\tEast\tIron\n1\t2\t5\n4\t3\t6\n2\t8\t9\n";
    const struct {
        QStringList command;
        QString sheet, line;
    } cases[] = {
        {{"Point pattern analysis (2D)", "Nearest neighbours"}, pairs, "x: North, y: East"},
        {{"Point pattern analysis (2D)", "Ripley's K"}, pairs, "x: North, y: East"},
        {{"Point pattern analysis (2D)", "Kernel density"}, pairs, "x: North, y: East"},
        {{"Points with z values (2D+z)", "Spatial autocorrelation"}, triples, "x: North, y: East, z: Iron"},
        {{"Points with z values (2D+z)", "Gridding"}, triples, "x: North, y: East, z: Iron"},
        {{"Directional analysis", "Circular correlation"}, pairs, "data: North and East"},
        {{"Google Maps"}, pairs, "latitude: North, longitude: East"},
    };
    for (const auto &[command, sheet, line] : cases) {
        Darv darv;
        darv.type(sheet);
        OpenWindow window = darv.choose(QStringList("Geometry") + command);
        EXPECT_EQ(window.roles(), line) << command.last().toStdString();
    }
}

TEST(SpatialRoles, FollowTheFormatOfDirections) {
    Darv darv;
    darv.type("a\tb\n10\t20\n40\t30\n20\t80\n");
    OpenWindow window = darv.choose("Geometry", "Directional analysis", "Spherical, one sample");
    EXPECT_EQ(window.roles(), "trend: a, plunge: b");
    window.set("Data format", "Strike, dip (rhr)");
    EXPECT_EQ(window.roles(), "strike: a, dip: b");
}

} // namespace
