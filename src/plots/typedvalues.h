// Numbers, texts and pictures in files that say before each value what it is.
#pragma once

#include <QByteArray>
#include <QImage>
#include <QString>

#include <limits>

namespace plots {

class TypedWriter {
public:
    void integer(qint64 value);
    void number(double value);
    void single(float value);
    void boolean(bool value);
    void text(const QString &value);
    void picture(const QImage &value);

    const QByteArray &bytes() const { return out; }

private:
    template <class T> void raw(T value);

    QByteArray out;
};

// After the first value that is not what was expected everything reads as 0 or empty.
class TypedReader {
public:
    explicit TypedReader(const QByteArray &bytes) : rest(bytes) {}

    int integer(int lowest = std::numeric_limits<int>::min(), int highest = std::numeric_limits<int>::max());
    double number();
    float single();
    bool boolean();
    QString text();
    QImage picture();

    void fail() { failure = true; }
    bool failed() const { return failure; }
    qsizetype bytesLeft() const { return rest.size(); }

private:
    qint64 whole();
    char tag();
    template <class T> T raw();
    QByteArrayView take(qint64 size);

    QByteArrayView rest;
    bool failure = false;
};

} // namespace plots
