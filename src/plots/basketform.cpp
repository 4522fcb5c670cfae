/*
 * Keeps copies of graphs and shows each as a thumbnail. Graphs come in through the workspace's
 * putInBasket or from a file, and both ways end in add. The vector and the list of pictures run in
 * parallel, so the row of a picture is the index of its graph, and whatever changes one must
 * change the other. The window's modified flag tells whether there is something to save.
 */
#include "plots/basketform.h"

#include "dialogs/dialogs.h"
#include "dialogs/guard.h"
#include "document/savefiles.h"
#include "graphics/copygraph.h"
#include "plots/basketfile.h"
#include "plots/basketmergeform.h"
#include "windows/controls.h"
#include "windows/workspace.h"

#include <QFile>
#include <QLabel>
#include <QListWidget>
#include <QPushButton>
#include <QVBoxLayout>

namespace plots {

TbasketForm::TbasketForm() : Window("Graphic basket[*]", Closing::Hides), pictures(new QListWidget) {
    workspace().putInBasket = [this](const grcontext &g) { add(g); };

    pictures->setViewMode(QListView::IconMode);
    pictures->setIconSize({80, 80});
    pictures->setGridSize({110, 116});
    pictures->setMovement(QListView::Static);
    pictures->setWordWrap(true);
    pictures->setResizeMode(QListView::Adjust);
    connect(pictures, &QListWidget::itemActivated, this, [this] { guarded([this] { showSelected(); }); });

    auto *buttons = new QVBoxLayout;
    // Within the constructor this hides the member add. The action is captured by value, because
    // the lambda is called long after the constructor has returned.
    const auto add = [&](const QString &caption, auto action) {
        auto *button = new QPushButton(caption);
        connect(button, &QPushButton::clicked, this, [this, action] { guarded([&] { (this->*action)(); }); });
        buttons->addWidget(button);
        return button;
    };
    buttons->addWidget(new QLabel("Selected graphic:"));
    add("Show", &TbasketForm::showSelected);
    ignoreSecondClick(*add("Delete", &TbasketForm::removeSelected));
    buttons->addSpacing(12);
    buttons->addWidget(new QLabel("All graphics:"));
    add("Show merged", &TbasketForm::showMerged);
    add("Load", &TbasketForm::load);
    add("Save", &TbasketForm::save);
    buttons->addStretch(1);
    add("Close", &QWidget::close);

    auto *layout = new QHBoxLayout(this);
    layout->addWidget(pictures, 1);
    layout->addLayout(buttons);
    resize(500, 380);
}

// The function stored in the workspace holds this window's address and must not outlive it.
TbasketForm::~TbasketForm() { workspace().putInBasket = nullptr; }

void TbasketForm::add(const grcontext &g) {
    basket.push_back(copygraph(g));
    pictures->addItem(new QListWidgetItem(QIcon(QPixmap::fromImage(g.thumbnail)), g.name));
    // Only when nothing is selected, so adding more graphs leaves the user's selection alone.
    if (selected() < 0) pictures->setCurrentRow(pictures->count() - 1);
    setWindowModified(true);
}

int TbasketForm::selected() const {
    return pictures->selectedItems().isEmpty() ? -1 : pictures->row(pictures->selectedItems().first());
}

void TbasketForm::showSelected() {
    if (selected() >= 0)
        getform<TbasketmergeForm>(*this).showOne(basket[static_cast<std::size_t>(selected())]);
}

void TbasketForm::showMerged() { getform<TbasketmergeForm>(*this).showAll(basket); }

void TbasketForm::removeSelected() {
    const int index = selected();
    if (index < 0) return;
    // takeItem hands the item over to the caller, who has to delete it. The index was fetched
    // before, since the selection changes with the removal.
    delete pictures->takeItem(index);
    basket.erase(basket.begin() + index);
    // An emptied basket has nothing left to save.
    setWindowModified(!basket.empty());
}

void TbasketForm::save() {
    const QString path = chooseOutput("Save basket");
    if (path.isEmpty()) return;
    const QString failure = saveFiles(path, {{"", writebasket(basket)}});
    if (!failure.isEmpty()) return dialogs().error(failure);
    // Reached only after a successful save; after a failure the basket stays marked as modified.
    setWindowModified(false);
}

void TbasketForm::load() {
    const QString path = dialogs().openFile("Load basket", {}, {});
    if (path.isEmpty()) return;
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) return dialogs().error(file.errorString());
    const BasketContent content = readbasket(file.readAll());
    const bool holdsOthers = !basket.empty();
    for (const grcontext &g : content.graphs) add(g);
    // Loading adds to what is there, and add marks the window each time. That mark stays only if
    // the basket held other graphs before, which makes it differ from the file.
    setWindowModified(holdsOthers);
    if (!content.complete)
        dialogs().error("The content of this file does not match that of a graphics basket");
}

} // namespace plots
