// What all analysis windows are made of. A window states its views and options in its constructor,
// reads its data, has them computed in the background and fills its views; the rest happens here.
#pragma once

#include "dialogs/dialogs.h"
#include "graphics/charts/pointplot.h"
#include "graphics/graphview.h"
#include "graphics/scene/scenecontrols.h"
#include "numerics/task.h"
#include "windows/columnroles.h"
#include "windows/notices.h"
#include "windows/optionswindow.h"
#include "windows/resultgrid.h"
#include "windows/textview.h"
#include "windows/workspace.h"

#include <QScopedValueRollback>
#include <QTabWidget>
#include <QTimer>

#include <future>
#include <memory>
#include <optional>
#include <stdexcept>

class QBoxLayout;
class QProgressBar;
class QSplitter;

// How a plot shows the rows of the sheet.
struct RowChecks {
    QCheckBox *ellipseCheck, *convexCheck, *mstCheck, *labelsCheck, *grouplabelsCheck;

    operator PointPlot() const;
};

class AnalysisWindow : public OptionsWindow {
    Q_OBJECT

public:
    ~AnalysisWindow() override;

    virtual void execute() = 0; // the menu command
    bool isProcessing() const { return state.isComputing(); }

    // ---- Building the window, by itself or by a tab that several windows share ----

    // What is added afterwards stands on this tab. Tabs can have conditions, as options can.
    enum class Detach { No, Yes };
    Option<QWidget> addPage(const QString &caption, Detach detach = Detach::No);
    Option<QWidget> addSubPage(const QString &caption);          // a tab within the last of those
    void openOn(QWidget *page) { tabs->setCurrentWidget(page); } // in place of the first tab

    void placeOptionsAbove(); // those of this tab, to leave a table the whole width

    TextView *addText();
    ResultGrid *addGrid();
    GraphView *addGraph();                             // with its "Graph settings" button
    SceneView *addScene(const SceneSetup &setup = {}); // with what turns, lights and saves it
    template <class View> View *addView(View *view) {
        placeView(view);
        return view;
    }

    Effect recomputes() {
        return recomputes(0, [this] { compute(); });
    }
    template <class Form> Effect recomputes(void (Form::*method)()) { return recomputes(bound(method)); }
    Effect recomputes(std::function<void()> action) { return recomputes(addPart(), std::move(action)); }
    template <class Form> Effect redraws(void (Form::*method)()) { return redraws(bound(method)); }
    Effect redraws(std::function<void()> action) {
        return {[this, part = addPart(), action = std::move(action)] {
            if (!hasResults() || state.isEmptied()) return;
            state.renewNotices(part);
            const NoticeTaker taker = noticesTaken();
            action();
        }};
    }

    // The five boxes of a scatter plot; its labels and its tree have other names in some windows.
    RowChecks rowChecks(const Effect &effect, const QString &labels = "Row labels",
                        const QString &tree = "Min. spanning tree");
    Option<QPushButton> recomputeButton() { return button("Recompute", recomputes()); }

protected:
    explicit AnalysisWindow(const QString &caption);

    // ---- Computing ----

    virtual void compute() {}                        // throws a Refusal when the options can't be used
    virtual bool hasResults() const { return true; } // else there is nothing to redraw yet

    // An option's action may renew only a part of the results; when they were emptied, all are computed.
    virtual void recompute(const std::function<void()> &action) { state.isEmptied() ? compute() : action(); }
    void rememberBlankValues();

    // For work that can't tell how far it is: the window only shows that it goes on.
    void showOnlyBusy() { showsProgress = false; }

    // A part of the results that is renewed by itself, and its notices with it.
    int addPart() { return ++parts; }

    // Has `work` done in the background and hands its result to `show`, unless it failed: then its
    // message appears with its notices, and the results stay unless another method is chosen now. `work` gets
    // copies, never this window. `show` may call `notice`, and may start the next work. To start any while
    // other work runs is a logic error.
    template <class Work, class Show> void start(Work work, Show show) {
        using Result = std::invoke_result_t<Work, num::Task &>;
        auto result = std::make_shared<std::optional<Result>>();
        begin([result, work = std::move(work)](num::Task &task) { result->emplace(work(task)); },
              [result, show = std::move(show)] { show(std::move(**result)); });
    }

    // Called by `show` for a line that is true of this view only: it stands on the view's tab, in the place
    // of its former one. Empty: none.
    void noticeOn(const QWidget *view, const QString &line) { state.setNoticeOn(view, line); }

    // Called after `start`: until the work has ended, in whatever way, the value reads `text`.
    void showMeanwhile(QLabel *value, const QString &text);

    // Called by `show` for a slow extra, which starts once the results are complete without it. They stay if
    // it fails.
    void afterwards(std::function<void()> startExtra) { extra = std::move(startExtra); }

    void keep(); // what was read, in a `compute` that fills the views without `run`
    // The same for one text; a Refusal of `result` stands in its place.
    void showText(TextView *view, const std::function<QString()> &result);
    void emptyResults();          // until the next computation has succeeded
    void clearResults() override; // here: the views; the values read as before the first computation
    void clearViews();            // all texts, tables and graphs
    void present();               // shows the window

    void settle() override;
    void showNotices();
    NoticeTaker noticesTaken() { // by this window, on its results
        return NoticeTaker([this](const QString &line) { state.notice(line); },
                           [this](const ColumnRoles &roles) { state.setRoles(roles); });
    }

    virtual void copy(); // the visible tab's first view
    QWidget *visibleView() const;

private:
    struct Page {
        QWidget *widget = nullptr;
        QBoxLayout *content = nullptr; // the views and the options
        QSplitter *views = nullptr;
        QWidget *panel = nullptr; // the options
        NoticesView *notices = nullptr;
    };
    struct Running {
        explicit Running(const Workspace::Loan &loan) : task(loan.generators), branched(loan.branched) {}
        Workspace::Loan loan() const { return {task.generators(), branched}; }

        num::Task task;
        bool branched, openedWindow;
        std::future<void> work;
        std::function<void()> show;
        QHash<QLabel *, QString> overwritten; // what they read before showMeanwhile
    };

    Page makePage();
    QWidget *addTab(QTabWidget *&to, const QString &caption);
    void placeView(QWidget *view);
    QPushButton *addViewButton(const QString &caption);
    void addDetachButton(const Page &page, const QString &caption);
    void reattach(QWidget *page, const QString &caption);

    Effect recomputes(int part, std::function<void()> action);
    ResultState::Settings settingsUsed() const; // by the next computation
    void begin(std::function<void(num::Task &)> work, std::function<void()> show);
    void setBusy(bool busy);
    void look();
    void showReports();
    void finish();
    bool mayClose() override { return !isProcessing(); }

    QList<Page> pages;
    QTabWidget *tabs = nullptr, *subTabs = nullptr;
    OneLineLabel *roles;
    QProgressBar *progressBar;
    QPushButton *closeButton;

    std::unique_ptr<Running> running;
    std::function<void()> extra;
    int parts = 0;
    const int extraPart = addPart();
    int renewsPart = 0; // that the next computation renews; 0: all results
    QTimer lookTimer;
    bool showsProgress = true;
    QList<std::pair<QPointer<QLabel>, QString>> blankValues;
};

// A window that analyses the selection: `read` takes and checks it, `compute` runs on it. The new data take
// the place of the old only when the computation has succeeded. If it fails, the next option that computes
// tries them again.
template <class Data> class Analysis : public AnalysisWindow {
public:
    void execute() override {
        if (isProcessing()) {
            const DialogOwner owner(*this);
            return dialogs().information("This window is still computing with the former selection. Choose "
                                         "the command again when it has finished.");
        }
        ResultState::Reading reading;
        auto selected = [&] {
            const NoticeTaker taker([&](const QString &line) { reading.notices.append(line); },
                                    [&](const ColumnRoles &roles) { reading.roles = roles; });
            auto data = read();
            QStringList named;
            for (const ColumnRole &role : reading.roles.columns) named += role.columns;
            reading.columns = ReadColumns::used(taker.groupColumns, named);
            if (taker.hasRefusal) state.refuse();
            return data;
        }();
        if (!selected) return settle();
        state.offer(std::make_shared<const Selected>(Selected{reading, std::move(*selected)}));
        rememberBlankValues();
        tryOffered();
    }

protected:
    using AnalysisWindow::AnalysisWindow;

    virtual std::optional<Data> read() = 0;

    // A window that waits for "Compute" overrides this with keepWithoutResults.
    virtual void takeNewData() { compute(); }

    bool hasNewData() const { return state.hasNewData(); } // from `read` until they are kept or run on
    bool hasData() const { return state.data() != nullptr; }
    // The new data while there are any, else those shown. A table that is backed by a function keeps its own
    // copy.
    const Data &data() const {
        if (!hasData()) throw std::logic_error("the window has no data yet");
        return static_cast<const Selected &>(*state.data()).data;
    }
    bool hasResults() const override { return state.results() == ResultState::Results::Standing; }

    void keepWithoutResults() { // and show the window with empty views
        keep();
        state.wait();
        clearViews();
        present();
    }

    template <class Work, class Show> void run(Work work, Show show) {
        start([input = std::static_pointer_cast<const Selected>(state.data()),
               work = std::move(work)](num::Task &task) { return work(input->data, task); },
              std::move(show));
    }

private:
    struct Selected : ResultState::Reading {
        Data data;
    };

    bool mayAskConditions() const override { return state.showsData(); }

    void tryOffered() {
        const DialogOwner owner(*this);
        const NoticeTaker taker = noticesTaken();
        if (!guarded([this] { takeNewData(); })) endComputation(false);
        state.endOffer();
        settle();
    }
    void recompute(const std::function<void()> &action) override {
        state.offerAgain() ? tryOffered() : AnalysisWindow::recompute(action);
    }
};
