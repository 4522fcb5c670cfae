#include "univariate/correlation/intraclassform.h"

#include "univariate/completetable.h"
#include "univariate/correlation/intraclass.h"
#include "windows/resulttext.h"
#include "windows/shared/anovatable.h"

namespace univariate {

namespace {

QString estimateLine(const QString &model, const QString &unit, const QString &name,
                     const IntraclassEstimate &icc) {
    ResultText text(100, 4, "N/A");
    text << "<b>" << model << ind(80) << unit << ind(160) << name << "</b>" << ind(250) << icc.value
         << ind(330);
    return std::isnan(icc.lower) ? text << "N/A" : text << "[" << icc.lower << ", " << icc.upper << "]";
}

QString intraclassText(const Tmyarray &arr, num::Task &task) {
    const RowsByColumns anova = analyseRowsByColumns(arr.arr, task);
    if (task.failed()) return {};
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

TintraclassForm::TintraclassForm() : BlockWindow("Intraclass correlation", intraclassText) {}
std::optional<Tmyarray> TintraclassForm::read() { return getcompletetable(); }

} // namespace univariate
