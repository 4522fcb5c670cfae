// The commands that put a transformed value in the place of every selected number.
#pragma once

#include "document/edit.h"

EditResult logTransform(const Sheet &sheet, const Selection &selection);
EditResult subtractMean(const Sheet &sheet, const Selection &selection);
EditResult removeTrend(const Sheet &sheet, const Selection &selection);
EditResult convertToRanks(const Sheet &sheet, const Selection &selection);
EditResult rowPercentage(const Sheet &sheet, const Selection &selection);
EditResult normalizeRowLength(const Sheet &sheet, const Selection &selection);

// The message for the first row that lacks one of its first `count` values; empty when none does.
QString missingCoordinate(const Tmyarray &selected, int count);

// Columns are x1, y1, x2, y2, ... of landmarks; the first comes to (0, 0), the second to (1, 0).
EditResult booksteinFitting(const Sheet &sheet, const Selection &selection);
