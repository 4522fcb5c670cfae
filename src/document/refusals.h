// What refusals of a selection name: the columns selected, or the cell that is amiss.
#pragma once

#include "document/handover.h"

QString nameOrPlace(const Sheet &sheet, int column);        // of a column without a name "no. 3"
QString cellPlace(const Sheet &sheet, int row, int column); // "row Site 1 column Length"

// Too few or too many columns, or others: "...; selected: 1 column of numbers, 1 Group column".
QString unfitColumns(const QString &message, const Sheet &sheet, const Selection &selection);

// Values without a logarithm; empty when all are above 0.
QString noLogarithm(const Sheet &sheet, const Tmyarray &selected);

// Added to the refusal of texts where numbers are counted.
inline constexpr char countsTexts[] = "\"Value pairs to matrix\" (Edit > Rearrange) counts pairs of texts";
