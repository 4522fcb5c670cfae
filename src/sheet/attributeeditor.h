// Editors of the cells that take one of several values: lists with pictures, open at once. Choosing ends the
// edit.
#pragma once

#include "document/document.h"

#include <QIcon>

class QAbstractItemDelegate;
class QWidget;

enum class Attribute { Color, Symbol, Type };

QWidget *attributeEditor(Attribute attribute, const std::array<SymbolImage, 8> &images, QWidget *parent,
                         QAbstractItemDelegate &delegate);

QIcon symbolPicture(const QString &symbol, const std::array<SymbolImage, 8> &images);
