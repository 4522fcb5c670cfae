#include "windows/analysiswindow.h"

#include "dialogs/dialogs.h"
#include "document/numbertext.h"
#include "windows/printform.h"

#include <QApplication>
#include <QClipboard>
#include <QGroupBox>
#include <QLabel>
#include <QProgressBar>
#include <QScrollArea>
#include <QSplitter>
#include <QVBoxLayout>

using namespace std::chrono_literals;

// Most computations are over before anybody could notice; only longer ones make the window busy.
static constexpr auto unnoticed = 100ms;
static constexpr auto lookInterval = 30ms;

AnalysisWindow::AnalysisWindow(const QString &caption) : Window(caption) {
    pages.append(makePage());

    progressBar = new QProgressBar;
    progressBar->setTextVisible(false);
    progressBar->setFixedHeight(12);
    progressBar->hide();
    auto *copyButton = new QPushButton("Copy");
    auto *printButton = new QPushButton("Print");
    closeButton = new QPushButton("Close");
    connect(copyButton, &QPushButton::clicked, this, [this] { copy(); });
    connect(printButton, &QPushButton::clicked, this, [this] { printform(*this); });
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);
    for (QPushButton *button : {copyButton, printButton, closeButton}) button->setAutoDefault(false);

    auto *buttons = new QHBoxLayout;
    buttons->addWidget(progressBar, 1);
    buttons->addStretch(1);
    buttons->addWidget(copyButton);
    buttons->addWidget(printButton);
    buttons->addWidget(closeButton);
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(pages.first().widget, 1);
    layout->addLayout(buttons);

    resize(760, 520);
    connect(&lookTimer, &QTimer::timeout, this, &AnalysisWindow::look);
}

AnalysisWindow::~AnalysisWindow() {
    if (!running) return;
    running->task.askToStop();
    running->work.wait();
    workspace().giveBack(running->task.generators());
}

// ---- Building the window ----

AnalysisWindow::Page AnalysisWindow::makePage() {
    Page page;
    page.widget = new QWidget;
    page.views = new QSplitter(Qt::Vertical);
    page.views->setChildrenCollapsible(false);
    page.panel = new QWidget;
    page.panel->hide();
    auto *column = new QVBoxLayout(page.panel);
    column->setContentsMargins(8, 0, 0, 0);
    page.options = new QGridLayout;
    page.options->setColumnStretch(1, 1);
    column->addLayout(page.options);
    column->addStretch(1);
    auto *layout = new QHBoxLayout(page.widget);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addWidget(page.views, 1);
    layout->addWidget(page.panel);
    return page;
}

void AnalysisWindow::addPage(const QString &caption, Detach detach) {
    if (!tabs) {
        tabs = new QTabWidget;
        pages.last().views->addWidget(tabs);
    }
    pages.append(makePage());
    pages.last().widget->setContentsMargins(6, 6, 6, 6);
    tabs->addTab(pages.last().widget, caption);
    if (detach == Detach::Yes) addDetachButton(pages.last(), caption);
}

void AnalysisWindow::addDetachButton(const Page &page, const QString &caption) {
    auto *button = new QPushButton("Detach tab");
    button->setAutoDefault(false);
    page.panel->layout()->addWidget(button);
    page.panel->show();
    connect(button, &QPushButton::clicked, this, [this, button, caption, widget = page.widget] {
        if (tabs->indexOf(widget) >= 0) {
            auto *detached = new QWidget(this, Qt::Window | Qt::CustomizeWindowHint | Qt::WindowTitleHint);
            detached->setWindowTitle("Detached tab");
            detached->setFixedSize(width(), height() - 48);
            auto *layout = new QVBoxLayout(detached);
            layout->addWidget(widget);
            widget->show();
            detached->show();
            button->setText("Reattach tab");
        } else {
            QWidget *detached = widget->window();
            int place = 0; // behind those of the earlier tabs that are attached
            for (const Page &earlier : pages) {
                if (earlier.widget == widget) break;
                if (tabs->indexOf(earlier.widget) >= 0) ++place;
            }
            tabs->insertTab(place, widget, caption);
            tabs->setCurrentWidget(widget);
            detached->deleteLater();
            button->setText("Detach tab");
        }
    });
}

void AnalysisWindow::placeView(QWidget *view) { pages.last().views->addWidget(view); }

TextView *AnalysisWindow::addText() { return addView(new TextView); }
ResultGrid *AnalysisWindow::addGrid() { return addView(new ResultGrid); }

GraphView *AnalysisWindow::addGraph() {
    auto *graph = addView(new GraphView(workspace().graphServices()));
    auto *settings = new QPushButton("Graph settings");
    settings->setAutoDefault(false);
    connect(settings, &QPushButton::clicked, graph, &GraphView::showSettings);
    pages.last().panel->layout()->addWidget(settings);
    pages.last().panel->show();
    return graph;
}

void AnalysisWindow::placeOption(const QString &label, QWidget *option, const Effect &effect) {
    QGridLayout *grid = optionsGroup ? optionsGroup : pages.last().options;
    const int row = grid->rowCount();
    if (label.isEmpty()) {
        grid->addWidget(option, row, 0, 1, 2);
    } else {
        auto *text = new QLabel(label);
        text->setBuddy(option);
        grid->addWidget(text, row, 0);
        grid->addWidget(option, row, 1);
    }
    pages.last().panel->show();
    if (effect.computes) computingOptions.append(option);
}

QCheckBox *AnalysisWindow::check(const QString &caption, Effect effect) {
    auto *option = new QCheckBox(caption);
    placeOption({}, option, effect);
    if (effect.action) connect(option, &QCheckBox::clicked, this, effect.action);
    return option;
}

QRadioButton *AnalysisWindow::radio(const QString &caption, Effect effect) {
    auto *option = new QRadioButton(caption);
    placeOption({}, option, effect);
    const auto siblings =
        option->parentWidget() ? option->parentWidget()->findChildren<QRadioButton *>() : QList{option};
    if (siblings.first() == option) option->setChecked(true);
    if (effect.action) connect(option, &QRadioButton::clicked, this, effect.action);
    return option;
}

QComboBox *AnalysisWindow::choice(const QString &label, const QStringList &items, Effect effect) {
    auto *option = new QComboBox;
    option->addItems(items);
    placeOption(label, option, effect);
    if (effect.action) connect(option, &QComboBox::activated, this, effect.action);
    return option;
}

QLineEdit *AnalysisWindow::field(const QString &label, const QString &text, Effect effect) {
    auto *option = new QLineEdit(text);
    option->setMaximumWidth(100);
    placeOption(label, option, effect);
    if (effect.action)
        connect(option, &QLineEdit::editingFinished, this, [option, action = effect.action] {
            if (!option->isModified()) return;
            option->setModified(false);
            action();
        });
    return option;
}

QPushButton *AnalysisWindow::button(const QString &caption, Effect effect) {
    auto *option = new QPushButton(caption);
    option->setAutoDefault(false);
    placeOption({}, option, effect);
    connect(option, &QPushButton::clicked, this, effect.action);
    return option;
}

void AnalysisWindow::group(const QString &caption, const std::function<void()> &options) {
    auto *box = new QGroupBox(caption);
    auto *grid = new QGridLayout(box);
    placeOption({}, box, {});
    optionsGroup = grid;
    options();
    optionsGroup = nullptr;
}

// ---- Reading fields ----

std::optional<int> AnalysisWindow::count(const QLineEdit *field, int lowest, int highest) {
    const auto value = readInteger(field->text().trimmed());
    if (value && *value >= lowest && *value <= highest) return value;
    dialogs().error("Invalid numerical value");
    return std::nullopt;
}

std::optional<double> AnalysisWindow::number(const QLineEdit *field) {
    const auto value = readNumber(field->text().trimmed());
    if (!value) dialogs().error("Invalid numerical value");
    return value;
}

// ---- Computing ----

void AnalysisWindow::begin(std::function<void(Task &)> work, std::function<void()> show) {
    if (running) return;
    running = std::make_unique<Running>(workspace().borrowGenerators());
    running->show = std::move(show);
    running->work = std::async(std::launch::async, std::move(work), std::ref(running->task));
    if (running->work.wait_for(unnoticed) == std::future_status::ready) {
        finish();
        return;
    }
    setBusy(true);
    QWidget::show();
    lookTimer.start(lookInterval);
}

void AnalysisWindow::setBusy(bool busy) {
    progressBar->setRange(0, 0);
    progressBar->setVisible(busy);
    closeButton->setDisabled(busy);
    for (QWidget *option : computingOptions) option->setDisabled(busy);
}

void AnalysisWindow::look() {
    if (running->work.wait_for(0s) == std::future_status::ready) {
        finish();
    } else if (const double done = running->task.fractionDone(); showsProgress && done > 0) {
        progressBar->setRange(0, 100);
        progressBar->setValue(static_cast<int>(100 * done));
    }
}

void AnalysisWindow::finish() {
    lookTimer.stop();
    const auto ended = std::move(running);
    workspace().giveBack(ended->task.generators());
    setBusy(false);

    QString failure;
    try {
        ended->work.get();
        failure = QString::fromStdString(ended->task.message());
    } catch (const std::bad_alloc &) {
        failure = "Not enough memory";
    }
    if (!failure.isEmpty()) {
        if (!computed) hide();
        dialogs().error(failure);
        return;
    }
    ended->show();
    computed = true;
    QWidget::show();
}

QWidget *AnalysisWindow::visibleView() const {
    for (const Page &page : pages)
        if (page.views->count() > 0 && page.views->widget(0) != tabs
            && page.views->widget(0)->isVisibleTo(this))
            return page.views->widget(0);
    return nullptr;
}

void AnalysisWindow::copy() {
    QWidget *view = visibleView();
    if (auto *text = qobject_cast<TextView *>(view))
        QApplication::clipboard()->setText(htmltotext(text->html()));
    else if (auto *grid = qobject_cast<ResultGrid *>(view))
        QApplication::clipboard()->setText(gridtotext(*grid));
    else if (auto *graph = qobject_cast<GraphView *>(view))
        graph->copy();
}
