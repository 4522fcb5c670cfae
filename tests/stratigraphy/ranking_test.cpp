/*
 * Runs the ranking and scaling of events both directly and through their window. The direct tests
 * pass a matrix with a row per well and a column per event to rank, hand its result to scale, and
 * compare order, distances and iteration counts with known values; deviations and wellPoints start
 * from a Scaling written by hand. The window tests load or type a sheet, press Compute and read
 * tables, notes and messages. Positions and array indices start at 1, with position 1 at the
 * bottom of the window's tables.
 */
#include "harness/darv.h"
#include "stratigraphy/rasc/wellcorrelation.h"

#include <gtest/gtest.h>

#include <random>

using namespace stratigraphy;

namespace {

num::TarrayI eventsOf(const rasc::Ranking &ranking) {
    num::TarrayI events;
    for (const rasc::Ranking::Position &position : ranking.sequence) events.push_back(position.event);
    return events;
}

// Rows are found by their position number, so this reads upwards from position 1, the last row of
// the table, whatever order the window shows.
QString fromTheBottom(OpenWindow window, const QString &column, int rows) {
    QStringList cells;
    for (int p = 1; p <= rows; ++p) cells.append(window.cell(QString::number(p), column));
    return cells.join(u' ');
}

TEST(Ranking, JudgesAsWells) {
    Darv darv;
    darv.load("judges.txt");
    OpenWindow window = darv.choose("Stratigraphy", "Ranking-Scaling");
    EXPECT_EQ(window.value("Scaling iterations:"), "0");
    window.press("Compute");
    EXPECT_EQ(window.value("Scaling iterations:"), "3");
    window.tab("Ranking");
    EXPECT_EQ(window.notes(), QStringList{"With depths, the oldest event is at the top"});
    EXPECT_EQ(fromTheBottom(window, "Event", 12),
              "CONT ORAL WRIT PREP FAMI CFMG DECI DMNR RTEN DILG PHYS INTG");
    window.tab("Scaling");
    EXPECT_EQ(fromTheBottom(window, "Event", 12),
              "ORAL WRIT CFMG PREP CONT FAMI DECI DMNR RTEN DILG PHYS INTG");
    EXPECT_TRUE(window.copy().endsWith("1\tORAL\t0.3431\t0.3431\t11\t113.5\t0.08535\r\n"));
    EXPECT_EQ(window.cell("11", "Cum. Dist."), "1.961");

    // Choosing the analysis again must clear what the earlier run left: the handle already held
    // now copies an empty text.
    darv.choose("Stratigraphy", "Ranking-Scaling");
    EXPECT_EQ(window.copy(), "");
}

// Expected: the published steps written out in Python, with exact normal quantiles.
TEST(Ranking, ACycleAndAScaleThatNeverSettles) {
    const num::TarrayDD wells{{0, 3, 2, 3, 5, 6, 8, 7, 12},
                              {3, 2, 0, 0, 5, 5, 7, 10, 10},
                              {2, 3, num::missing, 5, 5, 6, 0, 8, 10},
                              {2, 1, 0, 0, 6, 6, 6, 8, 0},
                              {1, 0, 3, 4, 0, 3, 7, 9, 9}};
    num::Task task;
    const rasc::Ranking ranking = rasc::rank(wells, {}, task);
    EXPECT_EQ(eventsOf(ranking), num::TarrayI({3, 2, 1, 4, 5, 6, 7, 8, 9}));
    EXPECT_EQ(ranking.exchanges, 101);
    EXPECT_EQ(ranking.cycles, 1);
    EXPECT_EQ(ranking.sequence[1].up, 0); // its broken link counts again
    // The same wells took 101 exchanges without the option, so 0 shows that the tolerance reaches
    // the exchanging step.
    EXPECT_EQ(rasc::rank(wells, {.tol = 1}, task).exchanges, 0);

    const rasc::Scaling scaling = rasc::scale(wells, ranking, {});
    EXPECT_EQ(scaling.iterations, 5);
    EXPECT_EQ(scaling.ircode, num::TarrayI({1, 2, 3, 4, 5, 6, 7, 8, 9}));
    const num::TarrayD qdar{0, 0.0262, 0.2436, 0.6223, 0.8096, 1.1712, 1.7805, 2.2087, 2.7772};
    for (int p = 1; p <= 9; ++p) EXPECT_NEAR(scaling.qdar[p], qdar[p], 1e-4);
    // A position may have no step statistics, so steps[p] must be tested before it is
    // dereferenced.
    EXPECT_FALSE(scaling.steps[1] || scaling.steps[3]);
    EXPECT_EQ(scaling.steps[2]->ssize, 5);
    EXPECT_NEAR(scaling.steps[2]->wgt, 1.597, 1e-3);
    EXPECT_NEAR(scaling.steps[2]->st, 0.4897, 1e-4);
    EXPECT_EQ(scaling.steps[7]->ssize, 4);
    EXPECT_NEAR(scaling.steps[7]->st, 0.1388, 1e-4);
}

// Event 1 precedes event 4 as clearly as event 3 precedes event 2, and all else is equal.
TEST(Ranking, TiedEventsKeepTheirOrder) {
    const num::TarrayDD wells{{1, 6, 5, 1, 6}, {5, 2, 1, 6, 0}};
    num::Task task;
    const rasc::Scaling scaling = rasc::scale(wells, rasc::rank(wells, {}, task), {});
    EXPECT_EQ(scaling.ircode, num::TarrayI({1, 3, 4, 2, 5}));
    // Events 1 and 3 share the distance 0, so only the tie rule puts 1 before 3.
    EXPECT_EQ(scaling.qdar[2], 0);
    EXPECT_EQ(scaling.iterations, 1);
}

// Events 3 and 4 come to one place by different sums. Expected: the same steps with 45 digits.
TEST(Ranking, EventsAtOnePlaceKeepTheirOrder) {
    const num::TarrayDD wells{{0, 1, 2, 3}, {2, 1, 2, 0}, {3, 1, 2, 0}};
    num::Task task;
    const rasc::Scaling scaling = rasc::scale(wells, rasc::rank(wells, {}, task), {});
    EXPECT_EQ(scaling.ircode, num::TarrayI({2, 3, 4, 1}));
    // Positions 2 and 3, which are events 3 and 4, agree in all six decimals. Sorting by the bare
    // sums could let their last bits decide and give 2, 4, 3, 1.
    const num::TarrayD qdar{0, 0.691303, 0.691303, 1.365793};
    for (int p = 1; p <= 4; ++p) EXPECT_NEAR(scaling.qdar[p], qdar[p], 1e-6);
    EXPECT_EQ(scaling.iterations, 2);
}

// The difference of two levels has the standard deviation 1, in which the scale is measured.
TEST(Ranking, RecoversASimulatedScale) {
    constexpr int events = 15;
    constexpr double spacing = 0.3;
    std::mt19937 random(1);
    std::normal_distribution noise(0.0, std::sqrt(0.5));
    num::TarrayDD wells(400, events);
    // About a quarter of the levels become 0, the mark of an absent event. The others centre on
    // 99.7 for event 1 down to 95.5 for event 15, too far from 0 to be mistaken for it.
    for (int well = 1; well <= wells.rows(); ++well)
        for (int e = 1; e <= events; ++e)
            wells[well][e] = random() % 4 ? 100 - spacing * e + noise(random) : 0;
    num::Task task;
    const rasc::Scaling scaling = rasc::scale(wells, rasc::rank(wells, {}, task), {});
    // Small levels come first, so position 1 belongs to event 15 and the last position should lie
    // near 0.3 * 14 = 4.2. The standard leaves the algorithm of normal_distribution to the
    // library, so the bound has to allow for other draws.
    for (int p = 1; p <= events; ++p) {
        EXPECT_EQ(scaling.ircode[p], events + 1 - p);
        EXPECT_NEAR(scaling.qdar[p], spacing * (p - 1), 0.25);
    }
}

TEST(Ranking, HaysMethodStopsAtItsLimit) {
    std::mt19937 random(1);
    // Three wells with unrelated random levels contradict each other so often that the exchanges
    // run into their limit. The result must still hold all 250 events, with a notice in the task.
    num::TarrayDD wells(3, 250);
    for (int well = 1; well <= 3; ++well)
        for (double &level : wells[well]) level = random();
    num::Task task;
    const rasc::Ranking ranking = rasc::rank(wells, {}, task);
    EXPECT_EQ(ranking.exchanges, 90000);
    EXPECT_EQ(ranking.sequence.size(), 250);
    EXPECT_EQ(task.notices(),
              std::vector<std::string>{"*** NUMBER OF ALLOWED MATRIX TRANSFORMATIONS EXCEEDED."});
}

// R: resid(lm(y ~ x + I(x^2))), and resid(lm(y ~ x)) where the parabola turns.
TEST(Ranking, DeviationsFromTheLineOfCorrelation) {
    const num::TarrayDD wells{
        {2, 5, 8, 13, 18, 26}, {9, 4, 2, 3, 7, 14}, {0, 0, 0, 0, 8, 0}, {1, 2, 3, 4, 0, 6}};
    const rasc::Scaling scaling{{1, 2, 3, 4, 5, 6}, {0, 1, 1, 2, 4, 8}, {}};
    const num::TarrayD deviations = rasc::deviations(wells, scaling, {}, 5);
    EXPECT_NEAR(deviations[1], -0.6357142857, 1e-9);
    EXPECT_NEAR(deviations[2], -1, 1e-9);
    // Well 3 has no event but 5, and well 4 has every event but 5. Both give a missing value, not
    // 0, which would read as a perfect fit.
    EXPECT_TRUE(num::isMissing(deviations[3]) && num::isMissing(deviations[4]));

    const rasc::WellPoints points =
        rasc::wellPoints(num::TarrayD{30, 0, 10, 30, 70, 0}, scaling, {true, true});
    // Events 2 and 6 have level 0 and drop out. The others keep their distances 0, 1, 2 and 4,
    // while y numbers the distinct levels: 10 is 1, both 30s are 2 and 70 is 3.
    EXPECT_EQ(points.x, num::TarrayD({0, 1, 2, 4}));
    EXPECT_EQ(points.y, num::TarrayD({2, 1, 2, 3}));
}

// R: cor(c(1, 2, 3, 5, 4), c(3, 4, 5, 1, 2), method = "spearman") of the events' positions.
TEST(Ranking, WarnsOfAScaleThatLeavesTheRanking) {
    Darv darv;
    darv.type(
        "e1\te2\te3\te4\te5\n1\t0\t3\t2\t0\n1\t0\t0\t3\t2\n0\t1\t2\t0\t3\n0\t1\t0\t0\t2\n1\t2\t0\t0\t3\n");
    OpenWindow window = darv.choose("Stratigraphy", "Ranking-Scaling");
    window.press("Compute");
    // The positions differ by 2, 2, 2, 4 and 2, whose squares add up to 32, and 1 - 6 * 32 / (5 *
    // 24) = -0.6.
    EXPECT_TRUE(window.notes().join(u'|').contains("rank correlation -0.6)"));

    window.set("Scaling threshold", "2");
    window.press("Compute");
    EXPECT_EQ(darv.messages(), QStringList());
    window.tab("Scaling");
    EXPECT_EQ(fromTheBottom(window, "Event", 5), "e1 e2 e3 e5 e4");
}

TEST(Ranking, ThresholdsRangesAndWarnings) {
    Darv darv;
    // D and E each occur in one well, as a 0 and a blank both mean absence, so a well threshold of
    // 2 leaves A, B and C. B and C are level in both wells, hence their overlapping ranges below.
    darv.type("A\tB\tC\tD\tE\n1\t2\t2\t3\t\n1\t2\t2\t0\t4\n");
    OpenWindow window = darv.choose("Stratigraphy", "Ranking-Scaling");
    window.set("Well threshold", "2");
    window.set("Pair threshold", "x");
    window.set("Tolerance", "-1");
    window.press("Compute");
    EXPECT_EQ(darv.messages(),
              QStringList({"Invalid pair threshold, using 1", "Invalid tolerance value, using 0"}));
    EXPECT_EQ(window.value("Pair threshold") + ' ' + window.value("Tolerance"), "1 0");
    window.tab("Ranking");
    EXPECT_EQ(window.copy(), "Position\tRange\tEvent\r\n3\t-1-0\tC\r\n2\t0-1\tB\r\n1\t\tA\r\n");
    window.tab("Scaling");
    EXPECT_EQ(window.cell("2", "Stdev"), "999.9999");

    // With two wells no event can reach a threshold of 3, and the table keeps only its header.
    window.set("Well threshold", "3");
    window.press("Compute");
    window.tab("Ranking");
    EXPECT_EQ(window.copy(), "Position\tRange\tEvent\r\n");
}

} // namespace
