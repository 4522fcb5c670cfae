#include "sheet/expressionform.h"

#include "document/evaluate.h"
#include "document/wording.h"
#include "windows/controls.h"
#include "windows/workspace.h"

#include <QKeyEvent>
#include <QLabel>
#include <QListWidget>
#include <QVBoxLayout>

static QLayout *labelled(const QString &caption, QWidget *content) {
    auto *label = new QLabel(caption);
    label->setBuddy(content);
    auto *layout = new QVBoxLayout;
    layout->addWidget(label);
    layout->addWidget(content);
    return layout;
}

TexpressionForm::TexpressionForm() : EditWindow("Evaluate expression", Closing::Hides) {
    Edit1 = new QLineEdit;
    Edit1->installEventFilter(this);

    auto *content = new QWidget;
    auto *layout = new QVBoxLayout(content);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->addLayout(labelled("Expression (type and/or click in lists, arrow up-down for history)", Edit1));
    layout->addWidget(done = new OneLineLabel);
    const auto clear = [this] { done->setLine({}); };
    connect(&workspace().document, &Document::replaced, done, clear);
    connect(&workspace().document, &Document::selectionChanged, done, clear);
    lists = new QHBoxLayout;
    layout->addLayout(lists, 1);
    addContent(content);

    addList("Functions", {"abs ()", "atan ()", "asin ()", "cos ()", "exp ()", "ln ()", "round ()", "sin ()",
                          "sqr ()", "sqrt ()", "trunc ()"});
    addList("Operators", {"+", "-", "*", "/", "^", "mod"});
    addList("Values", {"x (current cell)", "l (left cell, or 0)", "r (right cell, or 0)",
                       "u (cell above, or 0)", "d (cell below, or 0)", "i (row index)", "j (column index)",
                       "n (cells in column)", "mean (of current column)", "stdev (standard deviation)",
                       "min (minimum)", "max (maximum)", "random (uniform 0-1)", "normal (gauss random)",
                       "integral (running sum)", "sum (column total)"});
    colListBox = addList("Columns", {});
    ignoreSecondClick(*actionButton("Compute", &TexpressionForm::compute)); // x*2 would give x*4
    resize(760, 420);
}

QListWidget *TexpressionForm::addList(const QString &caption, const QStringList &items) {
    auto *list = new QListWidget;
    list->addItems(items);
    list->setFocusPolicy(Qt::NoFocus); // the caret stays where the next item goes
    lists->addLayout(labelled(caption, list), caption == "Values" ? 3 : 2);
    connect(list, &QListWidget::itemClicked, this, [this, caption](const QListWidgetItem *item) {
        insert(caption == "Values" ? item->text().section(" (", 0, 0) : item->text());
    });
    return list;
}

void TexpressionForm::insert(const QString &text) {
    Edit1->insert(text);
    Edit1->setFocus();
}

void TexpressionForm::execute() {
    const Sheet &sheet = workspace().document.sheet();
    colListBox->clear();
    for (int column = firstDataColumn; column < sheet.columnCount(); ++column)
        colListBox->addItem("%" + sheet.columnName(column));
    show();
    Edit1->setFocus();
    Edit1->selectAll();
}

void TexpressionForm::compute() {
    Document &document = workspace().document;
    document.endEdits();
    Workspace::Loan loan = workspace().borrowGenerators();
    const Evaluation result =
        evaluate(document.sheet(), document.selection(), Edit1->text(), loan.generators);
    workspace().giveBack(loan);
    const QString before = done->line();
    if (!applyEdit(result)) return;
    const QString once = counted(result.replaced, "value") + " replaced by " + Edit1->text().trimmed();
    const QString again = once + ", again";
    done->setLine(before == once || before == again ? again : once);
    history.append(Edit1->text());
    historypos = history.size() - 1;
}

bool TexpressionForm::eventFilter(QObject *object, QEvent *event) {
    if (object != Edit1 || event->type() != QEvent::KeyPress) return EditWindow::eventFilter(object, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (key == Qt::Key_Up && historypos >= 1)
        --historypos;
    else if (key == Qt::Key_Down && historypos < history.size())
        ++historypos;
    else
        return EditWindow::eventFilter(object, event);
    Edit1->setText(history.value(historypos));
    return true;
}
