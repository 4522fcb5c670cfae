#include "document/handover.h"

#include "document/colornames.h"
#include "document/columnnames.h"
#include "document/numbertext.h"
#include "document/refusals.h"
#include "document/wording.h"
#include "numerics/parallel.h"
#include "numerics/vectors.h"

#include <QHash>
#include <QSet>

#include <map>

QString unifiedName(const QString &name) {
    QString text = name.trimmed().normalized(QString::NormalizationForm_C);
    const auto isOtherBlank = [](QChar c) { return c != u' ' && c.isSpace(); };
    if (std::any_of(text.cbegin(), text.cend(), isOtherBlank))
        std::replace_if(text.begin(), text.end(), isOtherBlank, u' ');
    return text;
}

QString changecommas(const QString &cell) {
    QString text = cell.trimmed().toUpper();
    text.replace(decimalSeparator() == u',' ? u'.' : u',', decimalSeparator());
    if (text == "A") return "1";
    if (text == "T" || text == "U") return "2";
    if (text == "C") return "3";
    if (text == "G") return "4";
    return text;
}

std::optional<double> cellValue(const QString &cell) {
    const QStringView text = QStringView(cell).trimmed();
    if (text.isEmpty()) return num::missing;
    if (text.size() == 1) {
        switch (text.front().unicode()) {
        case u'?':
            return num::missing;
        case u'A':
        case u'a':
            return 1;
        case u'T':
        case u't':
        case u'U':
        case u'u':
            return 2;
        case u'C':
        case u'c':
            return 3;
        case u'G':
        case u'g':
            return 4;
        }
    }
    return readNumber(text);
}

namespace {

bool hasNumbers(const Sheet &sheet, int column) {
    const auto &cells = sheet.column(column);
    return std::any_of(cells.begin() + firstDataRow - 1, cells.end(), [](const QString &cell) {
        return readNumber(QStringView(cell).trimmed()).has_value();
    });
}

// Whether texts fill a row of the columns of numbers: names above them, units such as "(mm)", or groups that
// "Transpose" has turned. Further down, the same text in all of them is an unknown value. "<0.5" and "14 %"
// are no labels.
bool isRowOfTexts(const Sheet &sheet, int row, int column) {
    if (!hasNumbers(sheet, column)) return false;
    const int last = sheet.used().column;
    QSet<QString> texts;
    for (int other = firstDataColumn; other <= last; ++other) {
        const QString cell = sheet.cell(row, other).trimmed();
        if (!sheet.isNumeric(other) || cell.isEmpty() || cell == "?" || cell == "NA") continue;
        const auto first = std::ranges::find_if(cell, [](QChar c) { return c.isLetterOrNumber(); });
        if (first != cell.end() && first->isDigit()) return false;
        if (hasNumbers(sheet, other)) texts.insert(cell);
    }
    return texts.size() > 1 || (!texts.isEmpty() && (row == firstDataRow || texts.begin()->startsWith(u'(')));
}

QString invalidValue(const Sheet &sheet, int row, int column) {
    const QString &type = sheet.type(column);
    const bool isOfCategories = columnTypes().indexOf(type) > 0; // it isn't Group or String
    const QString text = sheet.cell(row, column).trimmed();
    const bool hasUnit = text.front().isDigit() && !text.back().isDigit();
    return "Invalid value \"" + text + "\" in " + cellPlace(sheet, row, column)
         + (isRowOfTexts(sheet, row, column)
                ? ". If this row holds labels, select only the rows of numbers. Unknown values are \"?\""
            : isOfCategories
                ? ". In a column of type " + type
                      + " write categories as numbers, unknown values as \"?\". Groups to compare need the type Group"
                : QString(hasUnit ? ". Numbers have no units, texts" : ". Texts")
                      + " need the type Group or String (Column attributes), unknown values are \"?\"");
}

// The cells of rows top to bottom as numbers; false and the message at the first that is none.
bool readValues(const Sheet &sheet, int column, int top, int bottom, num::MutableValues values,
                QString &message) {
    const auto &cells = sheet.column(column);
    for (int row = top; row <= bottom; ++row) {
        const auto value = cellValue(cells[row - 1]);
        if (!value) {
            message = invalidValue(sheet, row, column);
            return false;
        }
        values[row - top + 1] = *value;
    }
    return true;
}

// The cells of these columns as numbers, NaN for one that is none.
num::TarrayDD readBlock(const Sheet &sheet, const QList<int> &columns, int top, int rows) {
    num::TarrayDD block(rows, static_cast<int>(columns.size()));
    constexpr double operationsPerCell = 100;
    num::inBlocks(block.columns(), 8, operationsPerCell * rows * block.columns(), [&](int first, int last) {
        for (int k = first; k <= last; ++k) {
            const auto &cells = sheet.column(columns[k - 1]);
            for (int i = 1; i <= rows; ++i)
                block[i][k] = cellValue(cells[top + i - 2]).value_or(std::nan(""));
        }
    });
    return block;
}

int countKnown(num::Values values) {
    return static_cast<int>(
        std::count_if(values.begin(), values.end(), [](double x) { return !num::isMissing(x); }));
}

// What both records say of the rows.
template <class Record> void readRows(const Sheet &sheet, int top, int bottom, Record &record) {
    record.firstrow = top;
    record.numrows = bottom - top + 1;
    record.rowcolors = num::TarrayCol(record.numrows);
    record.rownames.reserve(record.numrows);
    record.rowsymbols.reserve(record.numrows);
    for (int i = 1; i <= record.numrows; ++i) {
        const int row = top + i - 1;
        record.rownames.append(sheet.rowName(row));
        record.rowsymbols.append(validsymbol(sheet.cell(row, symbolColumn)));
        record.rowcolors[i] = rowColor(sheet.cell(row, colorColumn));
    }
}

void readGroups(const Sheet &sheet, int column, int top, int numrows, QStringList &names, num::TarrayI &nums,
                EmptyColumns empty = EmptyColumns::Dropped) {
    nums = num::TarrayI(numrows);
    QHash<QString, int> numbers;
    for (int i = 1; i <= numrows; ++i) {
        const QString label = sheet.cell(top + i - 1, column).trimmed();
        if (label == "?" || (label.isEmpty() && empty == EmptyColumns::Levels)) {
            nums[i] = noGroup;
            continue;
        }
        int &number = numbers[unifiedName(label).toCaseFolded()];
        if (number == 0) {
            names.append(label);
            number = static_cast<int>(names.size());
        }
        nums[i] = number;
    }
}

void oneGroup(int numrows, QStringList &names, num::TarrayI &nums) {
    names = {"All"};
    nums = num::TarrayI(numrows, 1);
}

QList<int> ofType(const Sheet &sheet, QList<int> columns, const QString &type) {
    columns.removeIf([&](int column) { return sheet.type(column) != type; });
    return columns;
}

// These columns of numbers, and those between them and beside them that make pairs of them.
QList<int> paired(const Sheet &sheet, const Selection &selection, const QList<int> &columns) {
    QList<int> numeric = selection.dataColumns(sheet);
    numeric.removeIf([&](int column) { return !sheet.isNumeric(column); });
    const auto isTaken = [&](int column) { return std::ranges::binary_search(columns, column); };
    auto first = std::find_if(numeric.begin(), numeric.end(), isTaken);
    auto end = std::find_if(numeric.rbegin(), numeric.rend(), isTaken).base();
    if (first >= end) return columns;
    if ((end - first) % 2 == 1) { // pairs count from the selection's first column
        if ((first - numeric.begin()) % 2 == 1)
            --first;
        else if (end != numeric.end())
            ++end;
    }
    QList<int> result;
    std::set_union(columns.begin(), columns.end(), first, end, std::back_inserter(result));
    return result;
}

// The columns that have cells, and the empty ones that read as "?".
QList<int> withEmpty(const Sheet &sheet, const Selection &selection, const QList<int> &filled,
                     EmptyColumns empty) {
    if (empty == EmptyColumns::Dropped || filled.isEmpty()) return filled;
    QList<int> columns = selection.dataColumns(sheet);
    columns.removeIf([&](int column) {
        if (std::ranges::binary_search(filled, column)) return false;
        const bool isLevel = empty == EmptyColumns::Levels && sheet.type(column) == "Group";
        return !(sheet.isNumeric(column) || isLevel) || hasDefaultName(sheet, column);
    });
    if (empty == EmptyColumns::Samples) return columns;
    if (empty == EmptyColumns::Paired) columns = paired(sheet, selection, columns);

    // Behind the last of their kind that has cells they count only where they complete a set of columns.
    int lastNumber = 0, lastGroup = 0;
    for (const int column : filled)
        if (sheet.isNumeric(column))
            lastNumber = column;
        else if (sheet.type(column) == "Group")
            lastGroup = column;
    const int set = empty == EmptyColumns::Paired ? 2 : empty == EmptyColumns::WithErrors ? 4 : 1;
    int numbers = 0;
    columns.removeIf([&](int column) {
        if (!sheet.isNumeric(column)) return sheet.type(column) == "Group" && column > lastGroup;
        if (column > lastNumber && numbers % set == 0) return true;
        ++numbers;
        return false;
    });
    return columns;
}

// The bounds of a block. Its rows are those that the columns of numbers and the Group columns in use span.
Selection::Bounds boundsFor(const Sheet &sheet, const Selection &selection, ColumnUse use) {
    Selection::Bounds bounds = selection.bounds(sheet);
    const QList<int> groups = ofType(sheet, bounds.columns, "Group").mid(0, use.groups);
    QList<int> used = bounds.columns;
    used.removeIf([&](int column) { return !sheet.isNumeric(column) && !groups.contains(column); });
    if (!used.isEmpty() && used != bounds.columns) {
        Selection narrowed = selection;
        narrowed.mode = Selection::Mode::Columns;
        narrowed.columns = used;
        const Selection::Bounds spanned = narrowed.bounds(sheet);
        bounds.top = spanned.top;
        bounds.bottom = spanned.bottom;
    }
    bounds.columns = withEmpty(sheet, selection, bounds.columns, use.empty);
    return bounds;
}

std::optional<Tmyarray> readArray(const Sheet &sheet, const Selection::Bounds &bounds, EmptyColumns empty,
                                  bool acceptempty, QString &message) {
    if (bounds.columns.isEmpty()) {
        message = "No data selected";
        return std::nullopt;
    }
    Tmyarray result;
    readRows(sheet, bounds.top, bounds.bottom, result);
    result.firstcol = bounds.left;

    QList<int> numeric, groups;
    for (const int column : bounds.columns) {
        if (sheet.isNumeric(column))
            numeric.append(column);
        else if (sheet.type(column) == "Group")
            groups.append(column);
    }

    result.numcolumns = static_cast<int>(numeric.size());
    result.arr = readBlock(sheet, numeric, bounds.top, result.numrows);
    result.datarownums = num::numbersUpTo(result.numrows);
    result.datacolnums = num::TarrayI(result.numcolumns);
    for (int k = 1; k <= result.numcolumns; ++k) {
        const int column = numeric[k - 1];
        result.datacolnums[k] = column;
        result.colnames.append(sheet.columnName(column));
        result.datatypes.append(sheet.type(column));
    }
    const num::Values all(result.arr.data(), result.numrows * result.numcolumns);
    if (std::ranges::any_of(all, [](double x) { return std::isnan(x); })) {
        num::TarrayD values(result.numrows);
        for (const int column : numeric) // to name the first
            if (!readValues(sheet, column, bounds.top, bounds.bottom, values, message)) return std::nullopt;
    }
    if (!acceptempty && std::ranges::all_of(all, num::isMissing)) {
        message = "No valid data in array";
        return std::nullopt;
    }

    if (groups.size() > mostGroupColumns) {
        message = "Maximum six group columns allowed";
        return std::nullopt;
    }
    result.numgroups = static_cast<int>(groups.size());
    for (int g = 0; g < mostGroupColumns; ++g) {
        const auto &[name, names, nums, count] = groupFields[g];
        if (g < result.numgroups) {
            result.*name = sheet.columnName(groups[g]);
            readGroups(sheet, groups[g], bounds.top, result.numrows, result.*names, result.*nums, empty);
        } else if (g < 2) {
            oneGroup(result.numrows, result.*names, result.*nums);
        } else {
            result.*nums = num::TarrayI(result.numrows);
        }
        result.*count = static_cast<int>((result.*names).size());
    }
    return result;
}

std::optional<Tcolumns> readColumns(const Sheet &sheet, const Selection::Bounds &bounds, bool acceptempty,
                                    QString &message) {
    if (bounds.columns.isEmpty()) {
        message = "No data columns selected";
        return std::nullopt;
    }
    Tcolumns result;
    readRows(sheet, bounds.top, bounds.bottom, result);
    result.firstcol = bounds.left;

    QList<int> groups;
    for (const int column : bounds.columns) {
        if (sheet.type(column) == "Group") {
            groups.append(column);
            continue;
        }
        const auto &cells = sheet.column(column);
        int first = bounds.top, last = bounds.bottom;
        while (first < last && cells[first - 1].isEmpty()) ++first;
        while (first < last && cells[last - 1].isEmpty()) --last;

        Tcolumn item{
            sheet.columnName(column), sheet.type(column), column, first, last - first + 1, 0, {}, {}};
        if (item.datatype == "String") {
            item.strings = cells.mid(first - 1, item.nall);
            item.n = item.nall;
        } else {
            item.vec = num::TarrayD(item.nall);
            if (!readValues(sheet, column, first, last, item.vec, message)) return std::nullopt;
            item.n = countKnown(item.vec);
            if (item.n == 0 && !acceptempty) {
                message = "No valid data in column " + nameOrPlace(sheet, column);
                return std::nullopt;
            }
        }
        result.columnlist.append(std::move(item));
    }
    result.numcolumns = static_cast<int>(result.columnlist.size());

    if (groups.size() > 2) {
        message = "Maximum two group columns allowed";
        return std::nullopt;
    }
    result.numgroups = static_cast<int>(groups.size());
    if (result.numgroups > 0)
        readGroups(sheet, groups[0], bounds.top, result.numrows, result.group1names, result.group1nums);
    else
        oneGroup(result.numrows, result.group1names, result.group1nums);
    if (result.numgroups > 1)
        readGroups(sheet, groups[1], bounds.top, result.numrows, result.group2names, result.group2nums);
    else
        oneGroup(result.numrows, result.group2names, result.group2nums);
    result.numgroups1 = static_cast<int>(result.group1names.size());
    result.numgroups2 = static_cast<int>(result.group2names.size());
    return result;
}

} // namespace

std::optional<Tmyarray> getarray(const Sheet &sheet, const Selection &selection, ColumnUse use,
                                 QString &message) {
    auto array = readArray(sheet, boundsFor(sheet, selection, use), use.empty, false, message);
    if (array) array->doubtfulGroups = doubtfulGroups(sheet, selection, use.groups);
    return array;
}

std::optional<Tmyarray> getarray(const Sheet &sheet, const Selection &selection, bool acceptempty,
                                 QString &message) {
    return readArray(sheet, selection.bounds(sheet), EmptyColumns::Dropped, acceptempty, message);
}

std::optional<Tcolumns> getcolumns(const Sheet &sheet, const Selection &selection, QString &message) {
    return readColumns(sheet, selection.bounds(sheet), false, message);
}

std::optional<Tcolumns> getnumbers(const Sheet &sheet, const Selection &selection, EmptyColumns empty,
                                   bool acceptempty, QString &message) {
    Selection::Bounds bounds = boundsFor(sheet, selection, {empty, mostGroupColumns});
    bounds.columns.removeIf([&](int column) { return sheet.type(column) == "String"; });
    return readColumns(sheet, bounds, acceptempty, message);
}

// The first labels of a column that do; empty without any.
static QStringList sameButForCapitals(const Sheet &sheet, int column, const Selection::Bounds &bounds) {
    QSet<QString> labels;
    std::map<QString, QStringList> groups;
    for (int row = bounds.top; row <= bounds.bottom; ++row) {
        const QString &cell = sheet.cell(row, column);
        if (labels.contains(cell)) continue;
        labels.insert(cell);
        const QString label = unifiedName(cell);
        if (QStringList &group = groups[label.toCaseFolded()]; !group.contains(label)) group.append(label);
    }
    const auto found =
        std::ranges::find_if(groups, [](const auto &group) { return group.second.size() > 1; });
    return found == groups.end() ? QStringList() : found->second;
}

QString doubtfulGroups(const Sheet &sheet, const Selection &selection, int groupColumns) {
    if (groupColumns == 0) return {};
    const Selection::Bounds bounds = selection.bounds(sheet);
    const QList<int> groups = ofType(sheet, bounds.columns, "Group").mid(0, groupColumns);
    const auto hasData = [&](int row) {
        return std::ranges::any_of(bounds.columns, [&](int column) {
            return sheet.isNumeric(column) && cellValue(sheet.cell(row, column)) != num::missing;
        });
    };
    const auto columnsWith = [&](const QString &label) {
        QStringList names;
        for (const int column : groups)
            for (int row = bounds.top; row <= bounds.bottom; ++row)
                if (QStringView(sheet.cell(row, column)).trimmed() == label && hasData(row)) {
                    names.append("column " + nameOrPlace(sheet, column));
                    break;
                }
        return names.join(" and ");
    };
    const QString empty = columnsWith(""), notAvailable = columnsWith("NA");
    QStringList warnings;
    if (!empty.isEmpty()) warnings.append("Empty cells in " + empty + " form a group without a name");
    if (!notAvailable.isEmpty()) warnings.append("\"NA\" in " + notAvailable + " counts as a group");
    if (!warnings.isEmpty()) warnings.append("\"?\" marks a row without a group");
    for (const int column : groups)
        if (const QStringList labels = sameButForCapitals(sheet, column, bounds); !labels.isEmpty())
            warnings.append(listed(labels) + " in column " + nameOrPlace(sheet, column)
                            + " count as one group: capitals make no difference");
    return inSentences(warnings);
}

QString emptyColumnsLeftOut(const Sheet &sheet, const Selection &selection, EmptyColumns empty) {
    if (empty == EmptyColumns::Dropped) return {};
    QList<int> used = withEmpty(sheet, selection, selection.bounds(sheet).columns, empty);
    used.removeIf([&](int column) { return !sheet.isNumeric(column); });
    QStringList names;
    for (const int column : selection.dataColumns(sheet))
        if (!used.isEmpty() && column < used.last() && sheet.isNumeric(column)
            && !std::ranges::binary_search(used, column))
            names.append(nameOrPlace(sheet, column));
    if (names.isEmpty()) return {};
    return (names.size() == 1 ? "Empty column left out: " : "Empty columns left out: ") + listed(names);
}

QString lettersAsNumbers(const Sheet &sheet, const Selection &selection) {
    const Selection::Bounds bounds = selection.bounds(sheet);
    QStringList letters, mixed;
    bool hasNumbers = false;
    for (const int column : bounds.columns) {
        if (!sheet.isNumeric(column) || sheet.type(column) == "Nominal") continue; // meant as codes
        const auto &cells = sheet.column(column);
        const auto hasCell = [&](bool withLetter) {
            return std::any_of(
                cells.begin() + bounds.top - 1, cells.begin() + bounds.bottom, [&](const QString &cell) {
                    const QStringView text = QStringView(cell).trimmed();
                    return !text.isEmpty() && text != u"?" && text.front().isLetter() == withLetter;
                });
        };
        const bool isOfNumbers = hasCell(false);
        hasNumbers = hasNumbers || isOfNumbers;
        if (hasCell(true)) (isOfNumbers ? mixed : letters).append(nameOrPlace(sheet, column));
    }
    QStringList warnings;
    if (!mixed.isEmpty()) // such as "T" for a trace of rain
        warnings.append("Letters among the numbers in " + listed(mixed)
                        + " are read as nucleotides: A is 1, T and U are 2, C is 3, G is 4");
    if (!letters.isEmpty() && hasNumbers)
        warnings.append("Letters in " + listed(letters) + " are read as numbers: make "
                        + (letters.size() == 1 ? "it a Group column" : "them Group columns"));
    return warnings.join(". ");
}

QString emptyRows(const Tmyarray &array, const QString &advice) {
    QStringList names;
    for (int i = 1; i <= array.numrows; ++i)
        if (std::ranges::all_of(array.arr[i], num::isMissing)) names.append(array.rownames[i - 1]);
    if (names.isEmpty()) return {};
    if (names.size() == 1) return "Row " + names.first() + " has no values - " + advice;
    return QString::number(names.size()) + " rows have no values - " + advice + ": " + listed(names);
}

num::TarrayD valuesbyrow(const Tcolumns &columns, const Tcolumn &column) {
    num::TarrayD values(columns.numrows, num::missing);
    for (int j = 1; j <= column.vec.size(); ++j)
        values[column.firstrow - columns.firstrow + j] = column.vec[j];
    return values;
}

num::TarrayDD valuesbyrow(const Tcolumns &columns, const QList<Tcolumn> &chosen) {
    num::TarrayDD table(columns.numrows, static_cast<int>(chosen.size()));
    for (int k = 1; k <= table.columns(); ++k) {
        const num::TarrayD values = valuesbyrow(columns, chosen[k - 1]);
        for (int row = 1; row <= values.size(); ++row) table[row][k] = values[row];
    }
    return table;
}

num::TarrayD knownvalues(num::Values values) {
    num::TarrayD known(values);
    known.resize(static_cast<int>(std::remove(known.begin(), known.end(), num::missing) - known.begin()));
    return known;
}

bool alignrows(Tcolumns &columns, int set) {
    const QList<Tcolumn> &list = columns.columnlist;
    for (qsizetype i = 0; i < list.size(); ++i)
        if (list[i].nall != list[i - i % set].nall) return false;
    for (Tcolumn &column : columns.columnlist) {
        column.vec = valuesbyrow(columns, column);
        column.firstrow = columns.firstrow;
        column.nall = columns.numrows;
    }
    return true;
}

Tcolumns getgroups_ascolumns(const Tcolumns &columns) {
    Tcolumns result;
    result.firstrow = columns.firstrow;
    result.firstcol = columns.firstcol;
    result.numrows = columns.numrows;
    result.rowcolors = num::TarrayCol(columns.numrows);
    if (columns.columnlist.isEmpty()) return result;

    const Tcolumn &source = columns.columnlist.first();
    for (int g = 1; g <= columns.numgroups1; ++g) {
        Tcolumn item;
        item.name = columns.group1names[g - 1];
        item.datatype = columnTypes().first();
        item.colnum = g;
        item.firstrow = result.firstrow;
        result.columnlist.append(std::move(item));
    }
    for (int j = 1; j <= source.vec.size(); ++j)
        if (const int g = columns.group1nums[source.firstrow + j - columns.firstrow]; g != noGroup)
            result.columnlist[g - 1].vec.push_back(source.vec[j]);
    for (Tcolumn &item : result.columnlist) {
        item.nall = item.vec.size();
        item.n = countKnown(item.vec);
    }
    result.columnlist.removeIf(
        [](const Tcolumn &item) { return item.name.isEmpty() && item.n == 0; }); // blank rows
    result.numcolumns = static_cast<int>(result.columnlist.size());
    return result;
}
