/*
 * Lets the user choose how a table is clustered hierarchically, runs the clustering and draws the
 * result. compute() turns the controls into ClusterOptions through readOptions(), which refuses
 * combinations that do not go together, and hands run() two functions: the first works on the
 * array and the task alone, the second gets the Dendrogram and changes the window. dendroplot()
 * then either keeps a two-way result in table, from which plotTable() can draw again, or draws the
 * one tree and passes it to showTree().
 */
#include "multivariate/clustering/classicalform.h"

#include "dialogs/dialogs.h"
#include "multivariate/clustering/treeplot.h"
#include "numerics/memory.h"
#include "windows/shared/fillgaps.h"
#include "windows/shared/indexchoice.h"

#include <QLabel>

namespace multivariate {

TclusterForm::TclusterForm() : TreeWindow("Hierarchical clustering", true) {
    using enum ClusterAlgorithm;
    graph->graph().nohorizaxis = true;
    algoCombo = choice<ClusterAlgorithm>(
        "Algorithm",
        {{"Paired group (UPGMA)", PairedGroup}, {"Single linkage", SingleLinkage}, {"Ward's method", Ward}});
    // agglomerate() expects negated Euclidean distances for Ward's method, so the index follows
    // the choice here, and its list stays disabled while Ward is selected.
    connect(algoCombo, &QComboBox::currentIndexChanged, this, [this] {
        if (algoCombo->value() == Ward) corrCombo->setValue(num::SimilarityIndex::Euclidean);
    });
    corrCombo = choice("Similarity index", indexItems()).enabledWhen([this] {
        return algoCombo->value() != Ward && data().numcolumns > 1;
    });
    twowayCheck = check("Two-way");
    constrainCheck = check("Constrained").enabledWhen([this] { return algoCombo->value() != Ward; });
    addTreeOptions();
    // The full range of int lets a wrong number through to readOptions(), which reports it and
    // goes on with 0.
    bootEdit->setRange(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    cophLabel = value("Cophen. corr.:").visibleWhen([this] { return !cophLabel->text().isEmpty(); });
}

ClusterOptions TclusterForm::readOptions() {
    if (const int typed = bootEdit->value(); typed < 0 || typed > 100'000) {
        dialogs().error("Invalid bootstrap value");
        bootEdit->setValue(0);
    }

    // Read again, because the check above may have set the field to 0.
    const int bootn = bootEdit->value();
    const bool twoWay = twowayCheck->isChecked(), mixed = corrCombo->value() == num::SimilarityIndex::Mixed;
    if (twoWay && data().numcolumns < 2) throw Refusal{"At least 2 columns required in two-way mode"};
    checkBootstrap(bootn);
    if (twoWay && bootn > 0) refuseBootstrap("Bootstrapping not supported in two-way mode");
    if (mixed && bootn > 0) refuseBootstrap("Bootstrapping not supported for mixed data");
    // The box is cleared before the refusal, so the next run is not stopped here again.
    if (twoWay && mixed) {
        twowayCheck->setChecked(false);
        throw Refusal{"Mixed data not supported in two-way mode"};
    }
    num::ChosenIndex index = askIndex(corrCombo->value(), data());
    if (algoCombo->value() == ClusterAlgorithm::Ward) {
        QString forDistances = adviceForDistances(data());
        if (!forDistances.isEmpty()) forDistances += " and another algorithm";
        index.remarks = {forDistances.toStdString(), replacedByMeans(unknownsOf(data())).toStdString(),
                         dominantColumn(data().colnames, data().arr).toStdString()};
    }
    return {algoCombo->value(), std::move(index), constrainCheck->isChecked(), twoWay, bootn};
}

void TclusterForm::compute() {
    if (algoCombo->value() == ClusterAlgorithm::Ward && !checkvariables(data())) return;
    const ClusterOptions options = readOptions();
    // options.constrained is the plain state of the box, which may still be ticked under Ward's
    // method, where it has no effect.
    const bool joinsNeighbours = options.constrained && options.algorithm != ClusterAlgorithm::Ward;
    run(
        [options](const Tmyarray &array, num::Task &task) {
            constexpr double doublesToACell = 50; // as a text in the graph
            // A table of 1000 rows and 200 columns counts as 10,000,000 doubles; the product
            // starts from a double, so it cannot overflow int.
            if (options.twoWay && !num::checkMemory(doublesToACell * array.numrows * array.numcolumns, task))
                return Dendrogram();
            return dendrogramOf(array.arr, options, task);
        },
        [this, joinsNeighbours](Dendrogram dendrogram) {
            if (joinsNeighbours) showRoles({}, "rows are joined in their order");
            dendroplot(std::move(dendrogram));
        });
}

void TclusterForm::dendroplot(Dendrogram dendrogram) {
    // Noted first, since emplace() moves the dendrogram away.
    const bool twoWay = dendrogram.columns.has_value();
    cophLabel->setText(twoWay ? QString() : resultNumber(dendrogram.cophenetic, 4, "Undef"));
    table.reset();
    if (twoWay) {
        table.emplace(std::move(dendrogram), data());
        return plotTable();
    }
    plotDendrogram(graph->begin(), dendrogram, data());
    showTree(std::move(dendrogram.rows));
}

void TclusterForm::plotTable() {
    grcontext &g = graph->begin();
    showTree(table->first.rows, plotTwoWay(g, table->first, table->second));
}

} // namespace multivariate
