/*
 * Counts the unknown cells of a block and builds the lines that tell what became of them. The
 * unknownsOf overloads reduce a block to an Unknowns, and unknownValues turns that into a phrase,
 * or into an empty string when nothing is unknown. Callers can pass such lines on without testing
 * them, because inSentences and notice drop the empty ones. The phrases have no closing full stop,
 * since inSentences puts one between its parts.
 */
#include "document/wording.h"

#include "numerics/statistics/descriptive.h"

QString counted(int count, const QString &noun) {
    return QString::number(count) + u' ' + noun + (count == 1 ? "" : "s");
}

// Four names are written out; five give the first 3 and "2 others". The cut keeps one name less
// than the limit, so "others" stands for at least 2 and the plural holds.
QString listed(const QStringList &names) {
    constexpr int most = 4;
    if (names.size() < 2) return names.join(QString());
    const qsizetype named = names.size() > most ? most - 1 : names.size() - 1;
    const QString last =
        names.size() > most ? QString::number(names.size() - named) + " others" : names.last();
    return names.mid(0, named).join(", ") + " and " + last;
}

QString inSentences(QStringList parts) {
    parts.removeAll(QString());
    return parts.join(". ");
}

QString named(const QString &column) { return column.trimmed().isEmpty() ? "an unnamed column" : column; }

// Rows are counted first, so that a block without gaps returns before its columns are searched. A
// row with two unknown cells adds 1 to rows but 2 to values. Columns count from 1, colnames from
// 0.
Unknowns unknownsOf(const QStringList &colnames, const num::TarrayDD &values) {
    Unknowns unknowns;
    for (int i = 1; i <= values.rows(); ++i) unknowns.rows += num::hasMissing(values[i]);
    if (unknowns.rows == 0) return unknowns;
    int most = 0;
    for (int j = 1; j <= values.columns(); ++j) {
        const int unknown = static_cast<int>(std::ranges::count_if(values.column(j), num::isMissing));
        if (unknown == 0) continue;
        unknowns.values += unknown;
        const QString name = named(colnames[j - 1]);
        unknowns.columns.append(name);
        // On a tie the earlier column stays the worst, since it takes a larger count to replace
        // it.
        if (unknown > most) unknowns.worst = name;
        most = std::max(most, unknown);
    }
    return unknowns;
}

Unknowns unknownsOf(const Tmyarray &array) { return unknownsOf(array.colnames, array.arr); }

// Names and values are both taken from columnlist, because a name is matched to its column by
// position.
Unknowns unknownsOf(const Tcolumns &columns) {
    QStringList names;
    for (const Tcolumn &column : columns.columnlist) names.append(column.name);
    return unknownsOf(names, valuesbyrow(columns, columns.columnlist));
}

QString unknownValues(const Unknowns &unknowns, const QString &consequence) {
    if (unknowns.values == 0) return {};
    return counted(unknowns.values, "unknown value") + " in " + listed(unknowns.columns) + ": " + consequence;
}

QString countedAsZero(const Unknowns &unknowns) { return unknownValues(unknowns, "counted as 0"); }

static QString reminder(CellsOf cells) {
    return cells == CellsOf::Taxa ? ". An empty cell is unknown, not 0" : "";
}

QString rowsLeftOut(const Unknowns &unknowns, CellsOf cells) {
    return unknownValues(unknowns, counted(unknowns.rows, "row") + " left out" + reminder(cells));
}

QString replacedByMeans(const Unknowns &unknowns, CellsOf cells) {
    return unknownValues(unknowns, "replaced by column means" + reminder(cells));
}

QString leftOutAlone(const Unknowns &unknowns, CellsOf cells) {
    return unknownValues(unknowns, "left out" + reminder(cells));
}

QString leftOutOfPairs(const Unknowns &unknowns, CellsOf cells) {
    return unknownValues(unknowns, "left out of each pair of rows" + reminder(cells));
}

QString ungroupedLeftOut(int rows) {
    return rows == 0 ? QString() : counted(rows, "row") + " of the group \"?\" left out";
}

QString countedAsAbsent(num::Values taxa) {
    const auto negative = static_cast<int>(std::ranges::count_if(taxa, [](double x) { return x < 0; }));
    if (negative == 0) return {};
    return counted(negative, "negative value") + (negative == 1 ? " counts" : " count") + " as absent";
}

QString tooFewLeft(const QString &refusal, const Unknowns &leftOut) {
    if (leftOut.values == 0) return refusal;
    const QString reason = refusal + ". " + rowsLeftOut(leftOut);
    // With a single column, rowsLeftOut has already named it, so the worst is added only when
    // there are several.
    return leftOut.columns.size() == 1 ? reason : reason + ", most for " + leftOut.worst;
}

// An unknown cell counts like a 0 here, so a row of nothing but gaps is included; one negative
// value is enough to exclude a row.
QString rowsWithoutTaxa(const num::TarrayDD &taxa) {
    int rows = 0;
    for (int i = 1; i <= taxa.rows(); ++i)
        rows += std::ranges::all_of(taxa[i], [](double x) { return x == 0 || num::isMissing(x); });
    if (rows == 0) return {};
    return counted(rows, "row") + (rows == 1 ? " holds nothing but 0: its" : " hold nothing but 0: their")
         + " similarities are meaningless";
}

QString dominantColumn(const QStringList &colnames, num::Values variances) {
    if (variances.size() < 3) return {};
    const auto largest = std::ranges::max_element(variances);
    const double share = *largest / num::total(variances);
    // The negated form also returns empty when the share is not a number, as with 0 / 0 when no
    // column varies.
    if (!(share > 0.9)) return {};
    // The percentage is cut, not rounded: a share of 0.967 is reported as 96%.
    return QString("%1% of the variance is in %2: the other columns hardly count")
        .arg(static_cast<int>(100 * share))
        .arg(named(colnames[largest - variances.begin()]));
}

QString dominantColumn(const QStringList &colnames, const num::TarrayDD &values) {
    num::TarrayD variances;
    for (int j = 1; j <= values.columns(); ++j) variances.push_back(num::variance(values.column(j)));
    return dominantColumn(colnames, variances);
}

void notice(num::Context &context, const QString &line) {
    if (!line.isEmpty()) context.notice(line.toStdString());
}
