#include "document/readfile.h"

#include <QFile>
#include <QFileInfo>

std::optional<QByteArray> readFile(const QString &path) {
    QFile file(path);
    if (!QFileInfo(path).isFile() || file.size() > largestFile || !file.open(QIODevice::ReadOnly))
        return std::nullopt;
    const QByteArray bytes = file.readAll();
    return file.error() == QFile::NoError ? std::optional(bytes) : std::nullopt;
}
