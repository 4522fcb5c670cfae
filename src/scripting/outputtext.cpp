/*
 * Gathers script output in `pending` and puts it into the view at `flush`, so that many small
 * writes cost one insertion. `write` cuts the text at line breaks, `addToLine` splits overlong
 * lines and `breakLine` ends them. The counts are kept while text is gathered, before it is shown.
 */
#include "scripting/outputtext.h"

#include "scripting/engine/error.h"

#include <QScrollBar>

namespace scripting {

namespace {

constexpr qsizetype mostLines = 1'000'000, mostCharacters = 50'000'000;
constexpr qsizetype longestLine = 100'000; // the view lays a whole line out anew whenever it grows

bool breaksLine(QChar c) { return c == u'\n' || c == u'\r' || c == QChar::ParagraphSeparator; }

} // namespace

OutputText::OutputText() {
    setReadOnly(true);
    setUndoRedoEnabled(false);
    setLineWrapMode(NoWrap);
    setFont(QFontDatabase::systemFont(QFontDatabase::FixedFont));
}

void OutputText::write(QStringView text) {
    if (characters + text.size() > mostCharacters)
        fail("The text output holds at most 50 million characters");
    while (!text.isEmpty()) {
        // A `length` of 0 means that a break is in front. "a\r\nb" gives a, a break at the CR,
        // nothing at the LF because `afterReturn` is set, then b.
        const qsizetype length = std::ranges::find_if(text, breaksLine) - text.begin();
        if (length > 0)
            addToLine(text.first(length));
        else if (!afterReturn || text.front() != u'\n')
            breakLine();
        afterReturn = text.front() == u'\r';
        text = text.sliced(std::max<qsizetype>(length, 1));
    }
}

void OutputText::addToLine(QStringView piece) {
    while (!piece.isEmpty()) {
        // In an empty line, 250,000 characters become lines of 100,000, 100,000 and 50,000. The
        // break waits until more text follows, so a line of just the limit gets no extra one.
        if (lineLength == longestLine) breakLine();
        const qsizetype length = std::min(piece.size(), longestLine - lineLength);
        pending += piece.first(length);
        lineLength += length;
        characters += length;
        piece = piece.sliced(length);
    }
}

void OutputText::breakLine() {
    if (lines == mostLines) fail("The text output holds at most a million lines");
    pending += u'\n';
    ++lines;
    ++characters;
    lineLength = 0;
}

void OutputText::endLine() {
    if (lineLength > 0) breakLine();
}

void OutputText::erase() {
    pending.clear();
    erased = true;
    lines = characters = lineLength = 0;
    afterReturn = false;
}

void OutputText::flush() {
    // The clearing must come before the insertion, since `pending` holds what was written after
    // the erasure.
    if (std::exchange(erased, false)) clear();
    if (pending.isEmpty()) return;
    QTextCursor end(document());
    end.movePosition(QTextCursor::End);
    end.insertText(std::exchange(pending, {}));
    verticalScrollBar()->setValue(verticalScrollBar()->maximum());
}

} // namespace scripting
