#include "document/savefiles.h"

#include <QSaveFile>

#include <memory>
#include <vector>

QString saveFiles(const QString &base, const QList<OutputFile> &files) {
    std::vector<std::unique_ptr<QSaveFile>> written;
    for (const OutputFile &output : files) {
        auto file = std::make_unique<QSaveFile>(base + output.extension);
        if (!file->open(QIODevice::WriteOnly)) return file->errorString();
        const qint64 size = file->write(output.bytes);
        if (size >= 0 && size < output.bytes.size()) return "The disk is full";
        if (size < 0 || !file->flush()) return file->errorString();
        written.push_back(std::move(file));
    }
    for (const auto &file : written)
        if (!file->commit()) return file->errorString();
    return {};
}
