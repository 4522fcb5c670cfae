// Darv's own file: the grid from its type row and colour column on, each cell followed by a TAB, then lines
// that begin with "<" for what the document keeps beside the sheet.
#pragma once

#include "document/document.h"
#include "formats/outcome.h"

// `open`: the document that is open, of which the new one keeps what the file doesn't mention.
bool isNative(const QByteArray &bytes);
DocumentState readNative(const QByteArray &bytes, const DocumentState &open, Notices &notices);
QByteArray writeNative(const DocumentState &state);

// A cell in double quotes without them; any other as it is.
QString unquoted(QStringView cell);
