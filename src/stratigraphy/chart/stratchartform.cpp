/*
 * Shows the document's chart as a picture with its controls, edits it and exports it. Edits from
 * the top bar and the panels go through change, which alters a copy of the shown chart and hands
 * it to the document; refresh then reads the document again and renews controls and picture.
 * `chart` is thus only the usable form of what the document holds. execute gives the chart the
 * selected columns, and restore fetches the columns of a chart that came from a file; both end in
 * showOn. Panel controls and chart.panels correspond by index.
 */
#include "stratigraphy/chart/stratchartform.h"

#include "dialogs/dialogs.h"
#include "graphics/render/exportgraph.h"
#include "graphics/render/picture.h"
#include "numerics/statistics/descriptive.h"
#include "stratigraphy/chart/chartdrawing.h"
#include "stratigraphy/chart/chartlayout.h"
#include "stratigraphy/chart/spanel.h"
#include "windows/changenotice.h"
#include "windows/columnroles.h"
#include "windows/selecteddata.h"
#include "windows/workspace.h"

#include <QBoxLayout>
#include <QClipboard>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QPainter>
#include <QScrollArea>
#include <QScrollBar>

namespace stratigraphy {

// The chart's picture, enlarged or reduced as it is.
class ChartView : public QWidget {
public:
    // Null when the chart is too large to draw, which change, saveAs and showOn test.
    QImage bitmap;
    double chartscale = 1;

    // Must follow a change of `bitmap` or `chartscale`. The update is needed because a resize to
    // the same size repaints nothing.
    void fit() {
        resize((bitmap.deviceIndependentSize() * chartscale).toSize());
        update();
    }

private:
    void paintEvent(QPaintEvent *) override {
        QPainter painter(this);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.scale(chartscale, chartscale);
        painter.drawImage(0, 0, bitmap);
    }
};

namespace {

constexpr const char *tooLarge = "The chart is too large to draw";

Document &document() { return workspace().document; }

// A field that was emptied leaves the setting alone, and the refresh after the edit puts the old
// value back into it.
template <class T> void takeUnlessEmpty(const TypedField<T> *field, T &setting) {
    if (!field->text().trimmed().isEmpty()) setting = field->value();
}

QString sideComplaint(const QString &name) {
    return "The " + name + " must be a whole number from 1 to " + QString::number(largestSide);
}

// Levels below the sea may run from 0 to -290: these grow upwards.
bool areDepths(const Tcolumn &levels) {
    // Depths 0, 10 and 20 add up to 30 and pass; 0 and -290 add up to less than zero and don't,
    // whatever the column's name.
    return levels.name.trimmed().startsWith("Depth", Qt::CaseInsensitive)
        && num::total(knownvalues(levels.vec)) >= 0;
}

// Such a chart has panels but no columns yet. It ceases to count as one when restore has stored it
// with its columns.
bool isFromFile(const StratChart &chart) { return !chart.panels.isEmpty() && !chart.columns; }

} // namespace

TstratchartForm::TstratchartForm() : OptionsWindow("Stratigraphic chart", Closing::Hides) {
    auto *chartArea = new QScrollArea, *panelArea = new QScrollArea;
    chartArea->setWidget(view = new ChartView);
    panelArea->setWidgetResizable(true);
    panelArea->setWidget(new QWidget);
    panelRow = new QHBoxLayout(panelArea->widget());
    panelRow->setContentsMargins(0, 0, 0, 0);
    // Panels are inserted before this stretch, which keeps them to the left.
    panelRow->addStretch();
    // A temporary panel is measured, and the scroll bar's height added, so that the bar doesn't
    // cover the controls.
    panelArea->setFixedHeight(Tspanel(0).sizeHint().height()
                              + panelArea->horizontalScrollBar()->sizeHint().height()
                              + 2 * panelArea->frameWidth());

    auto *layout = new QVBoxLayout(this);
    layout->addLayout(makeTopBar());
    layout->addWidget(chartArea, 1);
    layout->addWidget(changeNotice = new ChangeNotice);
    layout->addWidget(rowsLabel = new OneLineLabel);
    layout->addWidget(panelArea);
    resize(1000, 780);

    connect(&document(), &Document::opened, this, [this] { guarded([this] { restore(); }); });
    connect(&document(), &Document::replaced, this, [this] {
        const StratChart &next = document().state().chart;
        // A chart equal to the shown one needs no drawing, and one from a file waits for restore
        // to find its columns.
        if (next != chart && !isFromFile(next)) guarded([this] { refresh(); });
    });
}

QLayout *TstratchartForm::makeTopBar() {
    auto *bar = new QHBoxLayout;
    bar->addWidget(addPanel());
    button("Add panel", {[this] { addgraph(); }});
    button("Zoom in", {[this] { zoom(1.25); }});
    button("Zoom out", {[this] { zoom(1 / 1.25); }});

    bar->addWidget(addPanel());
    bottomlevelEdit =
        number("Bottom level:", 0,
               changes([this](StratChart &c) { takeUnlessEmpty(bottomlevelEdit, c.bottomlevel); }));
    toplevelEdit = number("Top level:", 0,
                          changes([this](StratChart &c) { takeUnlessEmpty(toplevelEdit, c.toplevel); }));
    depthCheck = check("Levels are depths", changes([this](StratChart &c) {
                           c.depthaxis = depthCheck->isChecked();
                           bracketlevels(c);
                       }));

    bar->addWidget(addPanel());
    heightEdit = count("Chart height:", 1,
                       changes([this](StratChart &c) { takeUnlessEmpty(heightEdit, c.chartheight); }))
                     .range(1, largestSide)
                     .complaint(sideComplaint("height"));
    leveltickSpinBox = spin("Level tick marks", 1, mostTicks,
                            changes([this](StratChart &c) { c.leveltick = leveltickSpinBox->value(); }));

    bar->addWidget(addPanel());
    FontNamePicker1 = choice<QString>(
        "Font", {}, changes([this](StratChart &c) { c.fontname = FontNamePicker1->value(); }));
    FontSizePicker1 =
        decimalSpin("Font size", {.lowest = 1, .highest = largestFont, .value = 9, .step = 1}, 1,
                    changes([this](StratChart &c) { c.fontsize = FontSizePicker1->value(); }));

    bar->addStretch();
    bar->addWidget(addPanel());
    format = choice("Format", numberedItems(graphFormatNames()), {[this] { formatChosen = true; }});
    button("Save as...", {[this] { saveAs(); }});
    bar->addWidget(addPanel());
    button("Copy", {[this] { QGuiApplication::clipboard()->setImage(view->bitmap); }});
    button("Close", {[this] { close(); }});
    return bar;
}

// ---- Commands ----

void TstratchartForm::execute() {
    if (auto selected = getcolumns()) showOn(std::move(*selected));
}

// Selects the stored chart's columns in the sheet and reads them as if the user had chosen them.
// If nothing can be read, the stored chart is shown as it is.
void TstratchartForm::restore() {
    if (!isFromFile(document().state().chart)) return;
    const StratChart stored = reopenedChart(document().state().chart, document().sheet());
    document().setChart(stored);
    QList<int> columns;
    for (const Tcolumn &column : stored.columns->columnlist) columns.append(column.colnum);
    document().select(columns.isEmpty() ? Selection() : Selection::ofColumns(document().sheet(), columns));
    auto selected = getcolumns();
    if (!selected) return refresh();
    // Panels refer to columns by position, so the chart's own order must return. If it lists sheet
    // columns 5 and 2, indexOf gives 0 and 1, and column 5 comes first again.
    std::ranges::sort(selected->columnlist, {},
                      [&](const Tcolumn &column) { return columns.indexOf(column.colnum); });
    showOn(std::move(*selected));
}

void TstratchartForm::showOn(Tcolumns columns) {
    document().setChart(withColumns(document().state().chart, std::move(columns), document().sheet()));
    // Both are set before refresh, which compares columnsRead with the chart's columns to decide
    // whether `read` describes them.
    read = ReadColumns::selected();
    columnsRead = document().state().chart.columns;
    refresh();
    show();
    bringToFront();
    if (view->bitmap.isNull()) dialogs().error(tooLarge);
    // New columns may be complained about once more.
    complained = false;
    complain();
}

void TstratchartForm::addgraph() {
    if (!chart.columns) execute(); // another document has been opened
    if (!chart.columns) return;
    change([](StratChart &c) {
        c.panels.append(StratPanel());
        // Only the first panel can turn the depth axis on and brackets the levels; later ones
        // extend the levels there are.
        if (c.panels.size() > 1) return extendlevels(c);
        if (const Tcolumn *levels = columnAt(c, c.panels.first().depth))
            c.depthaxis = c.depthaxis || areDepths(*levels);
        bracketlevels(c);
    });
}

void TstratchartForm::editPanel(int index, const StratPanel &panel) {
    change([&](StratChart &c) {
        // An emptied width leaves the copy as it was, so the refresh brings the former width back.
        if (panel.width.trimmed().isEmpty()) return;
        if (!readSide(panel.width)) throw Refusal{sideComplaint("width")};
        // The panel is stored first and its old level column compared with the new one; only
        // another column calls for new level limits.
        if (std::exchange(c.panels[index], panel).depth != panel.depth) bracketlevels(c);
    });
}

// The settings change places while the controls stay. A move beyond either end does nothing.
void TstratchartForm::movePanel(int index, int by) {
    change([&](StratChart &c) {
        if (index + by >= 0 && index + by < c.panels.size()) c.panels.swapItemsAt(index, index + by);
    });
}

void TstratchartForm::deletePanel(int index) {
    change([&](StratChart &c) {
        c.panels.removeAt(index);
        bracketlevels(c);
    });
}

void TstratchartForm::zoom(double factor) {
    // The limit is tested before the step, so a scale just under 50 can still grow to nearly 62.5.
    if (factor > 1 ? view->chartscale > 50 : view->chartscale < 0.02) return;
    view->chartscale *= factor;
    view->fit();
}

void TstratchartForm::saveAs() {
    if (view->bitmap.isNull()) throw Refusal{tooLarge};
    // The list's values are one above those of GraphFormat.
    auto chosen = static_cast<GraphFormat>(format->value() - 1);
    const QString path = chooseExportPath(chosen, formatChosen);
    if (path.isEmpty()) return;
    StratChart written = chart;
    // Exported text gets a whole font size, 9.7 becoming 9, in a copy that leaves the shown chart
    // as it is.
    written.fontsize = std::floor(chart.fontsize);
    const auto draw = [&written](GraphBackend &out) {
        redrawchart(written, out);
        return true;
    };
    if (const QString failure = exportdrawing(draw, view->bitmap, path, chosen); !failure.isEmpty())
        throw Refusal{failure};
}

// ---- Changing and showing the chart ----

Effect TstratchartForm::changes(Edit edit) {
    return {[this, edit = std::move(edit)] { change(edit); }};
}

// The edit works on a copy, so a refusal on the way leaves the document untouched. The refresh has
// its own guard and runs in either case, which resets controls that show a refused value.
void TstratchartForm::change(const Edit &edit) {
    guarded([&] {
        StratChart next = chart;
        edit(next);
        // While nothing is drawn, a chart that is still too large is accepted, so that several
        // edits in turn can shrink it.
        if (!view->bitmap.isNull() && !chartsize(next)) throw Refusal{tooLarge};
        document().setChart(next);
    });
    guarded([this] { refresh(); });
    complain();
}

void TstratchartForm::refresh() {
    chart = usable(document().state().chart);
    showSettings();
    showPanels();
    // Emptied first, so that a chart without a size leaves no outdated picture behind.
    view->bitmap = {};
    if (const auto size = chartsize(chart))
        view->bitmap = drawpicture(
            *size, [this](GraphBackend &out) { redrawchart(chart, out); }, qApp->devicePixelRatio());
    view->fit();
    // The pointers are compared, not the contents: columns other than those showOn read get an
    // empty notice and line.
    const ReadColumns shown = chart.panels.isEmpty() || chart.columns != columnsRead ? ReadColumns() : read;
    changeNotice->setRead(shown);
    rowsLabel->setLine(shown.rows());
}

void TstratchartForm::showSettings() {
    heightEdit->setValue(chart.chartheight);
    bottomlevelEdit->setValue(chart.bottomlevel);
    toplevelEdit->setValue(chart.toplevel);
    depthCheck->setChecked(chart.depthaxis);
    leveltickSpinBox->setValue(chart.leveltick);
    FontSizePicker1->setValue(chart.fontsize);
    // The list is filled only when the chart's font isn't in it, as at the first call, since
    // listing the families each time would be wasted work.
    if (FontNamePicker1->findText(chart.fontname) < 0) { // a font that isn't installed keeps its name
        Items<QString> fonts;
        QStringList families = QFontDatabase::families();
        if (!families.contains(chart.fontname)) families.prepend(chart.fontname);
        for (const QString &family : families) fonts.emplace_back(family, family);
        FontNamePicker1->setItems(fonts);
    }
    FontNamePicker1->setValue(chart.fontname);
    settle();
}

void TstratchartForm::showPanels() {
    // Controls are added and dropped only at the end of the row. When the first of three panels is
    // deleted, the third box goes and the other two take over the settings of the panels that
    // remain.
    while (graphs.size() > chart.panels.size()) {
        Tspanel *last = graphs.takeLast();
        // A box on its way out may still end an edit, which must not reach a panel that is gone.
        last->disconnect(this);
        last->setParent(nullptr);
        last->deleteLater(); // its own button may be calling
    }
    for (int index = static_cast<int>(graphs.size()); index < chart.panels.size(); ++index) {
        auto *controls = graphs.emplace_back(new Tspanel(index));
        panelRow->insertWidget(index, controls);
        // The captured index stays right for as long as the box lives, because boxes never change
        // places.
        connect(controls, &Tspanel::edited, this,
                [=, this](const StratPanel &panel) { editPanel(index, panel); });
        connect(controls, &Tspanel::moved, this, [=, this](int by) { movePanel(index, by); });
        connect(controls, &Tspanel::deleted, this, [=, this] { deletePanel(index); });
    }
    QStringList names;
    // columnAt gives null after the last column, which ends the loop; a name's index is the
    // position that the panels store.
    while (const Tcolumn *column = columnAt(chart, static_cast<int>(names.size())))
        names.append(column->name);
    for (int index = 0; index < graphs.size(); ++index)
        graphs[index]->showSettings(chart.panels[index], names);
}

// A mismatch is reported once until showOn reads columns again, although change calls this after
// every edit. A chart without panels always matches.
void TstratchartForm::complain() {
    const bool matches = std::ranges::all_of(chart.panels, std::bind_front(hasColumns, chart));
    if (!matches && !std::exchange(complained, true))
        dialogs().error("Mismatch between data selection and chart setup");
}

} // namespace stratigraphy
