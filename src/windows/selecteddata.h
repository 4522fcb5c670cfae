// The selected data, read from the sheet for an analysis. Nothing after an error box when they can't be used.
#pragma once

#include "document/handover.h"

#include <limits>

std::optional<Tmyarray> getarray(bool acceptempty = false);
std::optional<Tcolumns> getcolumns();

// The columns of numbers; there is at least one.
std::optional<Tcolumns> getnumbers();

// These warn of a nameless group in the Group columns that are used.
std::optional<Tmyarray> getarray(ColumnUse use);
std::optional<Tcolumns> getnumbers(ColumnUse use, bool acceptempty = false);
QString doubtfulGroups(int groupColumns);
void warnOfDoubtfulGroups(int groupColumns = 1);

// The known values of each column that has any.
Samples samplesof(const Tcolumns &columns);

bool samplesAreGroups(); // one column of numbers is selected, and not only with the names of its rows

// What the window needs to compare the groups: each in columns of its own, or one column of numbers with
// them. Neither where rows belong together, or where several columns would still be compared with each other.
enum class GroupsNeed { Stacking, OneColumn, Nothing };
// For windows that compare columns: says so when groups are selected, too, or when one of the columns looks
// like the codes of groups. `getsamples` does it by itself. Without samples it speaks only of Group columns.
void warnOfUnusedGroups(const Samples &samples = {}, GroupsNeed need = GroupsNeed::Stacking);
QString unusedGroups(const Samples &samples = {}, GroupsNeed need = GroupsNeed::Stacking); // for a refusal

// ---- Readers that are told what to demand, and what to say otherwise ----
// The window says how many rows they leave out because a value or a group is unknown.

struct AtLeast {
    int count = 0;
    QString message = {};
};

// Two or more selected columns, else the one column split by its groups. Columns of text, groups without
// a known value and rows of the group "?" are left out.
struct SampleDemands {
    int least = 1, most = std::numeric_limits<int>::max();
    QString otherCount = {};
    AtLeast values = {}; // in each
};
std::optional<Samples> getsamples(const SampleDemands &demands = {});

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
                                     Gaps gaps = Gaps::Closed, ColumnUse use = {});

// The complete rows of two or three columns. With a message `unequal`, the two must span equally many rows.
std::optional<DataRows> getpairs(const QString &notTwo, const QString &unequal, const AtLeast &rows = {});
std::optional<DataRows> gettriples(const QString &notThree, const AtLeast &rows = {});

// The block without the rows that have an unknown value. One that is alone in its row costs no others:
// nothing is said.
std::optional<Tmyarray> withcompleterows(const Tmyarray &array, const AtLeast &rows = {});

// What is demanded of groups, checked in this order without the rows of the group "?". A check without a
// message is left out.
struct GroupDemands {
    AtLeast rows = {}, columns = {};
    int groupColumns = 1; // the first ones; the checks below are made for the first two
    QString otherGroupColumns = {};
    AtLeast groups = {}, groupSize = {};
    bool completeRows = false; // only they are taken
};
std::optional<Tmyarray> getgrouped(const GroupDemands &demands);
bool checkgroups(const Tmyarray &array, const GroupDemands &demands); // false after the message

// The block with only these rows. Groups that have no row left go, the others keep their order.
Tmyarray withrows(const Tmyarray &array, const num::TarrayI &rows);
num::TarrayI groupedrows(const Tmyarray &array, int groupColumns = 1); // those without a group "?"

// The refusal of columns that span different rows, with what helps.
QString unequalLengths(const QString &message);
// The refusal of groups, with what may be the reason: a nameless one, or the rows of the group "?".
QString unfitGroups(const QString &message, const Tmyarray &array);

// Shows the message and gives nothing, which a reader returns.
std::nullopt_t refuse(const QString &message);
