#include "sheet/sheetheader.h"

#include "document/colornames.h"
#include "sheet/icons.h"

#include <QMouseEvent>
#include <QPainter>

static constexpr int borderGrip = 4;

SheetHeader::SheetHeader(Qt::Orientation orientation, const Document &document, QWidget *parent)
    : QHeaderView(orientation, parent), document(document) {
    setSectionsClickable(true);
    setMouseTracking(true);
    QFont bold = font();
    bold.setBold(true);
    setFont(bold);
    connect(this, &QHeaderView::sectionPressed, this, [this](int section) {
        if (dragging && section + 1 >= firstData() && section + 1 < count()) dragged = edge = section + 1;
    });
    connect(&document, &Document::replaced, this, [this] { dragged = 0; }); // it may be gone
}

void SheetHeader::followNames(int least, int most) {
    narrowest = least;
    widest = most;
    connect(&document, &Document::replaced, this, &SheetHeader::fitNames);
    connect(&document, &Document::cellEdited, this, [this](int, int column) {
        if (column == rowNameColumn) fitNames();
    });
    fitNames();
}

void SheetHeader::fitNames() {
    if (userWidth) return;
    const QList<QString> &names = document.sheet().column(rowNameColumn);
    QStringList longest(50); // measuring every name of a large sheet takes too long
    std::partial_sort_copy(names.begin() + firstDataRow - 1, names.end(), longest.begin(), longest.end(),
                           [](const QString &a, const QString &b) { return a.size() > b.size(); });
    constexpr int symbolAndMargins = 20;
    int wanted = narrowest;
    for (const QString &name : longest)
        wanted = std::max(wanted, fontMetrics().horizontalAdvance(name.left(widest)) + symbolAndMargins);
    setFixedWidth(std::min(wanted, widest));
    emit geometriesChanged();
}

bool SheetHeader::isSelected(int at) const {
    const Selection &selection = document.selection();
    return orientation() == Qt::Vertical ? at >= selection.top && at <= selection.bottom
                                         : selection.hasColumn(at);
}

void SheetHeader::paintSection(QPainter *painter, const QRect &rect, int section) const {
    // The base class would look at every row to find out what is selected.
    QStyleOptionHeader option;
    initStyleOption(&option);
    option.rect = rect;
    option.section = section;
    style()->drawControl(QStyle::CE_HeaderSection, &option, painter, this);

    const int at = section + 1;
    if (isSelected(at)) {
        QColor tint = palette().color(QPalette::Highlight);
        tint.setAlphaF(0.3F);
        painter->fillRect(rect, tint);
    }
    QRect text = rect.adjusted(4, 0, -4, 0);
    Qt::Alignment alignment = Qt::AlignCenter;
    if (orientation() == Qt::Vertical) {
        alignment = Qt::AlignLeft | Qt::AlignVCenter;
        if (const Sheet &sheet = document.sheet(); at >= firstDataRow && at < sheet.rowCount()) {
            if (palette().color(QPalette::Button).lightness() < 128) // symbols are made for white graphs
                painter->fillRect(QRect(rect.right() - 13, rect.top(), 13, rect.height() - 1),
                                  QColor(220, 220, 220));
            drawRowSymbol(*painter, rect, sheet.cell(at, symbolColumn), rowColor(sheet.cell(at, colorColumn)),
                          document.state().images);
            text.setRight(rect.right() - 13);
        }
    } else {
        const QIcon icon = model()->headerData(section, orientation(), Qt::DecorationRole).value<QIcon>();
        if (!icon.isNull()) {
            const int size = std::min(16, rect.height() - 4);
            icon.paint(painter, rect.left() + 3, rect.center().y() - size / 2 + 1, size, size);
            text.setLeft(rect.left() + size + 5);
        }
    }
    const QString name = model()->headerData(section, orientation(), Qt::DisplayRole).toString();
    painter->setPen(palette().color(QPalette::ButtonText));
    painter->drawText(text, static_cast<int>(alignment) | Qt::TextSingleLine,
                      fontMetrics().elidedText(name, Qt::ElideRight, text.width()));
}

void SheetHeader::paintEvent(QPaintEvent *event) {
    QHeaderView::paintEvent(event);
    if (dragged == 0 || edge == dragged) return;
    const int position = edge - 1 < count() ? sectionViewportPosition(edge - 1) : length() - offset();
    QPainter painter(viewport());
    painter.setPen(QPen(palette().color(QPalette::Highlight), 3));
    if (orientation() == Qt::Vertical)
        painter.drawLine(0, position, width(), position);
    else
        painter.drawLine(position, 0, position, height());
}

// The grid row or column before which something dropped at this position goes. Attributes take nothing.
int SheetHeader::edgeNear(int position) const {
    const int section = logicalIndexAt(position);
    if (section < 0) return position < 0 ? dragged : count();
    if (section + 1 < firstData()) return dragged;
    const bool behind = position > sectionViewportPosition(section) + sectionSize(section) / 2;
    return std::min(section + 1 + behind, count()); // before the empty one behind the sheet
}

bool SheetHeader::isOnBorder(const QMouseEvent &event) const {
    return orientation() == Qt::Vertical && event.pos().x() >= width() - borderGrip;
}

void SheetHeader::mousePressEvent(QMouseEvent *event) {
    widening = event->button() == Qt::LeftButton && isOnBorder(*event);
    if (widening) return;
    QHeaderView::mousePressEvent(event);
    if (event->button() == Qt::RightButton) selectForMenu(logicalIndexAt(event->pos()));
}

// The context menu works on the row or column under the mouse, or on all if several are selected.
void SheetHeader::selectForMenu(int section) {
    const auto whole = orientation() == Qt::Vertical ? Selection::Mode::Rows : Selection::Mode::Columns;
    const bool selected = document.selection().mode == whole && isSelected(section + 1);
    if (!selected) emit menuOpens(section);
}

void SheetHeader::mouseMoveEvent(QMouseEvent *event) {
    if (widening) {
        userWidth = true;
        setFixedWidth(std::max(30, event->pos().x()));
        emit geometriesChanged();
        return;
    }
    QHeaderView::mouseMoveEvent(event);
    if (event->buttons() == Qt::NoButton && isOnBorder(*event)) setCursor(Qt::SplitHCursor);
    if (dragged == 0) return;
    const int position = orientation() == Qt::Vertical ? event->pos().y() : event->pos().x();
    edge = edgeNear(position);
    viewport()->update();
}

void SheetHeader::mouseReleaseEvent(QMouseEvent *event) {
    widening = false;
    QHeaderView::mouseReleaseEvent(event);
    const int from = std::exchange(dragged, 0);
    viewport()->update();
    if (from == 0) return;
    const int to = edge > from ? edge - 1 : edge;
    if (to != from) emit dropped(from, to);
}
