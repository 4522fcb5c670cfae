#include "graphics/render/logaxes.h"

#include "graphics/functioncurves.h"
#include "graphics/groupshapes.h"

#include <algorithm>
#include <cmath>

namespace {

struct Axis {
    bool log;
    double start, end; // of the viewport

    double edge() const { return std::pow(10, start); }
    bool lacks(double value) const { return log && value <= 0; }

    // Moves what it lacks to its edge. False when nothing else lies beyond the edge.
    bool startAtEdge(std::vector<double> &values) const {
        const auto lacking = [this](double value) { return lacks(value); };
        if (std::ranges::none_of(values, lacking)) return true;
        std::ranges::replace_if(values, lacking, edge());
        return std::ranges::max(values) > edge();
    }

    // The share of a line that is seen, from a value in view to another, which may have no place on the axis.
    double seen(double from, double to) const {
        return lacks(to) ? std::clamp((from - edge()) / (from - to), 0.0, 1.0) : 1;
    }
};

struct Axes {
    explicit Axes(const grcontext &g)
        : x{g.logx, g.xscalestart, g.xscaleend}, y{g.logy, g.yscalestart, g.yscaleend} {}
    bool lack(double px, double py) const { return x.lacks(px) || y.lacks(py); }

    Axis x, y;
};

void drawfromedge(const Drawing &drawing, const Axes &axes, grobject item) {
    std::vector x{item.x1, item.x2}, y{item.y1, item.y2};
    if (!axes.x.startAtEdge(x) || !axes.y.startAtEdge(y)) return;
    std::tie(item.x1, item.x2, item.y1, item.y2) = std::tie(x[0], x[1], y[0], y[1]);
    drawitem(drawing, item);
}

void drawareafromedge(const Drawing &drawing, const Axes &axes, grobject item) {
    grdetail area = item.detail();
    if (isfunction(item)) { // its tails run along the edge, as they do along the base line
        for (double &value : area.pointlistx) value = axes.x.log ? std::max(value, axes.x.edge()) : value;
        for (double &value : area.pointlisty) value = axes.y.log ? std::max(value, axes.y.edge()) : value;
    }
    if (!axes.x.startAtEdge(area.pointlistx) || !axes.y.startAtEdge(area.pointlisty)) return;
    item.setDetail(std::move(area));
    drawitem(drawing, item);
}

// A point without a place on the axes parts a curve. Towards it, a function and the level or upright line of
// a step go on to the edge; any other line ends at its last point.
void drawpieces(const Drawing &drawing, const Axes &axes, const grobject &curve) {
    const std::vector<double> &x = curve.detail().pointlistx, &y = curve.detail().pointlisty;
    const std::size_t count = std::min(x.size(), y.size());
    std::vector<double> piecex, piecey;
    const auto goTowards = [&](std::size_t from, std::size_t to) {
        if (!isfunction(curve) && x[from] != x[to] && y[from] != y[to]) return;
        const double seen = std::min(axes.x.seen(x[from], x[to]), axes.y.seen(y[from], y[to]));
        piecex.push_back(std::lerp(x[from], x[to], seen));
        piecey.push_back(std::lerp(y[from], y[to], seen));
    };
    for (std::size_t first = 0, end = 0; first < count; first = ++end) {
        while (end < count && !axes.lack(x[end], y[end])) ++end;
        if (end == first) continue;
        piecex.clear();
        piecey.clear();
        if (first > 0) goTowards(first, first - 1);
        piecex.insert(piecex.end(), x.begin() + std::ptrdiff_t(first), x.begin() + std::ptrdiff_t(end));
        piecey.insert(piecey.end(), y.begin() + std::ptrdiff_t(first), y.begin() + std::ptrdiff_t(end));
        if (end < count) goTowards(end - 1, end);
        grobject piece = curve;
        piece.setDetail({.pointlistx = piecex, .pointlisty = piecey});
        drawitem(drawing, piece);
    }
}

// The cells of a matrix along one axis, evenly spaced in that axis's units.
struct Cells {
    double from, to;
    std::vector<int> numbers; // from 1 at `from`; none when it is out of view
};

Cells evencells(const Axis &axis, double from, double to, int count) {
    Cells cells{from, to, {}};
    if (!axis.log) {
        for (int i = 1; i <= count; ++i) cells.numbers.push_back(i);
        return cells;
    }
    if (!(to > 0 && to > from && count > 0 && std::isfinite(to - from))) return cells;
    cells.from = from > 0 ? std::max(axis.start, std::log10(from)) : axis.start;
    cells.to = std::min(axis.end, std::log10(to));
    constexpr int samples = 1000;
    for (int i = 0; i < samples && cells.from < cells.to; ++i) {
        const double value = std::pow(10, std::lerp(cells.from, cells.to, (i + 0.5) / samples));
        cells.numbers.push_back(
            std::clamp(static_cast<int>((value - from) / (to - from) * count) + 1, 1, count));
    }
    return cells;
}

void drawresampled(const Drawing &drawing, const Axes &axes, grobject item) {
    const num::TarrayDD &matrix = item.detail().matrix;
    const Cells x = evencells(axes.x, item.x1, item.x2, matrix.columns());
    const Cells y = evencells(axes.y, item.y1, item.y2, matrix.rows());
    const int rows = static_cast<int>(y.numbers.size()), columns = static_cast<int>(x.numbers.size());
    if (rows == 0 || columns == 0) return;

    num::TarrayDD even(rows, columns); // row 1 is at the top
    for (int i = 0; i < rows; ++i)
        for (int j = 0; j < columns; ++j)
            even[rows - i][j + 1] = matrix[matrix.rows() + 1 - y.numbers[i]][x.numbers[j]];
    std::tie(item.x1, item.x2, item.y1, item.y2) = std::tie(x.from, x.to, y.from, y.to);
    item.setDetail({.matrix = std::move(even)});
    drawitem(drawing, item);
}

} // namespace

void drawpositivepart(const Drawing &drawing, const grobject &item) {
    if (isgroupshape(item)) {
        if (const auto shown = onpresentaxes(drawing.g, item)) drawitem(drawing, *shown);
        return;
    }
    const Axes axes(drawing.g);
    switch (item.otyp) {
    case otype::Polyline:
        return drawpieces(drawing, axes, item);
    case otype::Polygon:
        return drawareafromedge(drawing, axes, item);
    case otype::Rec:
    case otype::Horibarline:
    case otype::Vertbarline:
        return drawfromedge(drawing, axes, item);
    case otype::Line:
        if (item.x1 == item.x2 || item.y1 == item.y2) return drawfromedge(drawing, axes, item);
        if (axes.lack(item.x1, item.y1) || axes.lack(item.x2, item.y2)) return;
        break;
    case otype::Matrix:
        if (item.detail().symbol == 0) return drawresampled(drawing, axes, item); // not a disc or triangle
        break;
    case otype::Sector: // these are placed in the viewport's own units
    case otype::Arc:
    case otype::Colcircle:
    case otype::TxtRight:
    case otype::TxtCenter:
    case otype::TxtRot:
        break;
    default: // the second point of a text is what it labels
        if (axes.lack(item.x2, item.y2)) return;
    }
    drawitem(drawing, item);
}
