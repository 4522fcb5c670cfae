// A window with options: check boxes, lists, fields and buttons, named by the words on them or before them.
//
//     method = choice<Method>("Method:", {{"Ordinary LS", Method::ols}, {"RMA", Method::rma}}, recomputes());
//     bootstrap = check("Bootstrap", recomputes()).visibleWhen(method->is(Method::rma));
//     repeats = count("Bootstrap N:", 9999).enabledWhen(bootstrap);
#pragma once

#include "dialogs/guard.h"
#include "graphics/valueslider.h"
#include "windows/typedoptions.h"
#include "windows/window.h"

#include <QCheckBox>
#include <QHash>
#include <QPointer>
#include <QPushButton>
#include <QSpinBox>

class QGridLayout;
class QLabel;
class OptionsWindow;

// What happens when the user changes an option; setting it in code does nothing. An option without an effect
// waits for the next computation. When the action throws, or its computation fails, the option is set back.
// Not so a list or radio button that computes or waits: it chooses the method, and the way to one that works
// may lead through one that fails. It stays, and the results of the former method go.
struct Effect {
    std::function<void()> action;
    bool computes = false; // off while a computation runs
};

// An option as it is declared; the window keeps the pointer that this converts to. Conditions are looked at
// when the window appears, after every change by the user and after every computation.
template <class Widget> class Option {
public:
    Option(Widget *widget, OptionsWindow &window) : widget(widget), window(window) {}

    operator Widget *() const { return widget; }
    Widget *operator->() const { return widget; }

    Option enabledWhen(Condition condition) const;
    Option visibleWhen(Condition condition) const;

    Option checked() const { return widget->setChecked(true), *this; }
    Option initially(const auto &value) const { return widget->setValue(value), *this; }
    Option range(auto lowest, auto highest) const { return widget->setRange(lowest, highest), *this; }
    Option complaint(const QString &message) const { return widget->setComplaint(message), *this; }

private:
    Widget *widget;
    OptionsWindow &window;
};

class OptionsWindow : public Window {
    Q_OBJECT

public:
    // ---- Declaring options, by the window or by a tab that several windows share ----

    Option<QCheckBox> check(const QString &caption, Effect effect = {});
    Option<QRadioButton> radio(const QString &caption, Effect effect = {}); // the first of a group is chosen
    template <class T>
    Option<Radios<T>> radios(const QString &caption, const Items<T> &items, const Effect &effect = {}) {
        auto *box = new Radios<T>(caption);
        fillGroup(box, [&] {
            for (const auto &[text, value] : items) box->add(radio(text, effect), value);
        });
        return option(box);
    }
    template <class T>
    Option<Choice<T>> choice(const QString &label, const Items<T> &items, const Effect &effect = {}) {
        auto *list = new Choice<T>;
        list->setItems(items);
        placeList(label, list, effect);
        return option(list);
    }

    // Fields act on Enter and on leaving.
    static constexpr int maximumCount = 10'000'000;
    Option<CountField> count(const QString &label, int value, Effect effect = {}); // 1 to maximumCount
    Option<NumberField> number(const QString &label, double value, Effect effect = {});
    Option<QLineEdit> field(const QString &label, const QString &text, Effect effect = {});

    Option<QSpinBox> spin(const QString &label, int lowest, int highest, Effect effect = {});
    Option<QDoubleSpinBox> decimalSpin(const QString &label, const SliderRange &range, int decimals,
                                       Effect effect = {});
    Option<ValueSlider> slider(const QString &label, const SliderRange &range, Effect effect = {});
    Option<QPushButton> button(const QString &caption, Effect effect);
    Option<QPushButton> buttonBeside(const QString &caption, Effect effect); // the option before it
    Option<QLabel> value(const QString &label);                              // that only the window changes
    Option<QLabel> nameValue(const QString &label); // the same for a name from the sheet, which may be long
    Option<QLabel> remark(const QString &text);
    Option<QGroupBox> group(const QString &caption, const std::function<void()> &options);

    // For a widget of another kind. Its signal calls `act`.
    void placeOption(const QString &label, QWidget *option, const Effect &effect = {});
    void act(QWidget *option, const Effect &effect);
    // To give conditions to any widget: a view, one radio button.
    template <class Widget> Option<Widget> option(Widget *widget) { return {widget, *this}; }
    QLabel *labelOf(QWidget *option) const { return labels.value(option); } // the words before it, or null

protected:
    using Window::Window;

    // Where the options added from now on stand; hidden as long as it is empty.
    QWidget *addPanel();

    template <class Form> std::function<void()> bound(void (Form::*method)()) {
        return [this, method] { (static_cast<Form *>(this)->*method)(); };
    }
    QLabel *valueNamed(const QString &label) const; // null when there is none
    void showEvent(QShowEvent *event) override;

    void settle(); // applies the conditions; the options as they stand now are what a refusal goes back to
    virtual bool mayAskConditions() const { return true; }

    void pauseComputing(); // the options that compute are off until it goes on
    void resumeComputing();
    void endComputation(bool succeeded); // else the option that caused it is set back, or the results go

    void acceptResults(); // they are those of the methods that are chosen now
    void emptyResults();  // until the next are accepted, nothing is redrawn and only fields are set back
    bool isEmptied() const { return emptied; }
    virtual void clearResults(); // here: the values read as before the first computation
    void rememberBlankValues();

private:
    template <class Widget> friend class Option;

    struct Rule {
        QPointer<QWidget> widget;
        Condition condition;
        bool hides;
    };
    void apply(const Rule &rule);

    void fillGroup(QGroupBox *box, const std::function<void()> &options);
    void placeList(const QString &label, QComboBox *list, const Effect &effect);
    void placeField(const QString &label, QLineEdit *field, const Effect &effect);
    void placeSpin(const QString &label, QAbstractSpinBox *spin, const Effect &effect);
    QPushButton *makeButton(const QString &caption, const Effect &effect);
    std::function<void()> wayBack(QWidget *option) const;
    bool staysAfterFailure(QWidget *option) const;
    QVariantList chosenMethods() const;

    QWidget *panel = nullptr;
    QGridLayout *options = nullptr;
    QHash<QWidget *, QLabel *> labels;
    QList<Rule> rules;
    QHash<QWidget *, QVariant> settled;
    std::function<void()> setBack; // the option whose computation runs

    QList<QWidget *> methodOptions;
    QVariantList shownMethods; // none before the first results
    QList<std::pair<QPointer<QLabel>, QString>> blankValues;
    bool emptied = false;

    QList<QWidget *> computingOptions;
    QList<QWidget *> paused;
    bool pausing = false;
    QPointer<QWidget> focused; // had the keyboard before the pause
};

template <class Widget> Option<Widget> Option<Widget>::enabledWhen(Condition condition) const {
    window.rules.append({widget, std::move(condition), false});
    return *this;
}

template <class Widget> Option<Widget> Option<Widget>::visibleWhen(Condition condition) const {
    window.rules.append({widget, std::move(condition), true});
    return *this;
}
