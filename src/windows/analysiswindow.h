// What all analysis windows are made of. A window states its views and options in its constructor,
// reads its data, has them computed in the background and fills its views; the rest happens here.
#pragma once

#include "graphics/charts/pointplot.h"
#include "graphics/graphview.h"
#include "graphics/scene/scenecontrols.h"
#include "windows/optionswindow.h"
#include "windows/resultgrid.h"
#include "windows/task.h"
#include "windows/textview.h"
#include "windows/workspace.h"

#include <QTabWidget>
#include <QTimer>

#include <future>
#include <memory>
#include <optional>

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
    bool isProcessing() const { return running != nullptr; }

protected:
    explicit AnalysisWindow(const QString &caption);

    // ---- Building the window ----

    // What is added afterwards stands on this tab.
    enum class Detach { No, Yes };
    void addPage(const QString &caption, Detach detach = Detach::No);

    TextView *addText();
    ResultGrid *addGrid();
    GraphView *addGraph();                             // with its "Graph settings" button
    SceneView *addScene(const SceneSetup &setup = {}); // with what turns, lights and saves it
    template <class View> View *addView(View *view) {
        placeView(view);
        return view;
    }

    Effect recomputes() {
        return {[this] { compute(); }, true};
    }
    template <class Form> Effect recomputes(void (Form::*method)()) { return {bound(method), true}; }
    Effect recomputes(std::function<void()> action) { return {std::move(action), true}; }
    template <class Form> Effect redraws(void (Form::*method)()) { return redraws(bound(method)); }
    Effect redraws(std::function<void()> action) {
        return {[this, action = std::move(action)] {
            if (hasResults()) action();
        }};
    }

    // Named as in most ordinations, unless told otherwise.
    RowChecks rowChecks(const Effect &effect, const QString &labels = "Row labels",
                        const QString &tree = "Min. spanning tree");
    QPushButton *recomputeButton() { return button("Recompute", recomputes()); }

    // ---- Computing ----

    virtual void compute() {}
    virtual bool hasResults() const { return true; } // else there is nothing to redraw yet

    // For work that can't tell how far it is: the window only shows that it goes on.
    void showOnlyBusy() { showsProgress = false; }

    // Has `work` done in the background and hands its result to `show`, unless it failed: then its
    // message appears and everything stays as it was. `work` gets copies, never this window.
    template <class Work, class Show> void start(Work work, Show show) {
        using Result = std::invoke_result_t<Work, Task &>;
        auto result = std::make_shared<std::optional<Result>>();
        begin([result, work = std::move(work)](Task &task) { result->emplace(work(task)); },
              [result, show = std::move(show)] { show(std::move(**result)); });
    }

    virtual void copy(); // the visible tab's first view
    QWidget *visibleView() const;

private:
    struct Page {
        QWidget *widget = nullptr;
        QSplitter *views = nullptr;
        QWidget *panel = nullptr; // the options
    };
    struct Running {
        explicit Running(const Workspace::Loan &loan) : task(loan.generators), branched(loan.branched) {}
        Workspace::Loan loan() const { return {task.generators(), branched}; }

        Task task;
        bool branched;
        std::future<void> work;
        std::function<void()> show;
    };

    Page makePage();
    void placeView(QWidget *view);
    QPushButton *addViewButton(const QString &caption);
    void addDetachButton(const Page &page, const QString &caption);

    void begin(std::function<void(Task &)> work, std::function<void()> show);
    void setBusy(bool busy);
    void look();
    void finish();
    bool mayClose() override { return !isProcessing(); }

    QList<Page> pages;
    QTabWidget *tabs = nullptr;
    QProgressBar *progressBar;
    QPushButton *closeButton;

    std::unique_ptr<Running> running;
    QTimer lookTimer;
    bool showsProgress = true;
    bool computed = false; // something has been shown
};

// A window that analyses the selection: `read` takes and checks it, `compute` runs on it. The new data take
// the place of the old only when the computation has succeeded.
template <class Data> class Analysis : public AnalysisWindow {
public:
    void execute() override {
        if (isProcessing()) return;
        auto selected = read();
        if (!selected) return;
        next = std::make_shared<const Data>(std::move(*selected));
        compute();
        next.reset();
    }

protected:
    using AnalysisWindow::AnalysisWindow;

    virtual std::optional<Data> read() = 0;

    bool hasData() const { return next || shown; }
    const Data &data() const { return next ? *next : *shown; }
    void keep() { // what `read` gave, when nothing is computed from it
        if (next) shown = next;
    }

    template <class Work, class Show> void run(Work work, Show show) {
        auto input = next ? next : shown;
        start([input, work = std::move(work)](Task &task) { return work(*input, task); },
              [this, input, show = std::move(show)](auto &&result) {
                  shown = input;
                  show(std::forward<decltype(result)>(result));
              });
    }

private:
    bool hasResults() const override { return shown != nullptr; }

    std::shared_ptr<const Data> shown, next;
};
