/*
 * Edits a script, with a gutter for line numbers, a mark on a faulty line and a list of names
 * offered after a point. The gutter is a child widget in the left viewport margin; the editor
 * paints it from an event filter and repaints it whenever the text view updates. Key presses are
 * sorted first: some are left to the completer, some move the focus or indent lines, and the rest
 * reach the base class, after which the list is opened, narrowed or hidden. `typedAfterPoint`
 * decides which, using the same scanner as the colouring.
 */
#include "scripting/scripteditor.h"

#include "scripting/scripthighlighter.h"

#include <QAbstractItemView>
#include <QCompleter>
#include <QMimeData>
#include <QPainter>
#include <QTextBlock>

namespace scripting {

namespace {

constexpr int tabSize = 4;
constexpr int gutterMargin = 6;

} // namespace

ScriptEditor::ScriptEditor() : gutter(new QWidget(this)) {
    QFont courier("Courier New");
    courier.setStyleHint(QFont::Monospace);
    setFont(courier);
    setTabStopDistance(tabSize * QFontMetricsF(font()).horizontalAdvance(u' '));
    setLineWrapMode(NoWrap);

    QPalette colors = palette(); // those of the syntax are for white paper
    colors.setColor(QPalette::Base, Qt::white);
    colors.setColor(QPalette::Text, Qt::black);
    colors.setColor(QPalette::Highlight, Qt::darkGreen);
    colors.setColor(QPalette::HighlightedText, Qt::white);
    setPalette(colors);
    new ScriptHighlighter(document());

    // The gutter is a plain widget without a class of its own, so its paint events are caught by
    // `eventFilter`.
    gutter->installEventFilter(this);
    connect(this, &QPlainTextEdit::blockCountChanged, this, &ScriptEditor::fitGutter);
    connect(this, &QPlainTextEdit::updateRequest, gutter, qOverload<>(&QWidget::update));

    completer = new QCompleter({"ShowMessage()", "MessageDlg()"}, this);
    completer->setWidget(this);
    // Typing "sho" finds "ShowMessage()" too; `complete` then replaces the typed letters, so the
    // entry's own capitals win.
    completer->setCaseSensitivity(Qt::CaseInsensitive);
    connect(completer, qOverload<const QString &>(&QCompleter::activated), this, &ScriptEditor::complete);
}

void ScriptEditor::replaceText(const QString &text) {
    // The mark is held by a cursor in the document, which would otherwise survive the replacement
    // and point into the new text.
    markLine(0);
    QTextCursor all(document());
    all.select(QTextCursor::Document);
    // Inserting over a selection of everything keeps the undo history, which `setPlainText` would
    // discard.
    all.insertText(text);
    moveCursor(QTextCursor::Start);
}

// ---- The mark and the gutter ----

void ScriptEditor::markLine(int line) {
    QList<QTextEdit::ExtraSelection> marks;
    if (const QTextBlock block = document()->findBlockByNumber(line - 1); line > 0 && block.isValid()) {
        QTextCharFormat format;
        format.setBackground(QColorConstants::Svg::mistyrose);
        // The cursor selects nothing; this property is what colours the whole width of its line.
        format.setProperty(QTextFormat::FullWidthSelection, true);
        marks.append({QTextCursor(block), format});
        setTextCursor(QTextCursor(block));
    }
    setExtraSelections(marks);
    gutter->update();
}

// The extra selection is the only record of the mark. Its cursor shifts with edits above it, so
// the number is worked out afresh from the block.
int ScriptEditor::markedLine() const {
    return extraSelections().isEmpty() ? 0 : extraSelections().first().cursor.blockNumber() + 1;
}

void ScriptEditor::resizeEvent(QResizeEvent *event) {
    QPlainTextEdit::resizeEvent(event);
    fitGutter();
}

void ScriptEditor::fitGutter() {
    // Up to 99 lines the width is that of two digits, so the text doesn't shift at the tenth line.
    // The 100th makes room for a third.
    const int numbers = fontMetrics().horizontalAdvance(QString::number(std::max(99, blockCount())));
    // The font's height is added as a square at the left for the red dot, clear of the numbers.
    const int width = fontMetrics().height() + numbers + gutterMargin;
    setViewportMargins(width, 0, 0, 0);
    gutter->setGeometry(contentsRect().left(), contentsRect().top(), width, viewport()->height());
}

// An empty clipboard, which has nothing, would end the program.
void ScriptEditor::insertFromMimeData(const QMimeData *source) {
    if (source->hasText()) QPlainTextEdit::insertFromMimeData(source);
}

bool ScriptEditor::eventFilter(QObject *watched, QEvent *event) {
    // Qt allows painting on a widget only during its own paint event, which is when the filter
    // runs.
    if (event->type() == QEvent::Paint && watched == gutter) paintGutter();
    return QPlainTextEdit::eventFilter(watched, event);
}

void ScriptEditor::paintGutter() {
    QPainter painter(gutter);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillRect(gutter->rect(), QColorConstants::Svg::whitesmoke);
    painter.setFont(font());
    painter.setBrush(Qt::red);
    const double height = fontMetrics().height();
    for (QTextBlock block = firstVisibleBlock(); block.isValid(); block = block.next()) {
        // `contentOffset` turns the document's coordinates into those of the viewport. They fit
        // the gutter as well, because both begin at the same height.
        const double top = blockBoundingGeometry(block).translated(contentOffset()).top();
        if (top > gutter->height()) break;
        const int line = block.blockNumber() + 1;
        painter.setPen(Qt::darkGray);
        painter.drawText(QRectF(0, top, gutter->width() - gutterMargin, height), Qt::AlignRight,
                         QString::number(line));
        painter.setPen(Qt::NoPen);
        if (line == markedLine())
            painter.drawEllipse(QPointF(height / 2, top + height / 2), height / 3, height / 3);
    }
}

// ---- Completion ----

void ScriptEditor::keyPressEvent(QKeyEvent *event) {
    const QAbstractItemView &popup = *completer->popup();
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // While its list is open, the completer passes keys to the editor first and acts on those that
    // come back ignored. Without a chosen entry, Enter and Tab keep their usual effect.
    if (popup.isVisible() && popup.currentIndex().isValid() && (isEnter || event->key() == Qt::Key_Tab))
        return event->ignore(); // for the completer

    const bool isBacktab = event->key() == Qt::Key_Backtab;
    if (event->modifiers() & Qt::ControlModifier && (isBacktab || event->key() == Qt::Key_Tab)) {
        // The text edit's own version refuses to move the focus while Tab types a tab, so the one
        // of its base class is called.
        QAbstractScrollArea::focusNextPrevChild(!isBacktab);
        return;
    }
    // Tab without a selection goes on to the base class and types a tab, but Shift+Tab takes
    // indentation away even without one.
    if (isBacktab || (event->key() == Qt::Key_Tab && textCursor().hasSelection()))
        return indentLines(isBacktab);
    if (isEnter) event->setModifiers(Qt::NoModifier); // with Shift it would begin a line that has no number
    QPlainTextEdit::keyPressEvent(event);
    // An open list is brought up to date after each key that gets here, so it narrows while a name
    // is typed and closes when the cursor leaves it.
    if (event->text() == "." || popup.isVisible()) offerCompletions();
}

void ScriptEditor::indentLines(bool back) {
    const int start = textCursor().selectionStart(), end = textCursor().selectionEnd();
    const int first = document()->findBlock(start).blockNumber();
    // A selection that ends at the start of a line doesn't include that line: with "ab" and "cd",
    // one from 0 to 3 looks up position 2 and stays in the first. `max` keeps an empty selection
    // at a line's start from reaching the line before.
    const int last = document()->findBlock(std::max(start, end - 1)).blockNumber();
    QTextCursor edit(document());
    // The edit block makes one undo step of all lines. They are looked up by number because each
    // insertion or deletion moves the positions after it.
    edit.beginEditBlock();
    for (int number = first; number <= last; ++number) {
        const QTextBlock line = document()->findBlockByNumber(number);
        edit.setPosition(line.position());
        // Going back removes one tab or else up to `tabSize` leading spaces, so a line indented by
        // 6 spaces keeps 2 and one with none is left alone.
        if (!back)
            edit.insertText("\t");
        else if (line.text().startsWith(u'\t'))
            edit.deleteChar();
        else
            for (int spaces = tabSize; spaces > 0 && line.text().startsWith(u' '); --spaces)
                edit.deleteChar();
    }
    edit.endEditBlock();
}

// The name, perhaps still empty, between a point and the cursor. Points in numbers, texts and comments don't
// count, nor does that of "end.", after which the list would take the click on "Run".
std::optional<QString> ScriptEditor::typedAfterPoint() const {
    using Kind = Token::Kind;
    const QTextCursor cursor = textCursor();
    const QString line = cursor.block().text().left(cursor.positionInBlock());
    Scanner scanner = ScriptHighlighter::scannerFor(cursor.block(), line);
    std::optional<qsizetype> afterPoint;
    bool afterEnd = false;
    // In "Form.Sho" the point sets `afterPoint` to 5 and the name keeps it, which gives "Sho". In
    // "a.b + c" the plus resets it, so the later name offers nothing. A second point replaces the
    // first.
    for (Token token = scanner.next(); token.kind != Kind::End; token = scanner.next()) {
        if (token.kind == Kind::Symbol && token.text == "." && !afterEnd)
            afterPoint = token.start + 1;
        else if (token.kind != Kind::Name)
            afterPoint.reset();
        afterEnd = token.kind == Kind::Keyword && token.text == "end";
    }
    return afterPoint ? std::optional(line.sliced(*afterPoint)) : std::nullopt;
}

// No entry is chosen at first, so Enter after a point is a line break.
void ScriptEditor::offerCompletions() {
    const auto typed = typedAfterPoint();
    if (!typed) return completer->popup()->hide();
    completer->setCompletionPrefix(*typed);
    // The completer wants coordinates of the editor, while the cursor's are those of the viewport,
    // which the gutter pushes to the right.
    QRect place = cursorRect().translated(viewport()->pos());
    place.setWidth(completer->popup()->sizeHintForColumn(0) + 2 * gutterMargin);
    completer->complete(place);
}

void ScriptEditor::complete(const QString &entry) {
    QTextCursor cursor = textCursor();
    // Selects the letters already typed, so that the insertion replaces them: "Sho" becomes
    // "ShowMessage()" and not "ShoShowMessage()".
    cursor.movePosition(QTextCursor::Left, QTextCursor::KeepAnchor,
                        static_cast<int>(completer->completionPrefix().size()));
    cursor.insertText(entry);
    cursor.movePosition(QTextCursor::Left); // between the brackets
    setTextCursor(cursor);
}

} // namespace scripting
