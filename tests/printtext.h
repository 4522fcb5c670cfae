// Lets gtest print texts as they would be written in a test: line breaks and tabs can be seen.
#pragma once

#include <QDebug>

#include <ostream>

inline void PrintTo(const QString &text, std::ostream *out) { *out << QDebug::toString(text).toStdString(); }
