// What happens when the user changes an option of a window.
#pragma once

#include "dialogs/guard.h"
#include "windows/resultstate.h"
#include "windows/typedoptions.h"
#include "windows/window.h"

#include <QPointer>

class QLabel;

// Setting an option in code does nothing. One without an action waits for the next computation. When the
// action throws, or its computation fails, the option is set back, unless `ResultState` has it stay.
struct Effect {
    std::function<void()> action;
    bool computes = false;            // off while a computation runs
    std::function<bool()> waits = {}; // when the results wait for a button all the same
};

class OptionEffects : public Window {
    Q_OBJECT

public:
    void act(QWidget *option, const Effect &effect);
    QLabel *labelOf(const QWidget *option) const; // the words before it, or null

protected:
    using Window::Window;

    // The options of one panel are those that a button on it computes with. A view may be an option, too.
    void addOption(QWidget *option, QLabel *label, const Effect &effect, const QWidget *panel = nullptr);
    bool isChanged(const QWidget *option) const; // by the user, since it last acted
    void setViews(const QWidget *option, const QList<const QWidget *> &views); // that alone depend on it

    // Conditions are looked at when the window appears, after every change by the user and after every
    // computation.
    struct Rule {
        QPointer<QWidget> widget;
        Condition condition;
        bool hides;
    };
    void addRule(Rule rule) { rules.append(std::move(rule)); }
    virtual bool mayAskConditions() const { return true; }
    virtual void settle(); // applies them; the options as they stand now are what a refusal goes back to
    void showEvent(QShowEvent *event) override;

    // ---- For windows with results ----

    ResultState state;
    ResultState::Settings settings() const;
    // The settings on the panel of the option that acts. Those that wait for a button count only when a
    // button acts.
    ResultState::Settings settingsBesideCause() const;
    virtual void clearResults() {}
    void endComputation(bool succeeded);

    void pauseComputing(QWidget &another); // the options that compute, and this one, are off until it goes on
    void resumeComputing();
    // A click on another control ends the edit of a field. If that starts a computation, the control is off
    // before the click reaches it, so it is clicked again afterwards.
    void repeatClick();
    void dropClick() { clicked = nullptr; }

private:
    struct Placed {
        QWidget *widget;
        QLabel *label;
        const QWidget *panel;
        bool computes;
        std::function<bool()> waits;
        QVariant settled; // its value before the user's next change
        QList<const QWidget *> views = {};
    };
    int indexOf(const QWidget *option) const;
    ResultState::Former former(int option) const;
    void goBack(const ResultState::Former &former);
    void apply(const Rule &rule);
    void pause(QWidget *control);

    QList<Placed> placed;
    int acting = -1; // the option whose action is called
    QList<Rule> rules;
    QList<QWidget *> paused;
    QPointer<QWidget> focused, clicked; // had the keyboard when the pause began; was being clicked then
};
