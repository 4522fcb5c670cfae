// Pictures as files.
#pragma once

#include <QImage>
#include <QString>

// `format`: "jpg", "tif", "gif", "png" or "bmp". Returns an error text, empty when all went well; the file is
// replaced only when the new one is complete.
QString saveimage(const QString &path, const QImage &image, const char *format);
