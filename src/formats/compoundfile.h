// The container of older office files: a file system of small sectors in a file.
#pragma once

#include <QByteArray>
#include <QStringList>

// A container with one stream in it.
QByteArray compoundFile(const QString &name, const QByteArray &stream);

// The first stream that has one of the names. Throws Unreadable when the file is damaged or holds none.
QByteArray streamOf(const QByteArray &file, const QStringList &names);
