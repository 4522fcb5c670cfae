#include "plots/typedvalues.h"

#include <QBuffer>
#include <QtEndian>

#include <cstring>

namespace plots {

namespace {

enum Tag : char {
    Byte = 2,
    Short = 3,
    Long = 4,
    ShortText = 6,
    False = 8,
    True = 9,
    LongText = 12,
    Single = 15,
    Utf16Text = 18,
    Int64 = 19,
    Utf8Text = 20,
    Double = 21
};

template <class T> bool holds(qint64 value) {
    return value >= std::numeric_limits<T>::min() && value <= std::numeric_limits<T>::max();
}

} // namespace

// ---- Writing ----

template <class T> void TypedWriter::raw(T value) {
    value = qToLittleEndian(value);
    out.append(reinterpret_cast<const char *>(&value), sizeof value);
}

void TypedWriter::integer(qint64 value) {
    if (holds<qint8>(value)) {
        out.append(Byte);
        raw(static_cast<qint8>(value));
    } else if (holds<qint16>(value)) {
        out.append(Short);
        raw(static_cast<qint16>(value));
    } else if (holds<qint32>(value)) {
        out.append(Long);
        raw(static_cast<qint32>(value));
    } else {
        out.append(Int64);
        raw(value);
    }
}

void TypedWriter::number(double value) {
    out.append(Double);
    raw(value);
}

void TypedWriter::single(float value) {
    out.append(Single);
    raw(value);
}

void TypedWriter::boolean(bool value) { out.append(value ? True : False); }

void TypedWriter::text(const QString &value) {
    const QByteArray utf8 = value.toUtf8();
    if (utf8.size() >= 2 * value.size()) {
        out.append(Utf16Text);
        raw(static_cast<qint32>(value.size()));
        for (const QChar c : value) raw(c.unicode());
        return;
    }
    const bool ascii = utf8.size() == value.size();
    if (ascii && utf8.size() < 256) {
        out.append(ShortText);
        raw(static_cast<quint8>(utf8.size()));
    } else {
        out.append(ascii ? LongText : Utf8Text);
        raw(static_cast<qint32>(utf8.size()));
    }
    out.append(utf8);
}

void TypedWriter::picture(const QImage &value) {
    QByteArray png;
    QBuffer buffer(&png);
    value.save(&buffer, "PNG");
    integer(png.size());
    out.append(png);
}

// ---- Reading ----

QByteArrayView TypedReader::take(qint64 size) {
    if (size < 0 || size > rest.size()) fail();
    if (failure) return {};
    const QByteArrayView taken = rest.first(size);
    rest = rest.sliced(size);
    return taken;
}

template <class T> T TypedReader::raw() {
    T value{};
    const QByteArrayView bytes = take(sizeof value);
    if (!bytes.isEmpty()) std::memcpy(&value, bytes.data(), sizeof value);
    return qFromLittleEndian(value);
}

char TypedReader::tag() { return raw<char>(); }

qint64 TypedReader::whole() {
    switch (tag()) {
    case Byte:
        return raw<qint8>();
    case Short:
        return raw<qint16>();
    case Long:
        return raw<qint32>();
    case Int64:
        return raw<qint64>();
    default:
        fail();
        return 0;
    }
}

int TypedReader::integer(int lowest, int highest) {
    const qint64 value = whole();
    if (value < lowest || value > highest) fail();
    return failure ? 0 : static_cast<int>(value);
}

double TypedReader::number() {
    if (tag() != Double) fail();
    return raw<double>();
}

float TypedReader::single() {
    if (tag() != Single) fail();
    return raw<float>();
}

bool TypedReader::boolean() {
    const char found = tag();
    if (found != True && found != False) fail();
    return found == True && !failure;
}

QString TypedReader::text() {
    switch (tag()) {
    case ShortText:
        return QString::fromLatin1(take(raw<quint8>()));
    case LongText:
        return QString::fromLatin1(take(raw<qint32>()));
    case Utf8Text:
        return QString::fromUtf8(take(raw<qint32>()));
    case Utf16Text: {
        const QByteArrayView bytes = take(2 * qint64{raw<qint32>()});
        QString value(bytes.size() / 2, Qt::Uninitialized);
        for (qsizetype k = 0; k < value.size(); ++k)
            value[k] = QChar(qFromLittleEndian<quint16>(bytes.data() + 2 * k));
        return value;
    }
    default:
        fail();
        return {};
    }
}

QImage TypedReader::picture() {
    const QByteArrayView png = take(whole());
    if (png.isEmpty()) return {};
    const QImage image = QImage::fromData(png, "PNG");
    if (image.isNull()) fail();
    return image;
}

} // namespace plots
