#include "stratigraphy/conop/conopform.h"

#include "document/columnnames.h"
#include "document/wording.h"
#include "graphics/charts/charts.h"
#include "graphics/viewport.h"
#include "stratigraphy/axes.h"
#include "stratigraphy/typedordefault.h"
#include "windows/selecteddata.h"

#include <QLabel>
#include <QRegularExpression>

namespace stratigraphy::conop {

namespace {

void noteEmptySections(const QStringList &names, const Result &result, num::Task &task) {
    QStringList empty;
    for (int s = 1; s <= result.placings.size(); ++s)
        if (result.placings[s].empty()) empty.append(names[s - 1]);
    if (!empty.isEmpty())
        task.notice("Sections without observed events are left out: " + empty.join(", ").toStdString());
}

// What is left of a column's name without "FAD", "LO" and the like, and what separates these from it.
QString taxonIn(QString name) {
    static const QRegularExpression others("FAD|LAD|[FLH]O|[\\W_]",
                                           QRegularExpression::CaseInsensitiveOption
                                               | QRegularExpression::UseUnicodePropertiesOption);
    return name.remove(others);
}

} // namespace

TconopForm::TconopForm() : Analysis("Constrained optimization") {
    constexpr double aboveZero = std::numeric_limits<double>::min();
    addPage("Control");
    coolstepsEdit = count("Cooling steps", 300).range(2, maximumCount);
    trialsEdit = count("Trials per step", 20);
    tempEdit = number("Initial temperature", 400).range(aboveZero, HUGE_VAL);
    coolEdit = number("Cooling ratio", 95).range(aboveZero, 100);
    randomRadio =
        radios<bool>("Intitial sequence", {{"Random", true}, {"First section", false}}).initially(false);
    button("Compute", recomputes());
    tempLabel = value("Temperature:");
    penaltyLabel = value("Penalty:");

    addPage("Optimization history");
    historyGraph = addGraph();
    historyGraph->graph().xlabeltext = "Cooling step";
    historyGraph->graph().ylabeltext = "T and penalty";
    addPage("Composite ranges");
    rangeGrid = addGrid();
    addPage("Section ranges");
    sectionGraph = addGraph();
    sectionGraph->graph().ylabeltext = "Ranked level";
    sectionCombo = choice<int>("Section:", {}, redraws(&TconopForm::sectionsplot));
}

// An empty column without a name of the user's may be meant as a spacer, and then shifts the pairs after it.
static void warnOfSpacer(const Tmyarray &levels) {
    for (int j = 1; j < levels.numcolumns; ++j)
        if (std::ranges::all_of(levels.arr.column(j), num::isMissing)
            && hasDefaultName(workspace().document.sheet(), levels.datacolnums[j]))
            return notice("The empty column " + levels.colnames[j - 1]
                          + " counts as a first or last appearance. Remove it if it is a spacer");
}

static void warnOfDepths(const num::TarrayDD &levels) {
    int ranges = 0, upsideDown = 0;
    for (int section = 1; section <= levels.rows(); ++section)
        for (int fad = 1; fad < levels.columns(); fad += 2) {
            const double first = levels[section][fad], last = levels[section][fad + 1];
            if (!isObserved(first) || !isObserved(last) || first == last) continue;
            ++ranges;
            upsideDown += first > last;
        }
    if (2 * upsideDown > ranges)
        notice(
            "In " + QString::number(upsideDown) + " of " + counted(ranges, "range")
            + " the first level exceeds the last, but levels count upwards. If these are depths, write ? where 0 "
              "means not found, then subtract them from a larger number; else exchange the columns of each taxon");
}

std::optional<Tmyarray> TconopForm::read() {
    auto arr = getarray({EmptyColumns::Paired});
    if (!arr) return std::nullopt;
    const int taxa = arr->numcolumns / 2;
    int observed = 0;
    for (int taxon = 1; taxon <= taxa; ++taxon) {
        bool found = false;
        for (const int event : {2 * taxon - 1, 2 * taxon})
            for (const double level : arr->arr.column(event)) {
                if (level < 0) return refuse("Levels can not be negative");
                found = found || isObserved(level);
            }
        observed += found;
    }
    if (observed < 2) return refuse("At least 2 taxa with observed levels required");
    showRoles({{"first appearance", arr->colnames.mid(0, 1)},
               {"last appearance", arr->colnames.mid(1, 1)},
               {"others", arr->colnames.mid(2, 2 * taxa - 2)}},
              QString::number(taxa) + " taxa");
    warnOfSpacer(*arr);
    warnOfDepths(arr->arr);
    if (arr->numrows > 20) dialogs().warning(QString::number(arr->numrows) + " sections - will be slow!");
    if (arr->numcolumns > 75) dialogs().warning(QString::number(taxa) + " taxa - will be slow!");
    return arr;
}

void TconopForm::takeNewData() {
    keepWithoutResults();
    sectionCombo->setItems(numberedItems(data().rownames));
    tempLabel->setText("-");
    penaltyLabel->setText("-");
}

void TconopForm::compute() {
    const Options options{typedOrDefault(coolstepsEdit, "cooling steps", 300),
                          typedOrDefault(trialsEdit, "trials per step", 100),
                          typedOrDefault(tempEdit, "initial temperature", 400),
                          typedOrDefault(coolEdit, "cooling ratio", 95) / 100, randomRadio->value()};
    run(
        [options](const Tmyarray &sections, num::Task &task) {
            Result found = simana(sections.arr, options, task);
            noteEmptySections(sections.rownames, found, task);
            return found;
        },
        [this](Result found) {
            result = std::move(found);
            const double inLastStep = result.Thistory[result.Thistory.size() - 1];
            tempLabel->setText(generalNumber(inLastStep, 4));
            penaltyLabel->setText(resultNumber(result.BSTPEN));
            optimplot();
            fillrangegrid();
            sectionsplot();
        });
}

QStringList TconopForm::taxonNames() const {
    QStringList names;
    for (int column = 0; column + 1 < data().numcolumns; column += 2) names.append(data().colnames[column]);
    return names;
}

void TconopForm::optimplot() {
    grcontext &g = historyGraph->begin();
    addindexline(g, red, result.Thistory, TStrokeDash::Dash);
    addindexline(g, blue, result.Phistory);
    autoscale(g, Rounded::None);
    const double largest = std::max(result.Thistory[1], result.Phistory[1]);
    setlineary(g, -0.03 * largest, 1.03 * largest); // else the frame hides a penalty that never falls
    historyGraph->draw();
}

void TconopForm::fillrangegrid() {
    const auto position = [this](int event) {
        return result.BSTPRM[event] ? result.BSTPRM[event] : ResultCell();
    };
    const QStringList names = taxonNames();
    const auto bothNames = [&](qsizetype taxon) {
        const QString &first = names[taxon - 1], last = data().colnames[2 * taxon - 1];
        return taxonIn(last).isEmpty() || taxonIn(first) == taxonIn(last) ? first : listed({first, last});
    };
    rangeGrid->setSize(static_cast<int>(names.size()) + 1, 3);
    rangeGrid->setRow(0, {"Taxon", "FAD", "LAD"});
    for (int taxon = 1; taxon <= names.size(); ++taxon)
        rangeGrid->setRow(taxon, {bothNames(taxon), position(2 * taxon - 1), position(2 * taxon)});
}

void TconopForm::sectionsplot() {
    grcontext &g = sectionGraph->begin();
    const num::TarrayD &levels = result.placings[sectionCombo->value()];
    for (int taxon = 1; 2 * taxon <= levels.size(); ++taxon) {
        const double fad = levels[2 * taxon - 1], lad = levels[2 * taxon];
        if (fad != lad)
            addline(g, Layer::Data, blue, taxon, fad, taxon, lad);
        else if (!num::isMissing(fad))
            addpoint(g, Layer::Data, blue, taxon, fad);
    }
    autoscale(g, Rounded::None);
    setCategoryAxis(g, taxonNames());
    sectionGraph->draw();
}

} // namespace stratigraphy::conop
