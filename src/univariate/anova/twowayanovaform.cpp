#include "univariate/anova/twowayanovaform.h"

#include "dialogs/dialogs.h"
#include "document/wording.h"
#include "univariate/anova/anovaviews.h"
#include "windows/resulttext.h"
#include "windows/unfitselection.h"

namespace univariate {

namespace {

QString cellName(const Tmyarray &arr, int a, int b) {
    return arr.group1names[a - 1] + "-" + arr.group2names[b - 1];
}

// Names the first empty cell of crossed factors, where some levels of each occur with several of the other.
QString emptyCells(const Tmyarray &arr) {
    const num::Vector<DesignCell> cells = designCells(twoFactorData(arr));
    const int a = arr.numgroups1, b = arr.numgroups2;
    if (cells.size() <= std::max(a, b)) return "One or more groups is empty, perhaps try nested ANOVA";
    int full = 0; // cells before it, which are in the order of their levels
    while (full < cells.size() && cells[full + 1].a == full / b + 1 && cells[full + 1].b == full % b + 1)
        ++full;
    const qint64 others = qint64(a) * b - cells.size() - 1;
    return "One or more groups is empty: " + cellName(arr, full / b + 1, full % b + 1)
         + (others > 0 ? QString(" and %1 more").arg(others) : QString());
}

} // namespace

TtwowayANOVAForm::TtwowayANOVAForm() : Analysis("Two-way ANOVA") {
    addPage("Two-way ANOVA");
    anova_HTMLText = addText();
    anovaCombo = choice<TwoWayModel>("Model:",
                                     {{"Fixed effects", TwoWayModel::fixed},
                                      {"Random effects", TwoWayModel::random},
                                      {"Nested", TwoWayModel::nested}},
                                     recomputes());
    means = std::make_unique<MeansTab>(*this);
    addPage("Tukey's post-hoc");
    posthocGrid = addGrid();
    posthocGrid->setUndefined("N/A");
    placeOptionsAbove();
    posthocCombo = choice<PostHoc>("Compare:",
                                   {{"Factor A, p values", PostHoc::pOfA},
                                    {"Factor A, Q values", PostHoc::qOfA},
                                    {"Factor B, p values", PostHoc::pOfB},
                                    {"Factor B, Q values", PostHoc::qOfB},
                                    {"Interactions", PostHoc::interactions}},
                                   redraws(&TtwowayANOVAForm::fillposthoc));
}

std::optional<Tmyarray> TtwowayANOVAForm::read() {
    const QString shape = "Must have at least 4 rows and exactly 3 columns (two group columns, one data)";
    auto arr = getgrouped({.groupColumns = 2, .otherGroupColumns = shape});
    if (!arr) return std::nullopt;
    if (arr->numcolumns != 1) return refuse(unfitColumns(shape));
    return withcompleterows(*arr, {4, shape});
}

void TtwowayANOVAForm::compute() {
    run([model = anovaCombo->value()](const Tmyarray &arr,
                                      num::Task &task) { return twoanova(twoFactorData(arr), model, task); },
        [this, needsMeans = hasNewData() || state.isEmptied()](TwoWayAnova result) {
            anova = std::move(result);
            anova_HTMLText->setText(anova.emptyCells ? "FAIL" : anovaText());
            fillposthoc();
            showRoles(anovaCombo->value() == TwoWayModel::nested
                          ? QStringList{"data", "larger units", "smaller units within them"}
                          : QStringList{"data", "factor A", "factor B"},
                      {data().colnames[0], data().group1name, data().group2name});
            if (needsMeans) means->show(data());
            if (anova.emptyCells) dialogs().error(emptyCells(data()));
        });
}

QString TtwowayANOVAForm::anovaText() const {
    const QString a = data().group1name, b = data().group2name;
    SourceTable table;
    table.effect(a + ":", anova.a);
    if (anovaCombo->value() == TwoWayModel::nested)
        table.effect(b + "(" + a + "):", anova.b);
    else
        table.effect(b + ":", anova.b).effect("Interaction:", anova.interaction);
    table.error("Within:", anova.within).total("Total:", anova.total);
    if (anovaCombo->value() != TwoWayModel::random) return table.text();

    ResultText text(150, 6, "N/A");
    text.line(table.text());
    if (!anova.components)
        return text.line("Unbalanced design (unequal N), components of variance not available");
    const auto label = [](const QString &name) { return "<b>Var(" + escaped(name) + "):</b>"; };
    return text.line("<b>Components of variance:</b>")
        .line(label(a), anova.components->a)
        .line(label(b), anova.components->b)
        .line(label(a + " x " + b), anova.components->interaction)
        .line(label("error"), anova.components->error);
}

void TtwowayANOVAForm::fillposthoc() {
    using enum PostHoc;
    const PostHoc shown = posthocCombo->value();
    posthocGrid->setSize(0, 0);
    if (anova.levelsOfA.p.empty()) return noticeOn(posthocGrid, {});

    const bool hasOtherError = anovaCombo->value() == TwoWayModel::random && shown != interactions;
    noticeOn(
        posthocGrid,
        inSentences({hasOtherError ? "These tests take the variance within cells as their error, not the "
                                     "interaction as the ANOVA does"
                                   : "",
                     !anova.orthogonal && shown != interactions
                         ? "The cells differ in size, so these means may differ by the other factor, too"
                         : ""}));
    posthocGrid->hideHeaderColumn(shown == interactions);
    if (shown == interactions) return fillinteractions();

    const bool ofA = shown == pOfA || shown == qOfA;
    const TukeyTable &levels = ofA ? anova.levelsOfA : anova.levelsOfB;
    const num::TarrayDD &values = shown == pOfA || shown == pOfB ? levels.p : levels.q;
    showPairs(*posthocGrid, ofA ? data().group1names : data().group2names, values, values,
              [p = levels.p](int i, int j) { return i == j ? 0 : colorOfp(p[i][j]); });
}

void TtwowayANOVAForm::fillinteractions() {
    const auto name = [this](const DesignCell &cell) { return cellName(data(), cell.a, cell.b); };
    posthocGrid->setSize(anova.cells.size() + 1, 4);
    posthocGrid->setRow(0, {"Q", "p"}, 2);
    for (int row = 1; row <= anova.cells.size(); ++row) {
        const CellComparison &pair = anova.cells[row];
        posthocGrid->setRow(row, {name(pair.first), name(pair.second), {pair.q, 4}, {pair.p, 4}});
        posthocGrid->setCellColor(row, 3, colorOfp(pair.p));
    }
}

} // namespace univariate
