// A script's drawing. Points with a missing coordinate are left out, and so are their lines.
#pragma once

#include "graphics/graphview.h"
#include "scripting/dialogroutines.h"

namespace scripting {

class GraphRoutines {
public:
    GraphRoutines(GraphView &view, DialogRoutines &messages) : view(view), messages(messages) {}

    void addTo(Library &library);
    void redrawgraphic();

private:
    grcontext &withRoomFor(Integer objects, double bytes = 0);

    void cleargraphic(const Call &call);
    void redraw(const Call &call);
    void setaxes(const Call &call);
    void savegraphic(const Call &call);

    void drawline(const Call &call);
    void drawpolyline(const Call &call);
    void drawtext(const Call &call);
    void drawpoints(const Call &call);
    void drawsymbols(const Call &call);
    void drawconvexhull(const Call &call);
    void drawellipse(const Call &call);
    void drawrectangle(const Call &call);
    void addPoints(const Call &call, otype kind);

    void drawmatrix(const Call &call);
    void drawhistogram(const Call &call);
    void drawbars(const Call &call);
    void drawboxplot(const Call &call);
    void drawrose(const Call &call);

    GraphView &view;
    DialogRoutines &messages;
    Allotment contents; // of the texts, hulls and matrices that this run has drawn
};

} // namespace scripting
