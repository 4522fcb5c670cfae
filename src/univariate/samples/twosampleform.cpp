/*
 * Runs several two-sample tests, each on a page of its own. The constructor ties a text function
 * to its number fields; compute reads those fields first and hands the numbers, with the chosen
 * tests, to run. One function there builds a text for each test from the samples, the other puts
 * the texts into the views, matching them by position. A Recompute button takes the same path with
 * a list of one test.
 */
#include "univariate/samples/twosampleform.h"

namespace univariate {

TtwosampleForm::TtwosampleForm() : Analysis("Two-sample tests") {
    // The order of the labels is the order of `counts` in the text function: ttests reads
    // counts[0] as permutations and counts[1] as bootstrap replicates.
    addTest("t test", {"Permutation N:", "Bootstrap N:"}, ttests);
    addTest("F test", {"Permutation N:"}, Ftests);
    addTest("Mann-Whitney", {"Permutation N:"}, manntests);
    addTest("Mood median", {}, moodtests);
    addTest("Kolm-Smirnov", {"Permutation N:"}, kstests);
    addTest("Anderson", {}, adtest);
    addTest("Epps-Singleton", {}, eppstest);
    addTest("Coeff of variation", {"Bootstrap N:"}, cvartests);
    tests.first().view->setText("Computing ...");
    showOnlyBusy();
}

void TtwosampleForm::addTest(const QString &caption, const QStringList &fields, decltype(Test::text) text) {
    addPage(caption);
    Test test{addText(), {}, text};
    for (const QString &label : fields) test.fields.append(count(label, 9999).onlyFor({test.view}));
    if (!fields.isEmpty()) button("Recompute", recomputes([this, test] { compute({test}); }));
    tests.append(test);
}

std::optional<Samples> TtwosampleForm::read() {
    return getsamples({.least = 2,
                       .most = 2,
                       .otherCount = "Two columns or groups not selected",
                       .values = {3, "At least 3 values required for each sample"}});
}

void TtwosampleForm::compute() { compute(tests); }

void TtwosampleForm::compute(const QList<Test> &chosen) {
    QList<QList<int>> counts;
    for (const Test &test : chosen) {
        QList<int> &numbers = counts.emplaceBack();
        for (const CountField *field : test.fields) numbers.append(field->value());
    }
    run(
        [chosen, counts](const Samples &samples, num::Task &task) {
            std::vector<TestText> texts;
            for (qsizetype i = 0; i < chosen.size(); ++i)
                texts.push_back(chosen[i].text(samples, counts[i], task));
            return texts;
        },
        [this, chosen](const std::vector<TestText> &texts) {
            // Text i belongs to chosen[i], since the function above adds one text for each test in
            // turn.
            for (std::size_t i = 0; const auto &[text, notice] : texts) {
                TextView *view = chosen[i++].view;
                view->setText(text);
                noticeOn(view, notice);
            }
        });
}

} // namespace univariate
