// Lists, radio buttons and fields that give their value as what it is.
#pragma once

#include <QAbstractButton>
#include <QComboBox>
#include <QGroupBox>
#include <QLineEdit>
#include <QRadioButton>

#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <vector>

// When an option is enabled or visible: a box is ticked, `list->is(...)`, or any function.
struct Condition : std::function<bool()> {
    using function::function;
    Condition(const QAbstractButton *box) : function([box] { return box->isChecked(); }) {}
};

template <class T> using Items = std::vector<std::pair<QString, T>>;

// Names whose values are their places, from 1: axes, columns, groups.
Items<int> numberedItems(const QStringList &names);

template <class T> class Choice : public QComboBox {
public:
    void setItems(const Items<T> &items) { // the first is chosen
        clear();
        values.clear();
        for (const auto &[caption, value] : items) {
            addItem(caption);
            values.push_back(value);
        }
    }

    T value() const { return values.at(static_cast<std::size_t>(currentIndex())); }
    void setValue(const T &value) { // one that isn't listed changes nothing
        const auto found = std::find(values.begin(), values.end(), value);
        if (found != values.end()) setCurrentIndex(static_cast<int>(found - values.begin()));
    }
    template <class... Any> Condition is(Any... any) const {
        return [=, this] { return ((value() == any) || ...); };
    }

private:
    std::vector<T> values;
};

template <class T> class Radios : public QGroupBox {
public:
    using QGroupBox::QGroupBox;

    void add(QRadioButton *button, const T &value) { buttons.emplace_back(button, value); }

    T value() const {
        return std::ranges::find_if(buttons, [](const auto &item) { return item.first->isChecked(); })
            ->second;
    }
    void setValue(const T &value) { button(value)->setChecked(true); }
    QRadioButton *button(const T &value) const {
        return std::ranges::find_if(buttons, [&](const auto &item) { return item.second == value; })->first;
    }
    template <class... Any> Condition is(Any... any) const {
        return [=, this] { return ((value() == any) || ...); };
    }

private:
    std::vector<std::pair<QRadioButton *, T>> buttons;
};

template <class T> class TypedField : public QLineEdit {
public:
    // A text that is no number within the range stops the action with the complaint: it throws a Refusal.
    T value() const;
    std::optional<T> typed() const; // for a window that has its own way to complain

    // Fewer digits change only what is shown: the value keeps its precision until the user types.
    void setValue(T value, int digits = 15);
    void setRange(T least, T most) { lowest = least, highest = most; }
    void setComplaint(const QString &message) { complaint = message; }

private:
    T lowest = std::numeric_limits<T>::lowest(), highest = std::numeric_limits<T>::max();
    QString complaint = "Invalid numerical value";
    std::optional<std::pair<QString, T>> written; // by setValue
};
using CountField = TypedField<int>;
using NumberField = TypedField<double>;
