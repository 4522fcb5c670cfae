/*
 * Turns selected rows of latitudes and longitudes into markers, polygons or lines and hands them
 * to a WebMap. The drawing choice decides which columns are asked for and which of two builders
 * runs; both go through placeOf, so they drop the same rows. A replot reads the selection again
 * and replaces the map's content together with the texts below it, while the map type goes
 * straight to the map.
 */
#include "spatial/maps/webmapform.h"

#include "graphics/graphmodel.h"
#include "windows/changenotice.h"
#include "windows/columnroles.h"
#include "windows/selecteddata.h"
#include "windows/shared/coordinateorder.h"

#include <QApplication>
#include <QClipboard>
#include <QGridLayout>

namespace spatial {

namespace {

// The arrays count from 1, so row[1] is the latitude and row[2] the longitude. The range is
// checked for the latitude alone; a longitude of 190 passes as it stands.
std::optional<LatLon> placeOf(num::Values row) {
    if (num::hasMissing(row) || std::abs(row[1]) > 90) return {};
    return LatLon{row[1], row[2]};
}

// Greys, white included, become black. Otherwise the strongest channel wins, and ties go to red,
// then green: (200, 200, 0) gives red and (0, 128, 128) green.
Argb markerColor(Argb color) {
    const int r = qRed(color), g = qGreen(color), b = qBlue(color);
    if (r == g && g == b) return black;
    if (r >= g && r >= b) return red;
    return g >= b ? green : blue;
}

QList<MapMarker> markersOf(const Tmyarray &array) {
    QList<MapMarker> markers;
    for (int i = 1; i <= array.numrows; ++i)
        if (const auto place = placeOf(array.arr[i])) {
            // rowcolors counts from 1, but rowsymbols and rownames from 0. A symbol index below 0
            // is drawn as a dot.
            const int symbol = symbolindex(array.rowsymbols[i - 1]);
            markers.append({*place, symbol < 0 ? otype::Dot : symbolkind(symbol),
                            markerColor(array.rowcolors[i]), array.rownames[i - 1]});
        }
    return markers;
}

// A path for each group, in the colour of its first place.
QList<MapPath> pathsOf(const Tmyarray &array, bool closed) {
    QList<MapPath> paths(array.numgroups1, {{}, black, closed});
    for (int i = 1; i <= array.numrows; ++i) {
        const auto place = placeOf(array.arr[i]);
        if (!place || array.group1nums[i] == noGroup) continue;
        // Groups count from 1, so group 3 fills paths[2]; noGroup must be skipped before this.
        MapPath &path = paths[array.group1nums[i] - 1];
        if (path.places.isEmpty()) path.color = array.rowcolors[i];
        path.places << *place;
    }
    // A polygon needs three places to enclose something. For lines just the empty groups go; a
    // single place stays as a path.
    paths.removeIf([closed](const MapPath &path) { return path.places.size() < (closed ? 3 : 1); });
    return paths;
}

} // namespace

TgooglemapsForm::TgooglemapsForm()
    : OptionsWindow("Google Maps", Closing::Hides),
      map(new WebMap),
      changes(new ChangeNotice),
      roles(new OneLineLabel) {
    auto *layout = new QGridLayout(this);
    auto *results = new QVBoxLayout;
    results->addWidget(map, 1);
    results->addWidget(changes);
    results->addWidget(roles);
    layout->addLayout(results, 0, 0, -1, 1);
    layout->addWidget(addPanel(), 0, 1, 1, 2);
    layout->setColumnStretch(0, 1);
    typeRadios = radios<MapType>("Map type",
                                 {{"Road", MapType::Road},
                                  {"Satellite", MapType::Satellite},
                                  {"Terrain", MapType::Terrain},
                                  {"Hybrid", MapType::Hybrid}},
                                 {[this] { map->setMapType(typeRadios->value()); }});
    drawingRadios = radios<Drawing>(
        "Data columns",
        {{"Points", Drawing::Points}, {"Polygons", Drawing::Polygons}, {"Lines", Drawing::Lines}},
        {[this] { replot(); }});
    // Labels belong to markers, so with polygons or lines a click needs no replot; the next replot
    // reads the box anyway.
    labelCheck = check("Point labels", {[this] {
                           if (drawingRadios->value() == Drawing::Points) replot();
                       }});

    auto *copyButton = new QPushButton("Copy"), *closeButton = new QPushButton("Close");
    connect(copyButton, &QPushButton::clicked, this,
            [this] { QApplication::clipboard()->setImage(map->grab().toImage()); });
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
    layout->addWidget(copyButton, 1, 1);
    layout->addWidget(closeButton, 1, 2);
    resize(900, 560);
}

void TgooglemapsForm::execute() {
    replot();
    show();
}

// Without a selection of exactly two columns the content and the texts stay empty, so the old data
// are replaced by nothing rather than left on the map.
void TgooglemapsForm::replot() {
    MapContent content;
    QString line, order;
    ReadColumns read;
    const ColumnUse use = drawingRadios->value() == Drawing::Points ? byPlace : byPlaceWithGroups;
    if (const auto array = getarray(use); array && array->numcolumns == 2) {
        read = ReadColumns::used(use.groups);
        line = rolesLine({{"latitude", {array->colnames[0]}}, {"longitude", {array->colnames[1]}}}, {}, read);
        order = longitudeFirst(array->colnames, array->arr);
        if (const Drawing drawing = drawingRadios->value(); drawing == Drawing::Points)
            content.markers = markersOf(*array);
        else
            content.paths = pathsOf(*array, drawing == Drawing::Polygons);
    }
    map->showLabels(labelCheck->isChecked());
    map->setContent(std::move(content));
    changes->setRead(read, order);
    roles->setLine(line);
}

} // namespace spatial
