#include "sheet/celldelegate.h"

#include "document/numbertext.h"
#include "sheet/attributeeditor.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>

#include <cmath>

namespace {

std::optional<Attribute> attributeOf(const QModelIndex &index) {
    const int row = index.row() + 1, column = index.column() + 1;
    if (row >= firstDataRow && column == colorColumn) return Attribute::Color;
    if (row >= firstDataRow && column == symbolColumn) return Attribute::Symbol;
    if (row == typeRow && column >= firstDataColumn) return Attribute::Type;
    return std::nullopt;
}

bool movesOn(const QKeyEvent &key, bool typing) {
    switch (key.key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
    case Qt::Key_Tab:
    case Qt::Key_Backtab:
    case Qt::Key_Up:
    case Qt::Key_Down:
    case Qt::Key_PageUp:
    case Qt::Key_PageDown:
        return true;
    case Qt::Key_Left:
    case Qt::Key_Right:
    case Qt::Key_Home:
    case Qt::Key_End:
        return typing && !(key.modifiers() & Qt::ShiftModifier);
    default:
        return false;
    }
}

} // namespace

QString fittedText(const QString &text, const QFontMetrics &metrics, int width) {
    if (metrics.horizontalAdvance(text) <= width) return text;
    const auto value = readNumber(QStringView(text).trimmed());
    if (!value) return metrics.elidedText(text, Qt::ElideRight, width);
    const bool scientific = text.contains(u'E', Qt::CaseInsensitive);
    for (int digits = 15; digits >= 1; --digits) {
        const QString shorter = generalNumber(*value, digits);
        if (!scientific && std::abs(*value) >= 1 && shorter.contains(u'E')) break;
        if (metrics.horizontalAdvance(shorter) <= width) return shorter;
    }
    return "###";
}

CellDelegate::CellDelegate(const Document &document, QObject *parent)
    : QStyledItemDelegate(parent), document(document) {}

bool CellDelegate::offersList(const QModelIndex &index) { return attributeOf(index).has_value(); }

void CellDelegate::paint(QPainter *painter, const QStyleOptionViewItem &option,
                         const QModelIndex &index) const {
    const QPalette &palette = option.palette;
    const bool banded = option.features & QStyleOptionViewItem::Alternate;
    const QVariant background = index.data(Qt::BackgroundRole), foreground = index.data(Qt::ForegroundRole);
    painter->fillRect(option.rect, background.isValid() ? background.value<QColor>()
                                   : banded             ? palette.color(QPalette::AlternateBase)
                                                        : palette.color(QPalette::Base));
    constexpr qsizetype longest = 2000; // no column is as wide, and measuring a huge text takes seconds
    const QString text = index.data(Qt::DisplayRole).toString().left(longest);
    if (!text.isEmpty()) {
        const QRect place = option.rect.adjusted(3, 0, -4, 0);
        painter->setPen(foreground.isValid() ? foreground.value<QColor>() : palette.color(QPalette::Text));
        painter->drawText(place, index.data(Qt::TextAlignmentRole).toInt() | Qt::TextSingleLine,
                          index.row() + 1 < firstDataRow || index.column() + 1 < firstDataColumn
                              ? option.fontMetrics.elidedText(text, Qt::ElideRight, place.width())
                              : fittedText(text, option.fontMetrics, place.width()));
    }
    if (binary) drawSquare(*painter, option.rect, index);

    QColor highlight = palette.color(QPalette::Active, QPalette::Highlight);
    if (option.state & QStyle::State_HasFocus) {
        painter->setPen(QPen(highlight, 2));
        painter->setBrush(Qt::NoBrush);
        painter->drawRect(option.rect.adjusted(1, 1, -1, -1));
    }
    if (option.state & QStyle::State_Selected) { // a tint, so that cells keep their colours
        highlight.setAlphaF(0.2F);
        painter->fillRect(option.rect, highlight);
    }
}

void CellDelegate::drawSquare(QPainter &painter, const QRect &cell, const QModelIndex &index) const {
    if (index.row() + 1 < firstDataRow || index.column() + 1 < firstDataColumn) return;
    const auto value = readNumber(index.data(Qt::EditRole).toString().trimmed());
    if (value) painter.fillRect(cell.adjusted(2, 2, -3, -3), *value == 0 ? Qt::white : Qt::black);
}

QWidget *CellDelegate::createEditor(QWidget *parent, const QStyleOptionViewItem &,
                                    const QModelIndex &index) const {
    if (const auto attribute = attributeOf(index))
        return attributeEditor(*attribute, document.state().images, parent,
                               const_cast<CellDelegate &>(*this));
    auto *text = new QLineEdit(parent);
    text->setFrame(false);
    return text;
}

void CellDelegate::setEditorData(QWidget *editor, const QModelIndex &index) const {
    const QString text = index.data(Qt::EditRole).toString();
    if (auto *list = qobject_cast<QComboBox *>(editor)) {
        if (list->findText(text) < 0) list->insertItem(0, text);
        list->setCurrentText(text);
    } else {
        static_cast<QLineEdit *>(editor)->setText(text);
    }
}

void CellDelegate::setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &index) const {
    const auto *list = qobject_cast<QComboBox *>(editor);
    model->setData(index, list ? list->currentText() : static_cast<QLineEdit *>(editor)->text());
}

bool CellDelegate::eventFilter(QObject *object, QEvent *event) {
    // "Redo" would first store what is being typed, and then there is nothing to redo.
    if (event->type() == QEvent::ShortcutOverride
        && static_cast<QKeyEvent *>(event)->keyCombination() == (Qt::CTRL | Qt::Key_Y)) {
        event->accept();
        return true;
    }
    // Who looks something up in another program or opens a menu or list types on afterwards.
    const auto *text = qobject_cast<QLineEdit *>(object);
    if (event->type() == QEvent::FocusOut && text) {
        const Qt::FocusReason reason = static_cast<QFocusEvent *>(event)->reason();
        const bool leavesDarv = reason == Qt::ActiveWindowFocusReason && !QApplication::activeWindow();
        const bool opensMenu = reason == Qt::MenuBarFocusReason || QApplication::activePopupWidget();
        if ((leavesDarv && text->isModified()) || opensMenu) return false;
    }
    auto *editor = qobject_cast<QWidget *>(object);
    if (editor && event->type() == QEvent::KeyPress) {
        auto *key = static_cast<QKeyEvent *>(event);
        if (movesOn(*key, typing)) {
            emit commitData(editor);
            emit closeEditor(editor);
            emit left(key);
            return true;
        }
    }
    return QStyledItemDelegate::eventFilter(object, event);
}
