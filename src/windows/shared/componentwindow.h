// What the windows of component analyses share, be it of measurements, landmarks or outlines: the options of
// the analysis, the summary, the scatter plot, the scores and the scree plot. Each window adds the tabs that
// are its own between them.
#pragma once

#include "numerics/components/componentanalysis.h"
#include "windows/selecteddata.h"
#include "windows/shared/scattertab.h"

// A leading component stands before the principal ones, as the common allometric component does. It has no
// line in the summary or the scree plot, and "Eigenvalue scale" leaves it as it is.
struct ComponentNames {
    QString listed = "PC", onAxis = "Component"; // before the number
    QString leading = {}, leadingOnAxis = {};
};

class ComponentWindow : public Analysis<Tmyarray> {
protected:
    explicit ComponentWindow(const QString &caption, ComponentNames names = {})
        : Analysis(caption), names(std::move(names)) {}

    // A window adds those tabs and options that it has, in this order.
    void addSummary(Detach detach = Detach::Yes);
    void addGroupsOption();
    enum class Pairwise { No, Yes };
    void addMissingOption(Pairwise offered = Pairwise::No);
    void addBootstrapOption();
    enum class Scatter { Full, Plain }; // the plain one has no biplot and no group labels, and stays attached
    QWidget *addScatterPlot(Scatter kind = Scatter::Full);
    void addScores();
    void addScreePlot(Detach detach = Detach::Yes, const QWidget *alsoBootstrapped = nullptr); // the last tab

    // Refuses less than 2 rows or these columns, and variables or rows without any value.
    std::optional<Tmyarray> readvariables(int leastcolumns = 2, ColumnUse use = withGroups);
    num::ComponentOptions readoptions() const;
    void analyse(const num::ComponentOptions &options);   // the selection itself
    void showcomponents(num::ComponentAnalysis &&result); // or what the window has derived from it
    void waitForCompute(); // shows new data without results, until the user asks for them
    virtual void showowntabs() = 0;

    const num::ComponentAnalysis &components() const { return found; }
    QStringList componentnames() const;
    QStringList drawncomponents() const;         // those that can be drawn
    double eigenvalueScale(int component) const; // its standard deviation; 1 for a leading one

private:
    num::GroupMode groupmode() const;
    void checkgroupvalues() const;
    int leadingcount() const { return names.leading.isEmpty() ? 0 : 1; }
    num::TarrayD eigenvalues() const; // without a leading component
    QString axistext(int component) const;
    num::TarrayD scorescales() const;
    bool hasTickForEach() const { return found.numcomp() - leadingcount() <= 18; } // in the scree plot

    void fillsummary();
    void columnsplot1();
    void addbiplot(const ScatterPoints &rows);
    void columnsplot3();
    void fillscoretable();

    const ComponentNames names;
    num::ComponentAnalysis found;

    ResultGrid *summaryGrid, *scoreGrid;
    ScatterTab scatter;
    GraphView *screeGraph;
    Choice<num::GroupMode> *groupsCombo = nullptr;
    Choice<num::GapMode> *missingCombo = nullptr;
    CountField *bootEdit = nullptr;
    QCheckBox *biplotCheck = nullptr, *scaleCheck, *brstickCheck;
};
