/*
 * Checks the annealing search that puts the first and last levels of taxa from several sections
 * into one sequence, by direct calls and through the program's window. Each taxon has two columns,
 * first and last level, and 0 means not found. Events are numbered by column from 1, and BSTPRM
 * holds the position of each in the best sequence. The window tests read results after Compute,
 * and messages() gives just those since the last read.
 */
#include "harness/darv.h"
#include "stratigraphy/conop/annealing.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QPushButton>

#include <gtest/gtest.h>

#include <random>

using namespace stratigraphy;

namespace {

conop::Result anneal(const num::TarrayDD &levels, const conop::Options &options, std::uint32_t seed = 7) {
    num::Task task({num::Random(), num::ClockRandom(seed)});
    return conop::simana(levels, options, task);
}

// Widening an observed range costs 1 per level, cutting it 77: a first level seen at 3 costs 2
// when placed at 1, but 77 at 4. An event the section lacks is free anywhere.
double cost(const conop::Section &section, int event, double level) {
    const double extension = (section.level(event) - level) * (conop::isFad(event) ? 1 : -1);
    return !section.has(event) ? 0 : extension > 0 ? extension : -77 * extension;
}

// Over all ways to place the events from `position` on at `lowest` or higher.
double leastCost(const conop::Section &section, const conop::Sequence &sequence, int position, int lowest) {
    if (position > sequence.size()) return 0;
    double least = HUGE_VAL;
    // Later events start at this same level, as events may share one. Nothing is gained above 6,
    // the highest level drawn.
    for (int level = lowest; level <= 6; ++level)
        least = std::min(least, cost(section, sequence[position], level)
                                    + leastCost(section, sequence, position + 1, level));
    return least;
}

TEST(Conop, PenaltyAndPlacingAreTheBestOfAll) {
    std::mt19937 random(1);
    for (int trial = 0; trial < 100; ++trial) {
        num::TarrayD levels(8);
        for (double &level : levels) level = random() % 7;
        const conop::Section section(levels);
        conop::Sequence sequence{1, 2, 3, 4, 5, 6, 7, 8};
        std::ranges::shuffle(sequence, random);

        const double least = leastCost(section, sequence, 1, 1);
        EXPECT_EQ(section.SCTPEN(sequence), least);
        const num::TarrayD placed = section.PLACES(sequence);
        EXPECT_TRUE(std::ranges::is_sorted(sequence, {}, [&](int event) { return placed[event]; }));
        // Several placings can share the least cost, so the costs are summed instead of comparing
        // the levels with one expected placing.
        double total = 0;
        for (const int event : sequence) total += cost(section, event, placed[event]);
        EXPECT_EQ(total, least);
    }
}

// Expected: the published steps written out in Python, which place every section anew at every trial.
TEST(Conop, FollowsTheDraws) {
    const conop::Result result = anneal({{1, 3, 0, 0, 0, 0, 9, 9, 0, 0, 11, 11},
                                         {3, 5, 3, 0, 2, 5, 9, 9, 9, 13, 0, 0},
                                         {1, 4, 4, 7, 4, 8, 5, 0, 11, 13, 11, 15},
                                         {1, 5, 0, 0, 3, 3, 4, 7, 0, 0, 0, 0}},
                                        {8, 25, 20, 0.7});
    EXPECT_EQ(result.Phistory, num::TarrayD({49, 28, 28, 25, 25, 25, 25, 24}));
    EXPECT_EQ(result.BSTPRM, num::TarrayI({2, 5, 3, 8, 1, 6, 4, 10, 7, 11, 9, 12}));
    // Event 7 precedes event 2 in the sequence, so in section 1 event 2 moves from 3 up to 9,
    // which costs 6. Moving event 7 down to 3 would cost the same, so these values also fix the
    // choice between ties.
    EXPECT_EQ(result.placings[1], num::TarrayD({1, 9, 9, 11, 1, 9, 9, 11, 11, 11, 11, 11}));
    EXPECT_EQ(result.placings[4], num::TarrayD({1, 5, 4, 7, 1, 5, 4, 7, 7, 7, 7, 7}));
    // 20 * 0.7: the first entry is already cooled once.
    EXPECT_DOUBLE_EQ(result.Thistory[1], 14);
}

// Taxon i lives from 10 i to 10 i + 35; the sections miss some taxa, and the ends of the others.
TEST(Conop, RecoversASimulatedBasin) {
    constexpr int taxa = 10;
    std::mt19937 random(1);
    num::TarrayDD levels(8, 2 * taxa);
    for (int s = 1; s <= levels.rows(); ++s)
        for (int i = 1; i <= taxa; ++i) {
            if (random() % 4 == 0) continue;
            levels[s][2 * i - 1] = 10 * i + random() % 8;
            levels[s][2 * i] = 10 * i + 35 - random() % 8;
        }
    const conop::Result result = anneal(levels, {.trials = 40, .randomStart = true});
    // Compares firsts with firsts and lasts with lasts. The order between the two kinds can differ
    // from section to section: taxon 1 ends at 38 to 45, taxon 4 begins at 40 to 47.
    for (int event = 3; event <= 2 * taxa; ++event) EXPECT_GT(result.BSTPRM[event], result.BSTPRM[event - 2]);
}

TEST(Conop, OddInputs) {
    const conop::Result single = anneal({{2, 3, 1, 1}}, {});
    EXPECT_EQ(single.BSTPRM, num::TarrayI({3, 4, 1, 2}));
    // Events found in no section get position 0 and are not counted, so events 1 and 4 take 1 and
    // 2.
    EXPECT_EQ(anneal({{1, 0, 0, 2}}, {}).BSTPRM, num::TarrayI({1, 0, 0, 2})); // which allows no move
}

// Columns are paired by place, not by name. In the last case each pair mixes two taxa, and the row
// shows it by naming both columns.
TEST(Conop, NamesBothColumnsThatItTakesForOneTaxon) {
    const std::pair<const char *, QString> cases[] = {
        {"FAD a\tLAD a\tFAD b\tLAD b", "FAD a|FAD b"},
        {"a\ta_LAD\tb\tb_LAD", "a|b"},
        {"a FO\ta LO\tb LO\tb HO", "a FO|b LO"},
        {"FAD a\tFAD b\tLAD a\tLAD b", "FAD a and FAD b|LAD a and LAD b"}};
    Darv darv;
    for (const auto &[names, taxa] : cases) {
        darv.type(names + QString("\n1\t4\t2\t7\n3\t6\t1\t5\n"));
        OpenWindow window = darv.choose("Stratigraphy", "Constrained optimization");
        window.press("Compute");
        window.tab("Composite ranges");
        const QStringList rows = window.copy().split("\r\n");
        EXPECT_EQ(rows.value(1).section(u'\t', 0, 0) + u'|' + rows.value(2).section(u'\t', 0, 0), taxa);
    }
}

TEST(Conop, Window) {
    Darv darv;
    darv.seedClock(1);
    darv.type("@\tA\t-\tB\t-\tC\t-\tD\t-\nbarren\t0\t?\t0\t0\t0\t0\t0\t0\n"
              "x\t1\t4\t2\t7\t5\t9\t0\t0\ny\t3\t6\t1\t5\t8\t9\t0\t0\n");
    OpenWindow window = darv.choose("Stratigraphy", "Constrained optimization");
    window.set("Cooling steps", "1");
    window.set("Cooling ratio", "101");
    window.press("Compute");
    EXPECT_EQ(darv.messages(),
              QStringList({"Invalid cooling steps, using 300", "Invalid cooling ratio, using 95"}));
    EXPECT_EQ(window.notes(), QStringList{"Sections without observed events are left out: barren"});
    EXPECT_EQ(window.value("Cooling steps") + ' ' + window.value("Cooling ratio"), "300 95");
    // Section x adds 1, as the first level of B moves from 2 to 1; y adds 3, as the last level of
    // B, 5, has to follow the first level of C, 8.
    EXPECT_EQ(window.value("Penalty:"), "4");
    window.set("Trials per step", "30");
    EXPECT_EQ(window.notes().first(), "These results were made with Trials per step 20");
    window.tab("Optimization history");
    EXPECT_LT(window.graph().yscalestart, 0); // so that a penalty of 0 shows, too
    window.tab("Composite ranges");
    EXPECT_EQ(window.copy(), "Taxon\tFAD\tLAD\r\nA\t2\t3\r\nB\t1\t5\r\nC\t4\t6\r\nD\t\t\r\n");
    window.tab("Section ranges");
    EXPECT_TRUE(window.graph().grobjects.empty());
    window.set("Section:", "x");
    ASSERT_EQ(window.graph().grobjects.size(), 3);
    EXPECT_EQ(window.graph().grobjects[1].y1, 1);
    EXPECT_EQ(window.graph().grobjects[1].y2, 7);

    // In the second sheet only A has levels in a full pair of columns. The third has 76 columns,
    // so 38 taxa, and 22 lines, the first taken as names, so 21 sections.
    for (const QString &sheet :
         {QString("A\t-\tB\t-\n1\t2\t-1\t3\n"), QString("A\t-\tB\t-\tC\n1\t2\t0\t0\t3\n"),
          (QString("1\t").repeated(75) + "1\n").repeated(22)}) {
        darv.type(sheet);
        darv.choose("Stratigraphy", "Constrained optimization");
    }
    EXPECT_EQ(darv.messages(),
              QStringList({"Levels can not be negative", "At least 2 taxa with observed levels required",
                           "21 sections - will be slow!", "38 taxa - will be slow!"}));
    EXPECT_EQ(window.value("Penalty:"), "-");

    // 8 8 and 0 2 are not among the 4 ranges, as equal or missing ends show no direction.
    darv.type("A\t-\tB\t-\n9\t4\t7\t2\n3\t6\t5\t1\n8\t8\t0\t2\n");
    darv.choose("Stratigraphy", "Constrained optimization");
    EXPECT_EQ(
        window.notes(),
        QStringList{
            "In 3 of 4 ranges the first level exceeds the last, but levels "
            "count upwards. If these are depths, write ? where 0 means not found, then subtract them from a larger "
            "number; else exchange the columns of each taxon"});
}

TEST(Conop, ShowsItsStateWhileItRunsAndStopsWithTheProgram) {
    Darv darv;
    darv.load("windows/MenuItemCONOP.txt");
    OpenWindow window = darv.choose("Stratigraphy", "Constrained optimization");
    window.set("Cooling steps", "10000000");
    window.set("Trials per step", "1000");
    window.set("Cooling ratio", "100");
    // Clicked directly, as these settings ask for 10^10 trials and the test looks at the window
    // while they run.
    for (auto *button : window->findChildren<QPushButton *>())
        if (button->text() == "Compute") button->click();
    // Updates arrive only while events are processed. The limit is checked between events, and
    // ends the loop if no penalty ever shows.
    for (const QDeadlineTimer limit(60'000); window.value("Penalty:") == "-" && !limit.hasExpired();)
        QApplication::processEvents(QEventLoop::WaitForMoreEvents);
    // A ratio of 100 percent does not cool, so the starting temperature shows however far the run
    // has come.
    EXPECT_EQ(window.value("Temperature:"), "400");
    EXPECT_FALSE(window.isEnabled("Compute"));
}

} // namespace
