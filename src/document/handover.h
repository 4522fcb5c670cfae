// The selected data as the analyses get them: copies that stay as they are while the sheet changes.
#pragma once

#include "document/selection.h"
#include "numerics/arrays.h"

#include <optional>
#include <vector>

// Marks a row without a group.
inline constexpr int noGroup = 2147483647;

// The selection as one block of numbers. Group column 1 (and 2) always exist: without one of its own,
// all rows are in the group "All".
// Lists of names count from 0, all else from 1; "grid" numbers are the sheet's, its attributes included.
struct Tmyarray {
    num::TarrayDD arr; // [row][column], of the columns of numbers only
    QStringList rownames, rowsymbols, colnames, datatypes;
    // For each of the group columns 1 to 6: the names of its groups, and each row's group or noGroup.
    QStringList group1names, group2names, group3names, group4names, group5names, group6names;
    num::TarrayI group1nums, group2nums, group3nums, group4nums, group5nums, group6nums;
    num::TarrayI datacolnums; // grid columns
    num::TarrayI datarownums; // counted from the selection's first, also when some were left out
    num::TarrayCol rowcolors;
    int firstrow = 0, firstcol = 0; // in the grid
    int numrows = 0, numcolumns = 0;
    int numgroups = 0; // the number of group columns, not of groups
    // The number of groups in each group column, and that column's own name.
    int numgroups1 = 0, numgroups2 = 0, numgroups3 = 0, numgroups4 = 0, numgroups5 = 0, numgroups6 = 0;
    QString group1name, group2name, group3name, group4name, group5name, group6name;
    // What a refusal of the groups tells: the warning of doubtful ones, rows of the group "?" left out.
    QString doubtfulGroups;
    int ungrouped = 0;
};

// The numbered fields of each group column: array.*groupFields[0].nums is array.group1nums.
struct GroupFields {
    QString Tmyarray::*name;
    QStringList Tmyarray::*names;
    num::TarrayI Tmyarray::*nums;
    int Tmyarray::*count;
};
inline constexpr GroupFields groupFields[] = {
    {&Tmyarray::group1name, &Tmyarray::group1names, &Tmyarray::group1nums, &Tmyarray::numgroups1},
    {&Tmyarray::group2name, &Tmyarray::group2names, &Tmyarray::group2nums, &Tmyarray::numgroups2},
    {&Tmyarray::group3name, &Tmyarray::group3names, &Tmyarray::group3nums, &Tmyarray::numgroups3},
    {&Tmyarray::group4name, &Tmyarray::group4names, &Tmyarray::group4nums, &Tmyarray::numgroups4},
    {&Tmyarray::group5name, &Tmyarray::group5names, &Tmyarray::group5nums, &Tmyarray::numgroups5},
    {&Tmyarray::group6name, &Tmyarray::group6names, &Tmyarray::group6nums, &Tmyarray::numgroups6},
};
inline constexpr int mostGroupColumns = std::size(groupFields);

struct Tcolumn {
    QString name, datatype;
    int colnum = 0;      // grid column
    int firstrow = 0;    // grid row of its first value
    int nall = 0, n = 0; // rows spanned, values known
    num::TarrayD vec;    // nall values; empty for a "String" column
    QStringList strings; // "String" columns only
};

// The selection as separate columns, each as long as its own data. The other fields are as in Tmyarray.
struct Tcolumns {
    QList<Tcolumn> columnlist;
    QStringList rownames, rowsymbols, group1names, group2names;
    num::TarrayI group1nums, group2nums;
    num::TarrayCol rowcolors;
    int firstrow = 0, firstcol = 0;
    int numrows = 0, numcolumns = 0;
    int numgroups = 0;                  // group columns
    int numgroups1 = 0, numgroups2 = 0; // groups in the first and in the second of them
};

// What becomes of a selected column without any cell. Where columns have roles by their place, one with a
// name of the user's own can read as "?", so that those behind it keep theirs; behind the last with cells it
// needn't.
enum class EmptyColumns {
    Dropped,
    Unknown,   // it reads as "?"
    Levels,    // so does such a Group column, and every empty group cell
    Paired,    // whatever its name, between other columns and where it completes a pair
    Samples,   // also behind all others, as columns are counted
    WithErrors // also there, if it completes the four columns x, y and their errors
};

// What a command does with the selected columns. Only those that it uses set the extent of its block.
struct ColumnUse {
    EmptyColumns empty = EmptyColumns::Dropped;
    int groups = 0;      // so many Group columns
    bool states = false; // the numbers are codes of states: a refusal of texts says so
};
inline constexpr ColumnUse byPlace{EmptyColumns::Unknown}, withGroups{EmptyColumns::Dropped, 1},
    byPlaceWithGroups{EmptyColumns::Unknown, 1}, asSamples{EmptyColumns::Samples},
    asStates{EmptyColumns::Dropped, 0, true};

// Nothing, and the reason in `message`, when the selection can't be used.
std::optional<Tmyarray> getarray(const Sheet &sheet, const Selection &selection, ColumnUse use,
                                 QString &message);
// All selected columns, those of text too, set the extent of this block. `acceptempty`: one without any known
// number will do.
std::optional<Tmyarray> getarray(const Sheet &sheet, const Selection &selection, bool acceptempty,
                                 QString &message);
std::optional<Tcolumns> getcolumns(const Sheet &sheet, const Selection &selection, QString &message);

// The selection without its columns of text. `acceptempty`: a column without any known number will do.
std::optional<Tcolumns> getnumbers(const Sheet &sheet, const Selection &selection, EmptyColumns empty,
                                   bool acceptempty, QString &message);

// A warning when rows with data have an empty cell or "NA" in one of the first Group columns, or when labels
// there differ only in capitals; else empty.
QString doubtfulGroups(const Sheet &sheet, const Selection &selection, int groupColumns);

// Names the empty columns left out before others, where these get another place by it; else empty.
QString emptyColumnsLeftOut(const Sheet &sheet, const Selection &selection, EmptyColumns empty);

// A warning when A, C, G, T and U fill a column beside columns of numbers, as sequences never do; else empty.
QString lettersAsNumbers(const Sheet &sheet, const Selection &selection);

// The refusal of rows without any known value, of which column means would make specimens, with what to do.
inline constexpr auto pleaseRemove = "please remove";
QString emptyRows(const Tmyarray &array, const QString &advice = pleaseRemove);

// A column's values for each row of the record, missing where the column has none: values of several
// columns that stand in one sheet row get the same number.
num::TarrayD valuesbyrow(const Tcolumns &columns, const Tcolumn &column);
num::TarrayDD valuesbyrow(const Tcolumns &columns, const QList<Tcolumn> &chosen);

// Brings all columns to the rows of the record, as `valuesbyrow` does. False when columns that belong
// together, `set` of them at a time (2 for x and y), span different numbers of rows.
bool alignrows(Tcolumns &columns, int set);

num::TarrayD knownvalues(num::Values values);

// The known values of a column or of a group.
struct Sample {
    QString name;
    num::TarrayD values;
};
using Samples = std::vector<Sample>;

// The first column split by the groups of group column 1.
Tcolumns getgroups_ascolumns(const Tcolumns &columns);

// The same text for names that look the same: blanks and accents may be written in several ways.
QString unifiedName(const QString &name);

// A cell's text ready to be read as a number: trimmed, the user's separator, nucleotides as 1 to 4.
QString changecommas(const QString &cell);

// The number in a cell: num::missing for an empty one or "?", nothing when it is no number.
std::optional<double> cellValue(const QString &cell);
