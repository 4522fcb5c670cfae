// Colours as the sheet and the graphs store them: 32 bits, alpha first.
#pragma once

#include <QColor>

#include <cstdint>

using Argb = std::uint32_t;

inline constexpr Argb black = 0xFF000000;
inline constexpr Argb white = 0xFFFFFFFF;

inline QColor toColor(Argb argb) { return QColor::fromRgba(argb); }
