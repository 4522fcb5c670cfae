#include "graphics/graphview.h"

#include "dialogs/guard.h"
#include "graphics/graphprefform.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QPainter>
#include <QResizeEvent>

#include <algorithm>
#include <utility>

GraphView::GraphView(GraphServices services, QWidget *parent)
    : QWidget(parent), services(std::move(services)) {
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    fit();
}

grcontext &GraphView::begin() {
    cleargraph(g);
    setscale(g);
    return g;
}

grcontext &GraphView::newgraph() {
    delete std::exchange(preferences, nullptr);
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

const QImage &GraphView::bitmap() {
    if (!stale && picture.devicePixelRatio() == devicePixelRatioF()) return picture;
    picture = used ? drawpicture(g, devicePixelRatioF(), services.symbolimages)
                   : whitepicture(g.bitmapsize, devicePixelRatioF());
    stale = false;
    return picture;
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
    window()->resize((window()->size() - g.bitmapsize + wanted).expandedTo({1, 1}));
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

void GraphView::paintEvent(QPaintEvent *) {
    QPainter painter(this);
    painter.fillRect(rect(), Qt::white);
    const QString failure =
        failureOf([&] { painter.drawImage((width() - g.bitmapsize.width()) / 2, 0, bitmap()); });
    painter.setPen(Qt::black);
    painter.drawText(rect(), Qt::AlignCenter, failure); // no message box can open while a window is painted
}

void GraphView::resizeEvent(QResizeEvent *event) {
    space = event->size();
    fit();
}
