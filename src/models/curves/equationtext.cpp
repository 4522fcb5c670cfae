/*
 * Writes fitted curves as formulas, with the least number of digits, from a given minimum up, that
 * still reproduces the curve. For each kind of fit, parameterDigits hands the parameters and a way
 * to evaluate rounded ones to sufficientDigits, which compares the two curves. The count found
 * goes into a Terms, through which the equations get their numbers. The tolerance comes from the
 * points, so the same fit can need other digits with other data.
 */
#include "models/curves/equationtext.h"

#include "windows/resultnumber.h"

namespace models {

namespace {

// curve(x, parameters) is drawn from parameters that were written and read.
template <class Fit, class Curve>
int sufficientDigits(const Fit &fit, const TarrayD &parameters, const Points &points, int least,
                     Curve curve) {
    const auto [miny, maxy] = rangeOf(points.y);
    const double tolerance = (maxy - miny) / 1000;
    const TarrayD x = evenlySpaced(rangeOf(points.x), 50);
    int digits = least;
    // When all y are equal there is no tolerance to meet and least is returned as it stands.
    // Otherwise the count rises by one until a curve passes or allDigits is reached.
    for (; tolerance > 0 && digits < allDigits; ++digits) {
        // The parameters go through text and back, so that the comparison uses what a reader of
        // the equation has. One whose text cannot be read keeps its full value.
        const TarrayD written = mapped(parameters, [=](double value) {
            return readNumber(generalNumber(value, digits)).value_or(value);
        });
        // With y from 0 to 50, the curves may differ by 0.05 at each of the 50 x.
        if (std::ranges::all_of(
                x, [&](double at) { return std::abs(curve(at, written) - fit(at)) <= tolerance; }))
            break;
    }
    return digits;
}

class Terms {
public:
    explicit Terms(int digits, Separator separator = Separator::Point)
        : digits(digits), separator(separator) {}

    QString number(double value) const {
        return std::isfinite(value) ? generalNumber(value, digits, 1, separator) : "NA";
    }
    // The sign is set between the terms and the number follows without it: -3 gives " - 3" here
    // and " + 3" in minus.
    QString plus(double value) const { return (value > 0 ? " + " : " - ") + number(std::abs(value)); }
    QString minus(double value) const { return (value > 0 ? " - " : " + ") + number(std::abs(value)); }

private:
    int digits;
    Separator separator;
};

QString rightSide(const CurveFit &fit, const Terms &terms) {
    TarrayD parameters = fit.parameters();
    // All four entries are read below whatever the equation, so those with fewer parameters need
    // the room.
    parameters.resize(4);
    const double b = parameters[2], c = parameters[3];
    const QString A = terms.number(parameters[1]), B = terms.number(b), C = terms.number(c),
                  D = terms.number(parameters[4]);
    const QString constant = fit.zeroConstant ? QString() : terms.plus(c);
    // Closes two brackets, its own and the one that the von Bertalanffy and logistic forms open
    // before the 1: a = 10, b = 0.8 and c = 0.5 give 10*(1 - 0.8*exp(-0.5x)).
    const QString decay = "*exp(" + terms.minus(c).remove(u' ') + "x))";
    switch (fit.equation) {
    case Equation::linear:
        return A + "x" + (b == 0 ? QString() : terms.plus(b));
    case Equation::quadratic:
        return A + "x^2" + (b == 0 ? QString() : terms.plus(b) + "x") + constant;
    case Equation::power:
        return A + "x^" + B + constant;
    case Equation::exponential:
        return A + "*exp(" + B + "x)" + constant;
    case Equation::vonBertalanffy:
        return A + "*(1" + terms.minus(b) + decay;
    case Equation::michaelis:
        return A + "x / (" + B + " + x)";
    case Equation::logistic:
        return A + " / (1" + terms.plus(b) + decay;
    case Equation::gompertz:
        return A + "*exp(" + B + "*exp(" + C + "x))";
    case Equation::gaussian:
        return A + "*exp(-(x" + terms.minus(b) + ")^2 / (2*" + terms.number(c * c) + "))";
    case Equation::hill:
        // With a = 10 and d = 2 this starts as 2 + (10-2); a zero constant leaves a alone.
        return (fit.zeroConstant ? A : D + " + (" + A + terms.minus(parameters[4]).remove(u' ') + ")")
             + " / (1+(" + B + "/x)^" + C + ")";
    }
    return {};
}

} // namespace

int parameterDigits(const CurveFit &fit, const Points &points, int least) {
    return sufficientDigits(fit, fit.parameters(), points, least,
                            [&](double x, const TarrayD &written) { return fit.at(x, written); });
}

// The reference is the fit in standardised x, while the rounded coefficients are summed by
// Horner's scheme in plain x. Large terms that nearly cancel, as with years, therefore raise the
// count.
int parameterDigits(const PolynomialFit &fit, const Points &points, int least) {
    return sufficientDigits(fit, fit.a, points, least, [](double x, const TarrayD &written) {
        double sum = 0;
        for (int j = written.size(); j >= 1; --j) sum = sum * x + written[j];
        return sum;
    });
}

int parameterDigits(const GlmFit &fit, const Points &points, int least) {
    return sufficientDigits(fit, {fit.slope, fit.intercept}, points, least,
                            [drawn = fit](double x, const TarrayD &written) mutable {
                                // The lambda changes its own copy of the fit, which keeps the
                                // link; the order is that of the list above.
                                drawn.slope = written[1];
                                drawn.intercept = written[2];
                                return drawn(x);
                            });
}

QString equationText(const CurveFit &fit, const Points &points) {
    return "y = " + rightSide(fit, Terms(parameterDigits(fit, points)));
}

QString equationText(const PolynomialFit &fit, const Points &points, Separator separator) {
    const Terms terms(parameterDigits(fit, points, 4), separator);
    QString text = terms.number(fit.a[1]);
    // Built from the constant leftwards. The term already written decides about the plus, as a
    // negative one brings its own sign: 3, -2, 1 grow from 3 to -2x+3 to 1x2-2x+3.
    for (int power = 1; power < fit.a.size(); ++power)
        text.prepend(terms.number(fit.a[power + 1]) + "x" + (power > 1 ? QString::number(power) : QString())
                     + (fit.a[power] < 0 ? "" : "+"));
    return text;
}

QString equationText(const GlmFit &fit, const Points &points) {
    const Terms terms(parameterDigits(fit, points));
    const QString eta = terms.number(fit.slope) + "x"
                      + (fit.intercept == 0 ? QString() : terms.plus(fit.intercept).remove(u' '));
    // Indexed by the value of the link, so the order must follow its enumeration. arg fills both
    // places in the last form.
    static const char *const forms[] = {"y = %1", "y = 1/(%1)", "y = exp(%1)", "y = exp(%1) / (1+exp(%1))"};
    return QString(forms[static_cast<int>(fit.link)]).arg(eta);
}

} // namespace models
