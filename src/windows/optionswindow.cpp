#include "windows/optionswindow.h"

#include <QLabel>
#include <QListWidget>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// Every change by the user ends as an edit does, also by the arrows, the keys and the wheel.
template <class Base> class SpinBox : public Base {
    void stepBy(int steps) override {
        Base::stepBy(steps);
        emit this->editingFinished();
    }
};

// What the user can change of an option; invalid for a button or a label.
QVariant stateOf(const QWidget *option) {
    if (const auto *box = qobject_cast<const QAbstractButton *>(option))
        return box->isCheckable() ? box->isChecked() : QVariant();
    if (const auto *list = qobject_cast<const QComboBox *>(option)) return list->currentIndex();
    if (const auto *list = qobject_cast<const QListWidget *>(option)) return list->currentRow();
    if (const auto *field = qobject_cast<const QLineEdit *>(option)) return field->text();
    if (const auto *slider = qobject_cast<const ValueSlider *>(option)) return slider->value();
    return option->property("value");
}

void restore(QWidget *option, const QVariant &state) {
    if (!state.isValid()) return;
    if (auto *box = qobject_cast<QAbstractButton *>(option)) return box->setChecked(state.toBool());
    if (auto *list = qobject_cast<QComboBox *>(option)) return list->setCurrentIndex(state.toInt());
    if (auto *field = qobject_cast<QLineEdit *>(option)) return field->setText(state.toString());
    if (auto *slider = qobject_cast<ValueSlider *>(option)) return slider->setValue(state.toDouble());
    option->setProperty("value", state);
}

bool isChoice(const QWidget *option) {
    return qobject_cast<const QComboBox *>(option) || qobject_cast<const QListWidget *>(option)
        || qobject_cast<const QRadioButton *>(option);
}

QList<QRadioButton *> radiosBeside(const QWidget *option) {
    return option->parentWidget()->findChildren<QRadioButton *>(Qt::FindDirectChildrenOnly);
}

} // namespace

// ---- Placing ----

QWidget *OptionsWindow::addPanel() {
    panel = new QWidget;
    panel->hide();
    auto *column = new QVBoxLayout(panel);
    column->setContentsMargins(0, 0, 0, 0);
    options = new QGridLayout;
    options->setColumnStretch(1, 1);
    column->addLayout(options);
    column->addStretch(1);
    return panel;
}

void OptionsWindow::placeOption(const QString &label, QWidget *option, const Effect &effect) {
    const int row = options->rowCount();
    if (label.isEmpty()) {
        options->addWidget(option, row, 0, 1, -1);
    } else {
        auto *text = labels[option] = new QLabel(label);
        text->setTextFormat(Qt::PlainText);
        text->setBuddy(option);
        options->addWidget(text, row, 0);
        options->addWidget(option, row, 1);
    }
    panel->show();
    settled[option] = stateOf(option);
    if (effect.computes) computingOptions.append(option);
    if (isChoice(option) && (effect.computes || !effect.action)) methodOptions.append(option);
}

void OptionsWindow::placeList(const QString &label, QComboBox *list, const Effect &effect) {
    list->setMaximumWidth(200); // also for names from the sheet
    list->setSizeAdjustPolicy(QComboBox::AdjustToContents);
    placeOption(label, list, effect);
    connect(list, &QComboBox::activated, this, [=, this] { act(list, effect); });
}

void OptionsWindow::placeField(const QString &label, QLineEdit *field, const Effect &effect) {
    field->setMaximumWidth(100);
    placeOption(label, field, effect);
    connect(field, &QLineEdit::editingFinished, this, [=, this] {
        if (!field->isModified()) return;
        field->setModified(false);
        act(field, effect);
    });
}

void OptionsWindow::placeSpin(const QString &label, QAbstractSpinBox *spin, const Effect &effect) {
    placeOption(label, spin, effect);
    connect(spin, &QAbstractSpinBox::editingFinished, this, [=, this] {
        if (stateOf(spin) != settled[spin]) act(spin, effect);
    });
}

void OptionsWindow::fillGroup(QGroupBox *box, const std::function<void()> &addOptions) {
    placeOption({}, box);
    QGridLayout *outside = std::exchange(options, new QGridLayout(box));
    addOptions();
    options = outside;
}

// ---- The kinds of options ----

Option<QCheckBox> OptionsWindow::check(const QString &caption, Effect effect) {
    auto *box = new QCheckBox(caption);
    placeOption({}, box, effect);
    connect(box, &QCheckBox::clicked, this, [=, this] { act(box, effect); });
    return option(box);
}

Option<QRadioButton> OptionsWindow::radio(const QString &caption, Effect effect) {
    auto *box = new QRadioButton(caption);
    placeOption({}, box, effect);
    if (radiosBeside(box).first() == box) box->setChecked(true);
    connect(box, &QRadioButton::clicked, this, [=, this] { act(box, effect); });
    return option(box);
}

Option<CountField> OptionsWindow::count(const QString &label, int value, Effect effect) {
    auto *edit = new CountField;
    placeField(label, edit, effect);
    return option(edit).range(1, maximumCount).initially(value);
}

Option<NumberField> OptionsWindow::number(const QString &label, double value, Effect effect) {
    auto *edit = new NumberField;
    placeField(label, edit, effect);
    return option(edit).initially(value);
}

Option<QLineEdit> OptionsWindow::field(const QString &label, const QString &text, Effect effect) {
    auto *edit = new QLineEdit(text);
    placeField(label, edit, effect);
    return option(edit);
}

Option<QSpinBox> OptionsWindow::spin(const QString &label, int lowest, int highest, Effect effect) {
    QSpinBox *box = new SpinBox<QSpinBox>;
    box->setRange(lowest, highest);
    placeSpin(label, box, effect);
    return option(box);
}

Option<QDoubleSpinBox> OptionsWindow::decimalSpin(const QString &label, const SliderRange &range,
                                                  int decimals, Effect effect) {
    QDoubleSpinBox *box = new SpinBox<QDoubleSpinBox>;
    box->setDecimals(decimals);
    box->setRange(range.lowest, range.highest);
    box->setSingleStep(range.step);
    box->setValue(range.value);
    box->setSuffix(range.unit);
    box->setMaximumWidth(120); // also for a wide range
    placeSpin(label, box, effect);
    return option(box);
}

Option<ValueSlider> OptionsWindow::slider(const QString &label, const SliderRange &range, Effect effect) {
    auto *track = new ValueSlider(label, range);
    placeOption({}, track, effect);
    connect(track, &ValueSlider::changed, this, [=, this] { act(track, effect); });
    return option(track);
}

QPushButton *OptionsWindow::makeButton(const QString &caption, const Effect &effect) {
    auto *made = new QPushButton(caption);
    made->setAutoDefault(false);
    connect(made, &QPushButton::clicked, this, [=, this] { act(made, effect); });
    return made;
}

Option<QPushButton> OptionsWindow::button(const QString &caption, Effect effect) {
    QPushButton *made = makeButton(caption, effect);
    placeOption({}, made, effect);
    return option(made);
}

Option<QPushButton> OptionsWindow::buttonBeside(const QString &caption, Effect effect) {
    QPushButton *made = makeButton(caption, effect);
    options->addWidget(made, options->rowCount() - 1, 2);
    if (effect.computes) computingOptions.append(made);
    return option(made);
}

Option<QLabel> OptionsWindow::value(const QString &label) {
    auto *text = new QLabel;
    text->setTextFormat(Qt::PlainText);
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    placeOption(label, text, {});
    return option(text);
}

Option<QLabel> OptionsWindow::nameValue(const QString &label) {
    const Option<QLabel> text = value(label);
    text->setWordWrap(true);
    text->setFixedWidth(120);
    return text;
}

Option<QLabel> OptionsWindow::remark(const QString &text) {
    const Option<QLabel> shown = value({});
    shown->setText(text);
    shown->setWordWrap(true);
    return shown;
}

QLabel *OptionsWindow::valueNamed(const QString &label) const {
    for (const auto &[widget, caption] : labels.asKeyValueRange())
        if (caption->text() == label) return qobject_cast<QLabel *>(widget);
    return nullptr;
}

Option<QGroupBox> OptionsWindow::group(const QString &caption, const std::function<void()> &addOptions) {
    auto *box = new QGroupBox(caption);
    fillGroup(box, addOptions);
    return option(box);
}

// ---- Changes ----

std::function<void()> OptionsWindow::wayBack(QWidget *option) const {
    if (qobject_cast<QRadioButton *>(option))
        for (QWidget *other : radiosBeside(option))
            if (settled.value(other).toBool()) option = other;
    return [option, state = settled.value(option)] { restore(option, state); };
}

// Without results, what an option would go back to has failed as well.
bool OptionsWindow::staysAfterFailure(QWidget *option) const {
    return methodOptions.contains(option) || (emptied && !qobject_cast<QLineEdit *>(option));
}

QVariantList OptionsWindow::chosenMethods() const {
    QVariantList states;
    for (const QWidget *option : methodOptions) states.append(stateOf(option));
    return states;
}

void OptionsWindow::act(QWidget *option, const Effect &effect) {
    if (effect.computes && pausing) return; // a field that loses the keyboard to the pause
    const auto back = wayBack(option);
    if (settled.contains(option)) settled[option] = stateOf(option); // a message box ends an edit once more
    if (effect.computes) {
        rememberBlankValues();
        setBack = staysAfterFailure(option) ? nullptr : back;
        if (effect.action && !guarded(effect.action)) endComputation(false);
    } else if (effect.action && !guarded(effect.action)) {
        back();
        if (stateOf(option).isValid()) failureOf(effect.action); // it left half a drawing
    }
    if (!pausing) setBack = nullptr;
    settle();
}

void OptionsWindow::endComputation(bool succeeded) {
    if (const auto back = std::exchange(setBack, nullptr); back && !succeeded) back();
    if (succeeded)
        acceptResults(); // showing them may have corrected a choice
    else if (!shownMethods.isEmpty() && shownMethods != chosenMethods())
        emptyResults();
    settle();
}

void OptionsWindow::acceptResults() {
    emptied = false;
    shownMethods = chosenMethods();
}

void OptionsWindow::emptyResults() {
    emptied = true;
    clearResults();
}

void OptionsWindow::clearResults() {
    for (const auto &[label, text] : blankValues)
        if (label) label->setText(text);
}

void OptionsWindow::rememberBlankValues() {
    if (!blankValues.isEmpty()) return;
    for (QLabel *label : findChildren<QLabel *>())
        if (label->textInteractionFlags() & Qt::TextSelectableByMouse)
            blankValues.append({label, label->text()});
}

void OptionsWindow::settle() {
    if (mayAskConditions())
        for (const Rule &rule : rules)
            if (rule.widget) guarded([&] { apply(rule); });
    for (auto [option, state] : settled.asKeyValueRange()) state = stateOf(option);
}

void OptionsWindow::apply(const Rule &rule) {
    QWidget *widget = rule.widget, *parent = widget->parentWidget();
    const bool holds = rule.condition();
    if (auto *tabs = qobject_cast<QTabWidget *>(parent ? parent->parentWidget() : nullptr)) {
        const int tab = tabs->indexOf(widget);
        return rule.hides ? tabs->setTabVisible(tab, holds) : tabs->setTabEnabled(tab, holds);
    }
    if (!rule.hides && pausing && computingOptions.contains(widget)) return;
    for (QWidget *part : std::initializer_list<QWidget *>{widget, labels.value(widget)})
        if (part) rule.hides ? part->setVisible(holds) : part->setEnabled(holds);
}

void OptionsWindow::showEvent(QShowEvent *event) {
    settle();
    auto *field = findChild<QLineEdit *>();
    if (field && !focusWidget()) field->setFocus(); // to be typed into at once
    Window::showEvent(event);
}

void OptionsWindow::pauseComputing() {
    pausing = true;
    focused = focusWidget();
    for (QWidget *option : computingOptions) {
        if (option->testAttribute(Qt::WA_ForceDisabled)) continue;
        option->setEnabled(false);
        paused.append(option);
    }
}

void OptionsWindow::resumeComputing() {
    pausing = false;
    for (QWidget *option : std::exchange(paused, {})) option->setEnabled(true);
    if (focused) std::exchange(focused, nullptr)->setFocus();
}
