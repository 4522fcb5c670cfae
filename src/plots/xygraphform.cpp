/*
 * Draws pairs of x and y columns as lines, points or both, with the Van Krevelen zones if that
 * style is chosen. read accepts an even number of columns of matching lengths; columnsplot then
 * shows the roles, sets the titles, adds the zones and each pair, and scales when these are in
 * place. Grouping by columns gives a pair one colour and symbol instead of those of its rows. The
 * titles last set are kept between drawings, which settitles needs to spare the user's own.
 */
#include "plots/xygraphform.h"

#include "graphics/charts/charts.h"
#include "graphics/charts/pointplot.h"
#include "graphics/colormaps.h"
#include "graphics/ticks.h"
#include "graphics/viewport.h"
#include "plots/series.h"
#include "plots/vankrevelen.h"
#include "windows/shared/likegroups.h"
#include "windows/unfitselection.h"

namespace plots {

TgraphXYForm::TgraphXYForm() : PlotWindow("XY graph") {
    graph = addGraph();
    typeComboBox = choice<PlotStyle>("Plot style",
                                     {{"Line", Line},
                                      {"Points", Points},
                                      {"Line+points", LineAndPoints},
                                      {"Van Krevelen", VanKrevelen}},
                                     rebuild)
                       .initially(Points);
    flipCheck = check("Flip axes", rebuild);
    logCheck = check("Log Y", rebuild);
    avgCheck = check("3-point average", rebuild);
    rows = rowChecks(rebuild, "Labels");
    columnCheck = check("Group by columns", rebuild).enabledWhen([this] { return data().numcolumns > 2; });
}

std::optional<Tcolumns> TgraphXYForm::read() {
    auto columns = getnumbers(byPlaceWithGroups);
    if (!columns) return std::nullopt;
    if (columns->numcolumns % 2 != 0) return refuseAndClose(unfitColumns("Even number of columns required"));
    if (!alignrows(*columns, 2))
        return refuseAndClose(unequalLengths("Unequal number of points in x/y columns"));
    return columns;
}

void TgraphXYForm::columnsplot(grcontext &g) {
    const Tcolumns &columns = data();
    const int N2 = columns.numcolumns / 2;
    const bool grouped = N2 > 1 && columnCheck->isChecked();
    const bool zones = typeComboBox->value() == VanKrevelen;

    g.flipaxes = flipCheck->isChecked();
    g.legend = grouped;
    showroles(grouped);
    settitles(g, grouped);
    if (zones) addvankrevelen(g);
    for (int p = 0; p < N2; ++p) addpair(g, p, grouped);
    autoscale(g, Rounded::Y);
    if (zones) {
        setlinearx(g, 0);
        setlineary(g, 0);
    }
}

void TgraphXYForm::showroles(bool grouped) const {
    QList<ColumnRole> roles;
    for (const Tcolumn &column : data().columnlist)
        roles.append({(roles.size() % 2 == 0) != flipCheck->isChecked() ? "x" : "y", {column.name}});
    if (grouped && !rows.grouplabelsCheck->isChecked()) roles.append(ColumnRole{"groups", {}});
    showRoles(roles);
}

// Grouped pairs have no common names; titles that the user gave them stay while the options ask for no
// others.
void TgraphXYForm::settitles(grcontext &g, bool grouped) {
    // Starting at 0 it gathers the names of the x columns, starting at 1 those of the y columns.
    const auto title = [&](int column) {
        QStringList names;
        for (; column < data().numcolumns; column += 2) names.append(data().columnlist[column].name);
        return grouped ? QString() : sharedtitle(names, names.first());
    };
    QString x = title(0), y = title(1);
    if (logCheck->isChecked()) y = logtitle(grouped ? "y" : y);
    // Example: two grouped pairs with `titles` still empty give an empty x and y, so both labels
    // stay. Switching the logarithm on makes y differ from the remembered title, and only the y
    // label is replaced.
    if (!grouped || x != titles.first) g.xlabeltext = x;
    if (!grouped || y != titles.second) g.ylabeltext = y;
    titles = {x, y};
}

// Its x column names a pair, or its y column where all have one x.
QString TgraphXYForm::pairname(int p) const {
    const QList<Tcolumn> &columns = data().columnlist;
    // Columns named A, B, A, C share the x column A, so pair 1 is called C. Columns A, B, C, D do
    // not, and pair 1 takes the name of its x column, again C.
    bool oneX = true;
    for (int x = 0; x < columns.size(); x += 2) oneX &= columns[x].name == columns[0].name;
    return columns[2 * p + (oneX ? 1 : 0)].name;
}

void TgraphXYForm::addpair(grcontext &g, int p, bool grouped) const {
    const Tcolumns &columns = data();
    const num::TarrayD &x = columns.columnlist[2 * p].vec;
    // A copy, as the logarithm and the average change it in place and the stored columns must stay
    // as read. With both on, the logarithms are averaged.
    num::TarrayD y = columns.columnlist[2 * p + 1].vec;
    if (logCheck->isChecked()) takelogarithms(y);
    if (avgCheck->isChecked()) average3(y);

    const Argb color = defaultcolor(p);
    QStringList symbols = columns.rowsymbols;
    num::TarrayCol colors = columns.rowcolors;
    num::TarrayI groups = columns.group1nums;
    if (grouped) {
        // The whole pair counts as one group, so hulls and ellipses enclose the pair and not its
        // row groups. Symbols repeat from the 17th pair on.
        symbols.fill(symbolname(p % 16));
        std::fill(colors.begin(), colors.end(), color);
        std::fill(groups.begin(), groups.end(), 1);
    }

    const PlotStyle style = typeComboBox->value();
    const PointPlot show = rows;
    addlegend(g, color, pairname(p));
    if (style == Line || style == LineAndPoints) addpolyline(g, Layer::Data, color, x, y);
    if (style != Line) addrowpoints(g, Layer::Data, colors, x, y, symbols);
    if (style != Line && !grouped) warnOfLikeGroups(columns);
    addlabels(g, blue, x, y, columns.rownames, show.rowlabels);
    if (show.convexhulls) addconvexhulls(g, colors, x, y, groups, grouped ? 1 : columns.numgroups1);
    if (show.ellipses) addgroupellipses(g, colors, x, y, groups);
    if (show.spanningtree) addmst(g, x, y);
    // Group labels go by the columns' own groups, even where `groups` was set to 1 above.
    if (show.grouplabels) addgrouplabels(g, x, y, columns.group1nums, columns.group1names);
}

} // namespace plots
