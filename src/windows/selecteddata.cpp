#include "windows/selecteddata.h"

#include "dialogs/dialogs.h"
#include "document/wording.h"
#include "numerics/subarrays.h"
#include "windows/notices.h"
#include "windows/shared/groupcodes.h"
#include "windows/shared/totals.h"
#include "windows/unfitselection.h"
#include "windows/workspace.h"

#include <numeric>
#include <span>

std::nullopt_t refuse(const QString &message) {
    dialogs().error(message);
    if (NoticeTaker *taker = NoticeTaker::current()) taker->hasRefusal = true;
    return std::nullopt;
}

QString unequalLengths(const QString &message) {
    return message + ". Mark unknown values in their place with \"?\"";
}

QString unfitGroups(const QString &message, const Tmyarray &array) {
    return inSentences({message, array.doubtfulGroups, ungroupedLeftOut(array.ungrouped)});
}

QString doubtfulGroups(int groupColumns) {
    const Document &document = workspace().document;
    return doubtfulGroups(document.sheet(), document.selection(), groupColumns);
}

static void useGroups(int columns) {
    if (NoticeTaker *taker = NoticeTaker::current())
        taker->groupColumns = std::max(taker->groupColumns, columns);
}

void warnOfDoubtfulGroups(int groupColumns) {
    useGroups(groupColumns);
    notice(doubtfulGroups(groupColumns));
}

// What the user should know of how the columns are read.
static void warnOfReading(ColumnUse use = {}) {
    const Document &document = workspace().document;
    useGroups(use.groups);
    notice(emptyColumnsLeftOut(document.sheet(), document.selection(), use.empty));
    notice(lettersAsNumbers(document.sheet(), document.selection()));
}

// A line through 0 ends in the sum of two others, too.
static constexpr int enoughForTotals = 6;

std::optional<Tmyarray> getarray(bool acceptempty) {
    if (!acceptempty) return getarray(ColumnUse());
    const Document &document = workspace().document;
    QString message;
    auto result = getarray(document.sheet(), document.selection(), true, message);
    if (!result) refuse(message);
    return result;
}

// Why the selection can't be read, with its columns when none is of numbers.
static QString unread(const QString &message) {
    const Sheet &sheet = workspace().document.sheet();
    const QList<int> columns = workspace().document.selection().bounds(sheet).columns;
    const bool hasNumbers = std::ranges::any_of(columns, [&](int column) { return sheet.isNumeric(column); });
    return hasNumbers ? message : unfitColumns(message);
}

std::optional<Tmyarray> getarray(ColumnUse use) {
    const Document &document = workspace().document;
    QString message;
    auto result = getarray(document.sheet(), document.selection(), use, message);
    if (!result) return refuse(unread(message));
    warnOfReading(use);
    notice(result->doubtfulGroups);
    if (result->numcolumns > 1 && result->numrows >= enoughForTotals) notice(totalsInLastRow(result->arr));
    return result;
}

std::optional<Tcolumns> getcolumns() {
    const Document &document = workspace().document;
    QString message;
    auto result = getcolumns(document.sheet(), document.selection(), message);
    if (!result) return refuse(message);
    warnOfReading();
    return result;
}

std::optional<Tcolumns> getnumbers() { return getnumbers(ColumnUse()); }

std::optional<Tcolumns> getnumbers(ColumnUse use, bool acceptempty) {
    const Document &document = workspace().document;
    QString message;
    auto columns = getnumbers(document.sheet(), document.selection(), use.empty, acceptempty, message);
    if (columns && columns->numcolumns == 0) {
        message = unread("No data columns selected");
        columns.reset();
    }
    if (!columns) {
        const bool areEmpty = document.selection().bounds(document.sheet()).columns.isEmpty();
        return refuse(inSentences({message, use.states && !areEmpty ? "Code states as numbers" : ""}));
    }
    warnOfReading(use);
    notice(doubtfulGroups(use.groups));
    if (columns->numcolumns > 1 && columns->numrows >= enoughForTotals) notice(totalsInLastRow(*columns));
    return columns;
}

Samples samplesof(const Tcolumns &columns) {
    Samples samples;
    for (const Tcolumn &column : columns.columnlist)
        if (column.n > 0) samples.push_back({column.name, knownvalues(column.vec)});
    return samples;
}

static QStringList labelsIn(const Sheet &sheet, int column, const Selection::Bounds &bounds) {
    return sheet.column(column).mid(bounds.top - 1, bounds.bottom - bounds.top + 1);
}

// Groups of one row each are names.
static bool areNames(QStringList labels) {
    labels.removeIf([](const QString &label) { return label.isEmpty() || label == "?"; });
    return labels.removeDuplicates() == 0;
}

// The first `used` ones, and of the others those that divide the rows.
static QStringList selectedGroupColumns(int used) {
    const Sheet &sheet = workspace().document.sheet();
    const Selection::Bounds bounds = workspace().document.selection().bounds(sheet);
    QStringList names;
    for (const int column : bounds.columns) {
        if (sheet.type(column) != "Group") continue;
        const QStringList labels = labelsIn(sheet, column, bounds);
        if (names.size() < used || (labels.count(labels.first()) < labels.size() && !areNames(labels)))
            names.append(sheet.columnName(column));
    }
    return names;
}

static void warnOfOtherGroupColumns() {
    const QStringList names = selectedGroupColumns(1);
    if (names.size() > 1)
        notice("The groups in " + names.first() + " are compared, not those in " + listed(names.mid(1)));
}

// The cells left empty for a 0: among counts without any 0, and more than the 1, which are common, too.
static Unknowns emptyForZero(const Tcolumns &columns) {
    const Sheet &sheet = workspace().document.sheet();
    const bool isSplit = columns.numcolumns == 1; // else the columns may have different lengths
    Unknowns empty;
    int ones = 0, known = 0;
    for (const Tcolumn &column : columns.columnlist) {
        const num::TarrayD values = isSplit ? valuesbyrow(columns, column) : column.vec;
        const int above = (isSplit ? columns.firstrow : column.firstrow) - 1, before = empty.values;
        for (int i = 1; i <= values.size(); ++i) {
            if (num::isMissing(values[i])) {
                empty.values += sheet.cell(above + i, column.colnum).trimmed().isEmpty();
                continue;
            }
            if (values[i] < 1 || values[i] != std::trunc(values[i])) return {};
            ones += values[i] == 1;
            ++known;
        }
        if (empty.values > before) empty.columns.append(column.name);
    }
    constexpr double common = 0.05;
    return empty.values > ones && ones >= common * known ? empty : Unknowns();
}

std::optional<Samples> getsamples(const SampleDemands &demands) {
    const auto columns = getnumbers();
    if (!columns) return std::nullopt;
    QString doubtful, leftOut;
    if (columns->numcolumns == 1) {
        useGroups(1);
        warnOfOtherGroupColumns();
        doubtful = doubtfulGroups(1);
        notice(doubtful);
        const num::TarrayI groups = num::rowsInOrder(columns->group1nums, completerows(*columns, 0, 1).rows);
        leftOut = ungroupedLeftOut(static_cast<int>(std::ranges::count(groups, noGroup)));
        notice(leftOut);
    }
    Samples samples = samplesof(columns->numcolumns == 1 ? getgroups_ascolumns(*columns) : *columns);
    if (samples.empty()) return refuse("No values in any group");
    const auto count = static_cast<int>(samples.size());
    if (count < demands.least || count > demands.most)
        return refuse(columns->numcolumns > 1 || count < 2
                          ? inSentences({unfitColumns(demands.otherCount), doubtful})
                          : inSentences({demands.otherCount + "; selected: " + counted(count, "group"),
                                         doubtful, leftOut}));
    for (const Sample &sample : samples)
        if (sample.values.size() < demands.values.count)
            return refuse(inSentences({demands.values.message, doubtful, leftOut}));
    if (columns->numcolumns > 1) {
        warnOfUnusedGroups(samples, GroupsNeed::OneColumn);
        if (columns->numrows < enoughForTotals) notice(totalsInLastRow(*columns)); // samples aren't lines
    }
    notice(leftOutAlone(emptyForZero(*columns), CellsOf::Taxa));
    return samples;
}

static QString groupsAsNumbers(const Samples &samples) {
    const QStringList codes = codesOfGroups(samples);
    if (codes.isEmpty()) return {};
    return "If the numbers in " + listed(codes) + " are groups, give " + (codes.size() == 1 ? "it" : "them")
         + " the type Group (Column attributes)";
}

static QString howToCompare(const QStringList &groups, GroupsNeed need) {
    if (need == GroupsNeed::OneColumn)
        return "To compare groups, select " + groups.join(" or ") + " and one column of numbers";
    // The command stacks by the first Group column, which may hold the rows' names.
    if (need == GroupsNeed::Nothing || selectedGroupColumns(1).first() != groups.first()) return {};
    return "Edit > Rearrange > Stack grouped rows into columns separates "
         + (groups.size() == 1 ? "them" : "those in " + groups.first());
}

QString unusedGroups(const Samples &samples, GroupsNeed need) {
    const Sheet &sheet = workspace().document.sheet();
    const Selection &selection = workspace().document.selection();
    const QStringList groups = selectedGroupColumns(0);
    if (groups.isEmpty())
        return lettersAsNumbers(sheet, selection).isEmpty() ? groupsAsNumbers(samples) : QString();
    QStringList names;
    for (const Sample &sample : samples) names.append(sample.name);
    return inSentences({samples.size() > 1
                            ? listed(names) + " are compared, not the groups in " + listed(groups)
                            : "The groups in " + listed(groups) + " are not compared",
                        howToCompare(groups, need)});
}

void warnOfUnusedGroups(const Samples &samples, GroupsNeed need) { notice(unusedGroups(samples, need)); }

bool samplesAreGroups() {
    const Sheet &sheet = workspace().document.sheet();
    const Selection::Bounds bounds = workspace().document.selection().bounds(sheet);
    int numbers = 0, groups = 0, names = 0;
    for (const int column : bounds.columns) {
        numbers += sheet.isNumeric(column);
        if (sheet.type(column) != "Group") continue;
        ++groups;
        names += areNames(labelsIn(sheet, column, bounds));
    }
    return numbers == 1 && (groups == 0 || names < groups);
}

std::optional<Tcolumns> getnumbers(int count, const QString &otherCount) {
    auto columns = getnumbers(count > 1 ? byPlace : ColumnUse());
    if (columns && columns->numcolumns != count) return refuse(unfitColumns(otherCount));
    return columns;
}

namespace {

template <class From, class To> void copyRowLooks(const From &from, const num::TarrayI &rows, To &to) {
    to.rownames.clear();
    to.rowsymbols.clear();
    to.rowcolors = {};
    for (const int row : rows) {
        to.rownames.append(from.rownames[row - 1]);
        to.rowsymbols.append(from.rowsymbols[row - 1]);
        to.rowcolors.push_back(from.rowcolors[row]);
    }
}

DataRows dataRows(const Tcolumns &columns, const QList<Tcolumn> &chosen, num::TarrayI rows) {
    DataRows result;
    for (const Tcolumn &column : chosen) {
        result.colnames.append(column.name);
        result.columns.push_back(num::rowsInOrder(valuesbyrow(columns, column), rows));
    }
    copyRowLooks(columns, rows, result);
    result.rows = std::move(rows);
    return result;
}

bool isMet(bool condition, const QString &message) {
    if (condition || message.isEmpty()) return true;
    refuse(message);
    return false;
}

bool isMet(int count, const AtLeast &least) { return isMet(count >= least.count, least.message); }

std::optional<DataRows> ifEnough(DataRows data, const AtLeast &rows) {
    if (!isMet(data.size(), rows)) return std::nullopt;
    return data;
}

num::TarrayI groupSizes(const num::TarrayI &nums, int groups) {
    num::TarrayI sizes(groups);
    for (const int group : nums)
        if (group != noGroup) ++sizes[group];
    return sizes;
}

void keepGroupsOf(const num::TarrayI &rows, num::TarrayI &nums, QStringList &names, int &groups) {
    num::TarrayI kept;
    for (const int row : rows) kept.push_back(nums[row]);
    nums = std::move(kept);
    if (groups == 0) return;

    const num::TarrayI sizes = groupSizes(nums, groups);
    num::TarrayI renumbered(groups);
    QStringList left;
    for (int group = 1; group <= groups; ++group) {
        if (sizes[group] > 0) left.append(names[group - 1]);
        renumbered[group] = static_cast<int>(left.size());
    }
    for (int &group : nums)
        if (group != noGroup) group = renumbered[group];
    names = left;
    groups = static_cast<int>(left.size());
}

} // namespace

DataRows completerows(const Tcolumns &columns, int first, int count) {
    const QList<Tcolumn> chosen = columns.columnlist.mid(first, count);
    QStringList names;
    for (const Tcolumn &column : chosen) names.append(column.name);
    const auto spans = [&](const Tcolumn &column, int row) {
        const int place = row - (column.firstrow - columns.firstrow);
        return place >= 1 && place <= column.nall;
    };
    num::TarrayI used; // other columns may be longer
    for (int row = 1; row <= columns.numrows; ++row)
        if (std::ranges::any_of(chosen, [&](const Tcolumn &column) { return spans(column, row); }))
            used.push_back(row);
    const num::TarrayDD block = num::rowsInOrder(valuesbyrow(columns, chosen), used);
    if (count > 1) notice(rowsLeftOut(unknownsOf(names, block)));
    return dataRows(columns, chosen, num::rowsInOrder(used, num::completeRows(block)));
}

std::optional<DataRows> getonecolumn(const QString &notOne, const AtLeast &rows, Gaps gaps, ColumnUse use) {
    const auto columns = getnumbers(use);
    if (!columns) return std::nullopt;
    if (columns->numcolumns != 1) return refuse(unfitColumns(notOne));
    if (gaps == Gaps::Closed) return ifEnough(completerows(*columns, 0, 1), rows);

    const Tcolumn &column = columns->columnlist.first();
    num::TarrayI spanned(column.nall);
    std::iota(spanned.begin(), spanned.end(), column.firstrow - columns->firstrow + 1);
    return ifEnough(dataRows(*columns, {column}, std::move(spanned)), rows);
}

std::optional<DataRows> getpairs(const QString &notTwo, const QString &unequal, const AtLeast &rows) {
    const auto columns = getnumbers(2, notTwo);
    if (!columns) return std::nullopt;
    if (!unequal.isEmpty() && columns->columnlist[0].nall != columns->columnlist[1].nall)
        return refuse(unequalLengths(unequal));
    return ifEnough(completerows(*columns, 0, 2), rows);
}

std::optional<DataRows> gettriples(const QString &notThree, const AtLeast &rows) {
    const auto array = getarray(byPlace);
    if (!array) return std::nullopt;
    if (array->numcolumns != 3) return refuse(unfitColumns(notThree));
    DataRows result;
    result.colnames = array->colnames;
    result.rows = num::completeRows(array->arr);
    notice(rowsLeftOut(unknownsOf(*array)));
    for (int j = 1; j <= 3; ++j)
        result.columns.push_back(num::rowsInOrder(array->arr.column(j), result.rows));
    copyRowLooks(*array, result.rows, result);
    return ifEnough(std::move(result), rows);
}

std::optional<Tmyarray> withcompleterows(const Tmyarray &array, const AtLeast &rows) {
    const Unknowns unknowns = unknownsOf(array);
    if (!isMet(array.numrows - unknowns.rows, {rows.count, tooFewLeft(rows.message, unknowns)}))
        return std::nullopt;
    if (unknowns.values == 0) return array;
    if (array.numcolumns > 1) notice(rowsLeftOut(unknowns));
    return withrows(array, num::completeRows(array.arr));
}

std::optional<Tmyarray> getgrouped(const GroupDemands &demands) {
    auto array = getarray({.groups = demands.groupColumns});
    if (!array) return std::nullopt;
    const num::TarrayI grouped = groupedrows(*array, demands.groupColumns);
    array->ungrouped = array->numrows - grouped.size();
    if (array->ungrouped > 0) {
        notice(ungroupedLeftOut(array->ungrouped));
        array = withrows(*array, grouped);
    }
    if (demands.completeRows) array = withcompleterows(*array, demands.rows);
    if (!array || !checkgroups(*array, demands)) return std::nullopt;
    if (demands.groupColumns == 1) warnOfOtherGroupColumns();
    return array;
}

bool checkgroups(const Tmyarray &array, const GroupDemands &demands) {
    const auto inEach = [&](const auto &check) {
        return check(array.group1nums, array.numgroups1)
            && (demands.groupColumns < 2 || check(array.group2nums, array.numgroups2));
    };
    const auto enoughGroups = [&](const num::TarrayI &, int groups) {
        return isMet(groups, {demands.groups.count, unfitGroups(demands.groups.message, array)});
    };
    const auto largeEnough = [&](const num::TarrayI &nums, int groups) {
        const auto &[size, message] = demands.groupSize;
        return groups == 0 || std::ranges::min(groupSizes(nums, groups)) >= size
            || isMet(message.isEmpty(), unfitGroups(message, array));
    };
    const auto areSelected = [](bool condition, const QString &otherwise) {
        return condition || isMet(otherwise.isEmpty(), unfitColumns(otherwise));
    };
    return isMet(array.numrows, demands.rows)
        && areSelected(array.numcolumns >= demands.columns.count, demands.columns.message)
        && areSelected(array.numgroups == demands.groupColumns, demands.otherGroupColumns)
        && inEach(enoughGroups) && inEach(largeEnough);
}

Tmyarray withrows(const Tmyarray &array, const num::TarrayI &rows) {
    Tmyarray result = array;
    result.numrows = rows.size();
    result.arr = num::TarrayDD(rows.size(), array.numcolumns);
    for (int i = 1; i <= rows.size(); ++i) std::ranges::copy(array.arr[rows[i]], result.arr[i].begin());
    result.datarownums = num::rowsInOrder(array.datarownums, rows);
    copyRowLooks(array, rows, result);
    for (const auto &[name, names, nums, count] : groupFields)
        keepGroupsOf(rows, result.*nums, result.*names, result.*count);
    return result;
}

num::TarrayI groupedrows(const Tmyarray &array, int groupColumns) {
    const auto used = std::span(groupFields).first(groupColumns);
    num::TarrayI rows;
    for (int row = 1; row <= array.numrows; ++row)
        if (std::ranges::none_of(
                used, [&](const GroupFields &fields) { return (array.*fields.nums)[row] == noGroup; }))
            rows.push_back(row);
    return rows;
}
