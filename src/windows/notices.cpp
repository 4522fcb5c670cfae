/*
 * Sends each notice to the innermost `NoticeTaker` alive, or to a message box when there is none,
 * and shows lists of them in a small read-only view.
 */
#include "windows/notices.h"

#include "dialogs/dialogs.h"

#include <QTimer>

#include <cmath>
#include <utility>

static NoticeTaker *taker = nullptr;

void notice(const QString &line) {
    if (!line.isEmpty()) taker ? taker->take(line) : dialogs().warning(line);
}

// Takers nest: each keeps the one before it and puts it back at its end. They must therefore end
// in the reverse order of their creation, as local objects do.
NoticeTaker::NoticeTaker(Take take, TakeRoles takeRoles)
    : take(std::move(take)), takeRoles(std::move(takeRoles)), outer(std::exchange(taker, this)) {}

NoticeTaker::~NoticeTaker() { taker = outer; }

NoticeTaker *NoticeTaker::current() { return taker; }

NoticesView::NoticesView() {
    setReadOnly(true);
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    document()->setDocumentMargin(3);
    hide();
}

void NoticesView::setLines(const QStringList &lines) {
    if (lines == shown) return; // keeps what the user has selected
    shown = lines;
    setPlainText(lines.join(u'\n'));
    setVisible(!lines.isEmpty());
    fitHeight();
}

void NoticesView::resizeEvent(QResizeEvent *event) {
    QTextEdit::resizeEvent(event);
    QTimer::singleShot(0, this, &NoticesView::fitHeight); // the scroll bar ignores a change made here
}

void NoticesView::fitHeight() {
    if (!isVisible()) document()->setTextWidth(window()->width()); // on a tab that has no size yet
    constexpr int mostLines = 5;
    // Up to five lines and both margins are shown; a longer text scrolls.
    const double most = mostLines * fontMetrics().lineSpacing() + 2 * document()->documentMargin();
    setFixedHeight(static_cast<int>(std::ceil(std::min(most, document()->size().height()))));
}
