// Series of values as points, lines, bars, steps and stems. Missing values are skipped.
#pragma once

#include "graphics/graphmodel.h"

// A symbol by its name in the sheet: one of the 16 point symbols or "Image 1" to "Image 8".
// Any other name adds nothing.
void addsymbol(grcontext &g, Layer layer, Argb color, double x, double y, const QString &symbolname);

void addxypoints(grcontext &g, Argb color, num::Values x, num::Values y);
void addpolyline(grcontext &g, Layer layer, Argb color, num::Values x, num::Values y,
                 TStrokeDash style = TStrokeDash::Solid);

// The values against their index, so that the axis has whole steps: value i stands at i, or at first + i - 1.
void addindexpoints(grcontext &g, Argb color, num::Values y, int first = 1);
void addindexsymbols(grcontext &g, Argb color, num::Values y, const QStringList &symbols);
void addindexline(grcontext &g, Argb color, num::Values y, TStrokeDash style = TStrokeDash::Solid);
void addsteps(grcontext &g, Argb color, num::Values y); // from i to i + 1
void addstems(grcontext &g, Argb color, num::Values y);

// Series number `series` of `nseries`, whose bars stand side by side, centred on these places.
void addbars(grcontext &g, Argb color, num::Values y, int first = 1, int series = 1, int nseries = 1);
