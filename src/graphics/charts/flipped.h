// Plots that can be drawn with exchanged axes.
#pragma once

#include "graphics/graphmodel.h"

// Adds items given as (position, value), or as (value, position) when flipped.
class FlippedGraph {
public:
    // Keeps a reference, so the graph must outlive this object. The methods are const and still
    // change the graph.
    FlippedGraph(grcontext &g, bool flip) : g(g), flip(flip) {}

    void line(int tag, Argb color, double u1, double v1, double u2, double v2,
              TStrokeDash style = TStrokeDash::Solid) const {
        // Each point's coordinates are exchanged, not the two points: a line from (1, 5) to (2, 7)
        // runs from (5, 1) to (7, 2) when flipped.
        flip ? addline(g, tag, color, v1, u1, v2, u2, style) : addline(g, tag, color, u1, v1, u2, v2, style);
    }
    void rect(int tag, Argb color, double u1, double v1, double u2, double v2, bool transparent) const {
        flip ? addrect(g, tag, color, v1, u1, v2, u2, transparent)
             : addrect(g, tag, color, u1, v1, u2, v2, transparent);
    }
    void symbol(otype kind, int tag, Argb color, double u, double v) const {
        flip ? addpoint(g, kind, tag, color, v, u) : addpoint(g, kind, tag, color, u, v);
    }
    // The bar runs along the positions from u - error to u + error, so it is horizontal, or
    // vertical when flipped. Its fixed coordinate is the value v.
    void positionerror(int tag, Argb color, double u, double v, double error) const {
        flip ? addvertbarline(g, tag, color, u - error, u + error, v)
             : addhoribarline(g, tag, color, u - error, u + error, v);
    }
    // The counterpart along the values: the ends come from v, and u stays fixed.
    void valueerror(int tag, Argb color, double u, double v, double error) const {
        flip ? addhoribarline(g, tag, color, v - error, v + error, u)
             : addvertbarline(g, tag, color, v - error, v + error, u);
    }
    void polygon(int tag, Argb color, std::vector<double> u, std::vector<double> v,
                 const PolygonFill &fill = {}) const {
        // The vectors are this method's own copies, so they can be swapped and moved on without
        // touching the caller's.
        if (flip) u.swap(v);
        addpolygon(g, tag, color, std::move(u), std::move(v), TStrokeDash::Solid, fill);
    }
    // The viewport along the positions.
    void setpositions(double start, double end) const {
        (flip ? g.yscalestart : g.xscalestart) = start;
        (flip ? g.yscaleend : g.xscaleend) = end;
        // The scale depends on the viewport, so it is set anew once both ends have changed.
        setscale(g);
    }

private:
    grcontext &g;
    const bool flip;
};
