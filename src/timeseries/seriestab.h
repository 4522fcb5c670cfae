// The plots, tables, labels and lines that the windows of the Timeseries menu have in common.
#pragma once

#include "graphics/charts/charts.h"
#include "timeseries/spectral/powerimage.h"
#include "windows/analysiswindow.h"

#include <QLabel>

namespace timeseries {

// A tab with a graph; the options added next stand beside it.
GraphView *addPlotTab(AnalysisWindow &window, const QString &xTitle, const QString &yTitle,
                      const QString &caption = "Plot",
                      AnalysisWindow::Detach detach = AnalysisWindow::Detach::No);

// A tab with a table whose first column is as the others.
ResultGrid *addNumbersTab(AnalysisWindow &window, const QString &caption = "Numbers");

// Shows "-" until it has a number, and for one that is missing.
Option<QLabel> addResultLabel(AnalysisWindow &window, const QString &label);
void showResult(QLabel *label, double value, int digits = 4);

// What to say when states follow themselves far more rarely than by chance. Else empty.
QString onlyChangesNotice(double repeats, double expected, const QString &advice);

// ---- Tables ----

struct SeriesColumn {
    QString heading;
    num::TarrayD values;
    int digits = 5;
};
SeriesColumn countingColumn(const QString &heading, int first, int count);

// The cells below a shorter column are empty.
void showColumns(ResultGrid *grid, std::vector<SeriesColumn> columns);

// ---- Graphs ----

// The line runs against the index from 1, interrupted at missing values.
void addbrokenline(grcontext &g, Argb color, num::Values y);

// Fills the viewport, and sets the colour scale.
struct ImageArea {
    double x1, y1, x2, y2;
    bool smooth;
};
void addpowerimage(grcontext &g, const PowerImage &image, const ImageArea &area);

// Round limits for y, and x from 0 on.
void scaleSpectrum(grcontext &g);

// ---- Correlograms ----

// Round limits for y, within -1 and 1.
void scaleCorrelations(grcontext &g);

enum class CorrelogramStyle { Line, Bars, Points };
Choice<CorrelogramStyle> *addPlotStyle(AnalysisWindow &window, const Effect &effect);

struct CorrelogramLook {
    CorrelogramStyle style;
    Argb color;
    int firstLag = 0;
    int series = 1, nseries = 1; // bars stand side by side
};
void addcorrelogram(grcontext &g, num::Values y, const CorrelogramLook &look);
void addlagline(grcontext &g, Argb color, num::Values y, int firstLag,
                TStrokeDash style = TStrokeDash::Solid);

} // namespace timeseries
