#include "plots/ternaryform.h"

#include "document/wording.h"
#include "graphics/charts/charts.h"
#include "graphics/charts/pointplot.h"
#include "numerics/subarrays.h"
#include "plots/series.h"
#include "plots/ternarymaps.h"
#include "windows/shared/likegroups.h"
#include "windows/unfitselection.h"

#include <cmath>
#include <numbers>

namespace plots {

static constexpr double root3 = std::numbers::sqrt3, apex = root3 / 2; // of the triangle

TternaryForm::TternaryForm() : PlotWindow("Ternary plot") {
    graph = addGraph();
    graph->setSquare(true);
    labelsCheck = check("Row labels", rebuild);
    convexCheck = check("Convex hulls", rebuild);
    finegridCheck = check("Fine grid", rebuild);
    grouplabelsCheck = check("Group labels", rebuild);
    densityCheck = check("Density map", rebuild);
    group("Fourth column as", [this] {
        bubblesRadio = radio("Bubbles", rebuild);
        mapRadio = radio("Gridded map", rebuild);
    }).visibleWhen([this] { return data().numcolumns == 4; });
    const Condition bubbles = [this] { return data().numcolumns == 4 && bubblesRadio->isChecked(); };
    bubbleComboTrackBar = slider("Bubble size", {0, 100, 50, 0.1}, rebuild).visibleWhen(bubbles);
    subtractCheck = check("Subtract minimum", rebuild).visibleWhen(bubbles);
}

std::optional<Tmyarray> TternaryForm::read() {
    auto arr = getarray(byPlaceWithGroups);
    if (!arr) return std::nullopt;
    if (arr->numcolumns != 3 && arr->numcolumns != 4) return refuse(unfitColumns("3 or 4 columns required"));
    int negative = 0;
    for (int i = 1; i <= arr->numrows; ++i) {
        const auto row = arr->arr[i].head(3);
        if (std::all_of(row.begin(), row.end(), [](double value) { return value == 0; }))
            return refuse("A row contains all zeros");
        if (std::ranges::min(row) < 0) ++negative;
    }
    notice(rowsLeftOut(unknownsOf(arr->colnames.mid(0, 3), num::columnsFrom(arr->arr, 1, 3)), CellsOf::Taxa));
    if (negative > 0) notice(counted(negative, "row") + " with negative values: no place in the triangle");
    return arr;
}

void TternaryForm::startgraph(grcontext &g) {
    g.ternary = true;
    g.frame = false;
}

// Missing for a row that has no place in the triangle.
static std::pair<num::TarrayD, num::TarrayD> places(const Tmyarray &arr) {
    num::TarrayD x(arr.numrows, num::missing), y = x;
    for (int i = 1; i <= arr.numrows; ++i) {
        const double a = arr.arr[i][1], b = arr.arr[i][2], c = arr.arr[i][3];
        if (num::isMissing(a) || num::isMissing(b) || num::isMissing(c) || a + b + c == 0) continue;
        x[i] = (a / 2 + c) / (a + b + c);
        y[i] = apex * a / (a + b + c);
    }
    return {x, y};
}

static void addgrid(grcontext &g, bool fine) {
    addline(g, Layer::Data, black, 0, 0, 0.5, apex);
    addline(g, Layer::Data, black, 0.5, apex, 1, 0);
    addline(g, Layer::Data, black, 0, 0, 1, 0);
    g.xlabelstringlist = fine ? QStringList{"80", "60", "40", "20"} : QStringList{"50"};
    if (!fine) {
        addtext(g, Layer::Over, black, 0.15, apex / 2 + 0.02, "50");
        addtext(g, Layer::Over, black, 0.76, apex / 2 + 0.02, "50");
    }
    for (int i = 1; i <= 9; ++i) {
        if (!fine && i != 5) continue;
        const double h = 0.05 * i;
        if (fine && i % 2 == 0) {
            const QString percent = QString::number(10 * i);
            addtext(g, Layer::Over, black, h - 0.075, root3 * h + 0.02, percent);
            addtext(g, Layer::Over, black, h + 0.51, root3 * (0.5 - h) + 0.02, percent);
        }
        addline(g, Layer::Data, grey, h, root3 * h, i / 10.0, 0);
        addline(g, Layer::Data, grey, h, root3 * h, 1 - h, root3 * h);
        addline(g, Layer::Data, grey, i / 10.0, 0, 0.5 + h, root3 * (0.5 - h));
    }
}

void TternaryForm::columnsplot(grcontext &g) {
    const Tmyarray &arr = data();
    const bool map = arr.numcolumns == 4 && mapRadio->isChecked();
    const bool bubbles = arr.numcolumns == 4 && !map, density = densityCheck->isChecked();
    QStringList roles{"top", "lower left", "lower right"};
    if (bubbles) roles.append("size");
    if (map && !density) roles.append("color");
    showRoles(roles, arr.colnames);
    g.colorscale = map || (density && !bubbles);
    g.ternarylabel1 = arr.colnames[0];
    g.ternarylabel2 = arr.colnames[1];
    g.ternarylabel3 = arr.colnames[2];

    const auto [x, y] = places(arr);
    addgrid(g, finegridCheck->isChecked());
    if (bubbles) {
        addbubbles(g, x, y);
    } else {
        addrowpoints(g, Layer::Over, arr.rowcolors, x, y, arr.rowsymbols);
        warnOfLikeGroups(arr);
    }
    addlabels(g, black, x, y, arr.rownames, labelsCheck->isChecked());
    if (map || density) addmap(g);
    if (convexCheck->isChecked()) addconvexhulls(g, arr.rowcolors, x, y, arr.group1nums, arr.numgroups1);
    if (grouplabelsCheck->isChecked()) addgrouplabels(g, x, y, arr.group1nums, arr.group1names);
    g.xscalestart = g.yscalestart = 0;
    g.xscaleend = g.yscaleend = 1;
    setscale(g);
}

void TternaryForm::addbubbles(grcontext &g, num::Values x, num::Values y) const {
    const Bubbles bubbles =
        bubblesOf(x, data().arr.column(4), subtractCheck->isChecked(), bubbleComboTrackBar->value());
    for (const int i : bubbles.rows) addbubble(g, data().rowcolors[i], x[i], y[i], bubbles.radii[i]);
}

TternaryForm::ColorMap TternaryForm::colormap(const Tmyarray &arr, bool density, num::Task &task) {
    const auto [x, y] = places(arr);
    num::TarrayD u, v, values;
    for (int i = 1; i <= x.size(); ++i) {
        const double value = density ? 0 : arr.arr[i][4];
        if (num::isMissing(x[i]) || num::isMissing(value)) continue;
        u.push_back(x[i]);
        v.push_back(y[i]);
        values.push_back(value);
    }
    const num::TarrayDD map = density ? ternarydensity(u, v) : ternaryspline(u, v, values, task);
    if (map.empty()) return {};
    const num::Values scale = density ? num::Values(map.data(), map.rows() * map.columns()) : values;
    const auto [lowest, highest] = std::minmax_element(scale.begin(), scale.end());
    return {map, *lowest, *highest};
}

void TternaryForm::addmap(grcontext &g) {
    const bool density = densityCheck->isChecked();
    const ColorMap *map =
        prepared(density ? densityMap : griddedMap,
                 [density](const Tmyarray &arr, num::Task &task) { return colormap(arr, density, task); });
    if (!map || map->values.empty()) {
        g.colorscale = false;
        return;
    }
    g.colorscalemin = map->lowest;
    g.colorscalemax = map->highest;
    addmatrix(g, 0, 0, 1, apex, map->values, true, MatrixMask::Triangle);
}

} // namespace plots
