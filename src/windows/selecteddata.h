// The selected data, read from the sheet for an analysis. Nothing after an error box when they can't be used.
#pragma once

#include "document/handover.h"

std::optional<Tmyarray> getarray(bool acceptempty = false);
std::optional<Tcolumns> getcolumns();

// The columns of numbers; there is at least one.
std::optional<Tcolumns> getnumbers();

// These warn of a nameless group in the Group columns that are used.
std::optional<Tmyarray> getarray(ColumnUse use);
std::optional<Tcolumns> getnumbers(ColumnUse use, bool acceptempty = false);
void warnOfNamelessGroup(int groupColumns = 1);

// The known values of each column that has any.
Samples samplesof(const Tcolumns &columns);

// Two or more selected columns, else the one column split by its groups. Columns of text and groups without
// a known value are left out.
std::optional<Samples> getsamples();

// ---- Readers that are told what to demand, and what to say otherwise ----

struct AtLeast {
    int count = 0;
    QString message = {};
};

// Exactly `count` columns of numbers; several are read `byPlace`.
std::optional<Tcolumns> getnumbers(int count, const QString &otherCount);

// Values that belong together row by row, and how the sheet shows their rows.
struct DataRows {
    QStringList colnames;
    std::vector<num::TarrayD> columns;
    num::TarrayI rows; // counted from the selection's first
    QStringList rownames, rowsymbols;
    num::TarrayCol rowcolors;

    int size() const { return rows.size(); }
    const num::TarrayD &x() const { return columns.at(0); }
    const num::TarrayD &y() const { return columns.at(1); }
    const num::TarrayD &z() const { return columns.at(2); }
};

// The sheet rows in which all of `count` columns from columnlist[first] on have a value.
DataRows completerows(const Tcolumns &columns, int first, int count);

// Gaps that are kept, between the column's first and last cell, are num::missing and count as rows.
enum class Gaps { Closed, Kept };
std::optional<DataRows> getonecolumn(const QString &notOne, const AtLeast &rows = {},
                                     Gaps gaps = Gaps::Closed);

// The complete rows of two or three columns. With a message `unequal`, the two must span equally many rows.
std::optional<DataRows> getpairs(const QString &notTwo, const QString &unequal, const AtLeast &rows = {});
std::optional<DataRows> gettriples(const QString &notThree, const AtLeast &rows = {});

// Checked in this order; a check without a message is left out.
struct GroupDemands {
    AtLeast rows = {}, columns = {};
    int groupColumns = 1; // the first, or the first two: the checks below are made for each
    QString otherGroupColumns = {};
    AtLeast groups = {};
    QString withoutGroup = "Group column can not contain unknown values";
    AtLeast groupSize = {};
};
std::optional<Tmyarray> getgrouped(const GroupDemands &demands);
bool checkgroups(const Tmyarray &array, const GroupDemands &demands); // false after the message

// Only these rows, or those without a missing value. Groups that have no row left go, the others keep their
// order.
Tmyarray withrows(const Tmyarray &array, const num::TarrayI &rows);
Tmyarray withcompleterows(const Tmyarray &array);

// Adds to the refusal of columns that span different rows what helps.
QString unequalLengths(const QString &message);

// For checks: shows the message and gives nothing.
std::nullopt_t refuse(const QString &message);
