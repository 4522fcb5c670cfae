// Series of values as points, lines, bars, steps and stems.
// Missing values are skipped.
#pragma once

#include "graphics/graphmodel.h"

// A symbol by its name in the sheet: one of the 16 point symbols or "Image 1" to "Image 8".
// Any other name adds nothing.
void addsymbol(grcontext &g, int tag, const QString &symbolname, double x, double y, Argb color);

void addxypoints(grcontext &g, num::Values x, num::Values y, Argb color);
void addpolyline(grcontext &g, num::Values x, num::Values y, int tag, Argb color,
                 TStrokeDash style = TStrokeDash::Solid);

// Against the index: value i stands at first + i - 1.
void addindexpoints(grcontext &g, num::Values y, int first, Argb color);
void addindexsymbols(grcontext &g, num::Values y, const QStringList &symbols, int first, Argb color);
void addindexline(grcontext &g, num::Values y, int first, Argb color, TStrokeDash style = TStrokeDash::Solid);

// Series number `series` of `nseries`, whose bars stand side by side, centred on i + offset - 1.
void addbars(grcontext &g, num::Values y, int series, double offset, int nseries, Argb color);
void addsteps(grcontext &g, num::Values y, Argb color, double offset);
void addstems(grcontext &g, num::Values y, Argb color, double offset);
