#include "document/wording.h"
#include "harness/darv.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

namespace {

OpenWindow test(Darv &darv, const char *command) { return darv.choose("Multivariate", "Tests", command); }

void expectLines(const OpenWindow &window, const QStringList &lines) {
    const QString text = window.text();
    for (const QString &line : lines)
        EXPECT_TRUE(text.contains(line)) << line.toStdString() << " in\n" << text.toStdString();
}

TEST(MultivariateForms, RefuseWhatTheyCanNotTest) {
    const char *const ungrouped = "g:Group\tx\ty\na\t1\t2\na\t2\t5\n?\t4\t1\nb\t3\t3\nb\t7\t0\n";
    const char *const single = "g:Group\tx\ty\na\t1\t2\na\t2\t5\na\t4\t1\nb\t3\t3\nb\t7\t?\n";
    const char *const crossed = "g:Group\th:Group\tx\na\tc\t1\na\td\t2\nb\tc\t4\nb\td\t3\n";
    const char *const nameless =
        "Site:Group\tx\ty\na\t1\t2\na\t2\t5\na\t4\t1\nb\t3\t3\nb\t7\t1\nb\t2\t2\n\t5\t4\n";
    const char *const mismatched = "g:Group\tx\ty\na\t1\t2\n?\t3\t4\na\t4\t1\na\t0\t1\na\t3\t2\n"
                                   "b\t1\t3\nb\t3\t4\n?\t5\t1\nb\t0\t2\nb\t2\t2\n";
    const char *const unpaired = "It is unknown which rows belong together. Give the group \"?\" to the same "
                                 "objects in each table, or remove their rows";
    const struct {
        const char *command, *sheet, *message;
    } cases[] = {
        {"MANOVA", nameless,
         "Each group must have more than one row. Empty cells in column Site form a group without a name. "
         "\"?\" marks a row without a group"},
        {"Box's M for equal var-covar", nameless,
         "Singular covariance matrix. Empty cells in column Site form a group without a name. "
         "\"?\" marks a row without a group"},
        {"Two-way PERMANOVA", ungrouped,
         "Two group columns required; selected: 2 columns of numbers, 1 Group column"},
        {"One-way ANOSIM", "g:Group\tx\na\t1\na\t2\nb\t4\n", "Each group must contain at least two rows"},
        {"One-way ANOSIM", "g:Group\tx\nAA\t1\naa\t2\n",
         "At least 2 groups required. AA and aa in column g count as one group: capitals make no difference"},
        {"One-way PERMANOVA", "g:Group\tx\na\t1\nb\t2\n", "Zero within-group sum of squares"},
        {"Two-way ANOSIM", single,
         "Two group columns required; selected: 2 columns of numbers, 1 Group column"},
        {"Two-way ANOSIM without replication", crossed, "At least 3 levels required for each factor"},
        {"Two-way PERMANOVA", crossed, "No replication, not supported"},
        {"MANOVA", single, "Each group must have more than one row"},
        {"MANOVA", "g:Group\tx\ty\na\t1\t?\nb\t?\t5\n",
         "Must have at least 4 rows and 2 columns. 2 unknown values in x and y: 2 rows left out, most for x"},
        {"Paired Hotelling", single, "Two groups have unequal number of rows"},
        {"Paired Hotelling", ungrouped, "Need more cases than variables"},
        {"Mantel test", "g:Group\tx\na\t1\na\t2\nb\t4\nb\t1\nb\t0\nb\t9\n",
         "The groups must have equal numbers of rows"},
        {"Mantel test", mismatched, unpaired},
        {"Paired Hotelling", mismatched, unpaired},
    };
    Darv darv;
    for (const auto &[command, sheet, message] : cases) {
        darv.type(sheet);
        EXPECT_FALSE(test(darv, command).isShown()) << command;
        EXPECT_EQ(darv.messages(), QStringList{message});
    }
}

TEST(MultivariateForms, SayThatRowsWereLeftOutWhenTheOthersMakeNoTwoWayDesign) {
    Darv darv;
    darv.type("g:Group\th:Group\tx\na\tc\t1\na\tc\t3\na\td\t2\na\td\t4\nb\tc\t5\nb\tc\t7\nb\t?\t6\n");
    for (const char *command : {"Two-way ANOSIM", "Two-way PERMANOVA"}) {
        EXPECT_FALSE(test(darv, command).isShown()) << command;
        EXPECT_EQ(darv.messages(), QStringList({"1 row of the group \"?\" left out",
                                                "Insufficient group level combinations"}));
    }
}

TEST(MultivariateForms, ARefusalSpeaksOfTheRowsThatWereRead) {
    Darv darv;
    const QString complete = "a\tc\t1\na\tc\t3\na\td\t2\na\td\t4\nb\tc\t5\nb\tc\t7\n",
                  design = complete + "b\td\t6\nb\td\t9\n", oneLeftOut = complete + "b\t?\t6\n",
                  othersLeftOut = "?\tc\t5\n?\tc\t8\n\tc\t5\n";
    darv.type("g:Group\th:Group\tx\n" + design + oneLeftOut + othersLeftOut);
    const auto selectRows = [&](int first, int last) {
        darv.selectCells(firstDataRow + first - 1, firstDataColumn, firstDataRow + last - 1,
                         firstDataColumn + 2);
    };
    const QStringList refusal{"1 row of the group \"?\" left out", "Insufficient group level combinations"};
    selectRows(1, 8);
    OpenWindow window = test(darv, "Two-way ANOSIM");
    selectRows(9, 15);
    test(darv, "Two-way ANOSIM");
    EXPECT_EQ(darv.messages(), refusal);
    selectRows(16, 18);
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), refusal);
}

TEST(MultivariateForms, OneWayTestsUseNoOtherGroupColumns) {
    Darv darv;
    darv.type("g:Group\th:Group\ti:Group\tj:Group\tx\n"
              "a\t?\tc\te\t1\na\tc\tc\te\t1\nb\tc\tc\te\t5\nb\td\td\te\t5\n");
    EXPECT_TRUE(test(darv, "One-way ANOSIM").isShown());
    EXPECT_FALSE(test(darv, "One-way PERMANOVA").isShown());
    EXPECT_EQ(darv.messages(), QStringList{"Zero within-group sum of squares"});
}

TEST(MultivariateForms, AnIndexThatFailsLeavesNoResultsOfAnother) {
    Darv darv;
    darv.type("g:Group\tx\ty\na\t1\t2\na\t2\t5\nb\t4\t1\nb\t3\t3\n");
    OpenWindow window = test(darv, "One-way PERMANOVA");
    window.set("Similarity index", "Jaccard");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Zero within-group sum of squares"});
    EXPECT_EQ(window.text(), "");
}

TEST(MultivariateForms, LeaveOutIncompleteRows) {
    Darv darv;
    darv.type(testFile("iris.txt").replace("Species", "Species:Group") + "5\t?\t1\t1\tsetosa\n");
    const QStringList leftOut{"1 unknown value in Sepal.Width: 1 row left out"};
    expectLines(test(darv, "Box's M for equal var-covar"),
                {"Box´s M:\t146.66", "F:\t7.0453", "df1; df2:\t20; 77567"});

    OpenWindow normality = test(darv, "Multivariate normality");
    EXPECT_EQ(normality.notes(), leftOut);
    normality.set("Within-groups", true);
    expectLines(normality, {"Skewness:\t1.249\t31.22\t20\t0.05241", "Kurtosis:\t27.34\t2.956\t\t0.003112"});

    OpenWindow manova = test(darv, "MANOVA");
    expectLines(manova, {"Wilks´ lambda:\t0.02344\tPillai trace:\t1.192", "df2:\t288\tdf2:\t290"});
    manova.set("Constraints:", "1");
    expectLines(manova, {"Wilks´ lambda:\t0.02612\tPillai trace:\t1.161", "df1:\t6\tdf1:\t6"});
    manova.set("Show:", "Squared Mahalanobis distances");
    EXPECT_EQ(manova.cell("versicolor", "virginica"), "16.859");

    // The differences of the complete pairs are (1, 0), (2, 2) and (3, 1).
    darv.type("g:Group\tx\ty\na\t2\t1\nb\t1\t1\na\t9\t9\na\t3\t3\na\t4\t2\nb\t?\t1\nb\t1\t1\nb\t1\t1\n");
    OpenWindow paired = test(darv, "Paired Hotelling");
    expectLines(paired, {"T2:\t12", "df2:\t1"});
    EXPECT_EQ(paired.notes(), QStringList{"1 unknown value in x: 1 pair left out"});
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST(MultivariateForms, ConstraintsMakeTooManyVariablesFewer) {
    Darv darv;
    darv.type("g:Group\tsand\tsilt\tclay\na\t62\t25\t12\na\t49\t36\t15\nb\t55\t26\t19\nb\t70\t21\t8\n");
    OpenWindow manova = test(darv, "MANOVA");
    EXPECT_EQ(darv.messages(), QStringList{"Too many variables compared with cases"});
    EXPECT_EQ(manova.text(), "");
    manova.set("Constraints:", "1");
    expectLines(manova, {"df1:\t2\tdf1:\t2", "df2:\t1\tdf2:\t1"});
}

// Two groups of landmarks, each shape centred and of size 1, behind the sizes that they had.
static QString fittedLandmarks(int dimensions) {
    const int n = 4 * dimensions;
    QString text = "g:Group\tsize";
    for (int j = 0; j < n; ++j) text += QString("\t%1%2").arg("xyz"[j % dimensions]).arg(j / dimensions + 1);
    for (int i = 0; i < 3 * n; ++i) {
        std::vector<double> shape(n), sums(dimensions);
        for (int j = 0; j < n; ++j) {
            shape[j] = std::cos(5 * j) + 0.2 * std::sin(i * (7 + j) + j);
            sums[j % dimensions] += shape[j];
        }
        for (int j = 0; j < n; ++j) shape[j] -= sums[j % dimensions] / 4;
        const double size = std::sqrt(std::inner_product(shape.begin(), shape.end(), shape.begin(), 0.0));
        text += QString("\n%1\t%2").arg(i % 2).arg(size);
        for (const double x : shape) text += '\t' + QString::number(x / size, 'g', 12);
    }
    return text + '\n';
}

TEST(MultivariateForms, FittedLandmarksNeedConstraints) {
    Darv darv;
    for (const auto &[dimensions, constraints] :
         {std::pair{2, "4"}, std::pair{3, "7"}}) { // 4 are too few for 3D
        darv.type(fittedLandmarks(dimensions));
        OpenWindow manova = test(darv, "MANOVA");
        EXPECT_EQ(manova.notes(),
                  QStringList{QString("Fitted landmarks need \"Constraints\" at %1: else groups that "
                                      "only scatter differently seem to have different means")
                                  .arg(constraints)});
        manova.set("Constraints:", constraints);
        EXPECT_EQ(manova.notes(), QStringList());
    }
    darv.load("iris.txt", {"Species"});
    EXPECT_EQ(test(darv, "MANOVA").notes(), QStringList());
}

TEST(MultivariateForms, SayWhatBecomesOfUnknownCells) {
    Darv darv;
    const QString means = "1 unknown value in y: replaced by column means",
                  pairs = "1 unknown value in y: left out of each pair of rows",
                  taxa = ". An empty cell is unknown, not 0";
    darv.type("g:Group\tx\ty\tz\na\t1\t2\t6\na\t2\t?\t3\na\t4\t1\t5\nb\t3\t3\t9\nb\t7\t0\t8\nb\t9\t4\t7\n");
    EXPECT_EQ(test(darv, "One-way ANOSIM").notes(), QStringList{pairs});
    EXPECT_EQ(test(darv, "SIMPER").notes(), QStringList{means + taxa});
    darv.answer("2");
    EXPECT_EQ(darv.choose("Multivariate", "Clustering", "K-means").notes(), QStringList{means});

    OpenWindow mantel = test(darv, "Mantel test");
    mantel.set("Similarity index 1", "Chord");
    mantel.press("Compute");
    EXPECT_EQ(mantel.notes(), QStringList{pairs + taxa});

    OpenWindow tree = darv.choose("Multivariate", "Clustering", "Classical");
    tree.press("Compute");
    EXPECT_EQ(tree.notes(), QStringList{pairs});
    tree.set("Algorithm", "Ward's method");
    EXPECT_EQ(tree.notes(),
              (QStringList{pairs, "These results were made with Algorithm Paired group (UPGMA)"}));
    tree.press("Compute");
    EXPECT_EQ(tree.notes(), QStringList{means});
}

TEST(MultivariateForms, SayWhenRowsOrColumnsHardlyCount) {
    Darv darv;
    const QStringList empty{"2 rows hold nothing but 0: their similarities are meaningless"},
        dominant{"98% of the variance is in z: the other columns hardly count"};
    darv.type("g:Group\tx\ty\tz\na\t0\t0\t0\na\t1\t2\t60\na\t4\t1\t50\n"
              "b\t0\t0\t0\nb\t7\t0\t80\nb\t9\t4\t70\nc\t8\t4\t10\nc\t8\t5\t20\n");
    for (const char *command : {"One-way ANOSIM", "One-way PERMANOVA"}) {
        OpenWindow window = test(darv, command);
        EXPECT_EQ(window.notes(), dominant) << command;
        for (const auto &[index, notes] :
             {std::pair{"Bray-Curtis", empty}, {"Jaccard", empty}, {"Gower", {}}}) {
            window.set("Similarity index", index);
            window.press("Recompute");
            EXPECT_EQ(window.notes(), notes) << index;
        }
    }
    darv.answer("2");
    EXPECT_EQ(darv.choose("Multivariate", "Clustering", "K-means").notes(), dominant);
    OpenWindow tree = darv.choose("Multivariate", "Clustering", "Classical");
    tree.set("Algorithm", "Ward's method");
    tree.press("Compute");
    EXPECT_EQ(tree.notes(), dominant);

    OpenWindow simper = test(darv, "SIMPER");
    EXPECT_EQ(simper.notes(), empty);
    simper.set("Group 1", "c");
    simper.press("Recompute");
    EXPECT_EQ(simper.notes(), QStringList{"1 row holds nothing but 0: its similarities are meaningless"});

    darv.type("x\ty\n1\t10\n2\t90\n1\t50\n"); // perhaps coordinates
    darv.answer("2");
    EXPECT_EQ(darv.choose("Multivariate", "Clustering", "K-means").notes(), QStringList());
}

TEST(MultivariateForms, NameWhatRowsWereTakenFor) {
    Darv darv;
    const QString pairs = "rows are paired in their order; ", data = ", data: x and y, groups: g",
                  two = "g:Group\tx\ty\nafter\t1\t2\nafter\t3\t5\nafter\t4\t4\nafter\t6\t2\n"
                        "before\t1\t3\nbefore\t2\t5\nbefore\t9\t4\nbefore\t8\t1\n";
    darv.type(two);
    EXPECT_EQ(test(darv, "Paired Hotelling").roles(), pairs + "first: after, second: before" + data);
    EXPECT_EQ(test(darv, "Mantel test").roles(), pairs + "table 1: after, table 2: before" + data);
    darv.type(two + "places\t1\t3\nplaces\t2\t5\nplaces\t9\t4\nplaces\t8\t1\n");
    OpenWindow mantel = test(darv, "Mantel test");
    const QString tables = pairs + "table 1: after, table 2: before, held constant: places";
    EXPECT_EQ(mantel.roles(), tables + data);
    mantel.set("Similarity index 3", "Geographical distance");
    mantel.press("Compute");
    EXPECT_EQ(mantel.roles(), tables + ", latitude: x, longitude: y" + data);

    OpenWindow normality = test(darv, "Multivariate normality");
    EXPECT_EQ(normality.roles(), "data: x and y");
    normality.set("Within-groups", true);
    EXPECT_EQ(normality.roles(), "data: x and y, groups: g");

    OpenWindow tree = darv.choose("Multivariate", "Clustering", "Classical");
    tree.press("Compute");
    EXPECT_EQ(tree.roles(), "data: x and y");
    tree.set("Constrained", true);
    tree.press("Compute");
    EXPECT_EQ(tree.roles(), "data: x and y; rows are joined in their order");
}

TEST(MultivariateForms, IndicesOfCountsRefuseNegativeValues) {
    Darv darv;
    darv.type("g:Group\tx\ty\na\t1\t-2\na\t2\t5\nb\t4\t1\nb\t3\t3\n");
    const QString reason = "Bray-Curtis, Morisita and Horn need counts, not negative values";
    OpenWindow simper = test(darv, "SIMPER");
    EXPECT_EQ(darv.messages(), QStringList{reason});
    EXPECT_EQ(simper.copy(), "");
    simper.set("Distance/similarity measure", "Euclidean");
    simper.press("Recompute");
    EXPECT_EQ(simper.value("Overall average dissimilarity:"), "18");

    OpenWindow permanova = test(darv, "One-way PERMANOVA");
    permanova.set("Similarity index", "Bray-Curtis");
    permanova.press("Recompute");
    EXPECT_EQ(darv.messages(), (QStringList{reason, "Error in distance computation"}));
    EXPECT_EQ(permanova.text(), "");

    OpenWindow table = darv.choose("Multivariate", "Similarity and distance indices");
    for (const char *index : {"Bray-Curtis", "Morisita", "Horn"}) {
        table.set("Similarity or distance index", index);
        EXPECT_EQ(table.notes(), QStringList{reason});
    }
    darv.answerMixed = [](OpenWindow window) {
        window.set("Continuous or unspecified variables", "Bray-Curtis");
    };
    table.set("Similarity or distance index", "Mixed");
    EXPECT_EQ(table.notes(), QStringList{"Bray-Curtis has no part in the mixed index: " + reason});
}

TEST(MultivariateForms, LeaveOutRowsWithoutAGroup) {
    const auto design = [](int replicates, const QString &ungrouped) {
        QString sheet = "g:Group\th:Group\tx\ty\n" + ungrouped;
        for (int i = 0; i < 9 * replicates; ++i)
            sheet += QString("g%1\th%2\t%3\t%4\n")
                         .arg(i % 3)
                         .arg(i / 3 % 3)
                         .arg(i * 7 % 11 + i % 3)
                         .arg(1 + i * 5 % 13);
        return sheet;
    };
    const auto resultOf = [](const char *command, const QString &sheet) {
        Darv darv;
        darv.seedClock(1);
        darv.type(sheet);
        OpenWindow window = test(darv, command);
        return std::pair(window.copy(), window.notes());
    };
    const struct {
        const char *command;
        int replicates, leftOut; // of a row without the first group and one without the second
    } cases[] = {
        {"One-way ANOSIM", 2, 1},
        {"One-way PERMANOVA", 2, 1},
        {"SIMPER", 2, 1},
        {"MANOVA", 2, 1},
        {"Box's M for equal var-covar", 2, 1},
        {"Two-way ANOSIM", 2, 2},
        {"Two-way PERMANOVA", 2, 2},
        {"Two-way ANOSIM without replication", 1, 2},
    };
    for (const auto &[command, replicates, leftOut] : cases) {
        const auto [result, notes] = resultOf(
            command, design(replicates, leftOut == 1 ? "?\th0\t9\t4\n" : "?\th0\t9\t4\ng0\t?\t2\t3\n"));
        QStringList expected{ungroupedLeftOut(leftOut)};
        if (leftOut == 1) expected.append("The groups in g are compared, not those in h");
        EXPECT_EQ(notes, expected) << command;
        EXPECT_EQ(result, resultOf(command, design(replicates, "")).first) << command;
    }
}

TEST(MultivariateForms, LeaveOutTheColumnsOfUngroupedRowsFromAUsersMatrix) {
    const auto resultOf = [](const char *command, const QStringList &matrices, std::vector<int> places,
                             int ungrouped) {
        QString sheet = "g:Group";
        for (const int place : places) sheet += "\tat " + QString::number(place);
        for (qsizetype matrix = 0; matrix < matrices.size(); ++matrix)
            for (const int from : places) {
                const bool isSecondGroup = matrices.size() == 1 ? from > 10 : matrix == 1;
                sheet += from == ungrouped ? "\n?" : isSecondGroup ? "\nb" : "\na";
                for (const int to : places)
                    sheet += "\t" + QString::number(std::pow(std::abs(from - to), matrix + 1));
            }
        Darv darv;
        darv.type(sheet + "\n");
        OpenWindow window = test(darv, command);
        const QString button = matrices.size() == 1 ? "Recompute" : "Compute";
        const auto advice = [&] { return window.notes().filter("distances already").size(); };
        window.press(button);
        EXPECT_EQ(advice(), matrices.size()) << command;
        for (const QString &option : matrices) window.set(option, "User-supplied distance");
        window.press(button);
        EXPECT_EQ(advice(), 0) << command;
        EXPECT_EQ(darv.messages(), QStringList()) << command;
        return window.copy();
    };
    for (const auto &[command, matrices] :
         {std::pair("One-way ANOSIM", QStringList{"Similarity index"}),
          std::pair("Mantel test", QStringList{"Similarity index 1", "Similarity index 2"})})
        EXPECT_EQ(resultOf(command, matrices, {1, 4, 50, 9, 2, 20, 26, 11}, 50),
                  resultOf(command, matrices, {1, 4, 9, 2, 20, 26, 11}, 0));
}

TEST(AnosimForm, AsksOnceForMixedDataAndFillsItsTabs) {
    Darv darv;
    darv.type("g:Group\tx\na\t1\na\t2\nb\t5\nb\t8\nc\t20\nc\t24\n");
    OpenWindow window = test(darv, "One-way ANOSIM");
    int questions = 0;
    darv.answerMixed = [&](OpenWindow) { ++questions; };
    window.set("Similarity index", "Mixed");
    window.set("Permutation N:", "0");
    window.press("Recompute");
    EXPECT_EQ(questions, 1);
    expectLines(window, {"Permutation N:\t0", "p (same):\t1"});
    window.set("Show:", "R values");
    EXPECT_EQ(window.cell("a", "c"), "1");
    window.tab("Box plot");
    EXPECT_EQ(window.graph().xlabelstringlist, QStringList({"Between", "Group 1", "Group 2", "Group 3"}));
}

TEST(TwoWayPermanovaForm, NamesItsFactors) {
    Darv darv;
    darv.type(
        "a<b:Group\th:Group\tx\na\tc\t1\na\tc\t3\na\td\t2\na\td\t4\nb\tc\t5\nb\tc\t7\nb\td\t6\nb\td\t8\n");
    expectLines(test(darv, "Two-way PERMANOVA"),
                {"a<b\t32\t1\t32\t16\t", "h\t2\t1\t2\t1\t", "Interaction\t0\t1\t0\t0\t1", "Residual\t8\t4\t2",
                 "Total\t42\t7"});
}

TEST(MantelForm, TakesItsBlocksByGroupAndWaits) {
    Darv darv;
    darv.type("g:Group\tx\ty\na\t1\t\nb\t3\t4\n?\t9\t9\na\t2\t\nb\t6\t8\nb\t12\t16\na\t4\t\n");
    OpenWindow window = test(darv, "Mantel test");
    EXPECT_EQ(window.text(), "");
    EXPECT_FALSE(window.isEnabled("Similarity index 3"));
    window.press("Compute");
    expectLines(window, {"Correlation R:\t1"});
    window.set("Similarity index 1", "Geographical distance");
    window.press("Compute");
    EXPECT_EQ(darv.messages(),
              QStringList({"Two columns required: latitude and longitude", "Error computing matrix 1"}));
}

TEST(MantelForm, LeadsFromTablesThatLackDifferentObjectsToTheRestOfBoth) {
    const std::vector<int> places{1, 4, 9, 2, 20, 26, 11, 50};
    const int lacking[] = {4, 50};
    const auto tables = [&](bool marked) {
        QString sheet = "@\tg:Group\ta\tb\tc\td\te\tf\tg\th";
        for (const int table : {0, 1})
            for (const int from : places) {
                const bool isLost = std::ranges::count(lacking, from) > 0;
                sheet += "\nat " + QString::number(from) + "\t"
                       + (marked && isLost ? "?"
                          : table == 0     ? "x"
                                           : "y");
                for (const int to : places) {
                    const bool isKnown = from != lacking[table] && to != lacking[table];
                    sheet +=
                        "\t" + (isKnown ? QString::number(std::pow(std::abs(from - to), table + 1)) : "");
                }
            }
        return sheet + "\n";
    };
    Darv darv;
    darv.type(tables(false));
    EXPECT_FALSE(test(darv, "Mantel test").isShown());
    EXPECT_EQ(
        darv.messages(),
        QStringList{"2 rows have no values - please mark as group \"?\" in every table: at 4 and at 50"});

    darv.type(tables(true));
    OpenWindow window = test(darv, "Mantel test");
    window.press("Compute");
    for (const QString table : {"1", "2"}) {
        EXPECT_TRUE(window.notes().contains("If table " + table
                                            + " holds distances already, choose \"User-supplied distance\""));
        window.set("Similarity index " + table, "User-supplied distance");
    }
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList{ungroupedLeftOut(4)});
    expectLines(window, {"Correlation R:\t0.965"}); // R: cor(dist(x), dist(x)^2) without both objects
}

TEST(SimperForm, FillsGapsAndLeavesUndefinedPercentagesEmpty) {
    Darv darv;
    darv.type("g:Group\tx\ty\na\t1\t2\na\t1\t?\nb\t1\t2\nc\t5\t2\n");
    OpenWindow window = test(darv, "SIMPER");
    EXPECT_EQ(window.value("Overall average dissimilarity:"), "0");
    EXPECT_EQ(window.cell("x", "Contrib. %"), "");
    window.set("Group 2", "c");
    window.press("Recompute");
    EXPECT_EQ(window.copy(), "Taxon\tAv. dissim\tContrib. %\tCumulative %\tMean a\tMean c\r\n"
                             "x\t40\t100\t100\t1\t5\r\ny\t0\t0\t100\t2\t2\r\n");
    window.set("Group 1", "c");
    window.press("Recompute");
    EXPECT_EQ(darv.messages(), QStringList{"Please select two different groups"});
}

TEST(SimperForm, CallsOnlyResultsOfTheCosineSimilarities) {
    Darv darv;
    darv.type("g:Group\tx\ty\na\t1\t2\na\t1\t2\nb\t5\t2\nb\t5\t2\n");
    OpenWindow window = test(darv, "SIMPER");
    window.set("Distance/similarity measure", "Cosine");
    EXPECT_TRUE(window.copy().contains("Av. dissim"));
    EXPECT_EQ(window.value("Overall average dissimilarity:"), "40");
    window.press("Recompute");
    EXPECT_TRUE(window.copy().contains("Av. similarity"));
    EXPECT_EQ(window.value("Overall average similarity:"), "0.7474"); // 9 / sqrt(5 * 29)
}

TEST(SimilarityForm, ShowsEachIndexInItsOwnForm) {
    Darv darv;
    darv.type("@\tx\ty\nA\t1\t2\nB\t4\t6\n");
    OpenWindow window = darv.choose("Multivariate", "Similarity and distance indices");
    EXPECT_EQ(window.cell("A", "B"), "5");
    window.set("Similarity or distance index", "Bray-Curtis");
    EXPECT_EQ(window.cell("A", "B"), "0.46153846");
    window.set("Similarity or distance index", "Tamura");
    EXPECT_EQ(window.notes(), QStringList{"Matrix contains unknown sequence codes"});
    EXPECT_EQ(window.copy(), "\tA\tB\r\nA\t\t\r\nB\t\t\r\n");

    darv.type("a\tb\tc\n1\t0.3\t0.5\n0.3\t1\t0.4\n0.5\t0.4\t1\n");
    darv.choose("Multivariate", "Similarity and distance indices");
    window.set("Similarity or distance index", "Euclidean");
    EXPECT_EQ(window.notes(),
              QStringList{"If the table holds similarities already, choose \"User-supplied similarity\""});
    const QString bases = QString("A\tC\tG\tT\t").repeated(25).trimmed() + u'\n';
    darv.type(bases + bases + bases);
    darv.choose("Multivariate", "Similarity and distance indices");
    EXPECT_EQ(window.notes(),
              QStringList{"If the table holds sequences, choose \"Kimura\" or another of their distances"});

    darv.type("long\tlat\n8.5\t47.4\n7.4\t46.9\n");
    darv.choose("Multivariate", "Similarity and distance indices");
    window.set("Similarity or distance index", "Geographical distance");
    EXPECT_EQ(window.roles(), "latitude: long, longitude: lat");
    EXPECT_EQ(window.notes(), QStringList{"The columns seem to be longitude and latitude, but are read as "
                                          "latitude and longitude"});
    window.set("Similarity or distance index", "Euclidean");
    EXPECT_EQ(window.roles(), "data: long and lat");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST(SequenceStatisticsForm, LeavesOutGapsPairByPair) {
    Darv darv;
    darv.type("1\t2\t3\t4\t5\nA\tC\tG\tT\t?\nG\tC\tG\tU\tA\nA\tC\tG\tA\tA\n");
    OpenWindow window = darv.choose("Multivariate", "Genetic sequence stats");
    // The pairs differ at 1 of 4, 1 of 4 and 2 of 5 positions.
    EXPECT_EQ(window.copy(),
              "Total length\t5\r\nPolymorphic sites\t3\r\nAverage gap\t0.3333\r\nAverage A\t1.667\r\n"
              "Average T or U\t0.6667\r\nAverage C\t1\r\nAverage G\t1.333\r\nAverage p dist\t0.3\r\n"
              "Av. Jukes-Cantor d\t0.3933\r\nMax Jukes-Cantor d\t0.5716\r\nAv. transitions (P)\t0.15\r\n"
              "Av. transversions (Q)\t0.15\r\nR=P/Q\t1\r\n");
    EXPECT_EQ(window.notes(), QStringList{"Sites that only gaps make polymorphic: 1"});
    darv.type("1\t2\nA\tC\nG\tT\n");
    darv.choose("Multivariate", "Genetic sequence stats");
    EXPECT_EQ(window.notes(), QStringList());
    EXPECT_EQ(window.copy().count("Undefined"), 3);
}

} // namespace
