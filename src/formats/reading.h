// What the readers share: texts, lines, numbers, and sheets of a size the file asks for.
#pragma once

#include "document/decodetext.h"
#include "document/sheet.h"
#include "formats/outcome.h"

#include <QByteArrayView>
#include <QStringView>

// The lines without their ends: CR LF, LF or CR.
QList<QStringView> splitLines(QStringView text);
QList<QByteArrayView> splitLines(QByteArrayView text);

// Throw Unreadable when the text is no such number.
int toInteger(QStringView text);
double toNumber(QStringView text);

// The warning for a file that doesn't match its own counts, such as those of "taxa and characters".
Notice notAsStated(const QString &counted);

// The warning for a file whose last line alone has no end.
Notice endsWithinLine();

// A sheet with this many data rows and columns; throw Unreadable when no sheet can be so large.
Sheet makeSheet(qint64 dataRows, qint64 dataColumns);
// With columns to go on in, but in a very long sheet fewer, so that it stays far from being full.
Sheet makeSheet(qint64 dataRows);
void makeRoom(Sheet &sheet, qint64 dataRows, qint64 dataColumns,
              const Sheet::Naming &columnNames = defaultColumnName);

// The first data row and column are number 1.
inline int dataRow(int number) { return firstDataRow + number - 1; }
inline int dataColumn(int number) { return firstDataColumn + number - 1; }

QString columnNumber(int column); // a data column's number as its name

// One character as a cell. Long sequences share the texts of their few letters.
QString characterCell(QChar c);

// Where the data are nucleotides and codes for several of them, makes these characters "?", as such cells are
// no numbers.
void markUnknownNucleotides(Sheet &sheet, QStringView unknown);

// Gives every row a colour, a symbol and a name, and every column a type, where the file had none.
void fixgrid(Sheet &sheet);
