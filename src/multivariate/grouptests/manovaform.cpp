#include "multivariate/grouptests/manovaform.h"

#include "dialogs/dialogs.h"
#include "document/wording.h"
#include "numerics/geometry/fittedshapes.h"
#include "numerics/subarrays.h"
#include "numerics/vectors.h"
#include "windows/resulttext.h"

#include <cmath>

namespace multivariate {

namespace {

QString textOf(const ManovaTests &tests) {
    const auto &[wilks, pillai, pairs] = tests;
    ResultText text(100, 4, "error");
    const auto line = [&text](const QString &leftLabel, auto left, const QString &rightLabel, auto right) {
        text << "<b>" << leftLabel << "</b>" << ind(100) << left << ind(200) << "<b>" << rightLabel << "</b>"
             << ind(300) << right << "<br>";
    };
    const bool wilksHolds = wilks.f > 0, pillaiHolds = pillai.df2 > 0;
    const QString pillaiF =
        std::isinf(pillai.f) ? "Big" : resultNumber(pillaiHolds ? pillai.f : NAN, 4, "error");
    line("Wilks´ lambda:", wilks.lambda, "Pillai trace:", pillai.trace);
    line("df1:", wilks.df1, "df1:", pillai.df1);
    line("df2:", wilks.df2, "df2:", pillai.df2);
    line("<i>F</i>:", wilksHolds ? wilks.f : NAN, "<i>F</i>:", pillaiF);
    line("<i>p</i> (same):", wilksHolds ? wilks.p : NAN, "<i>p</i> (same):", pillai.p);
    return text;
}

// Fitted landmarks are centred along each dimension. The sizes that they had may stand before them.
bool areFittedLandmarks(const num::TarrayDD &rows, int dimensions) {
    const int before = rows.columns() % dimensions;
    if (rows.columns() < 3 * dimensions || before > 1) return false;
    num::TarrayDD shapes = num::columnsFrom(rows, 1 + before, rows.columns() - before);
    num::TarrayD sizes;
    for (int i = 1; i <= shapes.rows(); ++i) {
        const double size = std::sqrt(num::dot(shapes[i], shapes[i]));
        for (int first = 1; first <= dimensions; ++first) {
            double sum = 0;
            for (int j = first; j <= shapes.columns(); j += dimensions) sum += shapes[i][j];
            if (!(std::abs(sum) < 0.01 * size)) return false;
        }
        for (double &x : shapes[i]) x /= size;
        sizes.push_back(size);
    }
    return num::areFittedSizes(sizes, shapes);
}

QString missingConstraints(const num::TarrayDD &rows, int constraints) {
    const int needed = areFittedLandmarks(rows, 2) ? 4 : areFittedLandmarks(rows, 3) ? 7 : 0;
    if (constraints >= needed) return {};
    return QString(
               "Fitted landmarks need \"Constraints\" at %1: else groups that only scatter differently seem to "
               "have different means")
        .arg(needed);
}

} // namespace

TmanovaForm::TmanovaForm() : Analysis("MANOVA") {
    addPage("Summary");
    summary = addText();
    constraintSpin = spin("Constraints:", 0, 0, recomputes());

    addPage("Pairwise");
    pairGrid = addPairwiseTable(*this, multivariatePairwiseItems("Squared Mahalanobis distances"), 5);
    pairGrid->setUndefined("fail");
    showOnlyBusy();
}

std::optional<Tmyarray> TmanovaForm::read() {
    const QString tooSmall = "Must have at least 4 rows and 2 columns";
    auto cases = getgrouped({.rows = {4, tooSmall}, .columns = {2, tooSmall}, .completeRows = true});
    if (!cases) return std::nullopt;
    if (cases->numcolumns >= cases->numrows) return refuse("Need more cases than variables");
    const GroupDemands demands{.groups = {2, "Must have at least two groups"},
                               .groupSize = {2, "Each group must have more than one row"}};
    return checkgroups(*cases, demands) ? cases : std::nullopt;
}

void TmanovaForm::compute() {
    const int mostConstraints = data().numcolumns - 1;
    run(
        [constraints = std::min(constraintSpin->value(), mostConstraints)](const Tmyarray &cases,
                                                                           num::Task &task) {
            notice(task, missingConstraints(cases.arr, constraints));
            return groupSeparation(cases.arr, cases.group1nums, cases.numgroups1, constraints, task);
        },
        [this, mostConstraints](const GroupSeparation &separation) {
            constraintSpin->setMaximum(mostConstraints);
            compute_p(separation);
        });
}

void TmanovaForm::compute_p(const GroupSeparation &separation) {
    if (separation.eval.empty()) { // constraints can make them fewer
        clearViews();
        return dialogs().error("Too many variables compared with cases");
    }
    ManovaTests tests = manovaTests(separation);
    summary->setText(textOf(tests));
    pairGrid->setTests(data().group1names, std::move(tests.pairs));
}

} // namespace multivariate
