#include "graphics/graphview.h"

#include "dialogs/guard.h"
#include "graphics/graphprefform.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QPainter>
#include <QResizeEvent>
#include <QScrollArea>

#include <algorithm>
#include <utility>

GraphView::GraphView(GraphServices services, QWidget *parent)
    : QWidget(parent), services(std::move(services)) {
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    fit();
}

grcontext &GraphView::begin() {
    pending = nullptr;
    cleargraph(g);
    setscale(g);
    return g;
}

grcontext &GraphView::newgraph() {
    if (preferences) std::exchange(preferences, nullptr)->leave();
    const QSize size = g.bitmapsize;
    g = {};
    g.bitmapsize = size;
    setscale(g);
    used = false;
    stale = true;
    return g;
}

void GraphView::clear() {
    begin();
    used = false;
    stale = true;
    update();
}

void GraphView::draw() {
    used = stale = true;
    update();
    emit drawn();
}

void GraphView::drawWhenShown(std::function<void(grcontext &)> build) {
    clear();
    pending = std::move(build);
    if (isVisible()) drawPending();
}

void GraphView::drawPending() {
    if (const auto build = std::exchange(pending, nullptr)) {
        build(begin());
        draw();
    }
}

void GraphView::showEvent(QShowEvent *) {
    guarded([this] { drawPending(); });
}

// Left open on another tab, the settings would save a graph that isn't the visible one.
void GraphView::hideEvent(QHideEvent *event) {
    if (preferences && !event->spontaneous()) preferences->hide();
}

const QImage &GraphView::bitmap() {
    const QRect whole({0, 0}, g.bitmapsize);
    if (!isDrawn(whole))
        keepPicture(whole, used ? drawpicture(g, devicePixelRatioF(), services.symbolimages)
                                : whitepicture(g.bitmapsize, devicePixelRatioF()));
    return picture;
}

bool GraphView::isDrawn(const QRect &part) const {
    return !stale && drawnPart.contains(part) && picture.devicePixelRatio() == devicePixelRatioF();
}

void GraphView::keepPicture(const QRect &part, QImage image) {
    drawnPart = part;
    picture = std::move(image);
    stale = false;
}

void GraphView::copy() { QGuiApplication::clipboard()->setImage(bitmap()); }

void GraphView::putInBasket() {
    const QImage small = bitmap().scaled(80, 80, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    g.thumbnail = QImage(80, 80, QImage::Format_RGB32);
    g.thumbnail.fill(Qt::white);
    QPainter painter(&g.thumbnail);
    painter.drawImage(QRect({(80 - small.width()) / 2, (80 - small.height()) / 2}, small.size()), small);
    painter.end();
    if (services.putInBasket) services.putInBasket(g);
}

void GraphView::showSettings() {
    if (!preferences) preferences = new TgraphprefForm(*this);
    preferences->init();
    preferences->show();
    preferences->raise();
    preferences->activateWindow();
}

void GraphView::setSquare(bool on) {
    square = on;
    fit();
}

void GraphView::resizePicture(QSize wanted) {
    // A square follows the side that is changed.
    if (square && wanted.width() != g.bitmapsize.width()) wanted.setHeight(wanted.width() + 20);
    if (square) wanted.setWidth(std::max(1, wanted.height() - 20));

    QSize around = space;
    if (const auto *area = parentWidget() ? qobject_cast<QScrollArea *>(parentWidget()->parent()) : nullptr) {
        // Where it scrolls it goes on doing so, in a window that doesn't grow.
        around = area->viewport()->size();
        const bool scrollsAcross = minimumWidth() > around.width(),
                   scrollsDown = minimumHeight() > around.height();
        setMinimumSize(scrollsAcross ? wanted.width() : std::min(minimumWidth(), wanted.width()),
                       scrollsDown ? wanted.height() : std::min(minimumHeight(), wanted.height()));
        if (scrollsAcross) wanted.setWidth(std::min(wanted.width(), around.width()));
        if (scrollsDown) wanted.setHeight(std::min(wanted.height(), around.height()));
    }
    window()->resize((window()->size() - around + wanted).expandedTo({1, 1}));
}

void GraphView::fit() {
    const int side = std::min(space.width(), space.height() - 20);
    const QSize wanted = square ? QSize(side, side + 20) : space;
    if (wanted.isEmpty() || wanted == g.bitmapsize) return;
    g.bitmapsize = wanted;
    setscale(g);
    stale = true;
    update();
    emit drawn();
}

void GraphView::paintEvent(QPaintEvent *event) {
    QPainter painter(this);
    painter.fillRect(event->rect(), Qt::white);
    if (!used) return;
    const QPoint corner((width() - g.bitmapsize.width()) / 2, 0);
    const QRect seen = event->rect() | visibleRegion().boundingRect();
    const QString failure = failureOf([&] {
        drawAround(seen.translated(-corner));
        painter.drawImage(corner + drawnPart.topLeft(), picture);
    });
    painter.setPen(Qt::black);
    painter.drawText(seen, Qt::AlignCenter, failure); // no message box can open while a window is painted
}

// Draws, of a graph that scrolls, only what is seen and some way around it.
void GraphView::drawAround(const QRect &seen) {
    constexpr int ahead = 512;
    const QRect whole({0, 0}, g.bitmapsize), part = seen.adjusted(-ahead, -ahead, ahead, ahead) & whole;
    if (!isDrawn(seen & whole))
        keepPicture(part, drawpicturepart(g, part, devicePixelRatioF(), services.symbolimages));
}

void GraphView::resizeEvent(QResizeEvent *) {
    space = size(); // a scroll area may have resized it again while the event was on its way
    fit();
}
