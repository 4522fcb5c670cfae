// Reads files from disk.
#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

inline constexpr qint64 largestFile = 512 << 20; // the largest sheet of numbers takes less

// Nothing when it is no regular file, is larger than `largestFile`, or can't be read.
std::optional<QByteArray> readFile(const QString &path);
