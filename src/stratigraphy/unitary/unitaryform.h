// The window of Stratigraphy > Unitary Associations.
#pragma once

#include "stratigraphy/unitary/constraintstab.h"
#include "stratigraphy/unitary/tables.h"
#include "windows/analysiswindow.h"

// A forward declaration is enough, since the class below holds only a pointer to it; code that
// calls its methods needs the full definition.
class SelectionList;

namespace stratigraphy::unitary {

// Plugs into Analysis through read(), takeNewData(), compute() and hasResults(). The widget
// pointers have no initial values, so the constructor must set them before a method uses one.
class TunitaryForm : public Analysis<Tmyarray> {
public:
    TunitaryForm();

private:
    void addControlPage();
    void addTaxaPage();
    void addCliquesPages();
    void addUAsPage();
    ResultGrid *addList(const QString &caption); // a sub-tab whose table has only a header row
    GraphView *addCircleGraph(const QString &caption);

    std::optional<Tmyarray> read() override;
    void takeNewData() override;
    void compute() override;
    // Rests on the pointer alone: a result that is kept counts as present whatever it contains, so
    // the pointer must be null whenever nothing may be shown.
    bool hasResults() const override { return result != nullptr; }

    void showOnlyInput();
    // Takes the result as an argument, so it can also serve one that isn't stored in the member.
    void showCounts(const Result &found);
    void showResults();
    QStringList taxonNames(bool fromDictionary) const;

    void drawUAtable();
    void maxcliqfillgrid();
    void setupdistribution();
    void filldistributiongrid();
    void graphbioplot();
    void graphcliqplot();
    void graphreproplot();

    SelectionList *sectionList;
    QCheckBox *endemicCheck, *skipmaxCheck;
    CountField *mergeEdit;
    QLabel *horizonsLabel, *cliquesLabel, *uasLabel, *contradictionsLabel, *cyclesLabel, *edgesLabel;
    ResultGrid *secsimGrid;
    // Held by value, unlike the widgets around them: both are constructed before the constructor's
    // body runs and are destroyed with the window.
    ConstraintsTab hardsuperposGrid, markerGrid;

    GraphView *taxaGraph;
    std::tuple<QString, double, QSize> namesFit; // font and picture
    int namesHeight = 0;                         // that they need
    // The braces set the four numbers to zero.
    std::array<double, 4> taxaViewport{};        // unless "Graph settings" has another
    Choice<int> *biostratCombo;
    QCheckBox *namesCheck, *cooccurCheck, *taxonOrderCheck, *cnCheck, *s3Check;
    ResultGrid *cooccurGrid, *virtualGrid, *taxfreqGrid, *diachronGrid;
    MarkGrid *distributionGrid;
    QSpinBox *taxdistribSpin;
    QLabel *taxonLabel, *dictionaryLabel;

    MarkGrid *maxcliqGrid;
    QCheckBox *maxcliq_dictCheck;
    ResultGrid *contrasGrid, *statsGrid, *longestGrid, *cherryGrid, *unmergedGrid;
    GraphView *cliquesGraph;
    Choice<int> *maxcliqCombo;
    QCheckBox *hardCheck, *simpleCheck, *contradictoryCheck, *cyclesCheck;

    MarkGrid *uaGrid, *reproGrid;
    QCheckBox *sortCheck, *dictCheck, *observedCheck, *transposeCheck, *uaOrderCheck, *mergesCheck;
    ResultGrid *corrGrid, *realarcsGrid;
    GraphView *reproGraph, *cumulGraph;

    QList<TaxonName> dictionary; // of the document that the data come from
    SharedSectionPairs sectionPairs;
    SharedResult result; // of a complete computation
};

} // namespace stratigraphy::unitary
