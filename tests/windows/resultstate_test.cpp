#include "windows/resultstate.h"

#include <gtest/gtest.h>

namespace {

using enum ResultState::Results;
using Kind = ResultState::Kind;

ResultState::Settings chosen(const QString &method, int repeats = 99) {
    return {{1, {method, method, true, true}}, {2, {repeats, "N " + QString::number(repeats), false, true}}};
}
const ResultState::Settings usual = chosen("PCA"), another = chosen("PCoA");

struct Number : ResultState::Reading {
    int number;
};
int shown(const ResultState &state) { return static_cast<const Number &>(*state.data()).number; }

void compute(ResultState &state, const ResultState::Settings &settings = usual) {
    state.start(settings);
    state.stop();
    state.accept(settings);
    state.complete(settings);
}
ResultState::Failure failing(ResultState &state, const ResultState::Settings &settings = usual) {
    state.start(settings);
    state.stop();
    return state.fail(settings);
}
void read(ResultState &state, int number) {
    state.offer(std::make_shared<const Number>(Number{{{"data " + QString::number(number)}}, number}));
}

ResultState stateWith(ResultState::Results results) {
    ResultState state;
    read(state, 1);
    compute(state);
    if (results == None) state.wait();
    if (results == Emptied) state.empty();
    return state;
}

TEST(ResultState, ResultsStandUntilTheirMethodOrDataAreGone) {
    const struct {
        const char *event;
        void (*happens)(ResultState &);
        ResultState::Results fromNone, fromStanding, fromEmptied;
    } transitions[] = {
        {"succeeds", [](ResultState &s) { compute(s); }, Standing, Standing, Standing},
        {"fails", [](ResultState &s) { failing(s); }, None, Standing, Emptied},
        {"fails with another method", [](ResultState &s) { failing(s, another); }, Emptied, Emptied, Emptied},
        {"new data wait",
         [](ResultState &s) {
             read(s, 2);
             compute(s, another);
             s.wait();
         },
         None, None, None},
        {"new data fail",
         [](ResultState &s) {
             read(s, 2);
             failing(s);
             s.endOffer();
         },
         None, Standing, Emptied},
    };
    for (const auto &transition : transitions) {
        SCOPED_TRACE(transition.event);
        for (const auto &[from, to] :
             {std::pair(None, transition.fromNone), std::pair(Standing, transition.fromStanding),
              std::pair(Emptied, transition.fromEmptied)}) {
            ResultState state = stateWith(from);
            transition.happens(state);
            EXPECT_EQ(state.results(), to) << "from " << static_cast<int>(from);
        }
    }
    ResultState fresh;
    EXPECT_FALSE(failing(fresh, another).empties);
    EXPECT_EQ(fresh.results(), None);
}

TEST(ResultState, NewDataAreShownWithTheirResultsAndTriedAgainAfterAFailure) {
    for (const auto results : {None, Standing, Emptied}) {
        ResultState state = stateWith(results);
        read(state, 2);
        EXPECT_TRUE(state.hasNewData());
        EXPECT_EQ(shown(state), 2);
        state.start(usual);
        EXPECT_FALSE(state.hasNewData());
        EXPECT_EQ(shown(state), 1); // what a redrawing option uses meanwhile
        state.stop();
        state.fail(usual);
        EXPECT_EQ(shown(state), 1);
        compute(state); // a part of the old results
        EXPECT_EQ(shown(state), 1);

        EXPECT_TRUE(state.offerAgain());
        compute(state);
        EXPECT_EQ(shown(state), 2);
        EXPECT_FALSE(state.offerAgain());
    }
}

TEST(ResultState, AnOptionGoesBackToWhatTheResultsWereMadeWith) {
    const struct {
        Kind kind;
        bool withResults, withoutThem;
    } options[] = {{Kind::Method, false, false}, {Kind::Field, true, true}, {Kind::Other, true, false}};
    for (const auto &option : options)
        for (const auto results : {Standing, Emptied}) {
            ResultState state = stateWith(results);
            state.change(option.kind, {3, "before"});
            state.start(usual);
            state.endChange(); // the click is over, its computation isn't
            state.stop();
            const auto failure = state.fail(usual);
            ASSERT_EQ(failure.goesBack.has_value(),
                      results == Standing ? option.withResults : option.withoutThem);
            EXPECT_EQ(failure.goesBack.value_or(ResultState::Former{3, "before"}).value, "before");
            EXPECT_FALSE(failing(state).goesBack); // the next has a cause of its own
        }
}

TEST(ResultState, NoticesLastAsLongAsWhatTheyAreOn) {
    const auto computeWith = [](ResultState &state, int part, const QString &notice) {
        state.start(usual, part);
        state.stop();
        state.accept(usual);
        state.notice(notice);
        state.complete(usual);
    };
    ResultState state = stateWith(Standing);
    EXPECT_EQ(state.notices(), QStringList{"data 1"});
    computeWith(state, 0, "all");
    computeWith(state, 1, "part");
    computeWith(state, 1, "part, renewed");
    EXPECT_EQ(state.notices(), QStringList({"data 1", "all", "part, renewed"}));

    read(state, 2);
    failing(state);
    EXPECT_EQ(state.notices(), QStringList({"data 1", "all", "part, renewed",
                                            "These are still the results of the former selection"}));
    failing(state, another);
    EXPECT_EQ(state.notices(), QStringList());
    state.offerAgain();
    computeWith(state, 1, "part");
    EXPECT_EQ(state.notices(), QStringList({"data 2", "part"}));
    computeWith(state, 0, "all");
    EXPECT_EQ(state.notices(), QStringList({"data 2", "all"}));
}

TEST(ResultState, TellsTheWaitingSettingsThatItsResultsDontHave) {
    ResultState state = stateWith(Standing);
    EXPECT_EQ(state.outdated(usual), QStringList());
    EXPECT_EQ(state.outdated(chosen("PCoA", 9)), QStringList({"PCA", "N 99"}));
    ResultState::Settings off = chosen("PCA", 9);
    off[2].isOff = true;
    EXPECT_EQ(state.outdated(off), QStringList());

    state.start(usual);
    state.stop();
    state.accept(chosen("PCA", 9));   // typed while it was computed
    state.complete(chosen("LDA", 9)); // corrected by the results
    EXPECT_EQ(state.outdated(chosen("LDA", 9)), QStringList("N 99"));
    EXPECT_EQ(state.outdated(chosen("LDA", 99)), QStringList());
    state.empty();
    EXPECT_EQ(state.outdated(another), QStringList());
}

} // namespace
