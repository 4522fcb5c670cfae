#include "multivariate/grouptests/twowaypermanovaform.h"

#include "windows/shared/anovatable.h"

namespace multivariate {

namespace {

QString tableOf(const TwoWayPermanova &result, const QStringList &effectNames) {
    AnovaTable table({.columns = {100, 180, 220, 300, 380},
                      .sourceHeading = "Source",
                      .pHeading = "<i>p</i>",
                      .sumDigits = 5,
                      .testDigits = 5});
    auto name = effectNames.begin();
    for (const auto &[squares, df, test] : result.effects)
        table.effect(*name++, squares, df, test.statistic, test.p);
    return table.error("Residual", result.residual.squares, result.residual.df)
        .total("Total", result.total.squares, result.total.df);
}

} // namespace

TtwowaypermanovaForm::TtwowaypermanovaForm() : PermutationWindow("Two-way PERMANOVA") { addSummary(); }

std::optional<Tmyarray> TtwowaypermanovaForm::read() {
    auto array = readTwoWay(2);
    if (array && 1LL * array->numgroups1 * array->numgroups2 >= array->numrows)
        return refuse(unfitGroups("No replication, not supported", *array));
    return array;
}

void TtwowaypermanovaForm::compute() {
    runTest(ResultText(100) << "<b>Two-way PERMANOVA</b><br><br>", twoWayPermanova,
            [this](const TwoWayPermanova &result, ResultText &text) {
                text.line() << tableOf(result, {data().group1name, data().group2name, "Interaction"});
            });
}

} // namespace multivariate
