// Tables of black and white cells, such as taxa in samples: on the screen, and as a drawing in SVG.
#pragma once

#include "numerics/arrays.h"

#include <QStringList>

class QPainter;
class QRect;

enum class Presence : char { White, Black, Grey, Crossed };

inline constexpr int presenceWidth = 20; // of a column, on the screen and in the drawing

// Draws a cell, for a ResultGrid's painter.
void paintPresence(QPainter &painter, const QRect &cell, Presence presence);

struct PresenceTable {
    QStringList rownames, colnames;
    num::Matrix<Presence> cells;
};

// Lines run through the middles of the cells.
struct PresenceLayout {
    int left = 200; // column k stands at left + 20 k, or as far right as the rows' names need
    int right = 20; // of the page, beyond the last column
    double lineWidth = 1;
    int nameX = 200, nameSize = 12; // the rows' names
    bool namesEndThere = true;      // else they begin there
};

QByteArray presenceDrawing(const PresenceTable &table, const PresenceLayout &layout = {});

// Asks for a file's name, and reports a file that can't be written.
void savePresenceDrawing(const PresenceTable &table, const PresenceLayout &layout = {});
