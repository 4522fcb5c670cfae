// The desktop's fonts and colours, as far as windows depend on them.
#pragma once

class QFont;
class QPalette;

// Lengths in the code are for a font of the usual size; a larger one needs more.
int scaled(int length, const QFont &font);

bool isDark(const QPalette &palette);
