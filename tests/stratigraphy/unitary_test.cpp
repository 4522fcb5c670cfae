/*
 * Checks the unitary associations from the bare computation up to tables, graphs, files and notes
 * in the window. Basins are written as short strings that sheetOf turns into a sheet; the fixture
 * types it into the shared Darv, then either reads it back with getarray for unitary::compute or
 * opens the window and presses Compute. Results are flattened to short strings, so one comparison
 * covers a whole table. Samples run from the top of a section down, while associations are
 * numbered from the oldest up. Typing a new sheet replaces the one before, so the order of these
 * calls matters within a test.
 */
#include "graphics/graphview.h"
#include "graphics/render/drawgraph.h"
#include "harness/darv.h"
#include "stratigraphy/unitary/constraintfile.h"
#include "stratigraphy/unitary/tables.h"
#include "windows/selecteddata.h"

#include <QFile>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

#include <numeric>
#include <random>

using namespace stratigraphy;

namespace {

// "CD AB | B -": two sections from the top down, with the taxa A to D and a barren sample. The sections are
// named a, b, ..., their samples a1, a2, ...
QString sheetOf(const QString &basin) {
    // Columns run without gaps from A to the greatest letter used, so taxon numbers match the
    // alphabet. The bar has to go first, because its code is above the letters and would become
    // the maximum; blanks and "-" lie below A.
    QString taxa;
    for (QChar c = u'A'; c <= std::ranges::max(QString(basin).remove(u'|')); c = QChar(c.unicode() + 1))
        taxa += c;
    QString sheet = "@\tSection:Group\t" + taxa.split("", Qt::SkipEmptyParts).join(u'\t') + u'\n';
    char section = 'a';
    for (const QString &samples : basin.split(u'|')) {
        int level = 0;
        for (const QString &sample : samples.split(u' ', Qt::SkipEmptyParts)) {
            sheet += QString("%1%2\t%1").arg(section).arg(++level);
            // A "-" contains no taxon and gives a row of zeros, but it still uses up a level: in
            // "C - A" the last sample is number 3.
            for (const QChar taxon : taxa) sheet += sample.contains(taxon) ? "\t1" : "\t0";
            sheet += u'\n';
        }
        ++section;
    }
    return sheet;
}

QString joined(const auto &numbers, const QString &separator = " ") {
    QStringList texts;
    for (const auto number : numbers) texts.append(QString::number(static_cast<int>(number)));
    return texts.join(separator);
}

// Cells are joined without a separator, so this is readable only for tables of single digits.
template <class T> QString joinedRows(const num::Matrix<T> &table) {
    QStringList rows;
    for (int i = 1; i <= table.rows(); ++i) rows.append(joined(table[i], ""));
    return rows.join(u' ');
}

QString letters(const unitary::NumberSet &taxa) {
    QString text;
    for (const int t : taxa) text += QChar('A' + t - 1);
    return text;
}

// The oldest association comes first: the section "B A" has A in its lower sample and gives "A B".
QString associations(const unitary::Result &result) {
    QStringList uas;
    for (const unitary::NumberSet &taxa : result.BGI) uas.append(letters(taxa));
    return uas.join(u' ');
}

// Any seclist of the caller is overwritten with the numbers of all sections, which is why the
// tests leave it empty.
unitary::Result computeAll(const Tmyarray &arr, unitary::Options options = {}) {
    options.seclist = num::TarrayI(arr.numgroups1);
    std::iota(options.seclist.begin(), options.seclist.end(), 1);
    num::Task task;
    return unitary::compute(arr, options, task);
}

class Unitary : public testing::Test {
protected:
    unitary::Result compute(const QString &basin, const unitary::Options &options = {}) {
        darv.type(sheetOf(basin));
        return computeAll(getarray().value(), options);
    }
    OpenWindow open(const QString &sheet) {
        darv.type(sheet);
        return darv.choose("Stratigraphy", "Unitary Associations");
    }
    OpenWindow computed(const QString &basin) {
        OpenWindow window = open(sheetOf(basin));
        window.press("Compute");
        return window;
    }
    // With "," between the cells and ";" after each row.
    static QString table(OpenWindow window, const QString &tab) {
        window.tab(tab);
        return window.copy().replace(u'\t', u',').replace("\r\n", ";");
    }
    // Each call overwrites the same file, so a file must be loaded before the next one is written.
    // The bytes are on disk on return, because the destructor of QFile closes it.
    QString fileWith(const QByteArray &bytes) {
        QFile file(folder.filePath("input"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
        return file.fileName();
    }
    // A file that can't be opened reads as empty, so comparing with expected text also proves that
    // it was written.
    QByteArray contents(const QString &name) const {
        QFile file(folder.filePath(name));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    Darv darv;
    QTemporaryDir folder;
};

// Expected: the published steps written out in Python, with whole passes and enumerated cycles.
TEST_F(Unitary, CyclesVirtualEdgesSplitsAndMerges) {
    // The counts are, in order, the sizes of BGC, BGE, BGI and contralist, then inCycles and
    // virtualEdges. The statistics are triples of Z, D and V: the first basin has 5 cliques and so
    // 15 numbers. Merges are pairs of lower and upper.
    const struct {
        const char *basin;
        int threshold;
        const char *counts, *path, *table, *reproducibility, *merges, *statistics;
    } cases[] = {
        {"EF | CE | BCD AEH | DGH", 100, "5 5 3 1 0 0", "2 5 1", "20002102 00222022 02220000",
         "0020 0202 0020", "1 2", "2 0 0 2 0 0 2 0 0 1 0 0 2 0 0"},
        {"BD AF | E D | F BCE", 100, "3 3 3 1 3 3", "3 2 1", "203032 033033 023230", "200 001 221", "1 2",
         "0 7 1 0 1 1 0 1 1"},
        {"BCD AFG | FG E D | ABC", 100, "4 4 2 0 4 3", "1 4 2 3", "3222033 3330233", "221 021", "",
         "8 2 2 8 6 2 8 4 0 0 0 0"},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.basin);
        const unitary::Result r = compute(c.basin, {.seclist = {}, .mergeThreshold = c.threshold});
        EXPECT_EQ(joined(std::array{r.BGC.size(), r.BGE.size(), r.BGI.size(),
                                    int(r.cliques.contralist.size()), r.cliques.inCycles, r.virtualEdges}),
                  c.counts);
        EXPECT_EQ(joined(r.pathmax), c.path);
        EXPECT_EQ(joinedRows(r.uar2), c.table);
        EXPECT_EQ(joinedRows(r.BGL), c.reproducibility);
        QList<qint64> merges, statistics;
        for (const unitary::Edge merge : r.biozones.merges) merges << merge.lower << merge.upper;
        for (const unitary::CliqueStatistics &s : r.statistics) statistics << s.Z << s.D << s.V;
        EXPECT_EQ(joined(merges), c.merges);
        EXPECT_EQ(joined(statistics), c.statistics);
    }
}

// Taxa that all live equally long, found in two samples of three.
TEST_F(Unitary, RecoversASimulatedBasin) {
    constexpr int taxa = 70, sections = 12, samples = 25, life = 12;
    std::mt19937 random(1);
    Tmyarray arr;
    // The two assignments inside the call set the counts of arr and the size of its matrix
    // together, here 300 by 70.
    arr.arr = num::TarrayDD(arr.numrows = sections * samples, arr.numcolumns = taxa);
    arr.numgroups1 = sections;
    for (int t = 1; t <= taxa; ++t) arr.colnames.append(QString::number(t));
    num::TarrayI age;
    for (int row = 1; row <= arr.numrows; ++row) {
        // Age falls by 3 from sample to sample and the random part adds at most 2, so a deeper
        // sample is always older. The top sample has an age of 74 to 76, the 25th one of 2 to 4.
        // Higher taxon numbers are younger.
        age.push_back(taxa + 4 - 3 * ((row - 1) % samples) + static_cast<int>(random() % 3));
        arr.group1nums.push_back((row - 1) / samples + 1);
        arr.rownames.append(QString::number(row));
        for (int t = std::max(1, age[row] - life); t <= std::min(taxa, age[row]); ++t)
            arr.arr[row][t] = random() % 3;
    }
    const unitary::Result r = computeAll(arr);
    ASSERT_GT(r.BGI.size(), 30);
    const auto oldest = [&](int u) { return *r.BGI[u].begin(); };
    for (int u = 2; u <= r.BGI.size(); ++u) EXPECT_GE(oldest(u), oldest(u - 1));
    int correlated = 0;
    for (int row = 1; row <= arr.numrows; ++row) {
        const unitary::Span uas = r.BGA[row].uas;
        // Samples with few taxa or no association say little about age and are skipped. The count
        // after the loop demands more than 200 of the 300, so skipping can't hide a failure.
        if (uas.empty() || r.BGA[row].taxa.count() < 5) continue;
        ++correlated;
        // At age 50 the taxa 38 to 50 are alive. The first association may then begin no higher
        // than taxon 41, and the last no lower than 35.
        EXPECT_LE(oldest(uas.first), std::max(1, age[row] - life) + 3) << row;
        EXPECT_GE(oldest(uas.last), std::min(age[row], taxa) - life - 3) << row;
    }
    EXPECT_GT(correlated, arr.numrows * 2 / 3);
}

TEST(OrderGraph, LosesTheEdgesThatAreStillOnACycle) {
    std::mt19937 random(2);
    for (int trial = 0; trial < 20; ++trial) {
        constexpr int n = 70;
        unitary::OrderGraph graph(n);
        std::vector<unitary::Edge> edges;
        // About one pair in twelve is linked, and a fifth of the links point backwards, which is
        // what closes cycles.
        for (int a = 1; a <= n; ++a)
            for (int b = a + 1; b <= n; ++b)
                if (random() % 12 == 0)
                    edges.push_back(random() % 5 ? unitary::Edge{a, b} : unitary::Edge{b, a});
        std::ranges::shuffle(edges, random);
        for (const auto [lower, upper] : edges) graph.link(lower, upper);
        // The copy has to be made before breakCycles changes the graph.
        unitary::OrderGraph slowly = graph;
        // An edge lies on a cycle if its lower end can be reached from its upper end. Each removal
        // changes the answer for later edges, so the outcome depends on the order of the list, and
        // breakCycles must arrive at the same graph.
        for (const auto [lower, upper] : edges)
            if (slowly.findsuccessors(upper).has(lower)) slowly.unlink(lower, upper);
        unitary::breakCycles(graph, edges, num::Context());
        EXPECT_EQ(graph.above, slowly.above);
        // A complete order from the bottom up exists only when no cycle is left.
        EXPECT_EQ(unitary::bottomUp(graph).size(), n);
    }
}

TEST_F(Unitary, MarkerBedsJoinSections) {
    const auto with = [](const QList<unitary::markerT> &markers) {
        return unitary::Options{.seclist = {}, .markerlist = markers};
    };
    // The bed lies just above a2 and just below b1, so C in b1 is younger than A and B in a2
    // although the sections share no taxon.
    const QList<unitary::markerT> ash{{"a2", "", "ash"}, {"", "b1", "ash"}};
    unitary::Result r = compute("A AB | C B", with(ash));
    EXPECT_EQ(associations(r), "AB C");
    EXPECT_EQ(unitary::realArcs(r.BGI, r.taxa, 1), 1); // A is found above the bed too
    EXPECT_EQ(letters(compute("A B | C - A", with({{"a2", "", "x"}, {"b2", "", "x"}})).BGA[4].taxa), "A");

    const std::pair<QList<unitary::markerT>, const char *> faults[] = {
        {{{"", "", "x"}}, "Marker bed above and below sample are blank"},
        {{{"z", "", "x"}}, "Marker bed sample z not found"},
        {{{"a2", "a1", "x"}}, "Both below and above sample given for marker bed - exiting"},
    };
    for (const auto &[markers, message] : faults) {
        r = compute("A B | C D", with(ash + markers));
        EXPECT_EQ(r.errors, QStringList{message});
        // One faulty marker disables the valid ones too. With the ash in force a1 would lie above
        // the bed and b2 below it, which puts taxon A (1) over D (4).
        EXPECT_EQ(r.taxa.BGD[4][1], 0); // no marker is in force
    }
    // Section a has bed x above bed y, as a2 lies over a3, and section b has them the other way
    // round, so no order of the beds satisfies both.
    r = compute("AB AB AB | AB AB AB",
                with({{"a2", "", "x"}, {"b3", "", "x"}, {"a3", "", "y"}, {"b2", "", "y"}}));
    EXPECT_EQ(r.errors, QStringList{"Cycle in section superpositions"});
}

TEST_F(Unitary, Options) {
    EXPECT_EQ(associations(compute("B A")), "A B");
    // The constraint puts A above B against the section's own order. The second one names a taxon
    // that isn't in the sheet and has no effect.
    EXPECT_EQ(associations(compute("B A", {.seclist = {}, .hardsupertaxlist = {{"A", "B"}, {"A", "Z"}}})),
              "B A");
    // C occurs only in section a and D only in section b, so both are left out.
    EXPECT_EQ(associations(compute("B AC | BD A", {.seclist = {}, .nullEndemic = true})), "A B");
    // A, B and C meet in pairs but never all in one sample, so their common clique is labelled
    // with a star. Without the search for maximal cliques the four samples D, AB, BC and AC
    // remain.
    const char *const triangle = "D AB | BC | AC";
    EXPECT_EQ(compute(triangle).BGE[1].levelabel, "c1*");
    EXPECT_EQ(compute(triangle, {.seclist = {}, .skipMaxCliques = true}).BGE.size(), 4);
    EXPECT_TRUE(
        compute("C AB", {.seclist = {}, .hardsupertaxlist = {{"A", "B"}}}).cliques.contralist.empty());
}

TEST_F(Unitary, Tables) {
    OpenWindow window = computed("CD BC AB | CD AB | A C");
    EXPECT_EQ(darv.messages(), QStringList());
    // The part before the first semicolon is the header. Sections a and c share A and C, 2 of 4
    // taxa, hence 50; a and b share all four.
    EXPECT_EQ(table(window, "Section similarities").section(u';', 1), "a,c,2,50;b,c,2,50;a,b,4,100;");
    EXPECT_EQ(table(window, "Virtual Edges"), "Taxon 1,Taxon 2,Frequency;C,A,1;");
    EXPECT_EQ(table(window, "Frequency"), "Taxon,Localities;A,3;B,2;C,3;D,2;");

    window = computed("CD BC AB | CD AB");
    EXPECT_EQ(window.value("Maximal cliques:"), "3");
    // The tables confirm each other: C and B meet in a2 and are superposed in section b, so they
    // count 1 and 1, and section b has no level in UA 2, which is the 0 under Reproducibility.
    const std::pair<const char *, const char *> tables[] = {
        {"UA table", "UA,N,D,A,B,C,D;3,2,1,0,0,1,1;2,2,1,0,1,1,0;1,2,,1,1,0,0;"},
        {"Maximal cliques", ",,A,B,C,D;3,b2,1,1,0,0;2,b1,0,0,1,1;1,a2,0,1,1,0;"},
        {"Co-occurrences",
         "Taxon 1,Taxon 2,Cooccurrences,Superpositions,Ratio,FAD tax 1 (sol);B,A,2,0,0,;C,B,1,1,1,a2;D,C,2,0,0,;"},
        {"Correlations", "Section,Level,First UA,Last UA;a,a1,3,3;a,a2,2,2;a,a3,1,1;b,b1,3,3;b,b2,1,1;"},
        {"Reproducibility", ",1,2;3,2,2;2,2,0;1,2,2;"},
        {"Real arcs", "UA above,UA below,Frequency;3,2,1;2,1,1;"},
        {"Longest path", "2,b1;1,a2;3,b2;"},
        {"Unmerged cliques", ",;"},
    };
    for (const auto &[tab, expected] : tables) EXPECT_EQ(table(window, tab), expected);
    window.tab("UA table");
    EXPECT_EQ(window.notes(), QStringList("With each section's uppermost sample first, UA 1 is the oldest"));
    EXPECT_EQ(table(window, "Diachronism").section(u';', 3, 3), "3,C,2,2,1,3,3,2,1,3,3,1,3,3,1,0,1");
    // Taxon 2 is B. UA 2 contains it, but section b has no level there, so that cell is 1 where
    // the levels that hold B give 2.
    window.set("Taxon:", "2");
    EXPECT_EQ(table(window, "Distribution"), ",1,2;3,0,0;2,2,1;1,2,2;");
    window.set("Transpose", true);
    EXPECT_EQ(table(window, "UA table"), "UA,3,2,1;N,2,2,2;D,1,1,;A,0,0,1;B,0,1,1;C,1,1,0;D,1,0,0;");
}

TEST_F(Unitary, Graphs) {
    OpenWindow window = computed("CD BC AB | CD AB");
    // Counts in whatever graph is showing at the call, so the tab and options have to be set
    // first. A co-occurrence is one line and a superposition two, which explains the factors of 2
    // below.
    const auto lines = [&](Argb color) {
        return std::ranges::count_if(window.graph().grobjects, [color](const grobject &item) {
            return item.otyp == otype::Line && item.Color == color;
        });
    };
    window.tab("Biostrat graph");
    EXPECT_EQ(lines(blue), 3);
    window.set("Superpositions", true);
    EXPECT_EQ(lines(red), 2 * 3); // AC, AD, BD
    window.tab("Graph of cliques");
    EXPECT_EQ(lines(blue), 2 * 3);
    window.set("Show cliques", "2");
    EXPECT_EQ(lines(blue), 2 * 2);
    window.tab("Cumulative");
    EXPECT_EQ(window.graph().grobjects.at(1).x1, 3);
    EXPECT_EQ(window.graph().grobjects.at(1).y1, 2);

    // D, E and F lie above one another in a ring, three superpositions or 6 lines. A and C occur
    // together while C is over B and B over A, which gives 1 + 2 * 2 lines; showing only taxon 2,
    // B, leaves the two superpositions.
    window = computed("AC | C B A | E D | F E | D F");
    window.set("Cn cycles", true);
    EXPECT_EQ(lines(green), 2 * 3);
    window.set("S3 cycles", true);
    EXPECT_EQ(lines(0xFF800080), 1 + 2 * 2);
    window.set("Show taxa", "2");
    EXPECT_EQ(lines(0xFF800080), 2 * 2);
}

TEST_F(Unitary, NamesAllTaxaBesideTheirGraph) {
    QStringList names, lower, upper;
    for (int t = 1; t <= 100; ++t) {
        names << "Globorotalia sp. " + QString::number(t);
        lower << (t <= 60 ? "1" : "0");
        upper << (t >= 40 ? "1" : "0");
    }
    OpenWindow window = open("S:Group\t" + names.join(u'\t') + "\na\t" + upper.join(u'\t') + "\na\t"
                             + lower.join(u'\t') + "\n");
    window.press("Compute");
    window.set("Taxon names", true);
    const auto check = [&] {
        window.wait();
        const grcontext &g = window.graph();
        const double line = QFontMetricsF(graphfont(g.font, g.fontsize)).height();
        // Names at the same height on one side would replace each other in the map, so the total
        // of 100 also shows that no two coincide.
        QMap<double, QString> sides[2]; // by their distance from the top
        for (const grobject &item : g.grobjects)
            if (item.otyp == otype::Txt)
                sides[item.x1 > 0].insert((g.yscaleend - item.y1) * g.scaley, item.detail().text);
        EXPECT_EQ(sides[0].size() + sides[1].size(), 100);
        for (const auto &side : sides) {
            EXPECT_GE(side.firstKey(), line / 2);
            EXPECT_LE(side.lastKey(), g.height - line / 2);
            for (auto name = side.begin(); std::next(name) != side.end(); ++name)
                EXPECT_GE(std::next(name).key() - name.key(), 0.89 * line);
        }
    };
    check();
    const auto views = window->findChildren<GraphView *>();
    GraphView *view = *std::ranges::find_if(views, &GraphView::isVisible);
    view->graph().fontsize = 18; // as "Graph settings" does
    view->draw();
    check();
    window->resize(700, 500);
    check();
    for (const int height : {3000, 600}) { // of which 100 names need more than the second
        view->resizePicture({view->graph().bitmapsize.width(), height});
        // Layout runs in the event loop. Without the wait the height would be checked before the
        // layout had a chance to change it.
        QTest::qWait(50); // the layout follows
        EXPECT_EQ(view->graph().bitmapsize.height(), height);
    }
    // An end of the scale that was set by hand must survive both redrawing and resizing.
    view->graph().yscaleend = 1;
    view->draw();
    window->resize(900, 600);
    EXPECT_EQ(window.graph().yscaleend, 1);
}

TEST_F(Unitary, ContradictionOutlivesItsComputation) {
    OpenWindow window = computed("AB | CD | C A | C A | B D");
    EXPECT_EQ(table(window, "Contradictions").section(u';', 1), "2: b1,1: a1,1,1,1,Click;");
    window.press("Click");
    // The window opened by the click is the last in the list. It is picked up before the next
    // computation, which replaces the results it was opened from, and must still show C over A
    // twice and B over D once.
    OpenWindow details(Window::all().last());
    computed("B A");
    details.set("Reproducibilities", true);
    EXPECT_EQ(table(details, "Table"), "2: b1,1: a1,Over/under,Reproducibility;C,A,over,2;D,B,under,1;");
}

TEST_F(Unitary, SectionsNeedNotBeAdjacentAndGapsAreAbsences) {
    // The third row has no section and is left out, or it would join A, B and C. Blank, "?" and -1
    // cells count as absences, so row 1 holds just B and row 4 just A, and the levels are row
    // numbers of the sheet.
    OpenWindow window =
        open("S:Group\tA\tB\tC\nx\t\t1\t0\ny\t0\t0\t1\n?\t1\t1\t1\nx\t1\t?\t0\ny\t0\t1\t-1\nz\t1\t0\t1\n");
    window.set("Select sections from list:", "x,y");
    window.press("Compute");
    EXPECT_EQ(table(window, "Correlations"),
              "Section,Level,First UA,Last UA;x,1,2,2;x,4,1,1;y,2,3,3;y,5,2,2;");
}

TEST_F(Unitary, EarlyEndsLeaveNoResults) {
    EXPECT_FALSE(open("S:Group\tA\nx\t1\n").isShown());
    EXPECT_FALSE(open("A\tB\n1\t0\n").isShown());
    EXPECT_EQ(darv.messages(),
              QStringList({"Too few taxa (min 2)",
                           "Need one group column (sections); selected: 2 columns of numbers"}));

    OpenWindow window = computed("B A | C | D");
    EXPECT_EQ(window.notes(),
              QStringList{"Some cliques left unconnected - compositing of sections recommended"});
    const std::pair<const char *, const char *> ends[] = {
        {"b,c", "No superpositions between cliques - no stratigraphic information"},
        {"b", "Only one residual horizon - no stratigraphic information"}};
    // The first run left results in this window, so empty values and tables prove that a run that
    // ends early clears them.
    for (const auto &[sections, message] : ends) {
        window.set("Select sections from list:", sections);
        window.press("Compute");
        EXPECT_EQ(window.notes(), QStringList{message});
        EXPECT_EQ(window.value("Unitary associations:"), "");
        // The second character is a comma for "b,c" and the terminating zero for "b", so the
        // option is tried both on and off.
        window.set("Discontinuities", sections[1] != 0);
        EXPECT_EQ(table(window, "UA table"), "");
    }
}

TEST_F(Unitary, NamesItsSectionsWhenOthersWait) {
    OpenWindow window = computed("BC AB | AB CD | AC");
    EXPECT_EQ(window.notes(), QStringList());
    window.set("Select sections from list:", "a,b");
    // Changing the selection doesn't recompute anything, so the note has to name the sections
    // behind the results still shown, until Compute brings both into line.
    EXPECT_EQ(window.notes(), QStringList("These results were made with Sections a, b and c"));
    window.press("Compute");
    EXPECT_EQ(window.notes(), QStringList());
}

TEST_F(Unitary, TablesHaveRoomForLargerLetters) {
    unitary::MarkGrid grid;
    QFont large = grid.font();
    large.setPointSize(2 * large.pointSize());
    // The font is changed before the marks are set, and the column must then fit the text in the
    // larger letters.
    grid.setFont(large);
    const unitary::Result result = compute("CD BC AB | CD AB");
    grid.setMarks(unitary::uaTable(result, result.taxonnames, true, false));
    EXPECT_GE(grid.columnWidth(1), grid.fontMetrics().horizontalAdvance("0.8333") + 4);
}

TEST_F(Unitary, DictionaryAndDrawing) {
    darv.type(sheetOf("BC AB"));
    DocumentState state = darv.document().state();
    // The angle brackets must reach the copied table unchanged but be escaped in the SVG, where
    // they would otherwise open a tag.
    state.dictionary = {{"B", "Abra <alba>"}};
    darv.document().commit(state);
    OpenWindow window = darv.choose("Stratigraphy", "Unitary Associations");
    window.press("Compute");
    EXPECT_EQ(table(window, "Frequency"), "Taxon,,Localities;A,A,1;B,Abra <alba>,1;C,C,1;");
    window.set("Maximal cliques/Dictionary names", true);
    EXPECT_TRUE(window.copy().contains("Abra"));
    window.set("UA table/Dictionary names", true);
    window.set("Transpose", true);
    // The file name must be waiting before the button is pressed, since the dialog asks for it
    // during the press. The name lacks a suffix, and the file gets ".svg".
    darv.answer(folder.filePath("table"));
    window.press("Save as SVG");
    const QByteArray svg = contents("table.svg");
    EXPECT_TRUE(svg.contains("viewBox=\"0 0 170 140\""));
    EXPECT_TRUE(svg.contains("Abra &lt;alba&gt;"));
    EXPECT_TRUE(svg.contains("<rect x=\"112\" y=\"122\"")); // A in the lower association
    // One rectangle for each presence: A and B in the lower association, B and C in the upper.
    EXPECT_EQ(svg.count("<rect"), 4);
}

TEST_F(Unitary, ConstraintFiles) {
    // A dot stands for a blank field, and the three kinds of line end are all accepted. A line
    // with tabs is split at these alone, so "b 1" and "K bed" stay whole; surplus words are
    // dropped, missing fields are blank, and a line without any sample gives no entry.
    EXPECT_EQ(unitary::readConstraints("a1 . ash more\r\n\n.\t\tb 1\tK bed\rc1\n. . x", 3),
              unitary::Constraints({{"a1", "", "ash"}, {"", "b 1", "K bed"}, {"c1", "", ""}}));

    OpenWindow window = open(sheetOf("A B | C D"));
    // The second file has fewer lines than the first. The table saved below holds only its two
    // beds, so loading replaces the rows and doesn't add to them.
    for (const char *text : {"x . y\nx . y\nx . y\n", "a2 . ash\n. b1 ash"}) {
        darv.answer(fileWith(text));
        window.press("Hard marker beds/Load from file");
    }
    darv.answer(folder.filePath("none"));
    window.press("Load from file");
    EXPECT_EQ(darv.messages(), QStringList{"Could not open file"});

    // The beds are still in force after the failed load and a new start of the analysis. They put
    // A and C above B and D, which makes two associations.
    window = computed("A B | C D");
    EXPECT_EQ(window.value("Unitary associations:"), "2");
    darv.answer(folder.filePath("beds"));
    window.press("Hard marker beds/Save to file");
    EXPECT_EQ(contents("beds"), "a2\t.\tash\t\r\n.\tb1\tash\t\r\n");
    window.tab("Graph of cliques");
    // The four superpositions are A and C each over B and D, with two lines apiece.
    EXPECT_EQ(std::ranges::count(window.graph().grobjects, otype::Line, &grobject::otyp), 2 * 4);

    const QStringList notes = window.notes();
    // The file has the same beds as before, yet loading it marks the results as outdated until the
    // next Compute.
    darv.answer(fileWith("a2 . ash\n. b1 ash"));
    window.press("Hard marker beds/Load from file");
    window.set("Hard superpositions", false);
    EXPECT_EQ(window.notes(), notes + QStringList("These results were made before the table was loaded"));
    window.press("Compute");
    EXPECT_EQ(window.notes(), notes);
}

} // namespace
