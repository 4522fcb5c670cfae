#include "graphics/graphprefform.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QLabel>
#include <QScrollArea>
#include <QScrollBar>
#include <QTabWidget>
#include <QTest>

#include <gtest/gtest.h>

#include <memory>

namespace {

void plotSquare(GraphView &view) {
    grcontext &g = view.begin();
    addrect(g, red, 0, 0, 1, 1);
    autoscale(g, Rounded::None);
    view.draw();
}

Argb middle(const QImage &picture) { return picture.pixel(picture.width() / 2, picture.height() / 2); }

} // namespace

TEST(GraphView, DrawsBeforeItIsShownAndFollowsItsSize) {
    GraphView view;
    EXPECT_EQ(middle(view.bitmap()), white);
    plotSquare(view);
    EXPECT_EQ(middle(view.bitmap()), red);

    view.resize(700, 500);
    view.show();
    EXPECT_EQ(view.bitmap().size(), QSize(700, 500));
    EXPECT_EQ(view.graph().width, 580);
    EXPECT_EQ(middle(view.grab().toImage()), red);

    view.setSquare(true);
    EXPECT_EQ(view.bitmap().size(), QSize(480, 500));
    EXPECT_EQ(view.graph().width, view.graph().height);
}

TEST(GraphView, LivesInAHiddenTabAndInAWindowOfItsOwn) {
    QTabWidget tabs;
    auto *view = new GraphView;
    tabs.addTab(new QLabel("Summary"), "Summary");
    tabs.addTab(view, "Plot");
    tabs.resize(600, 500);
    tabs.show();
    plotSquare(*view);
    EXPECT_EQ(middle(view->bitmap()), red);

    tabs.removeTab(1);
    const std::unique_ptr<GraphView> detached(view);
    detached->setParent(nullptr);
    detached->resize(300, 300);
    detached->show();
    EXPECT_EQ(detached->bitmap().size(), QSize(300, 300));
    EXPECT_EQ(middle(detached->bitmap()), red);
}

TEST(GraphView, NewGraphForgetsSettingsAndTheirWindow) {
    GraphView view;
    const auto preferences = [&] { return view.findChildren<TgraphprefForm *>().size(); };
    view.showSettings();
    view.showSettings();
    EXPECT_EQ(preferences(), 1);

    view.graph().logx = true;
    EXPECT_TRUE(view.begin().logx);
    EXPECT_FALSE(view.newgraph().logx);
    EXPECT_EQ(middle(view.bitmap()), white);
    EXPECT_EQ(preferences(), 0);
}

TEST(GraphView, SettingsLeaveWithTheirGraph) {
    QTabWidget tabs;
    auto *view = new GraphView;
    tabs.addTab(view, "one");
    tabs.addTab(new GraphView, "other");
    tabs.show();
    view->showSettings();
    tabs.setCurrentIndex(1);
    EXPECT_FALSE(view->findChild<TgraphprefForm *>()->isVisible());
}

TEST(GraphView, HandsOutItsPicture) {
    grcontext kept;
    GraphServices services;
    services.putInBasket = [&](const grcontext &g) { kept = g; };
    GraphView view(services);
    plotSquare(view);
    view.putInBasket();
    EXPECT_EQ(kept.thumbnail.size(), QSize(80, 80));
    EXPECT_EQ(middle(kept.thumbnail), red);
    EXPECT_EQ(kept.grobjects.size(), 1u);

    view.copy();
    EXPECT_EQ(middle(QGuiApplication::clipboard()->image()), red);
}

TEST(GraphView, AGraphWiderThanAnyScreenIsDrawnToItsEnd) {
    QScrollArea area;
    auto *view = new GraphView;
    area.setWidgetResizable(true);
    area.setWidget(view);
    view->setMinimumWidth(45'100);
    area.resize(600, 300);
    area.show();
    grcontext &g = view->begin();
    addrect(g, blue, 0, 0, 0.9, 1);
    addrect(g, red, 0.9, 0, 1, 1);
    autoscale(g, Rounded::None);
    addtoplabel(g, black, 1, 1, "The last leaf");
    view->draw();

    EXPECT_EQ(middle(area.viewport()->grab().toImage()), blue);
    area.horizontalScrollBar()->setValue(area.horizontalScrollBar()->maximum());
    const QImage end = area.viewport()->grab().toImage();
    EXPECT_EQ(middle(end), red);
    ASSERT_EQ(view->bitmap().width(), 45'100);
    EXPECT_EQ(view->bitmap().copy(QRect(-view->pos(), end.size())),
              end.convertToFormat(QImage::Format_RGB32));
    EXPECT_NE(end.copy(0, 0, end.width(), 60).convertToFormat(QImage::Format_RGB32),
              whitepicture({end.width(), 60}));
}

TEST(GraphView, TakesTheWidthAskedForAlsoWhenSquareOrScrolled) {
    GraphView square;
    square.setSquare(true);
    square.resize(700, 500);
    square.show();
    QScrollArea area;
    auto *scrolled = new GraphView;
    area.setWidgetResizable(true);
    area.setWidget(scrolled);
    scrolled->setMinimumWidth(1200);
    area.resize(600, 500);
    area.show();
    for (GraphView *view : {&square, scrolled})
        for (const int width : {1500, 650, 400, 550}) {
            view->resizePicture({width, view->graph().bitmapsize.height()});
            EXPECT_TRUE(QTest::qWaitFor([&] { return view->graph().bitmapsize.width() == width; })) << width;
        }
}
