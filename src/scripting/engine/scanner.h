// Cuts a source into tokens, for the parser and for the editor's colours.
#pragma once

#include <QString>

namespace scripting {

struct Token {
    enum class Kind { Name, Keyword, Symbol, Number, Text, Comment, Invalid, End };

    Kind kind = Kind::End;
    QString text; // as written; a keyword in lower case; what a text stands for; what is wrong when invalid
    qsizetype start = 0, length = 0;
    int line = 1;
};

class Scanner {
public:
    // `openComments` lets a scanner go on where that of the line before has ended.
    explicit Scanner(QStringView source, int openComments = 0) : source(source), nesting(openComments) {}

    Token next();

    // Comments nest within their own kind: positive counts those in braces, negative those in (* *).
    int openComments() const { return nesting; }

private:
    char16_t peek(qsizetype ahead = 0) const;
    bool skip(QStringView text);
    void skipWhile(bool (*belongs)(char16_t));

    Token scan();
    Token restOfComment();
    Token word();
    Token number();
    Token text();
    Token symbol();
    Token written(Token::Kind kind) const;

    QStringView source;
    qsizetype start = 0, position = 0;
    int line = 1;
    int nesting;
};

} // namespace scripting
