#include "models/curves/equationtext.h"

#include "windows/resultnumber.h"

namespace models {

namespace {

QString plus(double value) { return (value > 0 ? " + " : " - ") + resultNumber(std::abs(value)); }
QString minus(double value) { return (value > 0 ? " - " : " + ") + resultNumber(std::abs(value)); }

QString rightSide(const CurveFit &fit) {
    TarrayD parameters = fit.parameters();
    parameters.resize(4);
    const double b = parameters[2], c = parameters[3];
    const QString A = resultNumber(parameters[1]), B = resultNumber(b), C = resultNumber(c),
                  D = resultNumber(parameters[4]);
    const QString constant = fit.zeroConstant ? QString() : plus(c);
    const QString decay = "*exp(" + minus(c).remove(u' ') + "x))";
    switch (fit.equation) {
    case Equation::linear:
        return A + "x" + (b == 0 ? QString() : plus(b));
    case Equation::quadratic:
        return A + "x^2" + (b == 0 ? QString() : plus(b) + "x") + constant;
    case Equation::power:
        return A + "x^" + B + constant;
    case Equation::exponential:
        return A + "*exp(" + B + "x)" + constant;
    case Equation::vonBertalanffy:
        return A + "*(1" + minus(b) + decay;
    case Equation::michaelis:
        return A + "x / (" + B + " + x)";
    case Equation::logistic:
        return A + " / (1" + plus(b) + decay;
    case Equation::gompertz:
        return A + "*exp(" + B + "*exp(" + C + "x))";
    case Equation::gaussian:
        return A + "*exp(-(x" + minus(b) + ")^2 / (2*" + resultNumber(c * c) + "))";
    case Equation::hill:
        return (fit.zeroConstant ? A : D + " + (" + A + minus(parameters[4]).remove(u' ') + ")") + " / (1+("
             + B + "/x)^" + C + ")";
    }
    return {};
}

} // namespace

QString equationText(const CurveFit &fit) { return "y = " + rightSide(fit); }

QString equationText(const PolynomialFit &fit) {
    QString text = resultNumber(fit.a[1], 4);
    for (int power = 1; power < fit.a.size(); ++power)
        text.prepend(resultNumber(fit.a[power + 1], 4) + "x"
                     + (power > 1 ? QString::number(power) : QString()) + (fit.a[power] < 0 ? "" : "+"));
    return text;
}

QString equationText(const GlmFit &fit) {
    const QString eta =
        resultNumber(fit.slope) + "x" + (fit.intercept == 0 ? QString() : plus(fit.intercept).remove(u' '));
    static const char *const forms[] = {"y = %1", "y = 1/(%1)", "y = exp(%1)", "y = exp(%1) / (1+exp(%1))"};
    return QString(forms[static_cast<int>(fit.link)]).arg(eta);
}

} // namespace models
