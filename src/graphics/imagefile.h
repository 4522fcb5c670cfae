// Pictures as files.
#pragma once

#include <QImage>
#include <QString>

// Both replace a file only when the new one is complete. They return an error text, empty when all went well.
QString savefile(const QString &path, const QByteArray &content);
// `format`: "jpg", "tif", "gif", "png" or "bmp".
QString saveimage(const QString &path, const QImage &image, const char *format);
