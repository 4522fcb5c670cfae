/*
 * Lets the user say what one or two selected columns contain and shows their times as numbers. The
 * cells are taken as text, since dates and clock times are parsed later by elapsedTimes. The
 * choices start no calculation by themselves; the Convert button does, and the result fills a grid
 * of one column.
 */
#include "timeseries/datesform.h"

#include "windows/selecteddata.h"
#include "windows/unfitselection.h"

namespace timeseries {

TtimetransForm::TtimetransForm() : Analysis("Time transformation") {
    timeGrid = addGrid();
    timeGrid->hideHeaders();
    const Items<TimeNotation> notations{{"Year/Month/Day: 2014/8/14", TimeNotation::YearMonthDay},
                                        {"Day/Month/Year: 14/8/2014", TimeNotation::DayMonthYear},
                                        {"Hours:minutes: 16:45", TimeNotation::HourMinute},
                                        {"Hours:mins:secs: 16:45:32.76", TimeNotation::HourMinuteSecond}};
    col1ListBox = choice("First column contains:", notations);
    // The list matters for a second column alone, as compute never reads it for a single one.
    col2ListBox = choice("Second column contains:", notations).enabledWhen([this] {
        return data().columns.size() == 2;
    });
    // This is Qt's own upper limit, so it lifts any narrower one.
    for (QWidget *list : {col1ListBox, col2ListBox}) list->setMaximumWidth(QWIDGETSIZE_MAX);
    using enum TimeUnit;
    outListBox = choice<TimeUnit>(
        "Output unit:",
        {{"Years", Years}, {"Days", Days}, {"Hours", Hours}, {"Minutes", Minutes}, {"seconds", Seconds}});
    using enum TimeZero;
    startListBox = choice<TimeZero>("Starting (zero) time:", {{"Smallest given time", Smallest},
                                                              {"Start of first day", FirstDay},
                                                              {"Start of first year", FirstYear},
                                                              {"Year 0", Year0},
                                                              {"Julian day", JulianDay}});
    button("Convert", recomputes());
    resize(680, 440);
}

// Columns are cut from the same rows, so they are equally long, as elapsedTimes requires of a
// pair. The row names go along for its error messages.
std::optional<TimeCells> TtimetransForm::read() {
    const Document &document = workspace().document;
    const Sheet &sheet = document.sheet();
    const Selection::Bounds bounds = document.selection().bounds(sheet);
    if (bounds.columns.isEmpty() || bounds.columns.size() > 2)
        return refuse(unfitColumns("One or two columns required"));
    TimeCells selected;
    for (int row = bounds.top; row <= bounds.bottom; ++row) selected.rownames.append(sheet.rowName(row));
    QStringList names;
    for (const int column : bounds.columns) {
        names.append(sheet.columnName(column));
        QStringList &cells = selected.columns.emplace_back();
        for (int row = bounds.top; row <= bounds.bottom; ++row) cells.append(sheet.cell(row, column));
    }
    showRoles(names.size() == 1 ? QStringList{"data"} : QStringList{"first column", "second column"}, names);
    return selected;
}

// Puts back the setting for a date column followed by a clock column, in years from the smallest
// time, without calling compute.
void TtimetransForm::takeNewData() {
    col1ListBox->setValue(TimeNotation::YearMonthDay);
    col2ListBox->setValue(TimeNotation::HourMinuteSecond);
    outListBox->setValue(TimeUnit::Years);
    startListBox->setValue(TimeZero::Smallest);
    keepWithoutResults();
}

void TtimetransForm::compute() {
    std::vector<TimeColumn> columns;
    // The list is still empty when the first column is added, which picks the first notation; the
    // second column gets the other.
    for (const QStringList &cells : data().columns)
        columns.push_back({cells, (columns.empty() ? col1ListBox : col2ListBox)->value(), data().rownames});
    // Everything is captured by value, so the task touches no control while it runs.
    start([columns, unit = outListBox->value(),
           zero = startListBox->value()](num::Task &task) { return elapsedTimes(columns, unit, zero, task); },
          [this](const num::TarrayD &times) {
              // The function holds its own copy of the times, because the reference may not
              // outlive this call. Grid rows count from 0, the array from 1.
              timeGrid->setTable(times.size(), 1,
                                 [times](int row, int) { return ResultCell(times[row + 1], allDigits); });
          });
}

} // namespace timeseries
