// What the windows of component analyses share, be it of measurements, landmarks or outlines: the options of
// the analysis, the summary, the scatter plot, the scores and the scree plot. Each window adds the tabs that
// are its own between them.
#pragma once

#include "numerics/componentanalysis.h"
#include "windows/selecteddata.h"
#include "windows/shared/scattertab.h"

class ComponentWindow : public Analysis<Tmyarray> {
protected:
    explicit ComponentWindow(const QString &caption) : Analysis(caption) {}

    void addSummary();
    void addComponentOptions(); // on the tab "Summary", behind the window's own
    void addScatterPlot();
    void addScores();
    void addScreePlot();

    // Refuses less than 2 rows or these columns, and variables without any value.
    std::optional<Tmyarray> readvariables(int leastcolumns = 2);
    num::ComponentOptions readoptions() const;
    void analyse(const num::ComponentOptions &options);
    void showcomponents(num::ComponentAnalysis &&result);
    virtual void showowntabs() = 0;

    const num::ComponentAnalysis &components() const { return found; }
    QStringList componentnames() const;
    QStringList drawncomponents() const; // those that can be drawn

private:
    num::GroupMode groupmode() const;
    num::TarrayD scorescales() const;

    void fillsummary();
    void columnsplot1();
    void columnsplot3();
    void fillscoretable();

    num::ComponentAnalysis found;

    ResultGrid *summaryGrid, *scoreGrid;
    ScatterTab scatter;
    GraphView *screeGraph;
    Choice<num::GroupMode> *groupsCombo;
    Choice<bool> *missingCombo; // iterative
    CountField *bootEdit;
    QCheckBox *biplotCheck, *scaleCheck, *brstickCheck;
};
