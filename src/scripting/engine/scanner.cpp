/*
 * Cuts the source into tokens, one for each call of next(), which skips white space, lets scan()
 * choose a reader by the first characters, and adds start, length and line. The readers move
 * `position` forward from `start`. Comments come out as tokens too, and bad input gives an Invalid
 * token with a message instead of an exception. `nesting` lives on between calls and says whether
 * the scanner stands inside a comment.
 */
#include "scripting/engine/scanner.h"

#include <QSet>

namespace scripting {

namespace {

using Kind = Token::Kind;

bool isSpace(char16_t c) { return QChar::isSpace(c); }
bool isDigit(char16_t c) { return c >= u'0' && c <= u'9'; }
bool isHexDigit(char16_t c) { return isDigit(c) || (c >= u'a' && c <= u'f') || (c >= u'A' && c <= u'F'); }
bool startsName(char16_t c) { return QChar::isLetter(c) || c == u'_'; }
bool continuesName(char16_t c) { return startsName(c) || isDigit(c); }
bool continuesLine(char16_t c) { return c != u'\n'; }
bool continuesQuote(char16_t c) { return c != u'\'' && c != u'\n'; }

// The last ones are Pascal's words for what this language leaves out.
bool isKeyword(const QString &word) {
    static const QSet<QString> keywords{
        "and", "array",     "begin",   "case",  "const",    "div", "do",    "downto", "else",
        "end", "except",    "finally", "for",   "function", "if",  "mod",   "not",    "of",
        "or",  "procedure", "program", "raise", "repeat",   "shl", "shr",   "then",   "to",
        "try", "until",     "uses",    "var",   "while",    "xor", "class", "goto",   "in",
        "nil", "record",    "set",     "type",  "with"};
    return keywords.contains(word);
}

} // namespace

Token Scanner::next() {
    const qsizetype before = start;
    if (nesting == 0) skipWhile(isSpace);
    start = position;
    // Counts from the start of the last token, not its end, so the line breaks inside a long
    // comment are included.
    line += static_cast<int>(source.sliced(before, start - before).count(u'\n'));

    Token token = scan();
    token.start = start;
    token.length = position - start;
    token.line = line;
    return token;
}

// Gives zero past the end, so that callers may look ahead freely; no reader takes it for a letter,
// digit or symbol.
char16_t Scanner::peek(qsizetype ahead) const {
    return position + ahead < source.size() ? source[position + ahead].unicode() : u'\0';
}

bool Scanner::skip(QStringView text) {
    const bool found = source.sliced(position).startsWith(text);
    if (found) position += text.size();
    return found;
}

void Scanner::skipWhile(bool (*belongs)(char16_t)) {
    while (position < source.size() && belongs(peek())) ++position;
}

Token Scanner::written(Kind kind) const { return {kind, source.sliced(start, position - start).toString()}; }

Token Scanner::scan() {
    if (position == source.size()) return {};
    // The sign tells the two kinds of comment apart and the size how deep they nest: 2 is a brace
    // within braces, -1 a single "(*".
    if (nesting == 0) nesting = skip(u"{") ? 1 : skip(u"(*") ? -1 : 0;
    if (nesting != 0) return restOfComment();
    if (skip(u"//")) {
        skipWhile(continuesLine);
        return written(Kind::Comment);
    }
    const char16_t c = peek();
    if (startsName(c)) return word();
    if (isDigit(c) || (c == u'$' && isHexDigit(peek(1)))) return number();
    if (c == u'\'' || c == u'#') return text();
    return symbol();
}

Token Scanner::restOfComment() {
    const bool braces = nesting > 0;
    const int deeper = braces ? 1 : -1;
    while (nesting != 0 && position < source.size()) {
        // Only its own kind closes or nests in a comment. In "(*)" the star belongs to the closing
        // "*)", so the bracket is passed over alone and the next round closes.
        if (skip(braces ? QStringView(u"}") : u"*)"))
            nesting -= deeper;
        else if (!source.sliced(position).startsWith(u"(*)") && skip(braces ? QStringView(u"{") : u"(*"))
            nesting += deeper;
        else
            ++position;
    }
    return written(Kind::Comment);
}

Token Scanner::word() {
    skipWhile(continuesName);
    Token name = written(Kind::Name);
    if (const QString lower = name.text.toLower(); isKeyword(lower)) return {Kind::Keyword, lower};
    return name;
}

Token Scanner::number() {
    if (skip(u"$")) {
        skipWhile(isHexDigit);
        return written(Kind::Number);
    }
    skipWhile(isDigit);
    // In "1..5" a second dot follows, so the number ends at 1 and ".." is left for symbol().
    if (peek(1) != u'.' && skip(u".")) skipWhile(isDigit);
    // The "e" counts only with a digit after it or after its sign: "2e-5" is one number, "2e" is 2
    // and a name.
    const qsizetype digits = peek(1) == u'+' || peek(1) == u'-' ? 2 : 1;
    if ((peek() == u'e' || peek() == u'E') && isDigit(peek(digits))) {
        position += digits;
        skipWhile(isDigit);
    }
    return written(Kind::Number);
}

// Quoted pieces and character codes in any order: 'it''s'#13#10
Token Scanner::text() {
    QString content;
    for (;;) {
        if (skip(u"'")) {
            const qsizetype from = position;
            skipWhile(continuesQuote);
            content += source.sliced(from, position - from);
            if (!skip(u"'")) return {Kind::Invalid, "The text has no closing quote"};
            // A quote right after the closing one stands for itself and also opens the next piece,
            // which the next round reads.
            if (peek() == u'\'') content += u'\'';
        } else if (skip(u"#")) {
            const bool isHex = skip(u"$");
            const qsizetype from = position;
            skipWhile(isHex ? isHexDigit : isDigit);
            bool ok = false;
            content += QChar(source.sliced(from, position - from).toUShort(&ok, isHex ? 16 : 10));
            if (!ok) return {Kind::Invalid, "Invalid character code"};
        } else {
            return {Kind::Text, content};
        }
    }
}

Token Scanner::symbol() {
    // Pairs go first, or ":=" would come out as ":" and "=".
    for (const QStringView pair : {u":=", u"<=", u">=", u"<>", u".."})
        if (skip(pair)) return written(Kind::Symbol);
    const QChar c = source[position++];
    if (QStringView(u"+-*/=<>()[],;:.").contains(c)) return written(Kind::Symbol);
    return {Kind::Invalid, QString("Unexpected character \"%1\"").arg(c)};
}

} // namespace scripting
