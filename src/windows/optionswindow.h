// A window with options: check boxes, lists, fields and buttons, named by the words on them or before them.
//
//     method = choice<Method>("Method:", {{"Ordinary LS", Method::ols}, {"RMA", Method::rma}}, recomputes());
//     bootstrap = check("Bootstrap", recomputes()).visibleWhen(method->is(Method::rma));
//     repeats = count("Bootstrap N:", 9999).enabledWhen(bootstrap);
#pragma once

#include "graphics/valueslider.h"
#include "windows/optioneffects.h"

#include <QCheckBox>
#include <QPushButton>
#include <QSpinBox>

class QGridLayout;
class OptionsWindow;

// An option as it is declared; the window keeps the pointer that this converts to.
template <class Widget> class Option {
public:
    Option(Widget *widget, OptionsWindow &window) : widget(widget), window(window) {}

    operator Widget *() const { return widget; }
    Widget *operator->() const { return widget; }

    Option enabledWhen(Condition condition) const;
    Option visibleWhen(Condition condition) const;
    Option onlyFor(const QList<const QWidget *> &views) const; // no other results depend on it

    Option checked() const { return widget->setChecked(true), *this; }
    Option initially(const auto &value) const { return widget->setValue(value), *this; }
    Option range(auto lowest, auto highest) const { return widget->setRange(lowest, highest), *this; }
    Option complaint(const QString &message) const { return widget->setComplaint(message), *this; }

private:
    Widget *widget;
    OptionsWindow &window;
};

class OptionsWindow : public OptionEffects {
    Q_OBJECT

public:
    // Options are added by the window, or by a tab that several windows share.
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

    // Places a widget of another kind as an option. Its signal calls `act`. If results depend on it, it needs
    // the Qt properties `value`, which a failure sets back, and `text`, which tells what they were made with.
    void placeOption(const QString &label, QWidget *option, const Effect &effect = {});
    // Lets any widget have conditions: a view, one radio button.
    template <class Widget> Option<Widget> option(Widget *widget) { return {widget, *this}; }

protected:
    using OptionEffects::OptionEffects;

    // The options that are added from now on stand on this panel, which is hidden as long as it is empty.
    QWidget *addPanel();

    template <class Form> std::function<void()> bound(void (Form::*method)()) {
        return [this, method] { (static_cast<Form *>(this)->*method)(); };
    }

private:
    template <class Widget> friend class Option;

    void fillGroup(QGroupBox *box, const std::function<void()> &options);
    void placeList(const QString &label, QComboBox *list, const Effect &effect);
    void placeField(const QString &label, QLineEdit *field, const Effect &effect);
    void placeSpin(const QString &label, QAbstractSpinBox *spin, const Effect &effect);
    QPushButton *makeButton(const QString &caption, const Effect &effect);

    QWidget *panel = nullptr;
    QGridLayout *options = nullptr;
};

template <class Widget> Option<Widget> Option<Widget>::enabledWhen(Condition condition) const {
    window.addRule({widget, std::move(condition), false});
    return *this;
}

template <class Widget> Option<Widget> Option<Widget>::onlyFor(const QList<const QWidget *> &views) const {
    window.setViews(widget, views);
    return *this;
}

template <class Widget> Option<Widget> Option<Widget>::visibleWhen(Condition condition) const {
    window.addRule({widget, std::move(condition), true});
    return *this;
}
