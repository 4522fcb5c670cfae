// The states of a window: which data it shows, what its results are, and what an option goes back to when its
// computation fails. The window asks and tells; it keeps no state of its own about them.
//
// The results                        None       Standing   Emptied
//   a computation succeeds           Standing   Standing   Standing
//   it fails                         None       Standing   Emptied
//   it fails with another method     Emptied*   Emptied    Emptied
//   new data wait for "Compute"      None       None       None
// "Another" is any but that of the last results or, before the first, of when the data came.
// * A window that never had data or results has nothing to empty, and stays None.
//
// The data: those that a command has read are offered. The computation that is then started works on them,
// and they are shown once it has succeeded. If it fails, the old ones stay with their results, and a notice
// says so; the next option that computes tries the offered ones again.
//
// The options: one whose computation fails goes back to what it was. Not so a method, that is a list or radio
// button that computes or waits for a button, as the way to one that works may lead through one that fails.
// Without results the former setting has failed as well: then only a field goes back.
//
// The settings: each result remembers those that it was made with. An option that waits for a button may
// differ from them, and then the window says what they were.
//
// The notices, lines beside the results: those on the data stay with the data, the others until a computation
// has renewed the part of the results that they are on. Emptied results have none.
//
// One view of the results can have a line of its own, or say why it has no result, and a setting can concern
// only some views.
#pragma once

#include "windows/columnroles.h"

#include <QMap>
#include <QStringList>
#include <QVariant>

#include <memory>
#include <optional>

class QWidget;

class ResultState {
public:
    enum class Results { None, Standing, Emptied };
    Results results() const { return current; }
    bool isEmptied() const { return current == Results::Emptied; }

    // ---- Data; the window knows more about them ----

    struct Reading {
        QStringList notices;
        ColumnRoles roles = {};
        ReadColumns columns = {};
    };
    using Data = std::shared_ptr<const Reading>;

    void offer(Data read);             // they are new until they are kept or computed with
    void refuse() { isUnread = true; } // a selection that can't be read: nothing is offered
    bool offerAgain();                 // when an option computes; false: with the data shown
    void endOffer() { isNew = false; } // however it went
    bool isRefused() const { return offered && !isNew && !computes; } // they failed, and will be tried again
    void wait() { current = Results::None; } // they are shown, and have no results yet

    bool hasNewData() const { return isNew; }
    const Data &data() const { return isNew ? offered : shown; } // those to use now
    bool showsData() const { return shown != nullptr; }

    // ---- Options ----

    // What an option is set to on which results depend: it computes, or waits for a button.
    struct Setting {
        QVariant value;
        QString words; // the option and this value, as the user reads them
        bool isMethod = false, waits = false;
        bool isOff = false;                // by a condition
        QList<const QWidget *> views = {}; // that depend on it; none: all of them
    };
    using Settings = QMap<int, Setting>; // by the option's number

    enum class Kind { Method, Field, Other };
    struct Former { // what an option was set to before the user changed it
        int option = 0;
        QVariant value = {};
    };
    void change(Kind kind, const Former &former); // its computation is about to start
    void endChange() {                            // unless that still runs
        if (!computes) goesBack.reset();
    }

    // ---- Computations ----

    // One option may renew only a part of the results. Each part has a number of its own; 0 is all of them.
    void start(const Settings &used, int part = 0);
    void stop() { computes = false; } // what follows is its outcome: `accept` and `complete`, or `fail`
    bool isComputing() const { return computes; }

    void accept(const Settings &now);   // its results, which are about to be shown
    void complete(const Settings &now); // showing them may have corrected some of those used
    void empty();
    struct Failure {
        std::optional<Former> goesBack = {};
        bool empties = false; // the views are to be cleared
    };
    Failure fail(const Settings &now);

    // What this view was made with, for each setting that waits for a button and is different now.
    QStringList outdated(const Settings &now, const QWidget *view = nullptr) const;
    void setWithoutResult(const QWidget *view, bool without) { withoutResult[view] = without; }

    // ---- Notices ----

    QStringList notices() const;
    void renewNotices(int part); // what is said from now on is about this part
    void notice(const QString &line) { onResults[part].append(line); }
    QString noticeOn(const QWidget *view) const { return onViews.value(view); }
    void setNoticeOn(const QWidget *view, const QString &line) { onViews[view] = line; }

    // Which data these are, and what the columns were taken for: by the results, where their options decide
    // it, else by the reading.
    QString roles() const;
    void setRoles(const ColumnRoles &roles) { rolesInResults = roles; }

private:
    Results current = Results::None;
    Settings madeWith;
    Settings used, accepted; // by the last computation, and when it ended
    QMap<const QWidget *, bool> withoutResult;
    Data shown, offered;
    Data input; // of the last computation
    bool isNew = false, isUnread = false, computes = false;
    std::optional<Former> goesBack;
    QMap<int, QStringList> onResults; // the notices on each part
    QMap<const QWidget *, QString> onViews;
    std::optional<ColumnRoles> rolesInResults;
    int part = 0, computedPart = 0;
};
