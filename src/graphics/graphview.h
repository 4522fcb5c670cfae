// The widget that shows a graph, the same in every window:
//
//     grcontext &g = view->begin();
//     addline(g, Layer::Data, black, 0, 0, 1, 1);
//     autoscale(g);
//     view->draw();
//
// It follows its own size, whether shown yet or not. In a scroll area setMinimumSize makes room for what the
// graph holds.
#pragma once

#include "graphics/graphmodel.h"
#include "graphics/render/picture.h"

#include <QWidget>

#include <functional>

class TgraphprefForm;

// What a graph needs from the rest of the program.
struct GraphServices {
    SymbolImages symbolimages;
    std::function<void(const grcontext &)> putInBasket;
};

class GraphView : public QWidget {
    Q_OBJECT

public:
    explicit GraphView(GraphServices services = {}, QWidget *parent = nullptr);

    grcontext &graph() { return g; }
    grcontext &begin();    // the same graph without its items; its settings stay
    grcontext &newgraph(); // default settings; the former preferences window goes
    void clear();          // white until it is drawn again; its settings stay
    void draw();           // after every change of the graph

    // For a costly graph on a tab: `build` fills it once the view is visible, unless it is begun anew before.
    void drawWhenShown(std::function<void(grcontext &)> build);

    // The graph as it stands on the screen.
    const QImage &bitmap();
    void copy();
    void putInBasket();
    void showSettings();

    // The picture is 20 pixels higher than wide: its plot area is a square.
    void setSquare(bool on);
    // Resizes the window so that the picture gets this size.
    void resizePicture(QSize wanted);

    QSize sizeHint() const override { return {480, 440}; }

signals:
    void drawn(); // size, viewport and settings may be new

protected:
    void paintEvent(QPaintEvent *event) override;
    void showEvent(QShowEvent *) override;
    void hideEvent(QHideEvent *event) override;
    void resizeEvent(QResizeEvent *) override;

private:
    void fit();
    bool isDrawn(const QRect &part) const;
    void drawAround(const QRect &seen);
    void keepPicture(const QRect &part, QImage image);
    void drawPending();

    GraphServices services;
    grcontext g;
    std::function<void(grcontext &)> pending;
    QImage picture;
    QRect drawnPart;                       // of the graph, that the picture shows
    TgraphprefForm *preferences = nullptr; // made on its first use
    QSize space = sizeHint();              // until a layout gives another
    bool used = false;                     // else the picture is white
    bool stale = true;
    bool square = false;
};
