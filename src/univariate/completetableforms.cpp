/*
 * Runs two analyses of a table with one value per cell: tests of rows and columns, and intraclass
 * correlations. Both windows read through getcompletetable, and both report functions start from
 * analyse, which does the shared decomposition and fails the task when no error variance is left.
 * The base window calls the report function and shows its text.
 */
#include "univariate/completetableforms.h"

#include "univariate/anovaviews.h"
#include "univariate/intraclass.h"
#include "windows/resulttext.h"

namespace {

std::optional<Tmyarray> getcompletetable() {
    auto arr = getarray();
    if (!arr) return std::nullopt;
    if (arr->numrows < 2 || arr->numcolumns < 2) return refuse("At least 2 rows and 2 columns required");
    if (num::hasMissing(arr->arr)) return refuse("Missing values not supported");
    return arr;
}

RowsByColumns analyse(const Tmyarray &arr, Task &task) {
    const RowsByColumns anova = analyseRowsByColumns(arr.arr);
    // A zero error sum of squares, as when every row is the first one shifted by a constant,
    // leaves the F ratios without a divisor.
    if (anova.error.squares == 0) task.fail("Zero error sum-of-squares, can not continue");
    return anova;
}

QString twoWayText(const Tmyarray &arr, Task &task) {
    const RowsByColumns anova = analyse(arr, task);
    SourceTable table;
    table.effect("Rows:", anova.rows)
        .effect("Columns:", anova.columns)
        .error("Error:", anova.error)
        .total("Total:", anova.total());
    return equalMeansTitle + table.text() + "<br>";
}

QString estimateLine(const QString &model, const QString &unit, const QString &name,
                     const IntraclassEstimate &icc) {
    ResultText text(100, 4, "N/A");
    text << "<b>" << model << ind(80) << unit << ind(160) << name << "</b>" << ind(250) << icc.value
         << ind(330);
    // One N/A replaces the whole interval when its lower limit is missing.
    return std::isnan(icc.lower) ? text << "N/A" : text << "[" << icc.lower << ", " << icc.upper << "]";
}

QString intraclassText(const Tmyarray &arr, Task &task) {
    const RowsByColumns anova = analyse(arr, task);
    // analyse returns its table even after a failure, so the task must be asked before the
    // correlations are computed.
    if (task.failed()) return {};
    // Rows are cases and columns are raters. Within cases joins raters and residual: 5 cases and 3
    // raters give 2 + 8 = 10 degrees of freedom.
    const VarianceSource &cases = anova.rows, &raters = anova.columns, within = raters + anova.error;
    ResultText text;
    text.line("<b>ANOVA table</b>")
        .line(AnovaTable({.pHeading = {}})
                  .effect("Between raters:", raters.squares, raters.df, raters.f)
                  .effect("Between cases:", cases.squares, cases.df, cases.f)
                  .error("Within cases:", within.squares, within.df)
                  .error("Residual:", anova.error.squares, anova.error.df)
                  .total("Total:", anova.total().squares, anova.total().df))
        .line(ind(330) + "<b>95% confidence</b>");
    int model = 0;
    // Each model yields a pair, for a single rating and for the mean of k ratings.
    for (const auto &[individual, mean] : intraclassCorrelations(anova)) {
        const QString number = QString::number(++model);
        const QString first =
            estimateLine("Model " + number, "Individual", "ICC(" + number + ",1)", individual);
        text.line(model == 2 ? "<font color=\"brown\">" + first + "</font>" : first)
            .line(estimateLine({}, "Mean", "ICC(" + number + ",k)", mean));
    }
    return text;
}

} // namespace

TtwowaynorepForm::TtwowaynorepForm() : BlockWindow("Two-way ANOVA without replication", twoWayText) {}
std::optional<Tmyarray> TtwowaynorepForm::read() { return getcompletetable(); }

TintraclassForm::TintraclassForm() : BlockWindow("Intraclass correlation", intraclassText) {}
std::optional<Tmyarray> TintraclassForm::read() { return getcompletetable(); }
