/*
 * Turns a finished computation into the contents of grids. Short tables are built as complete
 * lists of rows, while those of section pairs, co-occurrences, virtual edges and contradictions
 * give the grid a function that makes a row on demand and shares ownership of the data it reads.
 * Both kinds meet in setRows, which puts the headings in row 0, so that data row 1 is element 0 of
 * a list. Mark tables go through fromTheTop instead, which counts down so that the highest number
 * gets the first row.
 */
#include "stratigraphy/unitary/tables.h"

#include "numerics/vectors.h"

namespace stratigraphy::unitary {

namespace {

using Row = QList<ResultCell>;

// rowAt(1..rows) gives a row's cells; those it lacks are empty.
void setRows(ResultGrid &grid, const Row &headers, qsizetype rows, std::function<Row(int)> rowAt) {
    // Three data rows make a table of four, with the headings as row 0. The grid calls the
    // function after this one has returned, so the headings and rowAt are held by value, and rowAt
    // must not refer to locals of its maker.
    grid.setTable(static_cast<int>(rows) + 1, static_cast<int>(headers.size()),
                  [headers, rowAt = std::move(rowAt)](int row, int column) {
                      // A whole row is made for each cell asked for, so rowAt should do little
                      // work. value() returns an empty cell past the end of a row, which is why a
                      // row may be shorter than the headings.
                      return (row == 0 ? headers : rowAt(row)).value(column);
                  });
}

void setRows(ResultGrid &grid, const Row &headers, const QList<Row> &rows) {
    setRows(grid, headers, rows.size(), [rows](int row) { return rows[row - 1]; });
}

// Writes from row 0, without headings, one clique number and its label per row.
void listCliques(ResultGrid &grid, const Result &result, const num::TarrayI &cliques) {
    // An empty list still leaves one blank row.
    grid.setSize(std::max(1, cliques.size()), 2);
    for (int i = 1; i <= cliques.size(); ++i)
        grid.setRow(i - 1, {cliques[i], result.BGE[cliques[i]].levelabel});
}

// Gives the numbers, counted from 1 and ascending, of the cliques whose given member is set.
num::TarrayI flagged(const Cliques &cliques, bool Clique::*flag) {
    num::TarrayI numbers;
    for (int k = 1; k <= cliques.size(); ++k)
        if (cliques[k].*flag) numbers.push_back(k);
    return numbers;
}

Row diachronismCells(const Diachronism &d) {
    // The parentheses matter: Row(7) is seven empty cells, whereas Row{7} would be one cell
    // holding 7. Seven are needed so that the cells appended after these stay under their own
    // headings.
    if (!d.known()) return Row(7);
    return {d.earliest.uas.first,
            d.earliest.uas.last,
            d.earliest.section,
            d.latest.uas.first,
            d.latest.uas.last,
            d.latest.section,
            d.gap()};
}

// markAt(item, column) for the items from `count` at the top down to 1.
template <class Mark> PresenceTable fromTheTop(int count, const QStringList &colnames, Mark markAt) {
    // The cells are filled before this returns, so markAt may capture its caller's locals by
    // reference.
    PresenceTable table{{}, colnames, num::Matrix<Presence>(count, static_cast<int>(colnames.size()))};
    // With a count of 3, rows 1, 2 and 3 get items 3, 2 and 1. The matrix counts its rows from 1,
    // and the names are appended in the same order.
    for (int row = 1, item = count; item >= 1; ++row, --item) {
        table.rownames.append(QString::number(item));
        for (int column = 1; column <= colnames.size(); ++column)
            table.cells[row][column] = markAt(item, column);
    }
    return table;
}

} // namespace

QString cliqueName(const Result &result, int clique) {
    return QString::number(clique) + ": " + result.BGE[clique].levelabel;
}

void fillsecsimgrid(ResultGrid &grid, const SharedSectionPairs &pairs, const QStringList &sectionNames) {
    setRows(grid, {"Section 1", "Section 2", "Common species", "Percentage"}, std::ssize(*pairs),
            [pairs, names = sectionNames](int row) -> Row {
                // Rows and section numbers both count from 1, the lists they index from 0.
                const SectionPair &pair = (*pairs)[row - 1];
                return {names[pair.section1 - 1], names[pair.section2 - 1], pair.common, pair.percentage};
            });
}

void cooccurfillgrid(ResultGrid &grid, const SharedResult &result) {
    setRows(grid, {"Taxon 1", "Taxon 2", "Cooccurrences", "Superpositions", "Ratio", "FAD tax 1 (sol)"},
            std::ssize(result->cooccurrences), [result](int row) -> Row {
                // The ratio is taken in double, so 3 superpositions and 4 co-occurrences give 0.75
                // and not 0. A horizon of 0 stands for none and leaves the last cell empty.
                const Cooccurrence &c = result->cooccurrences[row - 1];
                return {result->taxonname(c.taxon1),
                        result->taxonname(c.taxon2),
                        c.together,
                        c.apart,
                        {double(c.apart) / c.together, 4},
                        c.horizon ? result->BGA[c.horizon].levelabel : QString()};
            });
}

void fillvirtualedges(ResultGrid &grid, const SharedResult &result) {
    // The edges are worked out once, here, and copied into the function, which would otherwise
    // repeat the search for each cell.
    const std::vector<Edge> edges = virtualEdges(result->taxa);
    setRows(grid, {"Taxon 1", "Taxon 2", "Frequency"}, std::ssize(edges), [result, edges](int row) -> Row {
        const auto [i, j] = edges[row - 1];
        // Read from BGDOrig, since BGD has `together` in place of the counts of two taxa observed
        // in both orders.
        return {result->taxonname(i), result->taxonname(j), result->taxa.BGDOrig[i][j]};
    });
}

void filltaxfreqgrid(ResultGrid &grid, const Result &result, const QStringList &dictionaryNames) {
    Row headers{"Taxon", "Localities"};
    QList<Row> rows;
    for (int t = 1; t <= result.taxa.size(); ++t)
        rows.append({result.taxonname(t), localities(result.taxa, t)});
    // The dictionary names go between the two columns, so the heading and the cells are inserted
    // at the same place. There must not be more names than taxa.
    if (!dictionaryNames.isEmpty()) headers.insert(1, "");
    for (int i = 0; i < dictionaryNames.size(); ++i) rows[i].insert(1, dictionaryNames[i]);
    setRows(grid, headers, rows);
}

void filldiachrongrid(ResultGrid &grid, const Result &result) {
    QList<Row> rows;
    for (int t = 1; t <= result.taxa.size(); ++t) {
        const Diachronism first = diachronism(result.BGA, result.taxa, t, Appearance::First),
                          last = diachronism(result.BGA, result.taxa, t, Appearance::Last);
        rows.append(Row{t, result.taxonname(t)} + diachronismCells(first) + diachronismCells(last));
        // Dt needs both gaps. Without it the row ends after 16 of the 17 columns and the last one
        // reads as empty.
        if (first.known() && last.known()) rows.last().append(first.gap() + last.gap());
    }
    setRows(grid,
            {"Taxon", "", "FADmin", "", "Section", "FADmax", "", "Section", "Da", "LADmin", "", "Section",
             "LADmax", "", "Section", "Dd", "Dt"},
            rows);
}

void fillcontrasgrid(ResultGrid &grid, const SharedResult &result) {
    setRows(grid, {"Clique i", "Clique j", "i below j", "j below i", "Ratio", "Details"},
            std::ssize(result->cliques.contralist), [result](int row) -> Row {
                const contraT &c = result->cliques.contralist[row - 1];
                // The last cell is column 5 counted from 0, the one to which the form attaches its
                // link.
                return {cliqueName(*result, c.cliq1),
                        cliqueName(*result, c.cliq2),
                        c.ibelowj,
                        c.jbelowi,
                        {c.ratio(), 4},
                        "Click"};
            });
}

void fillstatsgrid(ResultGrid &grid, const Result &result) {
    QList<Row> rows;
    for (int k = result.BGE.size(); k >= 1; --k) {
        const auto &[Z, D, V, C] = result.statistics[k];
        // Held as double so that the divisions below keep their fractions: a Z of 3 in a clique of
        // 12 taxa gives 0.25.
        const double n = result.BGE[k].taxa.count();
        rows.append({k, Z, Z / n, D, D / n, V, V / n, {C, 4}, {C / n, 4}});
    }
    setRows(grid, {"Clique", "Z", "Zfrac", "D", "Dfrac", "V", "Vfrac", "C", "Cfrac"}, rows);
}

void longestfillgrid(ResultGrid &grid, const Result &result) {
    // The path runs from the bottom up, so a copy is reversed to list its top clique first.
    num::TarrayI path = result.pathmax;
    std::ranges::reverse(path);
    listCliques(grid, result, path);
}

void fillcherrygrid(ResultGrid &grid, const Result &result) {
    listCliques(grid, result, flagged(result.BGE, &Clique::cherry));
}

void fillunmergedgrid(ResultGrid &grid, const Result &result) {
    listCliques(grid, result, flagged(result.BGE, &Clique::notmerged));
}

void fillcorrtable(ResultGrid &grid, const Result &result, const QStringList &sectionNames) {
    // A level without an association has 0 here and is shown as a question mark.
    const auto known = [](int ua) { return ua ? ResultCell(ua) : "?"; };
    QList<Row> rows;
    // Two steps lead to the name: level.section is a place in seclist, counted from 1, and seclist
    // holds the number of the group. With groups 2 and 5 selected, section 2 is group 5, whose
    // name is sectionNames[4].
    for (const levelT &level : result.BGA)
        rows.append({sectionNames[result.seclist[level.section] - 1], level.levelabel, known(level.uas.first),
                     known(level.uas.last)});
    setRows(grid, {"Section", "Level", "First UA", "Last UA"}, rows);
}

void uareprofillgrid(MarkGrid &grid, const Result &result) {
    grid.setMarks(sectionTable(result, result.BGL));
}

void fillrealarcsgrid(ResultGrid &grid, const Result &result) {
    QList<Row> rows;
    // Each row stands for two neighbouring associations, so four associations give three rows: 4
    // over 3, 3 over 2 and 2 over 1. A single association gives none.
    for (int u = result.BGI.size() - 1; u >= 1; --u)
        rows.append({u + 1, u, realArcs(result.BGI, result.taxa, u)});
    setRows(grid, {"UA above", "UA below", "Frequency"}, rows);
}

MarkTable uaTable(const Result &result, const QStringList &names, bool sorted, bool discontinuities) {
    const int count = result.taxa.size();
    // Maps a column to its taxon. Headings and marks must both go through it, or sorting would put
    // names over the wrong columns.
    const num::TarrayI taxa = sorted ? uasort(result.BGI, count) : num::numbersUpTo(count);
    QStringList headings, N, D;
    for (const int t : taxa) headings.append(names[t - 1]);
    // Runs downwards like fromTheTop, because N and D are matched to the table by position.
    for (int u = result.BGI.size(); u >= 1; --u) {
        N.append(QString::number(result.BGI[u].count()));
        // The lowest association has none beneath it to compare with; its empty text keeps D as
        // long as N.
        D.append(u > 1 ? generalNumber(dissimilarity(result.BGI, u), 4) : QString());
    }
    const auto mark = [&](int u, int column) {
        const Membership code = result.uar2[u][taxa[column]];
        if (code == Membership::Absent) return Presence::White;
        if (code == Membership::Unmerged) return Presence::Grey;
        // Inferred presences are crossed only on request; otherwise they look like the remaining
        // codes, black.
        return code == Membership::Inferred && discontinuities ? Presence::Crossed : Presence::Black;
    };
    return {"UA", fromTheTop(result.BGI.size(), headings, mark), false, {{"N", 40, N}, {"D", 64, D}}};
}

MarkTable cliqueTable(const Result &result, const QStringList &names) {
    QStringList labels;
    // Prepending turns the labels round, so that the last clique's label comes first, as its row
    // does.
    for (const Clique &clique : result.BGE) labels.prepend(clique.levelabel);
    const auto mark = [&](int k, int t) {
        return result.BGE[k].taxa.has(t) ? Presence::Black : Presence::White;
    };
    return {{}, fromTheTop(result.BGE.size(), names, mark), false, {{{}, 140, labels}}};
}

MarkTable sectionTable(const Result &result, const num::TarrayII &codes) {
    // The code itself is the index, so the matrix may hold nothing but 0, 1 and 2.
    constexpr Presence marks[] = {Presence::White, Presence::Grey, Presence::Black};
    QStringList sections;
    for (const int section : result.seclist) sections.append(QString::number(section));
    // Column s of the codes belongs to the s-th entry of seclist, and the headings show the group
    // numbers held there.
    return {{}, fromTheTop(codes.rows(), sections, [&](int u, int s) { return marks[codes[u][s]]; }), true};
}

} // namespace stratigraphy::unitary
