/*
 * Scans a whole source at once into a list without comments, through which the parser then moves
 * by position. The list ends with the end token or with the first invalid one, and `peek` stays on
 * that last token however far ahead it is asked to look. Errors carry the line of the current
 * token.
 */
#include "scripting/engine/tokenreader.h"

namespace scripting {

using Kind = Token::Kind;

// What is invalid is an error only when the parser gets there: anything may follow the final "end.".
TokenReader::TokenReader(QStringView source) {
    Scanner scanner(source);
    while (tokens.empty() || (tokens.back().kind != Kind::End && tokens.back().kind != Kind::Invalid)) {
        Token token = scanner.next();
        // A comment still open after a token has run to the end of the source.
        if (scanner.openComments() != 0) {
            token.kind = Kind::Invalid;
            token.text = "The comment has no end";
        }
        // An error at the end is thus told at the last token, not at blank lines or comments after
        // it.
        if (token.kind == Kind::End && !tokens.empty()) token.line = tokens.back().line;
        if (token.kind != Kind::Comment) tokens.push_back(std::move(token));
    }
}

const Token &TokenReader::peek(std::size_t ahead) const {
    return tokens[std::min(position + ahead, tokens.size() - 1)];
}

const Token &TokenReader::take() {
    const Token &token = peek();
    ++position;
    return token;
}

bool TokenReader::sees(const char *text, std::size_t ahead) const {
    const Token &token = peek(ahead);
    // A text that reads 'end' is no keyword, so texts are left out.
    return token.kind != Kind::Text && token.text.compare(QLatin1String(text), Qt::CaseInsensitive) == 0;
}

bool TokenReader::seesAny(std::initializer_list<const char *> texts, std::size_t ahead) const {
    return std::ranges::any_of(texts, [&](const char *text) { return sees(text, ahead); });
}

bool TokenReader::accept(const char *text) {
    const bool found = sees(text);
    if (found) ++position;
    return found;
}

void TokenReader::expect(const char *text) {
    if (!accept(text)) failExpecting(QString("\"%1\"").arg(text));
}

syntax::Name TokenReader::expectName() {
    if (!seesName()) failExpecting("a name");
    const Token &token = take();
    return {token.text, token.line};
}

void TokenReader::failExpecting(const QString &wanted) const {
    const Token &token = peek();
    // The scanner's own message says more than what was expected.
    if (token.kind == Kind::Invalid) failHere(token.text);
    const QString found = atEnd()                  ? "the end of the script"
                        : token.kind == Kind::Text ? "a text"
                                                   : '"' + token.text + '"';
    failHere(QString("Expected %1 but found %2").arg(wanted, found));
}

void TokenReader::failHere(const QString &message) const { throw Error{message, line()}; }

} // namespace scripting
