// A window that draws the selection as it is. It keeps the data, and every option rebuilds its graph.
#pragma once

#include "windows/analysiswindow.h"
#include "windows/selecteddata.h"

template <class Data> class PlotWindow : public Analysis<Data> {
protected:
    explicit PlotWindow(const QString &caption) : Analysis<Data>(caption) {}

    GraphView *graph = nullptr; // placed by the window's constructor
    const Effect rebuild{[this] { draw(); }};

    // For new data: the settings that their graph starts with and the options that depend on them.
    virtual void startgraph(grcontext &) {}
    virtual void columnsplot(grcontext &g) = 0;

    // For checks in `read`: the window goes too.
    std::nullopt_t refuseAndClose(const QString &message) {
        refuse(message);
        this->close();
        return std::nullopt;
    }

private:
    void compute() final {
        this->keep();
        startgraph(graph->newgraph());
        draw();
        this->show();
    }
    void draw() {
        if (!this->hasData()) return;
        columnsplot(graph->begin());
        graph->draw();
    }
};
