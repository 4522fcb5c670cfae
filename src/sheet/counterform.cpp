#include "sheet/counterform.h"

#include "dialogs/dialogs.h"
#include "sheet/tone.h"
#include "windows/textview.h"
#include "windows/workspace.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPlainTextEdit>
#include <QProgressBar>
#include <QScrollArea>

#include <cmath>

static const QString keys = QStringLiteral("1234567890abcdefghijklmnopqrstuvwxyz");
static constexpr int countersPerLine = 8;
static constexpr int panelWidth = 115, widestPanel = 300, panelMargin = 6, largeFont = 14;

static qint64 startingCount(const QString &cell) {
    constexpr double largest = 1e15;
    return static_cast<qint64>(std::clamp(readNumber(cell.trimmed()).value_or(0), -largest, largest));
}

TcounterForm::TcounterForm() : EditWindow("Counter") {
    ScrollBox1 = new QScrollArea;
    ScrollBox1->setFrameShape(QFrame::NoFrame);
    addContent(ScrollBox1);
    Memo1 = new QPlainTextEdit;
    Memo1->setReadOnly(true);
    Memo1->setFixedHeight(90);
    addContent(Memo1);
    totalLabel = value("Total:");
    beepCheck = check("Beep each");
    beep10Check = check("Beep every 10");

    Document &document = workspace().document;
    connect(&document, &Document::editsEnding, this, &TcounterForm::write);
    connect(&document, &Document::replaced, this, &TcounterForm::readCounts);
    connect(&document, &Document::cellEdited, this, &TcounterForm::readCounts);
}

void TcounterForm::execute() {
    const Document &document = workspace().document;
    const Sheet &sheet = document.sheet();
    const Selection &selection = document.selection();
    if (selection.top != selection.bottom) return dialogs().error("Must select one row only");
    if (selection.top < firstDataRow || selection.top >= sheet.rowCount()) // all may be removed
        return dialogs().error("Must select one data row");
    QList<int> columns = selection.dataColumns(sheet);
    columns.removeIf([&](int column) { return !sheet.isNumeric(column); });
    if (columns.isEmpty()) return dialogs().error("Must select one row and at least one data column");
    for (const int column : columns)
        if (const QString cell = sheet.cell(selection.top, column).trimmed();
            !cell.isEmpty() && cell != "?" && !readNumber(cell)
            && !dialogs().confirm("\"" + cell + "\" in column \"" + sheet.columnName(column)
                                  + "\" is no number. A count would overwrite it. Do you want to go on?"))
            return;

    row = sheet.rowKey(selection.top);
    counters.clear();
    for (const int column : columns)
        counters.push_back({sheet.columnName(column), sheet.columnKey(column),
                            startingCount(sheet.cell(selection.top, column))});
    setWindowTitle("Counter, row " + sheet.rowName(selection.top));
    Memo1->clear();
    build();
    showCounts();
    show();
    setFocus();
}

void TcounterForm::build() {
    auto *panels = new QWidget;
    auto *layout = new QGridLayout(panels);
    layout->setContentsMargins(0, 0, 0, 0);
    QFont large = font();
    large.setPointSize(largeFont);
    const bool namesFit = std::ranges::all_of(counters, [&](const Counter &counter) {
        return QFontMetrics(large).horizontalAdvance(counter.name) < panelWidth - 3 * panelMargin;
    });
    for (int i = 0; i < static_cast<int>(counters.size()); ++i)
        layout->addWidget(panel(i, namesFit ? large : font()), i / countersPerLine, i % countersPerLine);
    layout->setRowStretch(layout->rowCount(), 1);
    layout->setColumnStretch(layout->columnCount(), 1);
    ScrollBox1->setWidget(panels);
    ScrollBox1->setWidgetResizable(true);

    // Every key counts, wherever the user has clicked.
    for (QWidget *child : findChildren<QWidget *>()) child->setFocusPolicy(Qt::NoFocus);
    setFocusPolicy(Qt::StrongFocus);
    const QSize wanted = panels->sizeHint();
    resize(std::max(400, wanted.width() + 60), std::min(700, wanted.height() + 260));
}

QWidget *TcounterForm::panel(int index, const QFont &nameFont) {
    Counter &counter = counters[static_cast<std::size_t>(index)];
    auto *frame = new QFrame;
    frame->setFrameShape(QFrame::StyledPanel);
    QFont large = font();
    large.setPointSize(largeFont);

    auto *namelabel = new QLabel(counter.name);
    namelabel->setTextFormat(Qt::PlainText);
    namelabel->setFont(nameFont);
    namelabel->setWordWrap(true);
    frame->setFixedWidth(
        std::clamp(namelabel->minimumSizeHint().width() + 3 * panelMargin, panelWidth, widestPanel));
    namelabel->setToolTip(plainToolTip(counter.name));
    counter.progressbar = new QProgressBar;
    counter.progressbar->setFixedHeight(16);
    counter.edit = new QLineEdit;
    counter.edit->setReadOnly(true);
    const QString key = index < keys.size() ? " " + keys.mid(index, 1).toUpper() : QString();
    auto *plusbutton = new QPushButton("+" + key);
    auto *minusbutton = new QPushButton("-");
    connect(plusbutton, &QPushButton::clicked, this, [this, index] { plus(index); });
    connect(minusbutton, &QPushButton::clicked, this, [this, index] { minus(index); });

    auto *layout = new QVBoxLayout(frame);
    layout->setContentsMargins(panelMargin, panelMargin, panelMargin, panelMargin);
    layout->setSpacing(4);
    layout->addWidget(namelabel, 1);
    layout->addWidget(counter.progressbar);
    for (QWidget *part : std::initializer_list<QWidget *>{counter.edit, plusbutton, minusbutton}) {
        part->setFont(large);
        layout->addWidget(part);
    }
    return frame;
}

void TcounterForm::plus(int index) {
    Counter &counter = counters[static_cast<std::size_t>(index)];
    ++counter.count;
    Memo1->appendPlainText(counter.name);
    showCounts();
    if (beepCheck->isChecked() || (beep10Check->isChecked() && totalcount % 10 == 0))
        playTone(440 * std::pow(2, index / 12.0));
}

void TcounterForm::minus(int index) {
    Counter &counter = counters[static_cast<std::size_t>(index)];
    if (counter.count <= 0) return;
    --counter.count;
    Memo1->appendPlainText(counter.name + " -");
    showCounts();
}

void TcounterForm::showCounts() {
    totalcount = 0;
    for (const Counter &counter : counters) totalcount += counter.count;
    for (const Counter &counter : counters) {
        counter.edit->setText(QString::number(counter.count));
        counter.progressbar->setValue(totalcount > 0 ? static_cast<int>(100 * counter.count / totalcount)
                                                     : 0);
    }
    totalLabel->setText(QString::number(totalcount));
}

void TcounterForm::write() {
    Document &document = workspace().document;
    Sheet sheet = document.sheet();
    for (Counter &counter : counters)
        if (std::exchange(counter.inSheet, counter.count) != counter.count)
            sheet.setCell(sheet.findRow(row), sheet.findColumn(counter.column),
                          QString::number(counter.count));
    if (sheet != document.sheet()) document.commit(std::move(sheet));
}

// Follows the sheet, where counts may be typed or undone. When the row goes, what was counted is in the sheet
// as it was before: "Undo" brings it back.
void TcounterForm::readCounts() {
    if (counters.empty()) return;
    const Sheet &sheet = workspace().document.sheet();
    const int sheetRow = sheet.findRow(row);
    for (Counter &counter : counters) {
        const int column = sheet.findColumn(counter.column);
        if (sheetRow == 0 || column == 0) {
            counters.clear();
            close();
            return;
        }
        if (counter.count == counter.inSheet)
            counter.count = counter.inSheet = startingCount(sheet.cell(sheetRow, column));
    }
    showCounts();
}

void TcounterForm::keyPressEvent(QKeyEvent *event) {
    const QString key = event->text().toLower(); // "Caps Lock" may be on
    const qsizetype index = key.size() == 1 ? keys.indexOf(key) : -1;
    if (index < 0)
        EditWindow::keyPressEvent(event);
    else if (!event->isAutoRepeat() && index < static_cast<qsizetype>(counters.size()))
        plus(static_cast<int>(index));
}

// Who leaves for the sheet finds the counts there, and who comes goes on from what was typed.
void TcounterForm::changeEvent(QEvent *event) {
    if (event->type() == QEvent::ActivationChange) workspace().document.endEdits();
    EditWindow::changeEvent(event);
}

void TcounterForm::closeEvent(QCloseEvent *event) {
    workspace().document.endEdits();
    EditWindow::closeEvent(event);
}
