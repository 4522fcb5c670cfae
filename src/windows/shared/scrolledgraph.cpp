#include "windows/shared/scrolledgraph.h"

#include "graphics/graphview.h"

#include <QScrollArea>
#include <QSplitter>

GraphView *scrolled(GraphView *graph) {
    auto *views = static_cast<QSplitter *>(graph->parentWidget());
    auto *area = new QScrollArea;
    views->insertWidget(views->indexOf(graph), area);
    area->setWidgetResizable(true);
    area->setFrameShape(QFrame::NoFrame);
    area->setWidget(graph);
    return graph;
}
