/*
 * Runs the window that converts the selected columns from one coordinate format to another. The
 * chosen row of each list is an index into coordinateFormats(). compute() first checks the choice
 * and the number of columns, then gives the grid a function for its cells, and ends with the
 * notices about rows, datums and column order.
 */
#include "spatial/maps/coordinatesform.h"

#include "document/wording.h"
#include "spatial/maps/coordinateformats.h"
#include "windows/shared/coordinateorder.h"
#include "windows/unfitselection.h"

#include <QListWidget>

namespace spatial {

namespace {

const CoordinateFormat &chosenFormat(const QListWidget &list) {
    if (list.selectedItems().isEmpty()) throw Refusal{"Please select source and target formats"};
    // The reference leads into the static table, so it stays valid when the selection changes.
    return coordinateFormats().at(list.row(list.selectedItems().first()));
}

QList<ColumnRole> rolesIn(const CoordinateFormat &format, const QStringList &colnames) {
    // With 6 columns and 2 roles, latitude takes the first 3 names and longitude the next 3; the
    // roles already in the list give the offset.
    const qsizetype columns = format.columns.size() / format.roles.size();
    QList<ColumnRole> roles;
    for (const QString &role : format.roles)
        roles.append({role, colnames.mid(columns * roles.size(), columns)});
    return roles;
}

void warnOfLimits(const num::TarrayDD &rows, const CoordinateFormat &from, const CoordinateFormat &to) {
    QMap<QString, int> exceeded;
    for (int i = 1; i <= rows.rows(); ++i) ++exceeded[limitsExceeded(rows[i], from, to)];
    // Rows that convert, or that have missing values, were counted under the empty string. What is
    // left gives one notice for each reason, however many rows share it.
    exceeded.remove({});
    for (const auto &[limits, count] : exceeded.asKeyValueRange())
        notice(counted(count, "row") + " can't be converted: " + limits);
}

void warnOfDatums(const QString &from, const QString &to) {
    // Equal names mean the same old datum on both sides, or none on either. From ED50 to WGS84 the
    // names are "ED50" and "", and only the first is listed.
    if (from == to) return;
    QStringList datums{from, to};
    datums.removeAll("");
    notice("No datum shift is made for " + listed(datums) + ": the places can be 250 m off");
}

} // namespace

TcoordtransForm::TcoordtransForm() : Analysis("Map coordinate transformation") {
    outGrid = addGrid();
    fromListBox = formatList("Convert from");
    toListBox = formatList("Convert to");
    button("Convert", recomputes());
    resize(1060, 480);
}

QListWidget *TcoordtransForm::formatList(const QString &label) {
    auto *list = new QListWidget;
    for (const CoordinateFormat &format : coordinateFormats()) list->addItem(format.name);
    // The hints are measured on the entries, so the list must be filled before this.
    list->setFixedSize(list->sizeHintForColumn(0) + 16, list->count() * list->sizeHintForRow(0) + 8);
    placeOption(label, list);
    connect(list, &QListWidget::itemSelectionChanged, this, [=, this] { act(list, {}); });
    return list;
}

std::optional<Tmyarray> TcoordtransForm::read() {
    auto array = getarray(byPlace);
    // No format has fewer than 2 columns; compute() checks the exact number, which depends on the
    // chosen source.
    if (array && array->numcolumns < 2) return refuse(unfitColumns("At least 2 columns required"));
    return array;
}

void TcoordtransForm::takeNewData() {
    fromListBox->setCurrentRow(0, QItemSelectionModel::ClearAndSelect);
    toListBox->setCurrentRow(0, QItemSelectionModel::ClearAndSelect);
    keepWithoutResults();
}

void TcoordtransForm::compute() {
    const CoordinateFormat &from = chosenFormat(*fromListBox), &to = chosenFormat(*toListBox);
    if (data().numcolumns != from.columns.size())
        throw Refusal{"Incorrect number of input columns; expected " + QString::number(from.columns.size())};
    // Row 0 holds the headings and column 0 the row names. For a row that can't be converted the
    // list of cells is empty, and value() then gives an empty string, so the output keeps a line
    // for every input row.
    outGrid->setTable(data().numrows + 1, static_cast<int>(to.columns.size()) + 1,
                      [from, to, values = data().arr, names = data().rownames](int row, int column) {
                          if (row == 0) return to.columns.value(column - 1);
                          if (column == 0) return names[row - 1];
                          return convertCoordinates(values[row], from, to).value(column - 1);
                      });
    keep();
    warnOfLimits(data().arr, from, to);
    warnOfDatums(from.oldDatum, to.oldDatum);
    // Half of the columns belong to each axis, hence the division by 2.
    if (from.roles.first() == "latitude")
        notice(longitudeFirst(data().colnames, data().arr, static_cast<int>(from.columns.size()) / 2));
    showRoles(rolesIn(from, data().colnames));
}

} // namespace spatial
