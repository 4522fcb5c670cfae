// The commands that put a transformed value in the place of every selected number.
#pragma once

#include "document/edit.h"

EditResult logTransform(const Sheet &sheet, const Selection &selection);
EditResult subtractMean(const Sheet &sheet, const Selection &selection);
EditResult removeTrend(const Sheet &sheet, const Selection &selection);
EditResult convertToRanks(const Sheet &sheet, const Selection &selection);
EditResult rowPercentage(const Sheet &sheet, const Selection &selection);
EditResult normalizeRowLength(const Sheet &sheet, const Selection &selection);

// The message when the columns don't fill landmarks of so many coordinates; empty when they do.
QString unfilledLandmark(const Tmyarray &selected, int dimensions);
// The message for the first row that lacks a coordinate; empty when none does.
QString missingCoordinate(const Tmyarray &selected);

// Columns are x1, y1, x2, y2, ... of landmarks; the first comes to (0, 0), the second to (1, 0).
EditResult booksteinFitting(const Sheet &sheet, const Selection &selection);
