/*
 * Drives the clustering, neighbour joining and K-means commands through a scripted program: a
 * table is typed in, a menu command opens a window, fields are set, and the saved file, drawn
 * texts and messages are compared. Replies to dialogs are queued with answer() before the action
 * that asks for them. The checks count on messages() giving just what came since its previous
 * call, so an unread message would turn up in a later check.
 */
#include "graphics/graphview.h"
#include "graphics/render/fixedtext.h"
#include "harness/darv.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

// The comma in one name forces quotes in a saved tree, and the ? leaves D with a single known
// cell.
const char *const sites = "@\tAbra\tBalanus\nA\t0\t1\nB,c\t3\t5\nD\t12\t?\n";

OpenWindow clustering(Darv &darv, const char *command) {
    return darv.choose("Multivariate", "Clustering", command);
}

// The tree is the fifth line of the file, after #NEXUS, begin trees;, a blank line and the utree
// line, hence value(4). The result is empty if the file can't be opened or is shorter. The folder
// has to outlive the reading, since its destructor deletes it.
QString savedTree(Darv &darv, OpenWindow &window) {
    const QTemporaryDir folder;
    darv.answer(folder.filePath("tree"));
    window.press("Save Nexus");
    QFile file(folder.filePath("tree"));
    return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()).split("\r\n").value(4)
                                          : QString();
}

QStringList textsOf(const grcontext &g, otype kind) {
    QStringList texts;
    for (const grobject &item : g.grobjects)
        if (item.otyp == kind) texts.append(item.detail().text);
    return texts;
}

TEST(TreeForms, LeavesHaveRoomForTheirNamesInAnyFont) {
    Darv darv;
    QString table = "@\ta\n";
    for (int i = 1; i <= 90; ++i) table += QString("Site %1\t%2\n").arg(i).arg(i * i);
    darv.type(table);
    for (const char *command : {"Classical", "Neighbour  joining"}) {
        OpenWindow window = clustering(darv, command);
        auto *view = window->findChild<GraphView *>();
        for (const int size : {11, 20}) {
            view->graph().fontsize = size; // as in the graph settings
            view->draw();
            // One font size per leaf: 990 at size 11 and 1800 at size 20.
            EXPECT_GE(view->minimumWidth(), 90 * size) << command;
        }
    }
}

TEST(ClusterForm, DrawsAndSavesTheTreeThatIsShown) {
    Darv darv;
    darv.type(sites);
    OpenWindow window = clustering(darv, "Classical");
    // A and B,c differ by 3 and 4, so they join at 5. D shares only the first column with them, so
    // its squared gaps count double: sqrt(2 * 144) = 16.97 to A and sqrt(2 * 81) = 12.73 to B,c,
    // with mean 14.849. That less 5 leaves 9.849 for the inner branch.
    const QString tree = "(D:14.85,('B,c':5,A:5):9.849):0;";
    EXPECT_EQ(savedTree(darv, window), tree);
    EXPECT_EQ(textsOf(window.graph(), otype::Toplabel), QStringList({"D", "B,c", "A"}));
    EXPECT_EQ(window.graph().ylabeltext, "Distance");
    EXPECT_EQ(window.value("Cophen. corr.:"), "0.9369");
    EXPECT_FALSE(window.copyImage().isNull());

    window.set("Two-way", true);
    window.press("Compute");
    // Rows follow the leaves D, B,c, A, and columns run Balanus, Abra. D's unknown cell gets no
    // text.
    EXPECT_EQ(textsOf(window.graph(), otype::TxtCenter), QStringList({"12", "5", "3", "1", "0"}));
    EXPECT_FALSE(window.isVisible("Cophen. corr.:"));
    auto *view = window->findChild<GraphView *>();
    const int height = view->minimumHeight();
    view->graph().fontsize = 20;
    view->draw();
    EXPECT_GT(view->minimumHeight(), height); // the table makes room for its texts
    window.set("Similarity index", "Tamura");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList({"Matrix contains unknown sequence codes",
                                            "Ill conditioned data, cannot cluster"}));
    // A failed computation must not leave the previous tree on show.
    EXPECT_TRUE(window.graph().grobjects.empty());
    window.set("Similarity index", "Euclidean");
    window.press("Compute");
    // Two-way is still on, so this also shows that the file holds the tree of the rows.
    EXPECT_EQ(savedTree(darv, window), tree);

    darv.answer("/no/such/folder/tree");
    window.press("Save Nexus");
    EXPECT_EQ(darv.messages().size(), 1);

    window.set("Algorithm", "Ward's method");
    EXPECT_EQ(window.value("Similarity index"), "Euclidean");
    EXPECT_FALSE(window.isEnabled("Similarity index"));
    EXPECT_FALSE(window.isEnabled("Constrained"));
    darv.type("a\tb\n1\t?\n2\t?\n");
    clustering(darv, "Classical");
    EXPECT_EQ(darv.messages(), QStringList{"No values for variable b"});
}

TEST(ClusterForm, SaysWhatToChooseForDistances) {
    Darv darv;
    darv.type("a\tb\tc\n0\t3\t5\n3\t0\t4\n5\t4\t0\n");
    OpenWindow window = clustering(darv, "Classical");
    const QString advice = "If the table holds distances already, choose \"User-supplied distance\"";
    EXPECT_EQ(window.notes(), QStringList{advice});
    window.set("Algorithm", "Ward's method");
    window.press("Compute");
    // Ward's method locks the similarity index, so the advice can be followed only after changing
    // the algorithm too.
    EXPECT_EQ(window.notes(), QStringList{advice + " and another algorithm"});
}

TEST(ClusterForm, RefusesBootstrapsThatItCanNotMake) {
    // Each case sets all three fields, so nothing carries over in the shared window. The last one
    // asks for no bootstrap, so that the clash of mixed data with two-way mode is what gets
    // reported.
    const struct {
        const char *index, *bootn;
        bool twoWay;
        const char *message;
    } cases[] = {{"Euclidean", "100001", false, "Invalid bootstrap value"},
                 {"User-supplied distance", "9", false, "Can not bootstrap a user-defined distance matrix"},
                 {"Euclidean", "9", true, "Bootstrapping not supported in two-way mode"},
                 {"Mixed", "9", false, "Bootstrapping not supported for mixed data"},
                 {"Mixed", "0", true, "Mixed data not supported in two-way mode"}};
    Darv darv;
    darv.type(sites);
    OpenWindow window = clustering(darv, "Classical");
    for (const auto &[index, bootn, twoWay, message] : cases) {
        window.set("Similarity index", index);
        window.set("Boot N:", bootn);
        window.set("Two-way", twoWay);
        window.press("Compute");
        EXPECT_EQ(darv.messages(), QStringList{message});
        EXPECT_EQ(window.value("Boot N:"), "0");
    }
}

TEST(NeighbourJoiningForm, RootsOnARowUntilTheRowsChange) {
    Darv darv;
    // With a single column each replicate draws that same column, so both joins get a support of
    // 100. B lies between A and C: its branch is (0.002 + 0.008 - 0.01) / 2 = 0, A's is 0.002, and
    // the 0.008 to C is halved by the root.
    darv.type("@\tx\nA\t0\nB\t0.002\nC\t0.01\n");
    OpenWindow window = clustering(darv, "Neighbour  joining");
    window.set("Root", "C");
    window.set("Boot N:", "10");
    window.press("Compute");
    EXPECT_EQ(savedTree(darv, window), "(C:0.004,(B:0,A:0.002):0.004):0;");
    EXPECT_EQ(textsOf(window.graph(), otype::Txt), QStringList({"100", "100"}));
    for (const grobject &item : window.graph().grobjects)
        EXPECT_EQ(isfixedtext(item), item.otyp == otype::Txt); // beside their branches
    EXPECT_EQ(textsOf(window.graph(), otype::TxtRot), QStringList({"A", "B", "C"}));
    // The deepest leaf, A, lies at 0.004 + 0.002 = 0.006, and the scale starts a tenth of that
    // before the root.
    EXPECT_NEAR(window.graph().yscalestart, -0.0006, 1e-12);

    darv.type("@\tx\nA\t0\nB\t2\n");
    clustering(darv, "Neighbour  joining");
    // Row C is gone from the new table, so the choice has to fall back.
    EXPECT_EQ(window.value("Root"), "Final branch");
    EXPECT_EQ(savedTree(darv, window), "(A:1,B:1):0;");
}

TEST(KmeansForm, FindsTheTwoKindsOfEruptions) {
    Darv darv;
    darv.type("Length\tWait\n" + testFile("faithful.txt").replace(' ', '\t'));
    darv.answer("2");
    const QString table = clustering(darv, "K-means").copy();
    EXPECT_TRUE(table.startsWith("Item\tCluster\r\n"));
    // Which kind of eruption becomes cluster 1 is left open, so only the smaller count is checked.
    EXPECT_EQ(std::min(table.count("\t1\r\n"), table.count("\t2\r\n")), 100);
    EXPECT_EQ(table.count("\r\n"), 273);

    // Four rows but two different values: equal rows count once, and two is not more than two
    // clusters.
    darv.type("x\n0\n5\n5\n5\n");
    darv.answer("2");
    clustering(darv, "K-means");
    EXPECT_EQ(darv.messages(), QStringList{"Need more items than clusters"});
}

} // namespace
