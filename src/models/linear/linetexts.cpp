/*
 * Turns finished line fits into the rich text of the result windows, without any fitting of its
 * own. One function describes a single fit, one the tests on its residuals, and one compares the
 * slopes of several fits. The method in LineOptions decides which statistics are shown and which
 * slope test is run. Only the slope comparison calculates anything: it passes the moments of the
 * fitted lines to compareLeastSquaresSlopes or compareAxisSlopes and words the SlopeTest it gets
 * back.
 */
#include "models/linear/linetexts.h"

#include "models/linear/slopecomparison.h"
#include "windows/resulttext.h"
#include "windows/textview.h"

namespace models {

namespace {

using enum LineMethod;

QString bounds(const std::optional<num::Interval> &interval) {
    return interval ? commaInterval(*interval) : "NA";
}

QString beside(const QString &label, double value) {
    return ind(200) + label + ind(300) + resultNumber(value);
}

} // namespace

QString lineStatisticsText(const LineFit &fit, const LineOptions &options, const QString &name) {
    // Indexed by the value of LineMethod, so the titles must stay in the order of the enumerators.
    static const char *const titles[] = {"Ordinary Least Squares Regression", "RMA Regression",
                                         "MA regression", "Robust Regression", "Prais-Winsten Regression"};
    const QString slope = "<b>Slope <i>a</i>:</b>", intercept = "<b>Intercept <i>b</i>:</b>";
    ResultText text;
    // The name is escaped because the text around it is markup; a column called "a<b" would
    // otherwise break it.
    text << "<b>" << titles[static_cast<int>(options.method)] << ": " << escaped(name)
         << (options.logLog ? ", log-log transformed" : "") << "</b><br><br>";
    // The robust fit is shown without standard errors, t or p, so its estimates are formatted from
    // the bootstrap intervals instead. An empty Interval stands in where there is none.
    if (options.method == robust) {
        text.line(slope, estimateNumber(fit.slope, fit.slopeInterval.value_or(num::Interval())));
        text.line(intercept, estimateNumber(fit.intercept, fit.interceptInterval.value_or(num::Interval())));
    } else {
        text.line(slope, estimateNumber(fit.slope, fit.slopeError)
                             + beside("<b>Std. error <i>a</i>:</b>", fit.slopeError));
        text.line(ind(50) + "<b><i>t</i>:</b>",
                  resultNumber(fit.slopeT) + beside("<b><i>p</i> (slope):</b>", fit.slopeP));
        text.line(intercept, estimateNumber(fit.intercept, fit.interceptError)
                                 + beside("<b>Std. error <i>b</i>:</b>", fit.interceptError));
    }
    text.line();
    // Prais-Winsten shows rho in the place where the other methods show their bootstrap intervals.
    if (options.method == praisWinsten) {
        text.line("<b><i>rho</i>:</b>", fit.rho);
    } else {
        text.line("<b>95% bootstrapped confidence intervals (<i>N</i>=1999):</b>");
        text.line(slope, bounds(fit.slopeInterval)).line(intercept, bounds(fit.interceptInterval));
    }
    text.line().line("<b>Correlation:</b>");
    text.line("<b><i>r</i>:</b>", fit.r).line("<b><i>r</i><sup>2</sup>:</b>", fit.r * fit.r);
    text.line("<b><i>t</i>:</b>", fit.t).line("<b><i>p</i> (uncorr.):</b>", fit.p);
    return text.line("<b>Permutation <i>p</i>:</b>", fit.permutationP);
}

QString residualStatisticsText(const ResidualStatistics &statistics) {
    // residualstats leaves fields unset: the Durbin-Watson p outside 4 to 400 points, the
    // Breusch-Pagan pair when the squared residuals hardly vary, and all but the standard error
    // when the residuals are all 0.
    ResultText text(0, 5, "Not available");
    text << "<b>Std. error of estimate:</b><br>" << statistics.standardError << "<br><br>";
    text << "<b>Durbin-Watson statistic:</b><br>" << statistics.durbinWatson << "<br>";
    text << "<b><i>p</i> (no pos. autocorr.):</b><br>" << statistics.durbinWatsonP << "<br><br>";
    text << "<b>Breusch-Pagan statistic:</b><br>" << statistics.breuschPagan << "<br>";
    return text << "<b><i>p</i> (homoskedastic):</b><br>" << statistics.breuschPaganP << "<br>";
}

QString slopeComparisonText(const std::vector<LineFit> &fits, const LineOptions &options) {
    const QString notImplemented = "Comparison of slopes not implemented for ";
    // This counts the pairs given, whereas the later check counts those that could be fitted.
    if (fits.size() < 2) return "Only one x-y pair given";
    if (options.method == robust) return notImplemented + "robust regression";
    if (options.method == praisWinsten) return notImplemented + "Prais-Winsten regression";
    if (options.method == ordinary && options.zeroIntercept)
        return notImplemented + "OLS with zero intercept";
    std::vector<PairMoments> lines;
    // A pair without a fit is left out, since moments still at 0 would bring divisions by zero
    // into the slope tests. Of three pairs with one unfitted, the other two are compared.
    for (const LineFit &fit : fits)
        if (fit.fitted) lines.push_back(fit.moments);
    if (lines.size() < 2) return "Fewer than two x-y pairs could be fitted";

    ResultText text;
    const SlopeTest test = options.method == ordinary ? compareLeastSquaresSlopes(lines)
                                                      : compareAxisSlopes(lines, options.method);
    if (options.method == ordinary) {
        text << "<b><i>F</i>:</b> ";
    } else {
        text << "<b>Common slope, initial estimate:</b> " << test.initialSlope << "<br>";
        // Without convergence commonSlope is empty and the chi-squared below was taken at the
        // initial slope, so the text has to say so.
        if (test.commonSlope)
            text << "<b>Common slope, max likelihood:</b> " << *test.commonSlope << "<br>";
        else
            text.line("Iteration did not converge; using initial estimate");
        text << "<b>chi<sup>2</sup>:</b> ";
    }
    return text << test.statistic << "<br><b>p(same slope):</b> " << test.p << "<br>";
}

} // namespace models
