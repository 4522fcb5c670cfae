// Expected values: R with vegan and MASS.
#include "document/numbertext.h"
#include "harness/darv.h"
#include "ordination/axistable.h"

#include <QApplication>
#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTimer>

#include <gtest/gtest.h>

using namespace ordination;

namespace {

class Ordination : public testing::Test {
protected:
    Ordination() { darv.seedClock(1); }

    OpenWindow open(const char *command) { return darv.choose("Multivariate", "Ordination", command); }
    OpenWindow open(const char *command, const char *answer) {
        darv.answer(answer);
        return open(command);
    }

    static double size(const QString &number) { return std::abs(number.toDouble()); }
    static QString eigenvalues(const OpenWindow &window) {
        for (const auto *label : window->findChildren<QLabel *>())
            if (dynamic_cast<const AxisTable *>(label))
                return label->text().replace(QRegularExpression("<[^>]*>"), " ").simplified();
        return {};
    }
    static void expectEachRedraws(OpenWindow &window, const QStringList &boxes) {
        for (const QString &box : boxes) {
            const bool ticked = window.value(box) == "1";
            const QImage before = window.copyImage();
            window.set(box, !ticked);
            EXPECT_NE(window.copyImage(), before) << box.toStdString();
            window.set(box, ticked);
        }
    }

    Darv darv;
    QTemporaryDir folder;
};

TEST_F(Ordination, PrincipalCoordinatesOfRoadDistances) {
    darv.load("eurodist.txt");
    OpenWindow pco = open("Principal coordinates (PCoA)");
    EXPECT_TRUE(
        pco.notes().contains("If the table holds distances already, choose \"User-supplied distance\""));
    pco.set("Similarity index", "User-supplied distance");
    pco.press("Recompute");
    EXPECT_EQ(pco.notes(), QStringList());
    EXPECT_TRUE(
        pco.copy().startsWith("Axis\tEigenvalue\tPercent\r\n1\t1.9538E7\t46.909\r\n2\t1.1857E7\t28.466\r\n"));
    EXPECT_EQ(pco.cell("21", "Eigenvalue"), "-2.2518E6");
    pco.set("Eigenvalue scale", true);
    pco.tab("Scores");
    EXPECT_EQ(pco.cell("1", "Coord 1"), "2290.3");
    EXPECT_TRUE(pco.copy().contains("Coord 11\r\n"));

    darv.type(
        "a\tb\n1\t2\n1\t2\n1\t2\n"); // the index can't take these, but the window stays to choose another
    open("Principal coordinates (PCoA)");
    EXPECT_EQ(pco.copy(), "");
    pco.set("Similarity index", "Euclidean");
    pco.press("Recompute");
    EXPECT_EQ(darv.messages(), (QStringList{"User-supplied matrix must have as many columns as rows",
                                            "Degenerate input matrix for eigenanalysis - aborting"}));
}

TEST_F(Ordination, PrincipalCoordinatesOfMahalanobisDistancesSayThatTheirAxesAreArbitrary) {
    darv.load("iris.txt", {"Species"});
    OpenWindow pco = open("Principal coordinates (PCoA)");
    const QString arbitrary = "All eigenvalues are equal, so the axes have arbitrary directions";
    EXPECT_FALSE(pco.notes().contains(arbitrary));
    pco.set("Similarity index", "Mahalanobis");
    pco.press("Recompute");
    EXPECT_TRUE(pco.notes().contains(arbitrary));
}

TEST_F(Ordination, ScalingWithEnvironmentalVariables) {
    // The rows lie on a line, along which `depth` rises where it is known.
    darv.type("depth\tconstant\tx\ty\n10\t1\t0\t0\n12\t1\t1\t0\n?\t1\t3\t0\n24\t1\t7\t0\n40\t1\t15\t0\n");
    OpenWindow nmds = open("Non-metric MDS");
    EXPECT_EQ(nmds->windowTitle(), "Non-metric Multidimensional Scaling");
    EXPECT_TRUE(nmds.graph().grobjects.empty());
    nmds.set("Environm. variabs:", "3");
    nmds.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList{"At least 2 rows and 5 columns required"});

    nmds.set("Environm. variabs:", "2");
    nmds.press("Compute");
    EXPECT_FALSE(nmds.isEnabled("2+3"));
    EXPECT_EQ(nmds.value("Stress:"), "0");
    nmds.tab("Shepard plot");
    EXPECT_EQ(nmds.graph().grobjects.size(), 10U);
    EXPECT_FALSE(nmds.isVisible("Axis 3:"));
    nmds.set("Show:", "Environmental variables");
    EXPECT_EQ(nmds.copy(), "Name\tAxis 1\tAxis 2\r\ndepth\t1\t0\r\nconstant\t0\t0\r\n");

    nmds.set("3D", true);
    nmds.press("Compute");
    nmds.set("2+3", true);
    EXPECT_EQ(nmds.graph().ylabeltext, "Coordinate 3");

    darv.type("x\ty\n1\t2\n1\t2\n1\t2\n");
    open("Non-metric MDS");
    EXPECT_EQ(nmds.value("Stress:"), "");
    nmds.set("Environm. variabs:", "0");
    nmds.press("Compute");
    EXPECT_EQ(nmds.notes(), QStringList{"All points coincide"});
    nmds.tab("Shepard plot");
    EXPECT_TRUE(nmds.notes().join(u'|').contains("not Kruskal's"));
}

TEST_F(Ordination, CorrespondenceInBothScalings) {
    darv.load("dune.txt");
    OpenWindow ca = open("Correspondence (CA)");
    EXPECT_TRUE(ca.graph().centerAx);
    expectEachRedraws(ca,
                      {"Plot rows", "Plot columns", "Labels", "95% ellipses (rows)", "Convex hulls (rows)"});
    ca.tab("Summary");
    EXPECT_EQ(ca.cell("1", "Eigenvalue"), "0.536005");
    EXPECT_EQ(ca.cell("2", "Cumulative"), "44.257");
    for (const auto &[scaling, row, column] :
         {std::tuple{"Row principal", 0.463198, 2.6662}, {"Column principal", 0.632677, 1.95199}}) {
        ca.set("Biplot scaling:", scaling);
        ca.tab("Row scores");
        EXPECT_NEAR(size(ca.cell("2", "Axis 1")), row, 2e-6);
        ca.tab("Column scores");
        EXPECT_NEAR(size(ca.cell("Callcusp", "Axis 1")), column, 2e-5);
    }

    darv.type("a\tb\tc\n1\t?\t2\n3\t?\t1\n2\t?\t5\n");
    open("Correspondence (CA)");
    EXPECT_EQ(darv.messages(), QStringList{"No values for variable b"});
}

TEST_F(Ordination, SayWhatBecomesOfUnknownCells) {
    const QString means = "2 unknown values in b: replaced by column means",
                  pairs = "2 unknown values in b: left out of each pair of rows",
                  taxa = ". An empty cell is unknown, not 0";
    const struct {
        const char *command, *answer;
        QString note;
    } cases[] = {
        {"Principal components (PCA)", "", means},
        {"Principal coordinates (PCoA)", "", pairs},
        {"Correspondence (CA)", "", means + taxa},
        {"Detrended correspondence (DCA)", "", means + taxa},
        {"Canonical correspondence (CCA)", "2", means + taxa},
        {"Discriminant analysis (LDA)", "", means},
        {"Factor analysis (CABFAC)", "No", means + taxa},
        {"Seriation", "", "2 unknown values in b: counted as 0"},
    };
    darv.type("@\tg:Group\ta\tb\tc\td\nA\tx\t5\t3\t4\t1\nB\tx\t4\t\t2\t7\nC\tx\t6\t4\t1\t2\n"
              "D\ty\t2\t8\t9\t3\nE\ty\t1\t?\t7\t5\nF\ty\t3\t9\t6\t4\nG\ty\t2\t7\t5\t8\n"
              "H\tx\t7\t2\t3\t5\nI\ty\t3\t6\t8\t6\nJ\tx\t5\t1\t4\t4\n");
    darv.document().editCell(firstDataRow, colorColumn, "Red"); // else a line tells how groups get colours
    for (const auto &[command, answer, note] : cases) {
        if (*answer) darv.answer(answer);
        EXPECT_EQ(open(command).notes(), QStringList{note}) << command;
    }

    OpenWindow lda = open("Discriminant analysis (LDA)");
    lda.tab("Classifier");
    EXPECT_EQ(lda.cell("B", "Unknown values"), "1");
    EXPECT_EQ(lda.cell("C", "Unknown values"), "");

    OpenWindow pca = open("Principal components (PCA)");
    pca.set("Missing values", "Iterative imputation");
    pca.press("Recompute");
    EXPECT_EQ(pca.notes(), QStringList{"2 unknown values in b: replaced by iterative estimates"});

    OpenWindow pcoa = open("Principal coordinates (PCoA)");
    for (const auto &[index, note] :
         {std::pair{"Chord", QStringList{pairs + taxa}}, {"Hamming/p-distance", {}}}) {
        pcoa.set("Similarity index", index);
        pcoa.press("Recompute");
        EXPECT_EQ(pcoa.notes(), note);
    }

    OpenWindow nmds = open("Non-metric MDS");
    nmds.press("Compute");
    EXPECT_EQ(nmds.notes(), QStringList{pairs});
    nmds.set("Environm. variabs:", "2"); // b among them
    nmds.press("Compute");
    EXPECT_EQ(nmds.notes(), QStringList());

    darv.type("a\tb\tc\n1\t2\t-1\n3\t1\t2\n2\t-5\t4\n1\t1\t6\n");
    for (const char *command : {"Detrended correspondence (DCA)", "Seriation"})
        EXPECT_EQ(open(command).notes(), QStringList{"2 negative values count as absent"}) << command;
}

TEST_F(Ordination, NameWhatTheColumnsWereTakenFor) {
    const char *const cases[][3] = {
        {"Canonical correspondence (CCA)", "3",
         "environmental variables: pH to a, species: b and c, groups: Use"},
        {"Partial Least Squares (PLS)", "2", "block 1: pH and depth, block 2: a to c, groups: Use"},
        {"Factor analysis (CABFAC)", "Yes", "environmental variable: pH, species: depth to c, groups: Use"},
        {"Factor analysis (CABFAC)", "No", "data: pH to c, groups: Use"},
        {"Principal components (PCA)", "", "data: pH to c, groups: Use"},
        {"Discriminant analysis (LDA)", "", "data: pH to c, groups: Use"},
    };
    darv.type("Site:String\tUse:Group\tpH\tdepth\tManure:Group\ta\tb\tc\n"
              "A\tx\t5\t3\tm\t4\t1\t2\nB\tx\t4\t1\tn\t2\t7\t1\nC\tx\t6\t4\tm\t1\t2\t5\n"
              "D\ty\t2\t8\tn\t9\t3\t4\nE\ty\t1\t2\tm\t7\t5\t9\nF\ty\t3\t9\tn\t6\t4\t1\n");
    for (const auto &[command, answer, roles] : cases) {
        if (*answer) darv.answer(answer);
        EXPECT_EQ(open(command).roles(), roles) << command;
    }

    OpenWindow nmds = open("Non-metric MDS");
    for (const auto &[variables, roles] :
         {std::pair{"2", "environmental variables: pH and depth, ordinated: a to c, groups: Use"},
          {"0", "data: pH to c, groups: Use"}}) {
        nmds.set("Environm. variabs:", variables);
        nmds.press("Compute");
        EXPECT_EQ(nmds.roles(), roles);
    }
    OpenWindow seriation = open("Seriation");
    EXPECT_EQ(seriation.roles(), "samples: pH to c; kept in their order");
    seriation.set("Unconstrained", true);
    EXPECT_EQ(seriation.roles(), "data: pH to c");
}

TEST_F(Ordination, DetrendingCanBeTurnedOff) {
    darv.type(testFile("dune.txt") + QString("0\t").repeated(29) + "0\n");
    OpenWindow dca = open("Detrended correspondence (DCA)");
    EXPECT_EQ(eigenvalues(dca), "Axis Eigenvalue 1 0.536 2 0.2869 3 0.08136 4 0.04814");
    expectEachRedraws(dca, {"Axes 2+3", "Plot rows", "Plot columns", "Labels"});
    dca.tab("Row scores");
    EXPECT_TRUE(dca.copy().contains("\n2\t139\t57\t110\r"));
    EXPECT_TRUE(dca.copy().endsWith("\n21\t\t\t\r\n"));
    dca.set("Detrending", false);
    EXPECT_FALSE(dca.isEnabled("Segments"));
    EXPECT_EQ(eigenvalues(dca), "Axis Eigenvalue 1 0.536 2 0.4001 3 0.2598 4 0.176");
}

TEST_F(Ordination, CanonicalCorrespondenceAndItsTest) {
    darv.load("lichens.txt");
    EXPECT_FALSE(open("Canonical correspondence (CCA)", "1").isShown());
    EXPECT_EQ(darv.messages().last(), "At least 2 rows, 2 envir. and 2 count data columns required");
    OpenWindow cca = open("Canonical correspondence (CCA)", "3");
    expectEachRedraws(cca, {"Scaling Type 2", "Row (site) dots", "Row labels", "Column (sp.) dots",
                            "Column labels", "Min. spanning tree", "Triplot"});
    for (const auto &[type2, species, site] :
         {std::tuple{false, 0.341554, 0.223499}, {true, 0.205375, 0.371695}}) {
        cca.set("Scaling Type 2", type2);
        cca.tab("Scores");
        EXPECT_NEAR(size(cca.cell("Callvulg", "Axis 1")), species, 2e-6);
        EXPECT_NEAR(size(cca.cell("1", "Axis 1")), site, 2e-6);
        EXPECT_EQ(size(cca.cell("Al", "Axis 1")), 0.727801);
    }
    cca.tab("Eigenvalues");
    EXPECT_EQ(cca.cell("1", "%"), "56.13");

    cca.set("N:", "1");
    cca.press("Compute");
    EXPECT_EQ(darv.messages().last(), "Illegal permutation N value");
    cca.set("N:", "199");
    cca.press("Compute");
    EXPECT_EQ(cca.value("Trace:"), "0.6441");
    EXPECT_LE(cca.value("Trace p:").toDouble(), 0.01);
    open("Canonical correspondence (CCA)", "2");
    EXPECT_EQ(cca.value("Trace p:"), "-");
    EXPECT_EQ(cca.copy(), "");
}

TEST_F(Ordination, SeriationAndItsDrawing) {
    darv.type("@\ta<b\tc\nlate\t?\t0.5\nearly & Ø\t2.7\t0\n");
    OpenWindow seriation = open("Seriation");
    EXPECT_EQ(seriation.copy(), "\ta<b\tc\r\nearly & Ø\t2\t0\r\nlate\t0\t1\r\n");
    EXPECT_EQ(seriation.value("p(random):"), "1");

    darv.answer(folder.filePath("table"));
    seriation.press("Save as SVG");
    QFile file(folder.filePath("table.svg"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QStringList lines = QString::fromUtf8(file.readAll()).split("\r\n");
    ASSERT_EQ(lines.size(), 13);
    EXPECT_TRUE(lines[0].contains(R"(viewBox="0 0 260 140")"));
    EXPECT_EQ(lines[1], R"(<line x1="220" y1="100" x2="220" y2="140" stroke-width="1" stroke="black" />)");
    EXPECT_EQ(lines[2], R"svg(<text transform="translate(217,96),rotate(90)" font-size="12" fill="black" )svg"
                        R"(font-family="Arial" text-anchor="end">a&lt;b</text>)");
    EXPECT_EQ(lines[5], R"(<line x1="210" y1="110" x2="250" y2="110" stroke-width="1" stroke="black" />)");
    EXPECT_EQ(lines[6], R"(<text x="200" y="115" font-size="12" fill="black" font-family="Arial" )"
                        R"(text-anchor="end">early &amp; Ø</text>)");
    EXPECT_EQ(lines[10], R"(<rect x="232" y="122" width="16" height="16" fill="black" stroke="none" />)");

    darv.answer(folder.filePath("nowhere/table.svg"));
    seriation.press("Save as SVG");
    EXPECT_EQ(darv.messages().size(), 1);
    seriation.set("Unconstrained", true);
    EXPECT_FALSE(seriation.isVisible("Z:"));
}

TEST_F(Ordination, DiscriminantsOfThreeGroupsThenOfTwo) {
    darv.load("iris.txt", {"Species"});
    OpenWindow lda = open("Discriminant analysis (LDA)");
    EXPECT_EQ(eigenvalues(lda), "Axis Eigval Percent 1 32.192 99.12 2 0.28539 0.8787");
    EXPECT_FALSE(lda.isVisible("Bins:"));
    expectEachRedraws(lda, {"Biplot", "Convex hulls", "Group labels"});
    lda.tab("Classifier");
    EXPECT_TRUE(lda.copy().contains("\n71\tversicolor\tvirginica\tvirginica\r"));
    lda.set("Jackknifed", true);
    EXPECT_EQ(lda.value("% correctly classified:"), "98");
    EXPECT_TRUE(lda.copy().endsWith("virginica\t0\t1\t49\t50\r\nTotal\t50\t49\t51\t150\r\n"));

    darv.type("g:Group\tx\ty\na\t1\t0\na\t2\t0\na\t3\t0\nb\t5\t0\nb\t6\t1\nb\t7\t0\n?\t8\t0\n");
    open("Discriminant analysis (LDA)");
    EXPECT_EQ(lda.notes(), QStringList{"Cross-validation failed, singular within-groups covar matrix"});
    EXPECT_FALSE(lda.isEnabled("Jackknifed"));
    EXPECT_EQ(lda.cell("Total", "Total"), "6");
    lda.tab("Classifier");
    EXPECT_TRUE(lda.copy().endsWith("\n7\t?\tb\t\r\n"));
    EXPECT_FALSE(lda.isVisible("Biplot"));
    EXPECT_EQ(lda.value("Bins:"), "10");
    EXPECT_EQ(lda.graph().xlabeltext, "Discriminant");
    EXPECT_TRUE(lda.graph().legend);
    EXPECT_EQ(lda.graph().legendstringlist, (QStringList{"a", "b"}));

    darv.type("g:Group\tx\ty\na\t1\t0\na\t2\t0\nb\t5\t0\nb\t6\t0\n");
    open("Discriminant analysis (LDA)");
    EXPECT_EQ(lda.notes(), QStringList{"Classification failed, singular within-groups covar matrix"});
    EXPECT_EQ(eigenvalues(lda), "Axis Eigval Percent 1 16 100");
    for (const char *tab : {"Classifier", "Confusion matrix"}) {
        lda.tab(tab);
        EXPECT_EQ(lda.copy(), "");
    }
}

TEST_F(Ordination, TwoBlocks) {
    darv.type("Murder\tAssault\tUrbanPop\tRape\n" + testFile("usarrests.txt").replace(' ', '\t'));
    OpenWindow pls = open("Partial Least Squares (PLS)", "2");
    EXPECT_EQ(pls.cell("1", "Sing.val."), "606.33");
    EXPECT_NE(pls.cell("1", "Perm.p"), "");
    EXPECT_EQ(pls.notes(),
              QStringList{"\"Perm.p\" tests an axis's share of the covariance, not its strength"});
    pls.tab("Scores");
    EXPECT_EQ(pls.notes(), QStringList());
    EXPECT_EQ(size(pls.cell("1", "B2:Axis 2")), 6.447);
    pls.tab("Loadings");
    EXPECT_EQ(size(pls.cell("Rape", "Axis 1")), 0.8572);
    pls.set("Block/2", true);
    EXPECT_EQ(pls.graph().xlabelstringlist, (QStringList{"UrbanPop", "Rape"}));

    pls.set("Matrix", "Correlation");
    pls.set("Permutation N:", "0");
    pls.press("Recompute");
    EXPECT_EQ(pls.copy(), "Axis\tSing.val.\t% covar\r\n1\t0.90549\t98.545\r\n2\t0.11001\t1.4545\r\n");
    EXPECT_EQ(pls.notes(), QStringList());
}

// A copied table with fewer digits.
static QString rounded(const QString &table, int digits) {
    QStringList lines = table.split("\r\n");
    for (QString &line : lines) {
        QStringList cells = line.split('\t');
        for (QString &cell : cells)
            if (const auto number = readNumber(cell)) cell = generalNumber(*number, digits);
        line = cells.join('\t');
    }
    return lines.join("\r\n");
}

TEST_F(Ordination, TransferFunctionIsSavedAndApplied) {
    darv.load("mites.txt");
    OpenWindow cabfac = open("Factor analysis (CABFAC)", "Yes");
    EXPECT_TRUE(cabfac.copy().startsWith("PC\tEigenvalue\t% variance\r\n1\t36.625\t52.32\r\n"));
    EXPECT_EQ(cabfac.value("R2:"), "0.73148");
    darv.answer(folder.filePath("water"));
    cabfac.press("Save transfer function");
    cabfac.tab("Reconstruction");
    EXPECT_TRUE(rounded(cabfac.copy(), 5)
                    .startsWith("\tWatrCont\tReconstructed\tResidual\r\n1\t350.15\t357.03\t6.879"));
    cabfac.set("Cross validation:", "Leave one out");
    cabfac.set("Varimax factors:", "6");
    EXPECT_EQ(cabfac.value("R2:"), "0.4121");
    darv.messages();

    const auto reconstruct = [&](const QString &name) {
        darv.answer(folder.filePath(name));
        return darv.choose("Multivariate", "Calibration", "Reconstruction from CABFAC");
    };
    EXPECT_FALSE(reconstruct("water").isShown());
    EXPECT_FALSE(reconstruct("none").isShown());
    EXPECT_EQ(darv.messages(), (QStringList{"Unequal number of species in spreadsheet and transfer function",
                                            "Could not open file"}));
    QString species;
    for (const QString &line : testFile("mites.txt").split('\n').first(3))
        species += line.section('\t', 1) + '\n';
    darv.type(species + QString("0\t").repeated(34) + "0\n");
    EXPECT_EQ(reconstruct("water").roles(), "in the order of the file's species: Brachy to Trimalc2");
    EXPECT_GT(reconstruct("water").copy().indexOf('\r'), 10); // the digits of a series
    OpenWindow window = reconstruct("water");
    EXPECT_EQ(rounded(window.copy(), 3), "1\t357\r\n2\t478\r\n3\t\r\n");

    // A file dialog of the main window would leave the open window behind that.
    replaceDialogs(nullptr);
    darv.mainForm().activateWindow();
    const QWidget *owner = nullptr;
    QTimer::singleShot(0, [&owner] {
        owner = QApplication::activeModalWidget()->parentWidget();
        QApplication::activeModalWidget()->close();
    });
    darv.command({"Multivariate", "Calibration", "Reconstruction from CABFAC"})->trigger();
    EXPECT_EQ(owner, window.operator->());
}

TEST_F(Ordination, FactorsWithTooFewSamples) {
    darv.type(testFile("mites.txt").section('\n', 0, 14));
    OpenWindow cabfac = open("Factor analysis (CABFAC)", "Yes");
    EXPECT_EQ(cabfac.notes(), QStringList{"Too few samples for a transfer function: 4 factors need 15"});
    EXPECT_FALSE(cabfac.isEnabled("Save transfer function"));
    EXPECT_FALSE(cabfac.isEnabled("Reconstruction"));

    cabfac.set("Varimax factors:", "3");
    EXPECT_NE(cabfac.value("R2:"), "");
    cabfac.set("Cross validation:", "2-fold");
    EXPECT_EQ(cabfac.notes(),
              QStringList{"Too few samples for a transfer function: 3 factors need 10 outside each fold"});
    EXPECT_EQ(cabfac.value("R2:"), "");

    darv.type("a\tb\tc\n1\t2\t3\n2\t4\t6\n3\t1\t1\n");
    open("Factor analysis (CABFAC)", "No");
    EXPECT_EQ(cabfac.value("Varimax factors:"), "2");
    EXPECT_FALSE(cabfac.isEnabled("Reconstruction plot"));
}

class Calibration : public Ordination {
protected:
    OpenWindow analogs(const QString &sheet) {
        darv.type(sheet);
        return darv.choose("Multivariate", "Calibration", "Modern Analog Technique");
    }
    OpenWindow mites() { // the last ten are to be reconstructed
        QStringList lines = testFile("mites.txt").split('\n');
        for (int row = 61; row <= 70; ++row) lines[row] = '\t' + lines[row].section('\t', 1);
        return analogs(lines.join('\n'));
    }
};

TEST_F(Calibration, ModernAnalogs) {
    OpenWindow mat = mites();
    EXPECT_EQ(mat.roles(), "environmental variable: WatrCont, species: Brachy to Trimalc2");
    EXPECT_EQ(mat.value("Dist. thresh.:"), "0.2858");
    EXPECT_EQ(mat.value("R2:"), "0.607");
    mat.tab("Reconstructions");
    EXPECT_TRUE(
        rounded(mat.copy(), 4)
            .startsWith(
                "Sample\tWatrCont\tAnalogs\r\n61\t472.6\t\r\n62\t387.3\tnone\r\n63\t494.2\tnone\r\n"));
    EXPECT_EQ(mat.copy().count("none"), 7);

    mat.set("Dissimilarity measure", "Bray-Curtis");
    EXPECT_EQ(mat.value("Dist. thresh.:"), "0.3299");
    EXPECT_EQ(mat.value("R2:"), "0.607");
    const QString former = "These results were made with Dissimilarity measure Squared chord, ";
    EXPECT_EQ(mat.notes(), QStringList(former + "Dist. thresh. 0.2858"));
    mat.set("Weighting", "Inverse dissimilarity");
    mat.set("Dissimilarity measure", "Squared chord");
    EXPECT_EQ(mat.notes(), QStringList("These results were made with Weighting Equal"));
    mat.set("Dissimilarity measure", "Bray-Curtis");
    mat.set("Dist. thresh.:", "1");
    mat.set("N analogs:", "8");
    mat.press("Recompute");
    EXPECT_EQ(mat.notes(), QStringList());
    EXPECT_EQ(mat.value("R2:"), "0.687"); // rows 40 and 41 tie as the eighth analog of row 44
    mat.tab("Reconstructions");
    EXPECT_FALSE(mat.copy().contains("Analogs"));
}

TEST_F(Calibration, TellsThatReconstructedValuesFall) {
    const QStringList falling{
        "The reconstructed values fall where the given ones rise: R2 tells of no skill here"};
    // Each sample has the species of the opposite one.
    EXPECT_EQ(analogs("Depth\tA\tB\tC\n1\t9\t0\t1\n2\t0\t9\t1\n3\t1\t1\t8\n"
                      "9\t8\t0\t2\n8\t0\t8\t2\n7\t1\t2\t7\n\t3\t3\t3\n")
                  .notes(),
              falling);

    QStringList rows = testFile("lichens.txt").split('\n');
    for (QString &row : rows) row = row.section('\t', 2); // potassium and the species
    darv.type(rows.join('\n'));
    OpenWindow cabfac = open("Factor analysis (CABFAC)", "Yes");
    cabfac.set("Cross validation:", "Leave one out");
    cabfac.set("Varimax factors:", "3");
    cabfac.tab("Reconstruction plot");
    EXPECT_EQ(cabfac.notes(), falling);
    cabfac.set("Cross validation:", "None");
    EXPECT_EQ(cabfac.notes(), QStringList());
}

TEST_F(Calibration, Semivariogram) {
    OpenWindow mat = mites();
    EXPECT_EQ(mat.value("Range:"), "1.6");
    EXPECT_EQ(mat.value("SSerror:"), "1.0937E10");
    mat.press("Optimize");
    EXPECT_EQ(mat.value("Model:"), "Gaussian");
    EXPECT_EQ(mat.value("SSerror:"), "5.7961E8");
    mat.set("Range:", "-1");
    mat.set("Nugget:", "x");
    EXPECT_EQ(mat.value("SSerror:"), "5.7961E8");
    mat.set("Nugget:", "0");
    EXPECT_NE(mat.value("SSerror:"), "5.7961E8");
    mat.set("Bins:", "2");
    mat.press("Optimize");
    EXPECT_EQ(darv.messages(),
              (QStringList{"Invalid numerical value", "Too few points to calculate F and p"}));
    mat.press("Recompute");
    EXPECT_EQ(mat.value("Bins:"), "10");
}

TEST_F(Calibration, SelectionsThatAreRefused) {
    const std::pair<const char *, const char *> cases[] = {
        {"?\t1\t2\n?\t2\t1\n", "No modern samples specified"},
        {"5\t1\t2\n6\t2\t1\n", "No downcore samples specified"},
        {"5\t1\t2\n?\t2\t1\n6\t1\t1\n", "Modern and downcore samples must be in contiguous rows"},
        {"5\t1\t2\n?\t2\t1\n", "At least 2 modern samples required"},
        {"5\t1\t2\n6\t0\t?\n?\t1\t1\n", "Row 2 has sum zero - please remove"},
        {"5\t1\t2\n6\t3\t-1\n?\t1\t1\n", "Row 2 has a negative value"},
        {"5\t1\t2\n6\t3\t?\n?\t?\t1\n",
         "Matrix contains pairs of rows with no common known values. An empty cell is unknown, not 0"}};
    for (const auto &[rows, message] : cases) {
        EXPECT_FALSE(analogs(QString("t\ta\tb\n") + rows).isShown());
        EXPECT_EQ(darv.messages(), QStringList{message});
    }
}

} // namespace
