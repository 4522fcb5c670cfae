// The tokens of a source as a parser takes them: without comments, with a look ahead.
#pragma once

#include "scripting/engine/scanner.h"
#include "scripting/engine/syntax.h"

namespace scripting {

class TokenReader {
public:
    explicit TokenReader(QStringView source);

    const Token &peek(std::size_t ahead = 0) const;
    const Token &take();
    int line() const { return peek().line; }

    // `text` is a symbol, a keyword, or a name that has a meaning in this place.
    bool sees(const char *text, std::size_t ahead = 0) const;
    bool seesAny(std::initializer_list<const char *> texts, std::size_t ahead = 0) const;
    bool seesName() const { return peek().kind == Token::Kind::Name; }
    bool atEnd() const { return peek().kind == Token::Kind::End; }

    bool accept(const char *text);
    void expect(const char *text);
    syntax::Name expectName();

    [[noreturn]] void failExpecting(const QString &wanted) const;
    [[noreturn]] void failHere(const QString &message) const;

private:
    std::vector<Token> tokens; // the last is the end, or invalid
    std::size_t position = 0;
};

} // namespace scripting
