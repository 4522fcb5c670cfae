// A window with options: check boxes, lists, fields and buttons, named by the words on them or before them.
#pragma once

#include "graphics/valueslider.h"
#include "windows/window.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPointer>
#include <QPushButton>
#include <QRadioButton>
#include <QSpinBox>

#include <functional>
#include <optional>

class QGridLayout;
class QGroupBox;
class QLabel;

// What happens when the user changes an option; setting it in code does nothing. An option without
// an effect waits for the next computation.
struct Effect {
    std::function<void()> action;
    bool computes = false; // off while a computation runs
};

class OptionsWindow : public Window {
    Q_OBJECT

protected:
    using Window::Window;

    // Where the options added from now on stand; hidden as long as it is empty.
    QWidget *addPanel();

    QCheckBox *check(const QString &caption, Effect effect = {});
    QRadioButton *radio(const QString &caption, Effect effect = {}); // the first of a group is chosen
    QComboBox *choice(const QString &label, const QStringList &items, Effect effect = {});
    // Acts on Enter and on leaving.
    QLineEdit *field(const QString &label, const QString &text, Effect effect = {});
    QSpinBox *spin(const QString &label, int lowest, int highest, Effect effect = {});
    ValueSlider *slider(const QString &label, const SliderRange &range, Effect effect = {});
    QPushButton *button(const QString &caption, Effect effect);
    QPushButton *buttonBeside(const QString &caption, Effect effect); // the option before it
    QLabel *value(const QString &label);                              // that only the window changes
    QGroupBox *group(const QString &caption, const std::function<void()> &options);
    void placeOption(const QString &label, QWidget *option, const Effect &effect = {});

    // ---- Reading fields: nothing after an error box when the text can't be used ----

    static constexpr int maximumCount = 10'000'000;
    std::optional<int> count(const QLineEdit *field, int lowest = 1, int highest = maximumCount);
    std::optional<double> number(const QLineEdit *field);

    template <class Form> std::function<void()> bound(void (Form::*method)()) {
        return [this, method] { (static_cast<Form *>(this)->*method)(); };
    }
    void showEvent(QShowEvent *event) override;
    void pauseComputing(); // the options that compute are off until it goes on
    void resumeComputing();

private:
    QPushButton *makeButton(const QString &caption, const Effect &effect);

    QWidget *panel = nullptr;
    QGridLayout *options = nullptr;
    QList<QWidget *> computingOptions;
    QList<QWidget *> paused;
    QPointer<QWidget> focused; // had the keyboard before the pause
};
