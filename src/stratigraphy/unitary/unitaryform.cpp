/*
 * The window of the analysis: it gathers the options, runs the computation and spreads the outcome
 * over pages of grids and graphs. New data first start a separate comparison of sections, whose
 * table stays available without a computation. Compute replaces the shared `result`, and
 * showResults then fills the views from it; the option boxes later refill or redraw single views
 * from the same result. As those functions dereference `result`, they may run only while there is
 * one.
 */
#include "stratigraphy/unitary/unitaryform.h"

#include "dialogs/dialogs.h"
#include "stratigraphy/unitary/contradictionform.h"
#include "stratigraphy/unitary/graphs.h"
#include "windows/selecteddata.h"
#include "windows/selectionlist.h"
#include "windows/shared/scrolledgraph.h"
#include "windows/unfitselection.h"

#include <QHeaderView>
#include <QLabel>

namespace stratigraphy::unitary {

namespace {

// The value 0 stands for all, and the others are the numbers themselves, counted from 1. A count
// of 0 leaves just "All", which serves until there are results.
Items<int> allOrOne(int count) {
    Items<int> items{{"All", 0}};
    for (int i = 1; i <= count; ++i) items.emplace_back(QString::number(i), i);
    return items;
}

// The ends of both axes, as a value that can be stored and compared.
std::array<double, 4> viewport(const grcontext &g) {
    return {g.xscalestart, g.xscaleend, g.yscalestart, g.yscaleend};
}

// Falls back on the code itself, so callers get a usable name for taxa that the dictionary lacks.
QString finddict(const QList<TaxonName> &dictionary, const QString &code) {
    const auto entry = std::ranges::find(dictionary, code, &TaxonName::code);
    return entry == dictionary.end() ? code : entry->name;
}

} // namespace

// ---- Building the window ----

TunitaryForm::TunitaryForm() : Analysis("Unitary Associations") {
    showOnlyBusy();
    resize(1000, 700);
    addControlPage();
    addTaxaPage();
    addCliquesPages();
    addUAsPage();
}

// The first column of these grids holds data, so it is not set apart as a header.
ResultGrid *TunitaryForm::addList(const QString &caption) {
    addSubPage(caption);
    ResultGrid *grid = addGrid();
    grid->hideHeaderColumn();
    return grid;
}

// Switches the axes off, as positions in these graphs have no scale to read.
GraphView *TunitaryForm::addCircleGraph(const QString &caption) {
    addSubPage(caption);
    GraphView *graph = addGraph();
    graph->graph().axes = false;
    return graph;
}

void TunitaryForm::addControlPage() {
    addPage("Control");
    addSubPage("Run");
    sectionList = addView(new SelectionList("Select sections from list:", "Sections"));
    addOption(sectionList, nullptr, {});
    // A change of the selection is passed on like that of an ordinary option.
    connect(sectionList, &SelectionList::changed, this, [this] { act(sectionList, {}); });
    group("Options:", [this] {
        endemicCheck = check("Null endemic taxa");
        skipmaxCheck = check("Skip max cliques step");
        // The value goes into the options as entered; the control itself does not confine it to 0
        // to 100.
        mergeEdit = count("Gk merge threshold:", 0).range(INT_MIN, INT_MAX);
    });
    group("Output:", [this] {
        horizonsLabel = value("Residual horizons:");
        cliquesLabel = value("Maximal cliques:");
        uasLabel = value("Unitary associations:");
        contradictionsLabel = value("Contradictions:");
        cyclesLabel = value("Cliques in cycles:");
        edgesLabel = value("Resid. virtual edges:");
    });
    button("Compute", recomputes());
    // The caption is the one under which the computation reports its stages.
    value("Status:");

    secsimGrid = addList("Section similarities");
    remark("Taxa common to two sections");
    addSubPage("Hard taxon superpositions");
    hardsuperposGrid.addTo(*this, {"Taxon above", "Taxon below"});
    addSubPage("Hard marker beds");
    markerGrid.addTo(*this, {"Sample below", "Sample above", "Marker name"});
    remark("Only one of \"Sample below\" and \"Sample above\" is needed.");
}

void TunitaryForm::addTaxaPage() {
    addPage("Taxa");
    taxaGraph = scrolled(addCircleGraph("Biostrat graph"));
    // Draws again when font, font size or bitmap size have changed since the names were last
    // fitted. The new call stores the current values in namesFit, so the drawing that follows
    // finds them equal and the chain ends.
    connect(taxaGraph, &GraphView::drawn, this, [this] {
        const grcontext &g = taxaGraph->graph();
        // A view whose axes differ from those of the last plot is left alone, since plotting again
        // would replace them.
        const bool fit = namesFit == std::tuple(g.font, g.fontsize, g.bitmapsize);
        if (result && namesCheck->isChecked() && !fit && viewport(g) == taxaViewport) graphbioplot();
    });
    const Effect replot = redraws(&TunitaryForm::graphbioplot);
    // Filled with the numbers of the taxa once there are results.
    biostratCombo = choice("Show taxa", allOrOne(0), replot);
    namesCheck = check("Taxon names", replot);
    cooccurCheck = check("Co-occurrences", replot).checked();
    taxonOrderCheck = check("Superpositions", replot);
    cnCheck = check("Cn cycles", replot);
    s3Check = check("S3 cycles", replot);

    cooccurGrid = addList("Co-occurrences");
    virtualGrid = addList("Virtual Edges");
    taxfreqGrid = addList("Frequency");
    addSubPage("Distribution");
    distributionGrid = addView(new MarkGrid);
    // The maximum of 1 is provisional; setupdistribution raises it to the number of taxa.
    taxdistribSpin = spin("Taxon:", 1, 1, redraws(&TunitaryForm::filldistributiongrid));
    taxonLabel = nameValue("Name:");
    // Takes space only when the document has a dictionary.
    dictionaryLabel = nameValue("Dictionary:").visibleWhen([this] { return !dictionary.isEmpty(); });
    diachronGrid = addList("Diachronism");
    diachronGrid->horizontalHeader()->setDefaultSectionSize(40);
}

void TunitaryForm::addCliquesPages() {
    addPage("Cliques");
    addSubPage("Maximal cliques");
    maxcliqGrid = addView(new MarkGrid);
    maxcliq_dictCheck = check("Dictionary names", redraws(&TunitaryForm::maxcliqfillgrid));
    contrasGrid = addList("Contradictions");
    // Column 5, counted from 0, is "Details" in fillcontrasgrid. Row 0 holds the headings, so row
    // 1 opens the first contradiction. The list is read from `result` at the time of the click,
    // and its order must therefore be that of the rows.
    contrasGrid->setLinks(5, [this](int row) {
        getform<TuacontdetailForm>(*this).execute(result->cliques.contralist[row - 1], *result);
    });
    addSubPage("Statistics");
    statsGrid = addGrid();

    addPage("Cliques graph");
    cliquesGraph = addCircleGraph("Graph of cliques");
    const Effect replot = redraws(&TunitaryForm::graphcliqplot);
    maxcliqCombo = choice("Show cliques", allOrOne(0), replot);
    hardCheck = check("Hard superpositions", replot).checked();
    simpleCheck = check("Simple superpositions", replot).checked();
    contradictoryCheck = check("Contradictory superpos.", replot).checked();
    cyclesCheck = check("Cycles", replot);
    longestGrid = addList("Longest path");
    cherryGrid = addList("Dead ends+islands");
    unmergedGrid = addList("Unmerged cliques");
    // These three are filled by listCliques, which writes no headings and starts in row 0.
    for (ResultGrid *grid : {longestGrid, cherryGrid, unmergedGrid}) grid->hideHeaders();
}

void TunitaryForm::addUAsPage() {
    addPage("UAs");
    addSubPage("UA table");
    uaGrid = addView(new MarkGrid);
    const Effect refill = redraws(&TunitaryForm::drawUAtable);
    sortCheck = check("Sort taxa", refill).checked();
    dictCheck = check("Dictionary names", refill);
    observedCheck = check("Discontinuities", refill);
    transposeCheck = check("Transpose", refill);
    // Saves the marks now held by the grid, so the sorting, names and crossings chosen above are
    // part of the drawing.
    button("Save as SVG", redraws([this] {
               savePresenceDrawing(uaGrid->marks(), {.left = 100,
                                                     .right = 10,
                                                     .lineWidth = 0.5,
                                                     .nameX = 85,
                                                     .nameSize = 16,
                                                     .namesEndThere = false});
           }))
        .enabledWhen([this] { return hasResults(); });

    corrGrid = addList("Correlations");
    addSubPage("Reproducibility");
    reproGrid = addView(new MarkGrid);
    reproGraph = addCircleGraph("Reprod. graph");
    uaOrderCheck = check("Superpositions", redraws(&TunitaryForm::graphreproplot)).checked();
    mergesCheck = check("Suggested merges", redraws(&TunitaryForm::graphreproplot));
    addSubPage("Cumulative");
    cumulGraph = addGraph();
    cumulGraph->graph().xlabeltext = "Cumulated FADs";
    cumulGraph->graph().ylabeltext = "Cumulated LADs";
    realarcsGrid = addList("Real arcs");
}

// ---- Computing ----

std::optional<Tmyarray> TunitaryForm::read() {
    // Groups are asked for because they are the sections. The checks below run before a
    // computation, so the later code can count on two taxa and one section at least.
    auto arr = getarray(withGroups);
    if (!arr) return std::nullopt;
    if (arr->numcolumns > 4095) return refuse("Too many taxa (max 4095)");
    if (arr->numcolumns < 2) return refuse("Too few taxa (min 2)");
    if (arr->numgroups < 1) return refuse(unfitColumns("Need one group column (sections)"));
    showRoles({{"sections", {arr->group1name}}, {"taxa", arr->colnames}},
              "each section's uppermost sample comes first");
    return arr;
}

void TunitaryForm::takeNewData() {
    keepWithoutResults();
    sectionList->setItems(data().group1names);
    dictionary = workspace().document.state().dictionary;
    // Without a dictionary the boxes are also unchecked, or they would keep a choice that the user
    // could no longer change.
    for (QCheckBox *box : {dictCheck, maxcliq_dictCheck}) {
        box->setEnabled(!dictionary.isEmpty());
        if (dictionary.isEmpty()) box->setChecked(false);
    }
    // Dropped before showOnlyInput, which would otherwise list the old pairs under the new section
    // names.
    sectionPairs = nullptr;
    showOnlyInput();
    // An empty Result has reached no stage, so this blanks all the counts.
    showCounts({});
    // The task gets its own copy of the data. When it ends, the input views are filled once more,
    // now with the pairs.
    start([arr = data()](num::Task &task) { return sectionSimilarities(arr, task); },
          [this](std::vector<SectionPair> pairs) {
              sectionPairs = std::make_shared<const std::vector<SectionPair>>(std::move(pairs));
              showOnlyInput();
          });
}

void TunitaryForm::compute() {
    // The values are matched to the members of Options by position, so both orders must be kept
    // the same.
    Options options{sectionList->selected(), endemicCheck->isChecked(), skipmaxCheck->isChecked(),
                    mergeEdit->value()};
    // The cells follow the headings given in addControlPage: sample below, sample above, marker
    // name.
    for (const QStringList &row : markerGrid.rows()) options.markerlist.append({row[0], row[1], row[2]});
    for (const QStringList &row : hardsuperposGrid.rows()) options.hardsupertaxlist.append({row[0], row[1]});
    // The options are copied into the task, so later changes in the window do not affect a
    // computation under way. The result is shared because several grids hold on to it to make
    // their rows.
    run(
        [options](const Tmyarray &arr, num::Task &task) {
            return std::make_shared<const Result>(unitary::compute(arr, options, task));
        },
        [this](const SharedResult &found) {
            // Old views go first. The counts are shown even after an early end, but `result` is
            // set only if there are associations, so the remaining views can rely on a complete
            // computation. Errors come last, when the window is already up to date.
            showOnlyInput();
            showCounts(*found);
            if (!found->BGI.empty()) {
                result = found;
                showResults();
            }
            for (const QString &error : found->errors) dialogs().error(error);
        });
}

// ---- Showing ----

void TunitaryForm::showOnlyInput() {
    // The drawing functions given to the graphs dereference `result`, so it must not be dropped
    // without clearing the views too.
    result = nullptr;
    clearViews();
    taxonLabel->clear();
    dictionaryLabel->clear();
    // The pairs are missing until their own task has finished.
    if (sectionPairs) fillsecsimgrid(*secsimGrid, sectionPairs, data().group1names);
    hardsuperposGrid.fill();
    markerGrid.fill();
}

// Shows the counts of the stages that were reached; the others are empty.
void TunitaryForm::showCounts(const Result &found) {
    // Keeps "none found" apart from "not reached": a count of 0 is shown as 0 if its stage was
    // reached, and as nothing if not.
    const auto show = [](QLabel *label, bool reached, auto count) {
        label->setText(reached ? QString::number(count) : QString());
    };
    show(horizonsLabel, !found.BGC.empty(), found.BGC.size());
    show(cliquesLabel, !found.BGE.empty(), found.BGE.size());
    // The list of contradictions may rightly be empty, so the cliques tell whether this stage was
    // reached.
    show(contradictionsLabel, !found.BGE.empty(), found.cliques.contralist.size());
    show(cyclesLabel, !found.BGE.empty(), found.cliques.inCycles);
    show(edgesLabel, !found.BGI.empty(), found.virtualEdges);
    show(uasLabel, !found.BGI.empty(), found.BGI.size());
}

void TunitaryForm::showResults() {
    // The choices are renewed before the graphs are plotted, because the plots read the selected
    // numbers and a number from an earlier result might not exist in this one.
    biostratCombo->setItems(allOrOne(result->taxa.size()));
    maxcliqCombo->setItems(allOrOne(result->BGE.size()));

    drawUAtable();
    maxcliqfillgrid();
    setupdistribution();
    // From here on some functions take the Result itself and finish with it at once, while others
    // take the shared pointer and keep it for later rows.
    uareprofillgrid(*reproGrid, *result);
    fillcorrtable(*corrGrid, *result, data().group1names);
    longestfillgrid(*longestGrid, *result);
    fillcherrygrid(*cherryGrid, *result);
    fillunmergedgrid(*unmergedGrid, *result);
    cooccurfillgrid(*cooccurGrid, result);
    // The empty list tells filltaxfreqgrid to leave out the column of dictionary names.
    filltaxfreqgrid(*taxfreqGrid, *result, dictionary.isEmpty() ? QStringList() : taxonNames(true));
    filldiachrongrid(*diachronGrid, *result);
    fillstatsgrid(*statsGrid, *result);
    fillcontrasgrid(*contrasGrid, result);
    fillrealarcsgrid(*realarcsGrid, *result);
    fillvirtualedges(*virtualGrid, result);

    graphbioplot();
    graphcliqplot();
    graphreproplot();
    // The function reads `result` when the graph is drawn, which may be long after this call.
    cumulGraph->drawWhenShown([this](grcontext &g) { cumulplot(g, result->BGI); });
    for (const ResultGrid *grid : {static_cast<ResultGrid *>(uaGrid), corrGrid})
        noticeOn(grid, "With each section's uppermost sample first, UA 1 is the oldest");
}

QStringList TunitaryForm::taxonNames(bool fromDictionary) const {
    // A copy, as the names in the result must stay the codes. Their order is kept, so a taxon's
    // number fits both lists.
    QStringList names = result->taxonnames;
    if (fromDictionary)
        for (QString &taxon : names) taxon = finddict(dictionary, taxon);
    return names;
}

void TunitaryForm::drawUAtable() {
    // Only setMarks deals with transposing; the table is always built with the taxa as columns.
    uaGrid->setMarks(uaTable(*result, taxonNames(dictCheck->isChecked()), sortCheck->isChecked(),
                             observedCheck->isChecked()),
                     transposeCheck->isChecked());
}

void TunitaryForm::maxcliqfillgrid() {
    maxcliqGrid->setMarks(cliqueTable(*result, taxonNames(maxcliq_dictCheck->isChecked())));
}

void TunitaryForm::setupdistribution() {
    // The maximum comes first so that the range fits this result. The explicit call below is
    // needed because setValue sends no signal when the value is already 1.
    taxdistribSpin->setMaximum(result->taxa.size());
    taxdistribSpin->setValue(1);
    filldistributiongrid();
}

void TunitaryForm::filldistributiongrid() {
    const int taxon = taxdistribSpin->value();
    // Taxon numbers count from 1 here as in the spin box, and taxonname allows for that.
    const QString code = result->taxonname(taxon), full = finddict(dictionary, code);
    taxonLabel->setText(code);
    // Equal texts usually mean that the dictionary has no entry, so the code is not shown twice.
    dictionaryLabel->setText(full == code ? QString() : full);
    distributionGrid->setMarks(
        sectionTable(*result, distribution(result->BGA, result->BGI, result->taxa, taxon)));
}

void TunitaryForm::graphbioplot() {
    const grcontext &shown = taxaGraph->graph();
    // Names need room that grows with the number of taxa; without them 0 removes the minimum
    // height. std::exchange stores the new height and gives back the previous one, so the graph is
    // touched only when the two differ.
    const int height = namesCheck->isChecked() ? heightfornames(shown, result->taxa.size()) : 0;
    // "Graph settings" may have another since.
    if (std::exchange(namesHeight, height) != height) taxaGraph->setMinimumHeight(height);
    // Remembers what the height was worked out for. The handler in addTaxaPage compares it after
    // each drawing.
    namesFit = {shown.font, shown.fontsize, shown.bitmapsize};
    // The boxes are read when the graph is drawn and not when this is called, so a hidden graph
    // picks up the latest choices.
    taxaGraph->drawWhenShown([this](grcontext &g) {
        unitary::graphbioplot(g, result->taxa, result->taxonnames,
                              {biostratCombo->value(), namesCheck->isChecked(), cooccurCheck->isChecked(),
                               taxonOrderCheck->isChecked(), cnCheck->isChecked(), s3Check->isChecked()});
        // Taken after plotting, when the axes are those of this plot, so that a later difference
        // shows that the view was changed.
        taxaViewport = viewport(g);
    });
}

void TunitaryForm::graphcliqplot() {
    // A chosen number of 0 plots all cliques, as set up by allOrOne.
    cliquesGraph->drawWhenShown([this](grcontext &g) {
        unitary::graphcliqplot(g, result->cliques,
                               {maxcliqCombo->value(), hardCheck->isChecked(), simpleCheck->isChecked(),
                                contradictoryCheck->isChecked(), cyclesCheck->isChecked()});
    });
}

void TunitaryForm::graphreproplot() {
    // Uses the biozones already stored in the result, so a change of the two boxes only plots
    // again and computes nothing anew.
    reproGraph->drawWhenShown([this](grcontext &g) {
        unitary::graphreproplot(g, result->biozones, uaOrderCheck->isChecked(), mergesCheck->isChecked());
    });
}

} // namespace stratigraphy::unitary
