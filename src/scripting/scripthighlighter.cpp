/*
 * Colours a script line by line with the engine's scanner, then lays the look of links over web
 * addresses. Comments may span lines, so each block stores how many are open at its end, and
 * `scannerFor` starts the next block's scanner from that number. The editor's completion uses
 * `scannerFor` as well and so depends on these states.
 */
#include "scripting/scripthighlighter.h"

#include <QRegularExpression>

namespace scripting {

namespace {

using Kind = Token::Kind;

QTextCharFormat formatOf(Kind kind) {
    QTextCharFormat format;
    if (kind == Kind::Keyword || kind == Kind::Number) format.setFontWeight(QFont::Bold);
    if (kind == Kind::Number) format.setForeground(QColorConstants::Svg::fuchsia);
    if (kind == Kind::Text) format.setForeground(QColorConstants::Svg::teal);
    if (kind == Kind::Invalid) format.setForeground(Qt::red);
    if (kind == Kind::Comment) {
        format.setForeground(QColorConstants::Svg::navy);
        format.setFontItalic(true);
    }
    return format;
}

} // namespace

// A block's state is twice its open comments, so that Qt's -1 for "none" comes out as 0.
Scanner ScriptHighlighter::scannerFor(const QTextBlock &block, const QString &text) {
    return Scanner(text, block.previous().userState() / 2);
}

void ScriptHighlighter::highlightBlock(const QString &text) {
    Scanner scanner = scannerFor(currentBlock(), text);
    for (Token token = scanner.next(); token.kind != Kind::End; token = scanner.next())
        setFormat(static_cast<int>(token.start), static_cast<int>(token.length), formatOf(token.kind));
    // When this differs from the block's former state, Qt highlights the next block too, so
    // opening a comment recolours the lines below it.
    setCurrentBlockState(2 * scanner.openComments());

    static const QRegularExpression webAddress(R"(\b(https?://|www\.)[^\s'{}()]+)");
    for (const QRegularExpressionMatch &match : webAddress.globalMatch(text)) {
        const auto start = static_cast<int>(match.capturedStart());
        // Starting from the format already set keeps an address in a comment italic; colour and
        // underline alone change.
        QTextCharFormat link = format(start);
        link.setForeground(Qt::blue);
        link.setFontUnderline(true);
        setFormat(start, static_cast<int>(match.capturedLength()), link);
    }
}

} // namespace scripting
