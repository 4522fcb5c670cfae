/*
 * Provides the common frame of the analysis windows: pages of views and options, work on another
 * thread, and notices about the results. A derived window first builds its pages, where each new
 * view or button goes to the page added last. A click on an option then leads through recomputes
 * to begin, which starts the work; finish takes its result, at once if the work is short and
 * otherwise when look finds it ready. ResultState remembers which settings the results belong to,
 * and showNotices tells where these have changed since.
 */
#include "windows/analysiswindow.h"

#include "windows/printform.h"

#include <QApplication>
#include <QClipboard>
#include <QLabel>
#include <QProgressBar>
#include <QScrollArea>
#include <QScrollBar>
#include <QSplitter>
#include <QVBoxLayout>

using namespace std::chrono_literals;

// Most computations are over before anybody could notice; only longer ones make the window busy.
static constexpr auto unnoticed = 100ms;
// How often a busy window looks whether the work has ended.
static constexpr auto lookInterval = 10ms;

namespace {

// However it is closed, its tab is put back first.
class DetachedTab : public QWidget {
public:
    // The owner is also the parent, so the detached window does not outlive it, and searches among
    // the owner's children still find the views in it.
    DetachedTab(QWidget &owner, std::function<void()> putBack)
        : QWidget(&owner, Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint),
          putBack(std::move(putBack)) {
        setAttribute(Qt::WA_DeleteOnClose);
        setWindowTitle("Detached tab");
        new QVBoxLayout(this);
    }

private:
    // The page must leave this window before the window is deleted, or it would be deleted along
    // with it as a child.
    void closeEvent(QCloseEvent *) override { putBack(); }

    std::function<void()> putBack;
};

// A page's options. They scroll where the window has less room than they need.
class OptionsArea : public QScrollArea {
public:
    explicit OptionsArea(QWidget *options) {
        setFrameShape(NoFrame);
        setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
        setWidgetResizable(true);
        // Asked before setWidget, which shows the widget and so would lose the answer. An empty
        // panel then keeps its whole area hidden.
        const bool empty = options->isHidden();
        setWidget(options); // which shows it
        // The scroll area lets its widget fill its background, which would stand out from the
        // window.
        for (QWidget *ground : {options, viewport()}) ground->setAutoFillBackground(false);
        options->setHidden(empty);
        setHidden(empty);
        // The width wanted depends on whether the bar is there, so the layout must ask again when
        // that changes.
        connect(verticalScrollBar(), &QScrollBar::rangeChanged, this, [this] { updateGeometry(); });
    }

private:
    QSize sizeHint() const override { return besideBar(widget()->sizeHint()); }
    QSize minimumSizeHint() const override { return besideBar(widget()->minimumSizeHint()); }

    // Adds the width of the scroll bar when there is something to scroll, so that the bar does not
    // cover or squeeze the options.
    QSize besideBar(QSize size) const {
        const bool scrolls = isVisible() && verticalScrollBar()->maximum() > 0;
        return size + QSize(scrolls ? verticalScrollBar()->sizeHint().width() : 0, 0);
    }

    bool eventFilter(QObject *watched, QEvent *event) override {
        // The area appears and disappears with its panel. Code elsewhere can therefore just show
        // the panel, as addViewButton does.
        if (watched == widget()
            && (event->type() == QEvent::ShowToParent || event->type() == QEvent::HideToParent))
            setVisible(event->type() == QEvent::ShowToParent);
        if (watched == widget() && event->type() == QEvent::LayoutRequest) {
            widget()->layout()->activate(); // on a hidden tab too, or its size hint is the former one
            updateGeometry();
        }
        return QScrollArea::eventFilter(watched, event);
    }
};

// Texts and grids show results once they have content, and other views count as showing them at
// any time. A tab widget does not, as showNotices visits its pages by themselves.
bool showsResults(const QWidget *view) {
    if (const auto *text = qobject_cast<const TextView *>(view)) return !text->html().isEmpty();
    if (const auto *grid = qobject_cast<const ResultGrid *>(view)) return grid->rowCount() > 0;
    return !qobject_cast<const QTabWidget *>(view);
}

// A label whose text can be selected with the mouse is taken for a result, any other for a
// caption. Value labels must therefore be made selectable, or they are neither reset nor given
// notices.
bool isValue(const QLabel *label) { return label->textInteractionFlags() & Qt::TextSelectableByMouse; }

bool showsValues(const QWidget *panel) {
    return std::ranges::any_of(panel->findChildren<QLabel *>(), isValue);
}

} // namespace

AnalysisWindow::AnalysisWindow(const QString &caption) : OptionsWindow(caption) {
    // The first page is the window itself and holds the tabs, if there are any; the members that
    // add views rely on there being a last page.
    pages.append(makePage());

    roles = new OneLineLabel;
    progressBar = new QProgressBar;
    progressBar->setTextVisible(false);
    progressBar->setFixedHeight(12);
    progressBar->hide();
    auto *copyButton = new QPushButton("Copy");
    auto *printButton = new QPushButton("Print");
    closeButton = new QPushButton("Close");
    connect(copyButton, &QPushButton::clicked, this, [this] { guarded([this] { copy(); }); });
    connect(printButton, &QPushButton::clicked, this, [this] { guarded([this] { printform(*this); }); });
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
    // In a dialog the Enter key would otherwise press one of these while the user is typing in a
    // field.
    for (QPushButton *button : {copyButton, printButton, closeButton}) button->setAutoDefault(false);

    auto *buttons = new QHBoxLayout;
    buttons->addWidget(progressBar, 1);
    buttons->addStretch(1);
    buttons->addWidget(copyButton);
    buttons->addWidget(printButton);
    buttons->addWidget(closeButton);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(pages.first().widget, 1);
    layout->addWidget(roles);
    layout->addLayout(buttons);

    resize(900, 560);
    connect(&lookTimer, &QTimer::timeout, this, &AnalysisWindow::look);
    const Document &document = workspace().document;
    connect(&document, &Document::replaced, this, &AnalysisWindow::showNotices);
    connect(&document, &Document::cellEdited, this, &AnalysisWindow::showNotices);
}

AnalysisWindow::~AnalysisWindow() {
    // The work refers to the task inside running, so it must have ended before that is destroyed.
    // Waiting also comes before the loan is given back, as the work may still be using it.
    if (!running) return;
    running->task.askToStop();
    running->work.wait();
    workspace().giveBack(running->loan());
}

// ---- Building the window ----

AnalysisWindow::Page AnalysisWindow::makePage() {
    Page page;
    page.widget = new QWidget;
    // Views stand on the left and take all spare room, the options on the right and the notices
    // below both.
    page.views = new QSplitter(Qt::Vertical);
    page.views->setChildrenCollapsible(false);
    page.panel = addPanel();
    page.panel->layout()->setContentsMargins(8, 0, 0, 0);
    page.content = new QHBoxLayout;
    page.content->addWidget(page.views, 1);
    page.content->addWidget(new OptionsArea(page.panel), 0, Qt::AlignLeft);
    page.notices = new NoticesView;
    auto *layout = new QVBoxLayout(page.widget);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(page.content, 1);
    layout->addWidget(page.notices);
    page.views->hide(); // a tab may hold options only
    return page;
}

QWidget *AnalysisWindow::addTab(QTabWidget *&to, const QString &caption) {
    // The tab widget is itself a view of the page that is last at this moment, so it must be made
    // before the new page is appended.
    if (!to) to = addView(new QTabWidget);
    pages.append(makePage());
    pages.last().widget->setContentsMargins(6, 6, 6, 6);
    to->addTab(pages.last().widget, caption);
    return pages.last().widget;
}

Option<QWidget> AnalysisWindow::addPage(const QString &caption, Detach detach) {
    // Forgetting the former inner tabs makes the next addSubPage open new ones inside this page.
    subTabs = nullptr;
    QWidget *page = addTab(tabs, caption);
    if (detach == Detach::Yes) addDetachButton(pages.last(), caption);
    return option(page);
}

// The first call after addPage creates the inner tabs; later ones add to them.
Option<QWidget> AnalysisWindow::addSubPage(const QString &caption) {
    return option(addTab(subTabs, caption));
}

void AnalysisWindow::placeOptionsAbove() {
    // The views were added before the options, so reversing the direction puts the options on top.
    pages.last().content->setDirection(QBoxLayout::BottomToTop);
    auto *options = static_cast<QBoxLayout *>(pages.last().panel->layout());
    options->setDirection(QBoxLayout::LeftToRight);
    options->setContentsMargins(0, 0, 0, 0);
}

// The button stands below the options.
QPushButton *AnalysisWindow::addViewButton(const QString &caption) {
    auto *button = new QPushButton(caption);
    button->setAutoDefault(false);
    pages.last().panel->layout()->addWidget(button);
    // A panel without options is hidden; showing it brings up the scroll area around it too.
    pages.last().panel->show();
    return button;
}

void AnalysisWindow::addDetachButton(const Page &page, const QString &caption) {
    QPushButton *button = addViewButton("Detach tab");
    connect(button, &QPushButton::clicked, this, [this, button, caption, widget = page.widget] {
        // A page that is not among the tabs is detached. Closing its window puts it back and
        // resets the caption of the button, by the function given to DetachedTab below.
        if (tabs->indexOf(widget) < 0) {
            widget->window()->close();
            return;
        }
        auto *detached = new DetachedTab(*this, [this, button, caption, widget] {
            reattach(widget, caption);
            button->setText("Detach tab");
        });
        detached->setFixedSize(width(), height() - 48);
        // Adding the page to the other layout gives it a new parent, which takes it out of the
        // tabs.
        detached->layout()->addWidget(widget);
        widget->show();
        detached->show();
        button->setText("Reattach tab");
    });
}

// With tabs A, B and C of which A and B are detached, B goes to place 0, before C; when A returns,
// it goes to 0 too and the order is as before. Pages that are not direct tabs are not counted.
void AnalysisWindow::reattach(QWidget *page, const QString &caption) {
    int place = 0; // behind those of the earlier tabs that are attached
    for (const Page &earlier : pages) {
        if (earlier.widget == page) break;
        if (tabs->indexOf(earlier.widget) >= 0) ++place;
    }
    tabs->insertTab(place, page, caption);
    tabs->setCurrentWidget(page);
}

void AnalysisWindow::placeView(QWidget *view) {
    pages.last().views->addWidget(view);
    pages.last().views->show();
}

TextView *AnalysisWindow::addText() { return addView(new TextView); }
ResultGrid *AnalysisWindow::addGrid() { return addView(new ResultGrid); }

GraphView *AnalysisWindow::addGraph() {
    auto *graph = addView(new GraphView(workspace().graphServices()));
    connect(addViewButton("Graph settings"), &QPushButton::clicked, graph, &GraphView::showSettings);
    return graph;
}

SceneView *AnalysisWindow::addScene(const SceneSetup &setup) {
    auto *scene = addView(new SceneView);
    placeOption({}, new SceneControls(*scene, setup));
    connect(addViewButton("Save JPG image"), &QPushButton::clicked, scene,
            [scene] { guarded([scene] { scene->saveImage(); }); });
    return scene;
}

RowChecks AnalysisWindow::rowChecks(const Effect &effect, const QString &labels, const QString &tree) {
    // Braces are evaluated from left to right, so the order here is also that in which the boxes
    // are created.
    return {check("95% ellipses", effect), check("Convex hulls", effect), check(tree, effect),
            check(labels, effect), check("Group labels", effect)};
}

RowChecks::operator PointPlot() const {
    return {.rowlabels = labelsCheck->isChecked(),
            .ellipses = ellipseCheck->isChecked(),
            .convexhulls = convexCheck->isChecked(),
            .grouplabels = grouplabelsCheck->isChecked(),
            .spanningtree = mstCheck->isChecked()};
}

// ---- Computing ----

Effect AnalysisWindow::recomputes(int part, std::function<void()> action) {
    return {[this, part, action = std::move(action)] {
                // When there are no valid results, renewing a part would leave the others empty,
                // so the whole is renewed, which is part 0.
                const bool renewsAll = state.isEmptied() || state.isRefused();
                const QScopedValueRollback renewing(renewsPart, renewsAll ? 0 : part);
                const NoticeTaker taker = noticesTaken();
                // Must come before the computation, while the labels still have their first texts.
                rememberBlankValues();
                recompute(action);
            },
            true};
}

// Renewing everything depends on all settings, renewing a part on those besides the option that
// caused it.
ResultState::Settings AnalysisWindow::settingsUsed() const {
    if (renewsPart == extraPart) return {}; // those of the results that it completes
    return renewsPart == 0 ? settings() : settingsBesideCause();
}

void AnalysisWindow::begin(std::function<void(num::Task &)> work, std::function<void()> show) {
    // There is one place for running work; replacing it would lose the loan and the task that the
    // thread refers to.
    if (running) throw std::logic_error("the window is still computing");
    running = std::make_unique<Running>(workspace().borrowGenerators());
    running->show = std::move(show);
    // Remembered so that finish can hide the window again if the work fails, as it is then shown
    // only for its progress.
    running->openedWindow = isHidden();
    state.start(settingsUsed(), renewsPart);
    // Where no thread can be had, the work is done when its result is asked for.
    running->work =
        std::async(std::launch::async | std::launch::deferred, std::move(work), std::ref(running->task));
    // Both finished and deferred work come here, the latter without any delay; finish then waits,
    // which carries out the deferred work on this thread.
    if (running->work.wait_for(unnoticed) != std::future_status::timeout) {
        finish();
        return;
    }
    setBusy(true);
    QWidget::show();
    lookTimer.start(lookInterval);
}

void AnalysisWindow::setBusy(bool busy) {
    // A range from 0 to 0 makes the bar move without a measure, until look knows a fraction.
    progressBar->setRange(0, 0);
    progressBar->setVisible(busy);
    busy ? pauseComputing(*closeButton) : resumeComputing();
}

void AnalysisWindow::look() {
    if (running->work.wait_for(0s) == std::future_status::ready) return finish();
    showReports();
    // A fraction of 0.25 is shown as 25. While it is still 0 the bar keeps moving without a
    // measure.
    if (const double done = running->task.fractionDone(); showsProgress && done > 0) {
        progressBar->setRange(0, 100);
        progressBar->setValue(static_cast<int>(100 * done));
    }
}

void AnalysisWindow::showReports() {
    // A report names the label that it is for by its object name.
    for (const auto &[label, text] : running->task.takeReports())
        showMeanwhile(findChild<QLabel *>(QString::fromStdString(label)), QString::fromStdString(text));
}

void AnalysisWindow::showMeanwhile(QLabel *value, const QString &text) {
    if (!running) return;
    // Only the first report for a label saves the text, so that finish restores what stood there
    // before the work and not an earlier report.
    if (!running->overwritten.contains(value)) running->overwritten.insert(value, value->text());
    value->setText(text);
}

// The work has ended. Each step counts on those before it:
//   stop        the window is idle, so `show` may start the next work
//   accept      data and options become those of the results, whose old notices go: `show` adds new ones
//   show        fills the views; if it fails, they are emptied
//   complete    the results remember options that `show` has corrected; or `fail`: the option goes back
//   extra       what `show` left for `afterwards` starts, as the results are complete without it
//   messages    come last, as the window takes events while they are open
// `show` and the extra may start the next work: `running` is that one then, and `ended` this one.
void AnalysisWindow::finish() {
    const DialogOwner owner(*this);
    lookTimer.stop();
    // From here on running is empty, which is what allows begin to be called by the steps below.
    const auto ended = std::move(running);
    state.stop();
    ended->work.wait();
    workspace().giveBack(ended->loan());
    setBusy(false);
    // Interim texts go before the result is looked at, so after a failure the labels show the
    // former values again.
    for (const auto &[label, text] : ended->overwritten.asKeyValueRange()) label->setText(text);

    // An exception from the work comes out of get. Work that ends without one can still report a
    // failure through the task's message.
    QString failure = failureOf([&] { ended->work.get(); });
    if (failure.isEmpty()) failure = QString::fromStdString(ended->task.message());
    if (failure.isEmpty()) {
        state.accept(settings());
        for (const std::string &line : ended->task.notices()) state.notice(QString::fromStdString(line));
        const NoticeTaker taker = noticesTaken();
        failure = failureOf(ended->show);
        if (!failure.isEmpty()) emptyResults(); // else some are new and some old
    }
    endComputation(failure.isEmpty());
    if (failure.isEmpty())
        present();
    else if (ended->openedWindow)
        hide();
    // The extra is taken out in any case, so that one left by failed work can't start after a
    // later computation.
    if (const auto startExtra = std::exchange(extra, nullptr); startExtra && failure.isEmpty()) {
        const QScopedValueRollback renewing(renewsPart, extraPart);
        guarded(startExtra);
    }
    if (failure.isEmpty()) {
        // If the next work is already under way, the click is left for the end of that.
        if (!running) repeatClick();
        return;
    }
    dropClick();
    // After a failure the window may be hidden and its notices unseen, so they are given as
    // dialogs, before the error itself.
    for (const std::string &line : ended->task.notices()) dialogs().warning(QString::fromStdString(line));
    dialogs().error(failure);
}

void AnalysisWindow::settle() {
    OptionsWindow::settle();
    roles->setLine(state.roles());
    showNotices();
}

void AnalysisWindow::showNotices() {
    const ResultState::Settings now = settings();
    for (const Page &page : pages) {
        QStringList lines, made;
        // General notices belong to the window as a whole and appear on its first page only; the
        // others get those on their own views.
        if (page.widget == pages.first().widget) lines = state.notices();
        for (int i = 0; i < page.views->count(); ++i) {
            const QWidget *view = page.views->widget(i);
            lines.append(state.noticeOn(view));
            // Empty views are passed over, as there is nothing in them that could be outdated.
            if (hasResults() && showsResults(view)) made.append(state.outdated(now, view));
        }
        // A page may show its results in labels among the options and have no views at all.
        if (page.views->count() == 0 && hasResults() && showsValues(page.panel)) made = state.outdated(now);
        lines.removeAll(QString());
        // Several views on a page may depend on the same setting, which should be named once.
        made.removeDuplicates();
        if (!made.isEmpty()) lines.append("These results were made with " + made.join(", "));
        page.notices->setLines(lines);
    }
}

// For results made at once, without begin: the state goes through the same start, stop and accept
// as with work on a thread.
void AnalysisWindow::keep() {
    state.start(settingsUsed(), renewsPart);
    state.stop();
    state.accept(settings());
}

// A failure is not thrown on but written in place of the result, and the view is marked as having
// none. The settings are kept in both cases, as the complaint belongs to them too.
void AnalysisWindow::showText(TextView *view, const std::function<QString()> &result) {
    QString text;
    const QString complaint = failureOf([&] { text = result(); });
    state.setWithoutResult(view, !complaint.isEmpty());
    view->setText(complaint.isEmpty() ? text : complaint + "<br>");
    keep();
}

void AnalysisWindow::present() { QWidget::show(); }

void AnalysisWindow::rememberBlankValues() {
    // Only the first call finds the labels as they were built; later ones would take results for
    // blanks.
    if (!blankValues.isEmpty()) return;
    for (QLabel *label : findChildren<QLabel *>())
        if (isValue(label)) blankValues.append({label, label->text()});
}

void AnalysisWindow::emptyResults() {
    state.empty();
    clearResults();
}

void AnalysisWindow::clearResults() {
    // Value labels return to their first texts, which need not be empty.
    for (const auto &[label, text] : blankValues)
        if (label) label->setText(text);
    clearViews();
}

void AnalysisWindow::clearViews() {
    // The search goes through all descendants, so it reaches hidden tabs and detached ones as
    // well.
    for (auto *text : findChildren<TextView *>()) text->setText({});
    for (auto *grid : findChildren<ResultGrid *>()) grid->setSize(0, 0);
    for (auto *graph : findChildren<GraphView *>()) graph->clear();
}

QWidget *AnalysisWindow::visibleView() const {
    // Only the first view of a page is considered. Pages whose first view is a tab widget are
    // passed over in favour of the pages inside it.
    for (const Page &page : pages)
        if (page.views->count() > 0 && !qobject_cast<QTabWidget *>(page.views->widget(0))
            && page.widget->window() == this // a detached tab may be visible too
            && page.views->widget(0)->isVisibleTo(this))
            return page.views->widget(0);
    return nullptr;
}

void AnalysisWindow::copy() {
    QWidget *view = visibleView();
    // A view in a scroll area is replaced by what it contains. Without a visible view all the
    // casts give null, and nothing is copied.
    if (auto *area = qobject_cast<QScrollArea *>(view)) view = area->widget();
    if (auto *text = qobject_cast<TextView *>(view))
        QApplication::clipboard()->setText(htmltotext(text->html()));
    else if (auto *grid = qobject_cast<ResultGrid *>(view))
        QApplication::clipboard()->setText(gridtotext(*grid));
    else if (auto *graph = qobject_cast<GraphView *>(view))
        graph->copy();
    else if (auto *scene = qobject_cast<SceneView *>(view))
        scene->copy();
}
