#include "windows/shared/describedlist.h"

#include <QAbstractTextDocumentLayout>
#include <QPainter>
#include <QStyledItemDelegate>
#include <QTextDocument>

namespace {

constexpr int richTextRole = Qt::UserRole;

class RichTextDelegate : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    void paint(QPainter *painter, const QStyleOptionViewItem &option,
               const QModelIndex &index) const override {
        const bool selected = option.state & QStyle::State_Selected;
        QTextDocument document;
        fill(document, option, index);
        QAbstractTextDocumentLayout::PaintContext context;
        context.palette.setBrush(QPalette::Text,
                                 selected ? option.palette.highlightedText() : option.palette.text());
        painter->save();
        if (selected) painter->fillRect(option.rect, option.palette.highlight());
        painter->translate(option.rect.topLeft());
        document.documentLayout()->draw(painter, context);
        painter->restore();
    }

    QSize sizeHint(const QStyleOptionViewItem &option, const QModelIndex &index) const override {
        QTextDocument document;
        fill(document, option, index);
        return document.size().toSize();
    }

private:
    static void fill(QTextDocument &document, const QStyleOptionViewItem &option, const QModelIndex &index) {
        document.setDefaultFont(option.font);
        document.setHtml(index.data(richTextRole).toString());
    }
};

} // namespace

DescribedList::DescribedList(const QList<DescribedItem> &items) {
    setItemDelegate(new RichTextDelegate(this));
    for (const auto &[caption, description, formula] : items) {
        auto *item = new QListWidgetItem(caption, this);
        item->setData(richTextRole, "<b>" + caption.toHtmlEscaped() + "</b>&nbsp; "
                                        + description.toHtmlEscaped() + "<br>" + formula);
    }
    setCurrentRow(known);
    setMinimumSize(sizeHintForColumn(0) + 24, 6 * sizeHintForRow(0));

    // Queued, so that a message or a step back does not come in the middle of a click.
    const auto announce = [this] {
        if (std::exchange(known, currentRow()) != currentRow()) emit chosen();
    };
    connect(this, &QListWidget::currentRowChanged, this, announce, Qt::QueuedConnection);
}

void DescribedList::setValue(int row) { setCurrentRow(known = row); }

DescribedList *addDescribedList(OptionsWindow &window, const QString &heading,
                                const QList<DescribedItem> &items, const Effect &effect) {
    auto *list = new DescribedList(items);
    window.group(heading, [&] { window.placeOption({}, list, effect); });
    QObject::connect(list, &DescribedList::chosen, &window,
                     [&window, list, effect] { window.act(list, effect); });
    return list;
}
