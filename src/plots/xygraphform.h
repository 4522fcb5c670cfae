// The window of Plot > XY graph.
#pragma once

#include "windows/plotwindow.h"

namespace plots {

// Drawings are made from the stored columns and the states of the options; `titles` is what one
// drawing leaves for the next.
class TgraphXYForm : public PlotWindow<Tcolumns> {
public:
    TgraphXYForm();

private:
    std::optional<Tcolumns> read() override;
    // With `titles` empty, a grouped drawing without logarithm leaves the graph's labels as they
    // are.
    void startgraph(grcontext &) override { titles = {}; }
    void columnsplot(grcontext &g) override;
    void showroles(bool grouped) const;
    void settitles(grcontext &g, bool grouped);
    QString pairname(int p) const;
    void addpair(grcontext &g, int p, bool grouped) const;

    enum PlotStyle { Line, Points, LineAndPoints, VanKrevelen };
    Choice<PlotStyle> *typeComboBox;
    QCheckBox *flipCheck, *logCheck, *avgCheck, *columnCheck;
    RowChecks rows;
    std::pair<QString, QString> titles; // as this window last set them
};

} // namespace plots
