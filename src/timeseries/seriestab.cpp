/*
 * Helpers that the windows for series share: tabs with a graph or grid, labels for results, and
 * the drawing of lines, correlograms and power images. The functions that scale a graph first let
 * autoscale() find the limits and then replace or narrow some of them, an order that has to be
 * kept.
 */
#include "timeseries/seriestab.h"

#include "graphics/viewport.h"
#include "numerics/vectors.h"

namespace timeseries {

GraphView *addPlotTab(AnalysisWindow &window, const QString &xTitle, const QString &yTitle,
                      const QString &caption, AnalysisWindow::Detach detach) {
    window.addPage(caption, detach);
    GraphView *view = window.addGraph();
    view->graph().xlabeltext = xTitle;
    view->graph().ylabeltext = yTitle;
    return view;
}

ResultGrid *addNumbersTab(AnalysisWindow &window, const QString &caption) {
    window.addPage(caption);
    ResultGrid *grid = window.addGrid();
    grid->hideHeaderColumn();
    return grid;
}

Option<QLabel> addResultLabel(AnalysisWindow &window, const QString &label) {
    const Option<QLabel> value = window.value(label);
    // Stands there until showResult() writes the first result.
    value->setText("-");
    return value;
}

void showResult(QLabel *label, double value, int digits) { label->setText(resultNumber(value, digits, "-")); }

// The text is empty when there is nothing to say, which includes 3 or fewer expected repeats. With
// 20 expected, 3 observed ones bring the notice and 4 don't.
QString onlyChangesNotice(double repeats, double expected, const QString &advice) {
    // Of random sequences less than 5% have so few repeats.
    if (expected <= 3 || repeats >= expected / 5) return {};
    return "States hardly ever follow themselves: if only changes were recorded, " + advice;
}

SeriesColumn countingColumn(const QString &heading, int first, int count) {
    return {heading, num::evenSteps(first, count), allDigits};
}

void showColumns(ResultGrid *grid, std::vector<SeriesColumn> columns) {
    int rows = 0;
    for (const SeriesColumn &column : columns) rows = std::max(rows, column.values.size());
    // Taken beforehand, as the call below moves the columns away.
    const int count = static_cast<int>(columns.size());
    // The function owns the columns, so it doesn't depend on anything local to this call. Row 0
    // holds the headings, which makes the row number the index of a value, counted from 1.
    grid->setTable(rows + 1, count, [columns = std::move(columns)](int row, int column) -> ResultCell {
        const auto &[heading, values, digits] = columns[column];
        if (row == 0) return heading;
        // Shorter columns end in blank cells.
        return row <= values.size() ? ResultCell(values[row], digits) : ResultCell();
    });
}

void addbrokenline(grcontext &g, Argb color, num::Values y) {
    g.countedx = true;
    // Each pass draws one stretch of known values and then skips the missing ones behind it. For
    // missing, 4, 5, missing, 7 the first stretch is empty and draws nothing, the second is a line
    // from 2 to 3, and the last a point at 5.
    for (const double *first = y.begin(); first != y.end();) {
        const double *end = std::find(first, y.end(), num::missing);
        const int count = static_cast<int>(end - first);
        // Positions count from the start of y and not of the stretch, so that gaps keep their
        // width.
        const num::TarrayD index = num::evenSteps(double(first - y.begin() + 1), count);
        if (count > 1) addpolyline(g, Layer::Data, color, index, {first, count});
        // A line needs two points; a lone value would be invisible without this.
        if (count == 1) addxypoints(g, color, index, {first, count});
        first = std::find_if_not(end, y.end(), num::isMissing);
    }
}

void addpowerimage(grcontext &g, const PowerImage &image, const ImageArea &area) {
    addmatrix(g, area.x1, area.y1, area.x2, area.y2, image.cells, area.smooth);
    g.colorscale = true;
    g.colorscalemin = image.lowest;
    g.colorscalemax = image.highest;
    autoscale(g, Rounded::None);
    // The axes end exactly at the edges of the image.
    setlinearx(g, area.x1, area.x2);
    setlineary(g, area.y1, area.y2);
}

void scaleSpectrum(grcontext &g) {
    autoscale(g, Rounded::Y);
    setlinearx(g, 0);
}

void scaleCorrelations(grcontext &g) {
    autoscale(g, Rounded::Y);
    // Correlations lie within -1 and 1, so limits rounded beyond that are cut back: -1.2 to 1.2
    // becomes -1 to 1, while -0.4 to 0.8 stays.
    setlineary(g, std::max(g.yscalestart, -1.0), std::min(g.yscaleend, 1.0));
}

Choice<CorrelogramStyle> *addPlotStyle(AnalysisWindow &window, const Effect &effect) {
    using enum CorrelogramStyle;
    return window.choice<CorrelogramStyle>("Plot style", {{"Line", Line}, {"Bars", Bars}, {"Points", Points}},
                                           effect);
}

void addcorrelogram(grcontext &g, num::Values y, const CorrelogramLook &look) {
    // In all styles the first value of y belongs to firstLag. Only bars use the number of the
    // series and how many there are.
    switch (look.style) {
    case CorrelogramStyle::Line:
        return addlagline(g, look.color, y, look.firstLag);
    case CorrelogramStyle::Bars:
        return addbars(g, look.color, y, look.firstLag, look.series, look.nseries);
    case CorrelogramStyle::Points:
        return addindexpoints(g, look.color, y, look.firstLag);
    }
}

void addlagline(grcontext &g, Argb color, num::Values y, int firstLag, TStrokeDash style) {
    g.countedx = true;
    // Three values from a first lag of 0 stand at 0, 1 and 2.
    addpolyline(g, Layer::Data, color, num::evenSteps(firstLag, y.size()), y, style);
}

} // namespace timeseries
