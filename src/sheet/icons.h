// Small pictures of the main window, drawn so that they are sharp at every screen resolution.
#pragma once

#include "document/argb.h"
#include "document/document.h"

#include <QIcon>

// The mark of a column's type: its initial in a blue square. Null for ordinary columns.
QIcon typeIcon(const QString &type);

// A row's symbol at the right end of `cell`.
void drawRowSymbol(QPainter &painter, const QRectF &cell, const QString &symbol, Argb color,
                   const std::array<SymbolImage, 8> &images);

enum class EditIcon { Cut, Copy, Paste, SelectAll };
QIcon editIcon(EditIcon icon, const QColor &color);

QIcon programIcon(); // an ammonite
