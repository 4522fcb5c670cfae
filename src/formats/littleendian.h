// Numbers in binary files, least significant byte first. What lies beyond the end is Unreadable.
#pragma once

#include "formats/outcome.h"

#include <QByteArrayView>
#include <QtEndian>

template <class T> T numberAt(QByteArrayView bytes, qsizetype position) {
    if (position < 0 || position > bytes.size() - qsizetype(sizeof(T)))
        throw Unreadable{"The file is damaged: it ends too early"};
    return qFromLittleEndian<T>(bytes.data() + position);
}
