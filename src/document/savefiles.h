// Writes files to disk.
#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

struct OutputFile {
    QString extension; // with its dot
    QByteArray bytes;
};

// Replaces the files base + extension once all have been written whole. The reason when that fails, else
// empty.
QString saveFiles(const QString &base, const QList<OutputFile> &files);
