// Splits a text into tokens by the rules of a format.
#pragma once

#include <QString>

#include <array>

struct TokenRules {
    const char *separators;       // stand between tokens
    const char *marks = "";       // are tokens of their own
    char quote = 0;               // encloses a token; doubled inside it stands for itself
    const char *comments = "";    // the opening and the closing bracket
    bool commentsInWords = false; // a comment leaves a word whole, and may hold further comments
};

struct Token {
    enum class Kind { End, Word, Quoted, Mark };

    Kind kind = Kind::End;
    QString text;

    explicit operator bool() const { return kind != Kind::End; }
    bool is(char mark) const { return kind == Kind::Mark && text.front() == QLatin1Char(mark); }
    bool is(const char *keyword) const; // in any letter case
};

class Scanner {
public:
    Scanner(QStringView text, const TokenRules &rules);

    Token next();

    // For what is not made of tokens: the character behind comments (null at the end of the text) and
    // the rest of the line without its end. skip() goes on behind that character.
    QChar character();
    void skip() { position = std::min(position + 1, text.size()); }
    QStringView restOfLine();

private:
    enum class Role : char { Text, Separator, Mark, Quote, Comment };

    Role role(QChar c) const { return c.unicode() < roles.size() ? roles[c.unicode()] : Role::Text; }
    void skipComment();
    QString quoted();

    QStringView text;
    TokenRules rules;
    std::array<Role, 128> roles{};
    qsizetype position = 0;
};
