// The scatter plot of an ordination: the choice of its axes, the rows with their options, the columns and
// vectors.
//
//     scatter.addTo(*this, redraws(&Form::plot), {.axisText = "Axis "}); // in the constructor, after addPage
//     scatter.addAxisLists();
//     scatter.addRowChecks();
//
//     scatter.begin(); // in `plot`, after listAxes
//     scatter.addRows(scatter.onAxes(scores), data());
//     scatter.draw();
#pragma once

#include "document/handover.h"
#include "windows/analysiswindow.h"

QStringList numberedNames(const QString &before, int count); // "Axis 1", "Axis 2", ...

struct ScatterPoints {
    num::TarrayD x, y;

    double vectorUnit() const; // the length that suits a vector of 1 among them: 70% of their height
    double
    unitToFit(const ScatterPoints &ends) const; // gives that length to the largest coordinate of the ends
};

struct ScatterLook {
    QString axisText = {}; // before the number of the axis; none when empty
    Argb labelcolor = blue;
    bool centred = true; // axes through the origin in place of a frame
};

class ScatterTab {
public:
    // ---- Its options, in the order in which they are added ----

    void addTo(AnalysisWindow &window, const Effect &redraw, const ScatterLook &look = {});
    void addAxisLists();
    void addRowChecks(); // the usual five
    Option<QCheckBox> addRowCheck(bool PointPlot::*shows, const QString &caption);

    void listAxes(const QStringList &names); // chooses the first two
    Choice<int> *xList() const { return pc1Combo; }
    Choice<int> *yList() const { return pc2Combo; }
    PointPlot rowOptions() const;

    // ---- Drawing ----

    grcontext &begin() { return begin(pc1Combo->value(), pc2Combo->value()); }
    grcontext &begin(int xAxis, int yAxis); // in a window without lists of axes
    GraphView &view() const { return *graph; }

    // The scores on the two chosen axes, times their scales if there are any.
    ScatterPoints onAxes(const num::TarrayDD &scores, const num::TarrayD &scales = {}) const;

    void addRows(const ScatterPoints &points, const Tmyarray &rows) { addRows(points, rows, rowOptions()); }
    void addRows(const ScatterPoints &points, const Tmyarray &rows, const PointPlot &show);
    void addColumns(const ScatterPoints &points, const QStringList &names, bool dots, bool labels);
    // Lines from the origin to `unit` times the ends.
    void addVectors(const ScatterPoints &ends, double unit, const QStringList &names, Argb line = green,
                    Argb text = blue);
    void draw();

private:
    AnalysisWindow *window = nullptr;
    Effect redraw;
    ScatterLook look;
    GraphView *graph = nullptr;
    Choice<int> *pc1Combo = nullptr, *pc2Combo = nullptr;
    std::vector<std::pair<bool PointPlot::*, QCheckBox *>> rowChecks;
    int xAxis = 1, yAxis = 2;
};
