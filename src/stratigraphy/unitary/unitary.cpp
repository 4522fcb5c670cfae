/*
 * Runs the whole computation in three stages that fill one Result: horizons and taxon graph, then
 * cliques and their longest path, then associations and what is derived from them. Each stage
 * reads what the earlier ones stored, so their order is fixed. A stage that cannot go on returns
 * false, and the Result keeps what was found so far, with BGI empty as the sign of an early end.
 */
#include "stratigraphy/unitary/unitary.h"

#include "numerics/memory.h"

namespace stratigraphy::unitary {

namespace {

// Each repeat is reported, so a name that occurs three times gives two notices. The computation
// goes on.
void noteDuplicates(const QStringList &names, num::Task &task) {
    for (int i = 0; i < names.size(); ++i)
        if (names.indexOf(names[i]) < i) task.notice("Taxon " + names[i].toStdString() + " duplicated");
}

// Each stage returns whether the next can follow.

bool findHorizons(const Tmyarray &arr, const Options &options, Result &r, num::Task &task) {
    task.report("Status:", "Setting up data ...");
    r.BGA = readLevels(arr, options.seclist);
    QString problem;
    const std::vector<markerlinkT> markerlinklist = makemarkerlinklist(r.BGA, options.markerlist, problem);
    // A problem with the markers is only recorded, while a cycle among the sections ends the
    // computation, as there is then no succession to work with.
    if (!problem.isEmpty()) r.errors.append(problem);
    const std::optional<Succession> order = succession(r.BGA, markerlinklist);
    if (!order) {
        r.errors.append("Cycle in section superpositions");
        return false;
    }
    // Has to come before the ranges are filled, so that the horizons and the taxon graph no longer
    // see the removed taxa.
    if (options.nullEndemic) removeEndemicTaxa(r.BGA, arr.numcolumns);
    fillRanges(r.BGA, *order);

    task.report("Status:", "Residual horizons ...");
    r.BGB = local_maximal_horizons(r.BGA);
    r.BGC = residual_maximal_horizons(r.BGA, r.BGB);
    if (r.BGC.size() < 2) {
        task.notice("Only one residual horizon - no stratigraphic information");
        return false;
    }
    task.report("Status:", "Superpositions of taxa ...");
    r.taxa = makematrix_A(r.BGA, *order, arr.colnames, options.hardsupertaxlist);
    return true;
}

bool orderCliques(const Options &options, Result &r, num::Task &task) {
    task.report("Status:", "Maximal cliques ...");
    r.BGE = copyBGCtoBGE(r.BGA, r.BGC);
    // The cliques made from the residual horizons are the starting point, and they are used
    // unchanged when this step is skipped.
    if (!options.skipMaxCliques) r.BGE = maximal_cliques(r.BGE, r.taxa);
    // Starting with 4.0 makes the product a double: 50000 cliques give 10000000000, which an int
    // cannot hold.
    if (!num::checkMemory(4.0 * r.BGE.size() * r.BGE.size(), task)) return false;

    task.report("Status:", "Removing cycles ...");
    r.cliques = makematrix_h(r.BGE, r.taxa, task);
    // Asked before the path is sought, because a stopped makematrix_h may leave the graph
    // incomplete.
    if (task.stopAsked()) return false;
    r.pathmax = maximumpath(r.cliques.BGG);
    if (r.pathmax.size() < 2) task.notice("No superpositions between cliques - no stratigraphic information");
    return r.pathmax.size() >= 2;
}

void makeAssociations(const Options &options, Result &r, num::Task &task) {
    task.report("Status:", "Generating UAs ...");
    // The notmerged flags are looked at only after this call.
    Sequence sequence = associationsAlong(r.pathmax, r.cliques.BGG, r.BGE, r.taxa, options.mergeThreshold);
    if (std::ranges::any_of(r.BGE, &Clique::notmerged))
        task.notice("Some cliques left unconnected - compositing of sections recommended");
    // Only the sets are moved out; virtualEdges can still be read.
    r.BGI = std::move(sequence.uas);
    r.virtualEdges = sequence.virtualEdges;
    // BGA must be correlated before reproducibility and prepareUA take it, and uar2 must exist
    // before the statistics.
    correlate(r.BGA, r.BGI);
    r.BGL = reproducibility(r.BGA, r.BGI.size(), r.seclist.size());
    r.biozones = reducebiozones(r.BGL, r.BGI);

    task.report("Status:", "Postprocessing ...");
    r.uar2 = prepareUA(r.BGI, r.BGE, r.BGA, r.taxa.size());
    r.cooccurrences = cooccurrences(r.taxa, r.BGB);
    r.statistics = cliqueStatistics(r.BGE, r.cliques.contralist, r.taxa, r.uar2, task);
}

} // namespace

Result compute(const Tmyarray &arr, const Options &options, num::Task &task) {
    noteDuplicates(arr.colnames, task);
    Result result;
    result.taxonnames = arr.colnames;
    result.seclist = options.seclist;
    // A stage that returns false keeps the later ones from running.
    if (findHorizons(arr, options, result, task) && orderCliques(options, result, task))
        makeAssociations(options, result, task);
    return result;
}

} // namespace stratigraphy::unitary
