/*
 * Builds the table as one growing piece of rich text: the constructor writes the heading line,
 * then each call appends a row and returns the table, so that calls can be chained. Rows stand in
 * the order of the calls, and numbers are placed at the layout's column positions.
 */
#include "windows/shared/anovatable.h"

#include "windows/resulttext.h"
#include "windows/textview.h"

namespace {
// The values index layout.columns, so their order must match: in the default layout Sum stands at
// 100 and P at 450.
enum Column { Sum, Df, MeanSquare, F, P };
}

AnovaTable::AnovaTable(AnovaLayout tableLayout) : layout(std::move(tableLayout)) {
    const auto &at = layout.columns;
    text = "<b>" + layout.sourceHeading + ind(at[Sum]) + "Sum of sqrs" + ind(at[Df]) + "df"
         + ind(at[MeanSquare]) + "Mean square" + ind(at[F]) + "<i>F</i>";
    if (!layout.pHeading.isEmpty()) text += ind(at[P]) + layout.pHeading;
    text += "</b><br>";
}

AnovaTable &AnovaTable::effect(const QString &label, double sumOfSquares, int df, double f,
                               std::optional<double> p) {
    startRow(label, sumOfSquares, df);
    addNumber(MeanSquare, sumOfSquares / df, layout.sumDigits);
    addNumber(F, f, layout.testDigits);
    // A p for an infinite or undefined F would mean nothing, so NAN is passed on instead.
    if (p) addNumber(P, std::isfinite(f) ? *p : NAN, layout.testDigits);
    return endRow({});
}

AnovaTable &AnovaTable::error(const QString &label, double sumOfSquares, int df, const QString &remark) {
    startRow(label, sumOfSquares, df);
    addNumber(MeanSquare, sumOfSquares / df, layout.sumDigits);
    return endRow(remark);
}

AnovaTable &AnovaTable::total(const QString &label, double sumOfSquares, int df, const QString &remark) {
    startRow(label, sumOfSquares, df);
    return endRow(remark);
}

void AnovaTable::startRow(const QString &label, double sumOfSquares, int df) {
    text += "<b>" + escaped(label) + "</b>";
    addNumber(Sum, sumOfSquares, layout.sumDigits);
    addNumber(Df, df, allDigits);
}

void AnovaTable::addNumber(int column, double value, int digits) {
    text += ind(layout.columns.at(static_cast<std::size_t>(column)))
          + resultNumber(value, digits, layout.undefined);
}

AnovaTable &AnovaTable::endRow(const QString &remark) {
    // The remark goes in unescaped because it may hold markup, unlike the labels.
    if (!remark.isEmpty()) text += ind(layout.columns[P]) + remark;
    text += "<br>";
    return *this;
}
