#include "windows/printform.h"

#include "dialogs/dialogs.h"
#include "windows/appearance.h"

#include <QPainter>
#include <QPrinter>
#include <QWidget>

// Dark windows are printed with light colours.
static QPixmap pictureOf(QWidget &widget) {
    if (!isDark(widget.palette())) return widget.grab();
    widget.setPalette(QPalette(QColor(0xEF, 0xEF, 0xEF)));
    const QPixmap picture = widget.grab();
    widget.setPalette(QPalette()); // that of the desktop
    return picture;
}

void printform(QWidget &widget) {
    const QPixmap picture = pictureOf(widget);
    QPrinter printer(QPrinter::HighResolution);
    if (!dialogs().print(printer)) return;
    printer.setResolution(1200);

    QPainter painter;
    if (!painter.begin(&printer)) {
        dialogs().error("Could not print");
        return;
    }
    const QRectF page = printer.paperRect(QPrinter::DevicePixel);
    const QRectF origin = printer.pageRect(QPrinter::DevicePixel);
    const QSizeF size =
        QSizeF(picture.size()).scaled(0.6 * page.width(), 0.75 * page.height(), Qt::KeepAspectRatio);
    const QRectF target(
        {(page.width() - size.width()) / 2 - origin.left(), 0.2 * page.height() - origin.top()}, size);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(target, picture, picture.rect());
}
