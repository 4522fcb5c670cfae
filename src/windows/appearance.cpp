/*
 * Enlarges lengths for tall fonts and tells dark palettes from light ones.
 */
#include "windows/appearance.h"

#include <QFontMetricsF>
#include <QPalette>

#include <algorithm>
#include <cmath>

// A font 30 high turns 10 into 20; one below 15 changes nothing.
int scaled(int length, const QFont &font) {
    constexpr double usualHeight = 15;
    return static_cast<int>(std::lround(length * std::max(1.0, QFontMetricsF(font).height() / usualHeight)));
}

bool isDark(const QPalette &palette) { return palette.color(QPalette::Base).lightness() < 128; }
