// Colours as the sheet and the graphs store them: 32 bits, alpha first.
#pragma once

#include <QColor>

#include <cstdint>

using Argb = std::uint32_t;

inline constexpr Argb black = 0xFF000000;
inline constexpr Argb white = 0xFFFFFFFF;
inline constexpr Argb grey = 0xFF808080;
inline constexpr Argb red = 0xFFFF0000;
inline constexpr Argb green = 0xFF008000;
inline constexpr Argb blue = 0xFF0000FF;
inline constexpr Argb aqua = 0xFF00FFFF;

inline QColor toColor(Argb argb) { return QColor::fromRgba(argb); }
