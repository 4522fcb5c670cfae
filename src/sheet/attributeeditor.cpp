#include "sheet/attributeeditor.h"

#include "document/colornames.h"
#include "sheet/icons.h"

#include <QAbstractItemDelegate>
#include <QAbstractItemView>
#include <QComboBox>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QPainter>

namespace {

// What is typed finds the first name that begins so, however slowly; what fits none changes nothing.
class AttributeList : public QComboBox {
public:
    AttributeList(QWidget *parent, QAbstractItemDelegate &delegate) : QComboBox(parent), delegate(delegate) {
        view()->installEventFilter(this);
        connect(this, &QComboBox::activated, this, [this] { end(true); });
    }

    void hidePopup() override {
        const bool wasOpen = view()->isVisible();
        QComboBox::hidePopup();
        if (!wasOpen) return;
        // Qt tells of a choice only after this.
        QMetaObject::invokeMethod(
            this, [this] { end(!typed.isEmpty()); }, Qt::QueuedConnection);
    }

protected:
    void keyPressEvent(QKeyEvent *event) override {
        if (!find(event->text())) QComboBox::keyPressEvent(event);
    }

    bool eventFilter(QObject *watched, QEvent *event) override {
        if (event->type() != QEvent::KeyPress) return QComboBox::eventFilter(watched, event);
        const auto *key = static_cast<QKeyEvent *>(event);
        switch (key->key()) {
        case Qt::Key_Return:
        case Qt::Key_Enter:
        case Qt::Key_Tab:
        case Qt::Key_Backtab: // they end the edit as in other cells
            setCurrentIndex(view()->currentIndex().row());
            QComboBox::hidePopup();
            QCoreApplication::sendEvent(this, event);
            return true;
        case Qt::Key_Escape:
        case Qt::Key_Backspace:
            typed.clear();
            return false;
        default:
            return find(key->text());
        }
    }

private:
    bool find(const QString &text) {
        if (text.isEmpty() || !text.front().isPrint()) return false;
        if (former < 0) former = currentIndex();
        typed += text;
        const int found = findText(typed, Qt::MatchStartsWith);
        setCurrentIndex(found < 0 ? former : found);
        view()->setCurrentIndex(model()->index(currentIndex(), 0));
        return true;
    }

    void end(bool chosen) {
        if (std::exchange(ended, true)) return;
        if (chosen) emit delegate.commitData(this);
        emit delegate.closeEditor(this);
    }

    QAbstractItemDelegate &delegate;
    QString typed;
    int former = -1; // before anything was typed
    bool ended = false;
};

} // namespace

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
    auto *list = new AttributeList(parent, delegate);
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
    const auto open = [list] {
        if (list->window()->focusWidget() == list) list->showPopup(); // else a key has ended the edit already
    };
    QMetaObject::invokeMethod(list, open, Qt::QueuedConnection);
    return list;
}
