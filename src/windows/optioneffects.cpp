/*
 * Runs what the options of a window do and keeps the window consistent afterwards. Each option has
 * an entry in `placed`, whose `settled` value is the one from before the user's change. `act`
 * takes that value, tells `state` of the change and runs the action; if it fails, the old value
 * can be put back. `settle` then applies the rules and renews all settled values. Around a
 * computation, the pausing methods disable controls and later give back the keyboard and a click
 * that was lost.
 */
#include "windows/optioneffects.h"

#include "dialogs/dialogs.h"
#include "graphics/valueslider.h"

#include <QGuiApplication>
#include <QLabel>
#include <QListWidget>
#include <QScopedValueRollback>
#include <QTabWidget>

namespace {

// What the user can change of an option; invalid for a button or a label.
QVariant valueOf(const QWidget *option) {
    // A plain push button has no value. Being invalid here is what marks a widget as a button in
    // `act` and `settingsBesideCause`.
    if (const auto *box = qobject_cast<const QAbstractButton *>(option))
        return box->isCheckable() ? box->isChecked() : QVariant();
    if (const auto *list = qobject_cast<const QComboBox *>(option)) return list->currentIndex();
    if (const auto *list = qobject_cast<const QListWidget *>(option)) return list->currentRow();
    if (const auto *field = qobject_cast<const QLineEdit *>(option)) return field->text();
    if (const auto *slider = qobject_cast<const ValueSlider *>(option)) return slider->value();
    // Spin boxes and the like have this property; a widget without it gives an invalid value.
    return option->property("value");
}

void restore(QWidget *option, const QVariant &value) {
    if (!value.isValid()) return;
    if (auto *box = qobject_cast<QAbstractButton *>(option)) return box->setChecked(value.toBool());
    if (auto *list = qobject_cast<QComboBox *>(option)) return list->setCurrentIndex(value.toInt());
    if (auto *field = qobject_cast<QLineEdit *>(option)) return field->setText(value.toString());
    if (auto *slider = qobject_cast<ValueSlider *>(option)) return slider->setValue(value.toDouble());
    option->setProperty("value", value);
}

bool isChoice(const QWidget *option) {
    return qobject_cast<const QComboBox *>(option) || qobject_cast<const QListWidget *>(option)
        || qobject_cast<const QRadioButton *>(option);
}

// The option and its value as the user reads them: "Bootstrap N 999", "Sample 1 Mean 3", "Monte Carlo off".
QString wordsFor(const QWidget *option, const QLabel *label) {
    const auto *group = qobject_cast<const QGroupBox *>(option->parentWidget());
    QString name = group ? group->title() + u' ' : QString();
    if (label) name += label->text();
    name.remove(u':');
    QString value = option->property("text").toString();
    if (const auto *radio = qobject_cast<const QRadioButton *>(option)) {
        // Of a group of radio buttons only the chosen one is named.
        if (!radio->isChecked()) return {};
    } else if (const auto *box = qobject_cast<const QAbstractButton *>(option)) {
        // A check box speaks for itself, so the title of its group is left out.
        return value + (box->isChecked() ? " on" : " off");
    } else if (const auto *list = qobject_cast<const QComboBox *>(option)) {
        value = list->currentText();
    } else if (const auto *rows = qobject_cast<const QListWidget *>(option)) {
        value = rows->currentItem() ? rows->currentItem()->text() : QString();
    }
    return (name + u' ' + value).simplified();
}

// Whether the option itself is hidden, not only the tab that it is on.
bool isHiddenByItself(const QWidget *option) {
    // Qt sets this attribute on a widget when it is shown or hidden by a call of its own.
    return option->isHidden() && option->testAttribute(Qt::WA_WState_ExplicitShowHide);
}

} // namespace

void OptionEffects::addOption(QWidget *option, QLabel *label, const Effect &effect, const QWidget *panel) {
    // An option without an action does nothing when it is changed, so it counts as waiting at all
    // times.
    const auto waits = effect.action ? effect.waits : [] { return true; };
    placed.append({option, label, panel, effect.computes, waits, valueOf(option)});
}

int OptionEffects::indexOf(const QWidget *option) const {
    const auto found = std::ranges::find(placed, option, &Placed::widget);
    return found == placed.end() ? -1 : static_cast<int>(found - placed.begin());
}

QLabel *OptionEffects::labelOf(const QWidget *option) const {
    const int index = indexOf(option);
    return index < 0 ? nullptr : placed[index].label;
}

void OptionEffects::setViews(const QWidget *option, const QList<const QWidget *> &views) {
    // Reaches only options that are already placed, so it has to follow their `addOption`. For a
    // container, all options inside get the views.
    for (Placed &one : placed)
        if (one.widget == option || option->isAncestorOf(one.widget)) one.views = views;
}

// ---- Changes by the user ----

bool OptionEffects::isChanged(const QWidget *option) const {
    // The option must have been added, as `at` doesn't accept the -1 for an unknown one.
    return valueOf(option) != placed.at(indexOf(option)).settled;
}

void OptionEffects::act(QWidget *widget, const Effect &effect) {
    if (effect.computes && state.isComputing()) return; // a field that loses the keyboard to the pause
    const DialogOwner owner(*this);
    const int option = indexOf(widget);
    // Has to be read before the next line overwrites it: when a slider goes from 5 to 7, `before`
    // holds 5 and `settled` becomes 7.
    const ResultState::Former before = former(option);
    if (option >= 0) placed[option].settled = valueOf(widget); // a message box ends an edit once more
    if (effect.computes) {
        using enum ResultState::Kind;
        state.change(option >= 0 && isChoice(widget)           ? Method
                     : qobject_cast<const QLineEdit *>(widget) ? Field
                                                               : Other,
                     before);
        // While the action runs, `settingsBesideCause` can see which option caused it. It is -1
        // for a widget that isn't placed.
        const QScopedValueRollback cause(acting, option);
        if (effect.action && !guarded(effect.action)) endComputation(false);
    } else if (effect.action && !guarded(effect.action)) {
        goBack(before);
        if (valueOf(widget).isValid()) failureOf(effect.action); // it left half a drawing
    }
    state.endChange();
    settle();
}

// What the option was before the user's change. Of a radio button it is the one that was chosen in its place.
ResultState::Former OptionEffects::former(int option) const {
    if (option < 0) return {option};
    const QWidget *changed = placed[option].widget;
    // When the user goes from A to B, A is still settled as chosen, so A is returned. Checking A
    // again is what unchecks B, while unchecking B would leave none chosen.
    if (qobject_cast<const QRadioButton *>(changed))
        for (int other = 0; other < placed.size(); ++other)
            if (qobject_cast<const QRadioButton *>(placed[other].widget)
                && placed[other].widget->parentWidget() == changed->parentWidget()
                && placed[other].settled.toBool())
                option = other;
    return {option, placed[option].settled};
}

void OptionEffects::goBack(const ResultState::Former &former) {
    if (former.option >= 0) restore(placed[former.option].widget, former.value);
}

void OptionEffects::settle() {
    // Each rule is guarded by itself, and one whose widget is null is skipped. The values are
    // taken after the rules and for all options, because an action may have changed others than
    // its own.
    if (mayAskConditions())
        for (const Rule &rule : rules)
            if (rule.widget) guarded([&] { apply(rule); });
    for (Placed &option : placed) option.settled = valueOf(option.widget);
}

void OptionEffects::apply(const Rule &rule) {
    QWidget *widget = rule.widget, *parent = widget->parentWidget();
    const bool holds = rule.condition();
    // A page's parent is the stack inside the tab widget, hence the step to the grandparent. The
    // tab is switched there, not the page.
    if (auto *tabs = qobject_cast<QTabWidget *>(parent ? parent->parentWidget() : nullptr)) {
        const int tab = tabs->indexOf(widget);
        return rule.hides ? tabs->setTabVisible(tab, holds) : tabs->setTabEnabled(tab, holds);
    }
    const int option = indexOf(widget);
    // Otherwise a rule that holds would enable a control that `pauseComputing` has just disabled.
    if (!rule.hides && state.isComputing() && option >= 0 && placed[option].computes) return;
    for (QWidget *part : std::initializer_list<QWidget *>{widget, labelOf(widget)})
        if (part) rule.hides ? part->setVisible(holds) : part->setEnabled(holds);
}

void OptionEffects::showEvent(QShowEvent *event) {
    // The rules come first, so that the window appears with its options already hidden or disabled
    // as they should be.
    settle();
    auto *field = findChild<QLineEdit *>();
    if (field && !focusWidget()) { // to be typed into at once, in the place of what it holds
        field->setFocus();
        field->end(false);
        // Selects backwards from the end, which leaves the cursor at the start; selectAll would
        // leave it at the end.
        field->home(true); // where a long number begins
    }
    Window::showEvent(event);
}

// ---- Computations ----

ResultState::Settings OptionEffects::settings() const {
    ResultState::Settings settings;
    for (int i = 0; i < placed.size(); ++i) {
        const auto &[widget, label, panel, computes, waitsNow, settled, views] = placed[i];
        const QVariant value = valueOf(widget);
        // Leaves out buttons, labels and options that have no part in a computation. The keys are
        // places in `placed`, so they have gaps.
        if (!value.isValid() || !(computes || waitsNow)) continue;
        const bool waits = waitsNow && waitsNow(), isMethod = isChoice(widget) && (computes || waits);
        const bool isOff = !widget->isEnabled() || isHiddenByItself(widget);
        settings[i] = {value, wordsFor(widget, label), isMethod, waits, isOff, views};
    }
    return settings;
}

ResultState::Settings OptionEffects::settingsBesideCause() const {
    ResultState::Settings beside = settings();
    if (acting < 0) return beside;
    const bool isButton = !valueOf(placed[acting].widget).isValid();
    // Keeps the settings on the panel of the cause. Those that wait count only if a button started
    // the computation; after a change of another option they are still waiting. Without a known
    // cause all settings are returned above.
    beside.removeIf([&](auto setting) {
        return placed[setting.key()].panel != placed[acting].panel || (setting.value().waits && !isButton);
    });
    return beside;
}

void OptionEffects::endComputation(bool succeeded) {
    if (succeeded) {
        state.complete(settings());
    } else {
        // The settings are read before anything goes back, so `state` gets those that failed and
        // not the restored ones.
        const ResultState::Failure failure = state.fail(settings());
        if (failure.goesBack) goBack(*failure.goesBack);
        if (failure.empties) clearResults();
    }
    settle();
}

void OptionEffects::pauseComputing(QWidget &another) {
    for (const Placed &option : placed)
        if (option.computes) pause(option.widget);
    pause(&another);
}

void OptionEffects::pause(QWidget *control) {
    // Set on a control that was disabled by a call of its own, by a rule or an earlier pause. It
    // isn't added to `paused`, so `resumeComputing` won't enable what a rule had disabled.
    if (control->testAttribute(Qt::WA_ForceDisabled)) return;
    QWidget *window = control->window(), *typedInto = window->focusWidget();
    if (typedInto && (typedInto == control || control->isAncestorOf(typedInto))) {
        focused = typedInto;
        window->setFocus(); // else another field gets the keyboard, and what is typed on
    }
    // A click beside a field can end the edit and so start the computation. The control under the
    // mouse is then disabled before the click is complete, so it is noted for `repeatClick`.
    if (QGuiApplication::mouseButtons() == Qt::LeftButton && control->underMouse()) clicked = control;
    control->setEnabled(false);
    paused.append(control);
}

void OptionEffects::resumeComputing() {
    // The list is emptied as it is read, so the next pause starts with none.
    for (QWidget *control : std::exchange(paused, {})) control->setEnabled(true);
    // The user may have taken the keyboard elsewhere meanwhile.
    if (focused && focused->window()->focusWidget() == focused->window()) focused->setFocus();
    focused = nullptr;
}

void OptionEffects::repeatClick() {
    // Forgets the control at once, so a click is repeated only one time. The call is queued and
    // runs from the event loop, after the present work has returned.
    QWidget *const control = std::exchange(clicked, nullptr);
    if (auto *button = qobject_cast<QAbstractButton *>(control))
        QMetaObject::invokeMethod(button, &QAbstractButton::click, Qt::QueuedConnection);
    else if (auto *list = qobject_cast<QComboBox *>(control); list && list->isActiveWindow())
        QMetaObject::invokeMethod(list, &QComboBox::showPopup, Qt::QueuedConnection);
}
