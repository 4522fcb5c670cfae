#include "windows/optionswindow.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"

#include <QGroupBox>
#include <QLabel>
#include <QVBoxLayout>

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
        auto *text = new QLabel(label);
        text->setBuddy(option);
        options->addWidget(text, row, 0);
        options->addWidget(option, row, 1);
    }
    panel->show();
    if (effect.computes) computingOptions.append(option);
}

QCheckBox *OptionsWindow::check(const QString &caption, Effect effect) {
    auto *option = new QCheckBox(caption);
    placeOption({}, option, effect);
    if (effect.action) connect(option, &QCheckBox::clicked, this, effect.action);
    return option;
}

QRadioButton *OptionsWindow::radio(const QString &caption, Effect effect) {
    auto *option = new QRadioButton(caption);
    placeOption({}, option, effect);
    const auto siblings =
        option->parentWidget() ? option->parentWidget()->findChildren<QRadioButton *>() : QList{option};
    if (siblings.first() == option) option->setChecked(true);
    if (effect.action) connect(option, &QRadioButton::clicked, this, effect.action);
    return option;
}

QComboBox *OptionsWindow::choice(const QString &label, const QStringList &items, Effect effect) {
    auto *option = new QComboBox;
    option->addItems(items);
    option->setMaximumWidth(200); // also for names from the sheet
    placeOption(label, option, effect);
    if (effect.action) connect(option, &QComboBox::activated, this, effect.action);
    return option;
}

QLineEdit *OptionsWindow::field(const QString &label, const QString &text, Effect effect) {
    auto *option = new QLineEdit(text);
    option->setMaximumWidth(100);
    placeOption(label, option, effect);
    if (effect.action)
        connect(option, &QLineEdit::editingFinished, this, [option, action = effect.action] {
            if (!option->isModified()) return;
            option->setModified(false);
            action();
        });
    return option;
}

// Every change by the user ends as an edit does, also by the arrows, the keys and the wheel.
class SpinBox : public QSpinBox {
    void stepBy(int steps) override {
        QSpinBox::stepBy(steps);
        emit editingFinished();
    }
};

QSpinBox *OptionsWindow::spin(const QString &label, int lowest, int highest, Effect effect) {
    auto *option = new SpinBox;
    option->setRange(lowest, highest);
    placeOption(label, option, effect);
    if (effect.action)
        connect(option, &QSpinBox::editingFinished, this,
                [option, action = effect.action, last = option->value()]() mutable {
                    if (std::exchange(last, option->value()) != option->value()) action();
                });
    return option;
}

ValueSlider *OptionsWindow::slider(const QString &label, const SliderRange &range, Effect effect) {
    auto *option = new ValueSlider(label, range);
    placeOption({}, option, effect);
    if (effect.action) connect(option, &ValueSlider::changed, this, effect.action);
    return option;
}

QPushButton *OptionsWindow::makeButton(const QString &caption, const Effect &effect) {
    auto *option = new QPushButton(caption);
    option->setAutoDefault(false);
    connect(option, &QPushButton::clicked, this, effect.action);
    return option;
}

QPushButton *OptionsWindow::button(const QString &caption, Effect effect) {
    QPushButton *option = makeButton(caption, effect);
    placeOption({}, option, effect);
    return option;
}

QPushButton *OptionsWindow::buttonBeside(const QString &caption, Effect effect) {
    QPushButton *option = makeButton(caption, effect);
    options->addWidget(option, options->rowCount() - 1, 2);
    if (effect.computes) computingOptions.append(option);
    return option;
}

QLabel *OptionsWindow::value(const QString &label) {
    auto *text = new QLabel;
    text->setTextInteractionFlags(Qt::TextSelectableByMouse);
    placeOption(label, text, {});
    return text;
}

QGroupBox *OptionsWindow::group(const QString &caption, const std::function<void()> &addOptions) {
    auto *box = new QGroupBox(caption);
    placeOption({}, box);
    QGridLayout *outside = std::exchange(options, new QGridLayout(box));
    addOptions();
    options = outside;
    return box;
}

void OptionsWindow::showEvent(QShowEvent *event) {
    auto *field = findChild<QLineEdit *>();
    if (field && !focusWidget()) field->setFocus(); // to be typed into at once
    Window::showEvent(event);
}

void OptionsWindow::pauseComputing() {
    focused = focusWidget();
    for (QWidget *option : computingOptions) {
        if (!option->isEnabled()) continue;
        option->setEnabled(false);
        paused.append(option);
    }
}

void OptionsWindow::resumeComputing() {
    for (QWidget *option : std::exchange(paused, {})) option->setEnabled(true);
    if (focused) std::exchange(focused, nullptr)->setFocus();
}

// ---- Reading fields ----

std::optional<int> OptionsWindow::count(const QLineEdit *field, int lowest, int highest) {
    const auto value = readInteger(field->text().trimmed());
    if (value && *value >= lowest && *value <= highest) return value;
    dialogs().error("Invalid numerical value");
    return std::nullopt;
}

std::optional<double> OptionsWindow::number(const QLineEdit *field) {
    const auto value = readNumber(field->text().trimmed());
    if (!value) dialogs().error("Invalid numerical value");
    return value;
}
