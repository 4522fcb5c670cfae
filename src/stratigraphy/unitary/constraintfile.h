// The text files of hard marker beds and hard taxon superpositions: a line for each, "." for an empty cell.
#pragma once

#include <QStringList>

namespace stratigraphy::unitary {

using Constraints = QList<QStringList>; // rows of equally many cells

// A line with a TAB is split at TABs, any other at blanks. Rows at the end whose first two cells are empty
// are left out.
Constraints readConstraints(const QString &text, int columns);

QByteArray writeConstraints(const Constraints &rows);

} // namespace stratigraphy::unitary
