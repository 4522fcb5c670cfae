#include "sheet/attributeeditor.h"

#include "document/colornames.h"
#include "sheet/icons.h"

#include <QAbstractItemDelegate>
#include <QAbstractItemView>
#include <QComboBox>
#include <QPainter>

static QIcon swatch(const QColor &color) {
    QPixmap pixmap(16, 16);
    pixmap.fill(color);
    return pixmap;
}

QIcon symbolPicture(const QString &symbol, const std::array<SymbolImage, 8> &images) {
    QPixmap pixmap(16, 16);
    pixmap.fill(Qt::white);
    QPainter painter(&pixmap);
    drawRowSymbol(painter, QRectF(0, 0, 15, 16), symbol, black, images);
    return pixmap;
}

QWidget *attributeEditor(Attribute attribute, const std::array<SymbolImage, 8> &images, QWidget *parent,
                         QAbstractItemDelegate &delegate) {
    auto *list = new QComboBox(parent);
    switch (attribute) {
    case Attribute::Color:
        for (const QString &name : colorNames()) list->addItem(swatch(QColor(name)), name);
        break;
    case Attribute::Symbol:
        for (const QString &name : rowSymbols()) list->addItem(symbolPicture(name, images), name);
        break;
    case Attribute::Type:
        for (const QString &name : columnTypes()) list->addItem(typeIcon(name), name);
        break;
    }
    list->view()->setMinimumWidth(list->sizeHint().width()); // the cell may be narrower than the names
    QObject::connect(list, &QComboBox::activated, &delegate, [&delegate, list] {
        emit delegate.commitData(list);
        emit delegate.closeEditor(list);
    });
    QMetaObject::invokeMethod(list, &QComboBox::showPopup, Qt::QueuedConnection);
    return list;
}
