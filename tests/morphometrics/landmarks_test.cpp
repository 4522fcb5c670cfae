#include "fixtures.h"

#include "graphics/scene/sceneview.h"

namespace {

class Landmarks : public testing::Test {
protected:
    OpenWindow open(const char *command, const char *menu = "Landmarks (2D)") {
        return darv.choose("Geometry", menu, command);
    }
    OpenWindow warps(const char *menu = "Landmarks (2D)") { return open("PCA (relative warps)", menu); }
    OpenWindow regression(const char *menu = "Landmarks (2D)") {
        return open("Linear regression, 1 indep.", menu);
    }

    Darv darv;
};

TEST_F(Landmarks, TransformTurnsItsFixedAnglesAgainstTheTypedOne) {
    for (const QString choice : {"-90", "Arbitrary"}) {
        darv.type("x1\ty1\tx2\ty2\n1\t1\t5\t1\n");
        OpenWindow window = darv.choose("Transform", "Landmarks", "Transform (2D)");
        window.set(choice, true);
        ASSERT_EQ(window.isEnabled("Angle"), choice == "Arbitrary");
        if (choice == "Arbitrary") {
            window.set("Angle", "90");
            window.set("Angle", "9-");
            EXPECT_EQ(darv.messages(), QStringList{"Invalid numerical value"});
        }
        window.press("OK");
        EXPECT_EQ(darv.cell(firstDataRow, firstDataColumn + 3), "2");
    }
}

TEST_F(Landmarks, GorillasFromTheFitToTheRegressionOnSize) {
    darv.load("gorillas.txt");
    ASSERT_TRUE(fitProcrustes(darv, {"Add size column"}).isEmpty());
    EXPECT_EQ(darv.cell(nameRow, firstDataColumn), "Size");
    EXPECT_EQ(darv.cell(firstDataRow, firstDataColumn), "235.1797");

    OpenWindow pca = warps();
    pca.tab("Summary");
    EXPECT_NEAR(pca.cell("1", "Eigenvalue").toDouble(), 0.000688, 1e-6);
    EXPECT_NEAR(pca.cell("2", "% variance").toDouble(), 22.909, 0.03); // shapes::procGPA
    pca.tab("Scores");
    EXPECT_NE(pca.cell("1", "PC 13"), "0");
    EXPECT_EQ(pca.cell("1", "PC 14"), "0"); // 16 coordinates without two of position and one of rotation
    EXPECT_TRUE(darv.messages().isEmpty());

    EXPECT_FALSE(regression().isShown()); // the size is not selected
    EXPECT_EQ(darv.messages(),
              QStringList{"Wrong number of columns. The independent variable, such as the size, comes first, "
                          "then x and y of each landmark; selected: 16 columns of numbers"});

    darv.selectAll();
    for (const char *command : {"PCA (relative warps)", "Thin-plate splines"}) {
        open(command);
        EXPECT_EQ(darv.messages(),
                  QStringList{"Wrong number of columns. A size column must not be selected"});
    }
    OpenWindow window = regression();
    window.tab("Statistics");
    for (const char *line : {"lambda:\t0.67", "df1:\t12", "df2:\t17", "(regr):\t0.7"})
        EXPECT_TRUE(window.text().contains(line)) << window.text().toStdString();

    window.tab("Deformations");
    window.set("Grid (relative warp)", false);
    for (const grobject &line : itemsOf(window.graph(), otype::Line)) EXPECT_EQ(line.x1, line.x2);
    window.set("Size", "300");
    const auto moved = itemsOf(window.graph(), otype::Line);
    ASSERT_EQ(moved.size(), 8);
    EXPECT_NE(moved[0].x1, moved[0].x2);
    EXPECT_TRUE(darv.messages().isEmpty());
}

TEST_F(Landmarks, TheSizeIsNotSelectedWhateverWas) {
    const Selection selections[] = {Selection::all(Sheet(3, 9)), Selection::ofRows(Sheet(3, 9), 3, 4),
                                    Selection::cells(3, 1, 4, 8)};
    for (const Selection &selection : selections) {
        darv.type("Bed:Group\tx1\ty1\tx2\ty2\na\t0\t0\t3\t4\nb\t1\t1\t7\t9\n");
        darv.document().select(selection);
        ASSERT_TRUE(fitProcrustes(darv, {"Add size column"}).isEmpty());
        const Sheet &sheet = darv.document().sheet();
        EXPECT_EQ(darv.document().selection().bounds(sheet).columns, (QList<int>{5, 6, 7, 8, 9}));
        EXPECT_EQ(darv.document().selection().bounds(sheet).bottom, 4);
    }
}

// summary(manova(cbind(Sepal.Width, Petal.Length, Petal.Width) ~ Sepal.Length), test = "Wilks"); in 2D
// without the Sepal.Width
TEST_F(Landmarks, RegressionOfFullRankIsTheUsualOne) {
    darv.load("iris.txt", {"Species"});
    const struct {
        const char *menu;
        QStringList columns, lines;
    } cases[] = {
        {"Landmarks (2D)",
         {"Sepal.Length", "Petal.Length", "Petal.Width"},
         {"lambda:\t0.2337", "F:\t241", "df1:\t2", "df2:\t147"}},
        {"Landmarks (3D)",
         {"Sepal.Length", "Sepal.Width", "Petal.Length", "Petal.Width"},
         {"lambda:\t0.1414", "F:\t295.5", "df1:\t3", "df2:\t146"}},
    };
    for (const auto &[menu, columns, lines] : cases) {
        darv.selectColumns(columns);
        OpenWindow window = regression(menu);
        window.tab("Statistics");
        for (const QString &line : lines)
            EXPECT_TRUE(window.text().contains(line)) << window.text().toStdString();
    }
}

// prcomp of the coordinates as they stand
TEST_F(Landmarks, WarpsDeformTheMeanShape) {
    darv.load("gorillas.txt");
    OpenWindow window = warps();
    EXPECT_EQ(window.graph().xlabeltext, "Component 1");
    window.tab("Loadings");
    EXPECT_CELL(window, "x1", "PC 1", 0.637486);
    window.set("Scatter plot/Eigenvalue scale", true);
    window.tab("Scores");
    EXPECT_CELL(window, "1", "PC 1", -1.010579);

    window.tab("Deformations");
    EXPECT_NEAR(itemsOf(window.graph(), otype::Dot)[0].x1, 23.833333, 1e-5);
    window.set("Eigenvalue scale", true);
    window.set("Score", "1");
    window.set("Grid lines", "4");
    const grcontext &g = window.graph();
    EXPECT_NEAR(itemsOf(g, otype::Dot)[0].x1, 42.753755, 1e-5);
    EXPECT_EQ(itemsOf(g, otype::Polygon).size(), 9);
    EXPECT_NEAR(g.scalex, g.scaley, 1e-9);
    EXPECT_TRUE(darv.messages().isEmpty());

    window.press("Recompute");
    EXPECT_EQ(window.value("Score").toDouble(), 0);
}

TEST_F(Landmarks, SayWhichDifferencesAreNoShape) {
    const auto notes = [&] {
        QStringList all;
        for (const char *command : {"PCA (relative warps)", "Thin-plate splines"})
            all += open(command).notes().filter("not only in shape");
        EXPECT_EQ(all.value(0), all.value(1));
        return all.value(0).section(u',', 0, 0);
    };
    darv.load("gorillas.txt");
    EXPECT_EQ(notes(), "The specimens differ in position and size");
    darv.choose("Transform", "Landmarks", "Bookstein fitting (2D)");
    EXPECT_EQ(notes(), "");
    fitProcrustes(darv);
    EXPECT_EQ(notes(), "");
    darv.load("gorillas.txt");
    fitProcrustes(darv, {"Keep size (only translate+rotate)"});
    EXPECT_EQ(notes(), "The specimens differ in size");
}

// The eigenvalues of crossprod(X) / (crossprod(known) - 1), with 0 in the gaps of the centred X.
TEST_F(Landmarks, PairwiseDeletion) {
    darv.load("airquality.txt", {"Month"});
    darv.document().editCell(firstDataRow, colorColumn, "Red"); // else a line tells how groups get colours
    darv.selectColumns({"Month", "Ozone", "Solar.R", "Wind"});
    OpenWindow window = warps("Landmarks (3D)");
    window.set("Missing values", "Pairwise deletion");
    window.set("Bootstrap N:", "10");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Bootstrapping not yet supported for pairwise deletion"});
    EXPECT_EQ(window.value("Bootstrap N:"), "0");
    EXPECT_EQ(window.notes().last(), "44 unknown values in Ozone and Solar.R: the scores take column means");
    window.tab("Scores");
    EXPECT_CELL(window, "5", "PC 1", -0.0147776);

    const std::tuple<const char *, double, double> modes[] = {{"Disregard", 8266.155, 7.381817},
                                                              {"Within-group", 7912.567, 7.874742},
                                                              {"Between-group", 470.3882, 0.158303}};
    for (const auto &[groups, first, last] : modes) {
        window.set("Groups", groups);
        window.press("Recompute");
        EXPECT_CELL(window, "1", "Eigenvalue", first);
        EXPECT_CELL(window, "3", "Eigenvalue", last);
    }

    window.close();
    darv.type("g:Group\tx\ty\tz\nA\t1\t?\t1\nA\t2\t?\t5\nB\t4\t3\t2\nB\t?\t5\t7\n");
    window = warps("Landmarks (3D)");
    window.set("Missing values", "Pairwise deletion");
    window.press("Recompute");
    window.set("Groups", "Within-group");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(),
              QStringList({"Pairwise deletion needs at least 2 complete rows for every pair of columns",
                           "No values for variable y in group A"}));
}

TEST_F(Landmarks, MacaquesInThreeDimensions) {
    darv.load("macaques.txt");
    EXPECT_EQ(
        warps("Landmarks (3D)").notes(),
        QStringList{"The specimens differ in position and size, not only in shape. Transform > Landmarks > "
                    "Procrustes (2D+3D) with \"3D\" leaves only the shape"});
    ASSERT_TRUE(fitProcrustes(darv, {"Add size column"}).isEmpty()); // opens at 3D for x1, y1, z1
    EXPECT_EQ(darv.cell(firstDataRow, firstDataColumn), "113.9148"); // shapes::centroid.size
    OpenWindow window = warps("Landmarks (3D)");
    window.tab("Summary");
    EXPECT_CELL(window, "1", "Eigenvalue", 0.00330062); // shapes::procGPA
    EXPECT_CELL(window, "3", "Eigenvalue", 0.00089777);
}

TEST_F(Landmarks, NamesTellTheFitItsDimensions) {
    OpenWindow fit(nullptr);
    const auto opensAt3D = [&](const QString &names) {
        darv.type(names + "\n0\t0\t1\t2\t3\t4\n1\t5\t3\t2\t7\t1\n");
        fit = darv.choose("Transform", "Landmarks", "Procrustes (2D+3D)");
        return fit.value("3D") == "1";
    };
    const QString plain = "A\tB\tC\tD\tE\tF";
    for (const char *names : {"x1\ty1\tz1\tx2\ty2\tz2", "LM1_x\tLM1_y\tLM1_z\tLM2_x\tLM2_y\tLM2_z",
                              "X1.X\tX1.Y\tX1.Z\tX2.X\tX2.Y\tX2.Z"}) {
        EXPECT_TRUE(opensAt3D(names)) << names;
        EXPECT_FALSE(opensAt3D(plain)) << names;
    }
    fit.set("3D", true);
    for (const QString &names : {plain, QString("X\tY\tZ\tAA\tAB\tAC")})
        EXPECT_TRUE(opensAt3D(names)); // as chosen
    EXPECT_FALSE(opensAt3D("apex_x\tapex_y\tzygion_x\tzygion_y\tnasion_x\tnasion_y"));
    EXPECT_FALSE(opensAt3D("X\tY\tZ\tAA\tAB\tAC"));
}

TEST_F(Landmarks, ArrowsPointToWhereTheLandmarksGo) {
    darv.type("t\tx1\ty1\tz1\tx2\ty2\tz2\n0\t0\t0\t0\t2\t0\t0\n1\t0\t0\t0.5\t2\t0\t0\n2\t0\t0\t1\t2\t0\t0\n");
    OpenWindow window = regression("Landmarks (3D)");
    const auto cones = [&] {
        return window->findChild<SceneView *>()->change().groups.at("landmarks").cones;
    };
    EXPECT_EQ(cones().size(), 2); // heads without rods
    window.set("t", "2");
    ASSERT_EQ(cones().size(), 3);
    const scene3d::Cone rod = cones()[0], head = cones()[1];
    EXPECT_LT((rod.to - rod.from - QVector3D(0, -0.5F / 1.1F, 0)).length(), 1e-6);
    EXPECT_LT((head.to - rod.to - QVector3D(0, -0.03F, 0)).length(), 1e-6);
}

TEST_F(Landmarks, SplineOfAStretchedAndTurnedShape) {
    darv.type("x1\ty1\tx2\ty2\tx3\ty3\tx4\ty4\n0\t0\t1\t0\t1\t1\t0\t2\n0\t0\t0\t2\t-1\t2\t-2\t0\n");
    OpenWindow window = open("Thin-plate splines");
    window.set("From shape", "1");
    window.set("To shape", "2");
    window.set("Vectors", false);
    window.set("Expansion factors", true);
    window.set("Principal strains", true);
    const grcontext &g = window.graph();
    EXPECT_NEAR(g.colorscalemin, 2, 1e-9);
    EXPECT_EQ(g.colorscalemin, g.colorscalemax); // else rounding would be painted

    const auto arms = itemsOf(g, otype::Line), labels = itemsOf(g, otype::Txt);
    ASSERT_EQ(arms.size(), 8);
    EXPECT_NEAR(std::abs(arms[0].y2 - arms[0].y1), 0.1, 1e-9);
    EXPECT_NEAR(std::abs(arms[1].x2 - arms[1].x1), 0.05, 1e-9);
    EXPECT_EQ(labels[0].detail().text + " " + labels[1].detail().text, "1 0.5");

    window.set("Grid", false);
    EXPECT_FALSE(window.graph().colorscale);
}

TEST_F(Landmarks, DeformationGridFillsThePlot) {
    darv.load("gorillas.txt");
    const OpenWindow window = open("Thin-plate splines");
    const grcontext &g = window.graph();
    std::vector<double> heights;
    for (const grobject &dot : itemsOf(g, otype::Dot)) heights.push_back(dot.y1 * g.scaley);
    EXPECT_GT(std::ranges::max(heights) - std::ranges::min(heights), 0.75 * g.height);
    EXPECT_NEAR(g.scalex, g.scaley, 1e-9);
}

TEST_F(Landmarks, SplineOfRawCoordinatesInAnyUnit) {
    for (const double unit : {1e-6, 1e3, 1e6}) {
        QString sheet = "x1\ty1\tx2\ty2\tx3\ty3\tx4\ty4\n";
        for (const double last : {12.0, 12.5})
            for (const double x : {10.0, 10.0, 11.0, 10.0, 11.0, 11.0, 10.0, last})
                sheet += QString::number(x * unit) + (x == last ? '\n' : '\t');
        darv.type(sheet);
        EXPECT_EQ(itemsOf(open("Thin-plate splines").graph(), otype::Polygon).size(), 19 * 19) << unit;
    }
}

TEST_F(Landmarks, SingularSplineIsReportedOnceForAPair) {
    darv.type("x1\ty1\tx2\ty2\tx3\ty3\n0.1\t0.3\t0.2\t0.6\t0.7\t2.1\n0.2\t0.6\t0.3\t0.9\t0.9\t2.7\n");
    OpenWindow window = open("Thin-plate splines");
    window.set("Grid lines", "10");
    window.set("Principal strains", true);
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(window.graph().grobjects.size(), 6); // dots and vectors
    window.set("To shape", "2");
    EXPECT_EQ(darv.messages().size(), 1);
}

} // namespace
