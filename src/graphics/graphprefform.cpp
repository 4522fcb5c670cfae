/*
 * Shows a graph's settings in a window of controls and writes changes back at once. Each control
 * comes with a loader that copies the graph's value into it and a handler that changes the graph
 * and has the view draw. The view's drawn signal runs all loaders again, so a loader must never
 * set off a handler, or drawing would start itself anew. Buttons and error messages go through
 * inDialog, which puts off the form's deletion while a dialog is open.
 */
#include "graphics/graphprefform.h"

#include "dialogs/dialogs.h"
#include "dialogs/guard.h"
#include "document/numbertext.h"
#include "graphics/decimalspinbox.h"
#include "graphics/render/exportgraph.h"
#include "graphics/viewport.h"
#include "numerics/rounding.h"

#include <QCheckBox>
#include <QComboBox>
#include <QFontComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QScopedValueRollback>
#include <QSignalBlocker>
#include <QVBoxLayout>

#include <utility>

// The form is a window of its own but a child of the view, which therefore deletes it. It works on
// the view's graph by reference and keeps no copy of the settings.
TgraphprefForm::TgraphprefForm(GraphView &view) : QWidget(&view, Qt::Window), view(view), g(view.graph()) {
    setWindowTitle("Graph preferences");
    auto *left = new QWidget, *middle = new QWidget, *right = new QWidget;
    auto *columns = new QHBoxLayout(this);
    for (QWidget *column : {left, middle, right}) {
        (new QVBoxLayout(column))->setContentsMargins(0, 0, 0, 0);
        columns->addWidget(column);
    }
    addAppearance(left);
    addSize(left);
    addAxes(middle);
    addColorMap(middle);
    addViewport(right);
    addExport(right);

    auto *closeButton = new QPushButton("Close");
    // Closing only hides the form, so its controls go on following the graph.
    connect(closeButton, &QPushButton::clicked, this, &QWidget::hide);
    right->layout()->addWidget(closeButton);
    // The stretch has to come after the last group and button, to push them to the top of their
    // column.
    for (QWidget *column : {left, middle, right}) static_cast<QVBoxLayout *>(column->layout())->addStretch(1);

    connect(&view, &GraphView::drawn, this, &TgraphprefForm::init);
    init();
}

// The controls are deleted by the base class after this body has run, so their connections to the
// form have to be cut here.
TgraphprefForm::~TgraphprefForm() {
    // A field that loses the keyboard from here on would change a graph that is destroyed already.
    for (QWidget *child : findChildren<QWidget *>()) child->disconnect(this);
}

// Runs after each drawing, including those that a control of this form has caused.
void TgraphprefForm::init() {
    for (const auto &load : loaders) load();
}

// May delete the form before it returns, so a caller must not touch it afterwards. With a dialog
// open it only leaves a note, and inDialog finishes the work.
void TgraphprefForm::leave() {
    leaving = true;
    if (!dialogOpen) delete this;
}

void TgraphprefForm::inDialog(const std::function<void()> &action) {
    {
        // The rollback restores the former value rather than false: when one call runs inside
        // another, dialogOpen stays true until the outer one ends. The test below therefore has to
        // stand after this block.
        const QScopedValueRollback open(dialogOpen, true);
        guarded(action);
    }
    if (leaving && !dialogOpen) deleteLater(); // the control that was used is still at work
}

// ---- Controls ----

void TgraphprefForm::group(QWidget *column, const QString &caption) {
    auto *box = new QGroupBox(caption);
    // place puts its controls into this grid until the next call of group, so a group has to be
    // opened before its first control.
    controls = new QGridLayout(box);
    controls->setColumnStretch(1, 1);
    column->layout()->addWidget(box);
}

void TgraphprefForm::place(const QString &label, QWidget *control) {
    const int row = controls->rowCount();
    // Without a label the control takes both columns.
    if (label.isEmpty()) {
        controls->addWidget(control, row, 0, 1, 2);
        return;
    }
    auto *caption = new QLabel(label);
    caption->setBuddy(control);
    controls->addWidget(caption, row, 0);
    controls->addWidget(control, row, 1);
}

void TgraphprefForm::check(const QString &caption, const std::function<bool()> &read,
                           std::function<void(bool)> write) {
    auto *box = new QCheckBox(caption);
    place({}, box);
    // setChecked does not emit clicked, so this loader needs no blocker.
    loaders.push_back([box, read] { box->setChecked(read()); });
    connect(box, &QCheckBox::clicked, this, [this, write = std::move(write)](bool on) {
        write(on);
        view.draw();
    });
}

void TgraphprefForm::check(const QString &caption, bool grcontext::*field) {
    check(
        caption, [this, field] { return g.*field; }, [this, field](bool on) { g.*field = on; });
}

// Connects a number in the graph to a spin box through read and write, which must be each other's
// inverse, as the value is read back after each drawing.
void TgraphprefForm::spin(const QString &label, double lowest, double highest, int decimals,
                          std::function<double()> read, std::function<void(double)> write) {
    auto *box = new DecimalSpinBox;
    box->setRange(lowest, highest);
    box->setDecimals(decimals);
    box->setKeyboardTracking(false); // a number is complete with Enter or when the field is left
    place(label, box);
    loaders.push_back([box, read = std::move(read)] {
        // setValue emits valueChanged. Without the blocker, loading would write to the graph and
        // draw again. It also means that a value outside the range is cut off in the box alone: a
        // font size of 80 shows as 72 and stays 80 in the graph.
        const QSignalBlocker blocker(box);
        box->setValue(read());
    });
    connect(box, &QDoubleSpinBox::valueChanged, this, [this, write = std::move(write)](double value) {
        write(value);
        view.draw();
    });
}

void TgraphprefForm::text(const QString &label, QString grcontext::*field) {
    auto *edit = new QLineEdit;
    edit->setMinimumWidth(140);
    place(label, edit);
    loaders.push_back([this, edit, field] {
        if (edit->text() != g.*field) edit->setText(g.*field); // else typing would lose its place
    });
    // textEdited comes from typing and not from setText, so the loader cannot set it off.
    connect(edit, &QLineEdit::textEdited, this, [this, field](const QString &text) {
        g.*field = text;
        view.draw();
    });
}

// What is no number changes nothing.
void TgraphprefForm::number(const QString &label, double grcontext::*field) {
    auto *edit = new QLineEdit;
    edit->setMinimumWidth(12 * edit->fontMetrics().horizontalAdvance(u'0'));
    place(label, edit);
    loaders.push_back([this, edit, field] {
        // A number that is still being typed survives a drawing; otherwise the field takes the
        // graph's value, and setText marks it as unmodified again.
        if (!edit->hasFocus() || !edit->isModified()) edit->setText(generalNumber(g.*field));
    });
    connect(edit, &QLineEdit::editingFinished, this, [this, edit, field] {
        // editingFinished comes with Enter and again when the field is left; the second time there
        // is nothing new to read.
        if (!edit->isModified()) return;
        // This has to happen before the message below, which takes the keyboard from the field and
        // could finish the same edit twice.
        edit->setModified(false);
        const QString text = edit->text();
        const auto isSeparator = [](QChar c) { return c == u'.' || c == u','; };
        const auto value = readNumber(text);
        // A number that starts or ends with a separator, such as ".5" or "5,", is turned down too.
        // The test of value stands first, because front and back need a text that is not empty.
        if (!value || isSeparator(text.front()) || isSeparator(text.back()))
            return edit->setText(generalNumber(g.*field));
        // The limits of the colour map match neither axis and so skip the test for exponents.
        const bool alongX = field == &grcontext::xscalestart || field == &grcontext::xscaleend;
        const bool alongY = field == &grcontext::yscalestart || field == &grcontext::yscaleend;
        // The new value has to be in the graph before the test, since holdsitems reads the
        // viewport from there; the former one is kept to undo it.
        const double former = std::exchange(g.*field, *value);
        // Entering 10000 overflows to infinity in pow. An entry of 100 passes that, but with items
        // from 1 to 1000, exponents 0 to 3, it leaves none in view as a start and holdsitems turns
        // it down.
        if (((alongX && g.logx) || (alongY && g.logy))
            && !(std::isfinite(std::pow(10, *value))
                 && holdsitems(g, alongX ? Qt::Horizontal : Qt::Vertical))) {
            g.*field = former;
            edit->setText(generalNumber(former));
            return inDialog([] {
                dialogs().error("On a logarithmic axis this field holds an exponent: 4 stands for 10000");
            });
        }
        // The pixels per unit depend on the viewport, so they are renewed before drawing.
        setscale(g);
        view.draw();
    });
}

void TgraphprefForm::button(const QString &caption, void (TgraphprefForm::*action)()) {
    auto *control = new QPushButton(caption);
    place({}, control);
    // All buttons go through inDialog, as an action may open a dialog during which the view calls
    // leave.
    connect(control, &QPushButton::clicked, this, [this, action] { inDialog([&] { (this->*action)(); }); });
}

// ---- Groups ----

void TgraphprefForm::addAppearance(QWidget *column) {
    group(column, "Appearance");
    check("Colors", &grcontext::colors);
    // Any width other than 1 shows as ticked; a click sets 2 or 1.
    check(
        "Thick lines", [this] { return g.penwidth != 1; }, [this](bool on) { g.penwidth = on ? 2 : 1; });
    check("Filled regions", &grcontext::filledpoly);
    check("Frame", &grcontext::frame);
    check("Point symbols", &grcontext::pointsymbols);
    // The box shows twice the stored size: the default of 1.5 appears as 3.
    spin(
        "Symbol size:", 1, 15, 1, [this] { return 2 * g.symbolsize; },
        [this](double value) { g.symbolsize = value / 2; });
    spin(
        "Font rotation:", 0, 90, 0, [this] { return g.vertfontrotation; },
        [this](double value) { g.vertfontrotation = num::toInt(value); });
    spin(
        "Conc. ellipse %:", 1, 99, 0, [this] { return g.ellipselevel; },
        [this](double value) { g.ellipselevel = value; });

    auto *family = new QFontComboBox;
    family->setMinimumContentsLength(12);
    place("Font", family);
    loaders.push_back([this, family] {
        const QSignalBlocker blocker(family);
        family->setEditText(g.font); // also when it is not installed here
    });
    // textActivated comes from the user's choice, so the setEditText above does not reach this
    // handler.
    connect(family, &QComboBox::textActivated, this, [this](const QString &name) {
        g.font = name;
        view.draw();
    });
    spin(
        "Font size:", 4, 72, 0, [this] { return g.fontsize; }, [this](double value) { g.fontsize = value; });
}

void TgraphprefForm::addViewport(QWidget *column) {
    group(column, "Viewport");
    number("X start:", &grcontext::xscalestart);
    number("X end:", &grcontext::xscaleend);
    number("Y start:", &grcontext::yscalestart);
    number("Y end:", &grcontext::yscaleend);
    button("Equal axes", &TgraphprefForm::equalaxes);
}

void TgraphprefForm::addAxes(QWidget *column) {
    group(column, "Axes");
    check("Grid", &grcontext::grid);
    check("Axes", &grcontext::axes);
    check("Centered axes", &grcontext::centerAx);
    for (const auto &[caption, field] :
         {std::pair{"Log x", &grcontext::logx}, std::pair{"Log y", &grcontext::logy}})
        check(
            caption, [this, field = field] { return g.*field; },
            [this, field = field](bool on) {
                // The switch has to come first, because autoscale takes the bounds as exponents or
                // plain values according to it, and the old viewport is in the other unit.
                g.*field = on;
                // Rounded counts by the items' own axes, so on a flipped graph it is their y that
                // runs horizontally. Both axes are scaled anew, whichever box was clicked.
                autoscale(g, g.flipaxes ? Rounded::Y : Rounded::X); // the horizontal axis
            });
    for (const auto &[label, field] : {std::pair{"Minimal tick marks x:", &grcontext::mintick},
                                       std::pair{"Minimal tick marks y:", &grcontext::mintick2}})
        spin(
            label, 1, 25, 0, [this, field = field] { return g.*field; },
            [this, field = field](double value) { g.*field = num::toInt(value); });
    text("X label:", &grcontext::xlabeltext);
    text("Y label:", &grcontext::ylabeltext);
}

void TgraphprefForm::addSize(QWidget *column) {
    group(column, "Size (pixels)");
    spin(
        "Width:", 1, 2000, 0, [this] { return g.bitmapsize.width(); },
        [this](double value) {
            // The picture is resized as a whole, so the side that is not edited is passed on
            // unchanged.
            view.resizePicture({num::toInt(value), g.bitmapsize.height()});
        });
    spin(
        "Height:", 150, 8000, 0, [this] { return g.bitmapsize.height(); },
        [this](double value) {
            view.resizePicture({g.bitmapsize.width(), num::toInt(value)});
        });
}

void TgraphprefForm::addColorMap(QWidget *column) {
    group(column, "Color map");
    auto *scheme = new QComboBox;
    scheme->addItems({"Cold-hot", "Grayscale", "Flame", "Autumn", "Correlation"});
    place({}, scheme);
    // setCurrentIndex does not emit activated, so loading the scheme does not draw again.
    loaders.push_back([this, scheme] { scheme->setCurrentIndex(g.colorscheme); });
    connect(scheme, &QComboBox::activated, this, [this](int index) {
        g.colorscheme = index;
        view.draw();
    });
    number("Min:", &grcontext::colorscalemin);
    number("Max:", &grcontext::colorscalemax);
}

void TgraphprefForm::addExport(QWidget *column) {
    group(column, "Export");
    exportformat = new QComboBox;
    exportformat->addItems(graphFormatNames());
    // Tells a format the user picked from the one that merely stands first in the list; saveas
    // passes this on to chooseExportPath.
    connect(exportformat, &QComboBox::activated, this, [this] { formatchosen = true; });
    place({}, exportformat);
    button("Save as...", &TgraphprefForm::saveas);
    button("Put in basket", &TgraphprefForm::addtobasket);
}

// ---- Buttons ----

void TgraphprefForm::equalaxes() {
    equalscales(g);
    view.draw();
}

void TgraphprefForm::saveas() {
    // The cast needs graphFormatNames to list the names in the order of GraphFormat.
    auto format = static_cast<GraphFormat>(exportformat->currentIndex());
    const QString path = chooseExportPath(format, formatchosen);
    // Without a path nothing is written and no message appears.
    if (path.isEmpty()) return;
    const QString failure = exportgraph(g, view.bitmap(), path, format);
    if (!failure.isEmpty()) dialogs().error(failure);
}

void TgraphprefForm::addtobasket() {
    const auto name = dialogs().input("Add to basket", "Name of graphic:", g.name);
    if (!name) return;
    // putInBasket is given no name, so the graph has to carry it before the call. It is also what
    // the next dialog offers.
    g.name = *name;
    view.putInBasket();
}
