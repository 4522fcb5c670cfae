// The legend above the plot area, in columns of three entries. Where these would leave the picture the
// columns get longer, and the letters smaller when a third of the picture doesn't hold them. What doesn't fit
// into half of it either is left out, and dots tell so.
#pragma once

#include "graphics/render/drawing.h"

class Legend {
public:
    explicit Legend(const grcontext &g);

    double bottom() const { return top + rows * lineheight + 4; }
    void draw(const Drawing &drawing) const;

private:
    static constexpr double top = 10, sampleWidth = 24;

    void setFontsize(double size);
    bool arrange(double left, double leastDistance); // false when some have no room

    const grcontext &g;
    double fontsize = 0, lineheight = 0;
    int rows = 3;
    std::vector<double> widths;  // of the texts
    std::vector<double> columns; // where they begin
    int shown = 0;               // the entries with room, from the first
};
