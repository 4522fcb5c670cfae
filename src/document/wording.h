// The words in which windows and computations say what a result rests on; empty when there is no gap:
//
//     notice(rowsLeftOut(unknownsOf(array))); // "44 unknown values in Ozone and Solar.R: 42 rows left out"
#pragma once

#include "document/handover.h"
#include "numerics/context.h"

QString counted(int count, const QString &noun); // "1 row", "42 rows"
QString listed(const QStringList &names);        // "Ozone and Wind"; of many "Ozone, Wind, Temp and 5 others"
QString named(const QString &column);            // or "an unnamed column"
QString inSentences(QStringList parts);          // without the empty ones

// The unknown cells of a block.
struct Unknowns {
    int values = 0, rows = 0; // rows that have any
    QStringList columns;      // so do these
    QString worst;            // the column that has most
};
Unknowns unknownsOf(const QStringList &colnames, const num::TarrayDD &values);
Unknowns unknownsOf(const Tmyarray &array);
Unknowns unknownsOf(const Tcolumns &columns);

// "44 unknown values in Ozone and Solar.R", and what became of them: ": column means stand in for them".
// Empty when there are none.
QString unknownValues(const Unknowns &unknowns, const QString &consequence);
QString countedAsZero(const Unknowns &unknowns); // ": counted as 0"
QString ungroupedLeftOut(int rows);              // "2 rows of the group "?" left out"
QString countedAsAbsent(num::Values taxa);       // "3 negative values count as absent"

// The refusal of rows that are too few, with those that were left out and the column that cost most.
QString tooFewLeft(const QString &refusal, const Unknowns &leftOut);

// In cells that hold counts or presences of taxa a blank may have been meant for a 0: the line reminds of it.
enum class CellsOf { Measurements, Taxa };
QString rowsLeftOut(const Unknowns &unknowns, CellsOf cells = CellsOf::Measurements); // ": 42 rows left out"
QString replacedByMeans(const Unknowns &unknowns, CellsOf cells = CellsOf::Measurements);
QString leftOutOfPairs(const Unknowns &unknowns, CellsOf cells = CellsOf::Measurements); // of rows
QString leftOutAlone(const Unknowns &unknowns, CellsOf cells); // and nothing else of their rows

// "3 rows hold nothing but 0: their similarities are meaningless", as by vegan's vegdist. Two such rows have
// no taxon that could make them alike or different.
QString rowsWithoutTaxa(const num::TarrayDD &taxa);

// "96% of the variance is in Assault: the other columns hardly count"; empty when no column has over 90%, and
// for two columns, which may be coordinates.
QString dominantColumn(const QStringList &colnames, num::Values variances);
QString dominantColumn(const QStringList &colnames, const num::TarrayDD &values);

// Such a line as a notice of a computation; an empty one says nothing.
void notice(num::Context &context, const QString &line);
