#include "windows/printform.h"

#include "dialogs/dialogs.h"

#include <QPainter>
#include <QPrinter>
#include <QWidget>

void printform(QWidget &widget) {
    const QPixmap picture = widget.grab();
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
    const double width = 0.6 * page.width();
    const QRectF target(0.2 * page.width() - origin.left(), 0.2 * page.height() - origin.top(), width,
                        width * picture.height() / picture.width());
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(target, picture, picture.rect());
}
