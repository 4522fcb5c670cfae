#include "formats/scanner.h"

bool Token::is(const char *keyword) const {
    return kind == Kind::Word && text.compare(QLatin1String(keyword), Qt::CaseInsensitive) == 0;
}

Scanner::Scanner(QStringView text, const TokenRules &rules) : text(text), rules(rules) {
    const auto mark = [this](const char *characters, Role role) {
        for (; *characters; ++characters) roles[static_cast<unsigned char>(*characters)] = role;
    };
    mark(rules.separators, Role::Separator);
    mark(rules.marks, Role::Mark);
    if (rules.quote) roles[static_cast<unsigned char>(rules.quote)] = Role::Quote;
    if (*rules.comments) roles[static_cast<unsigned char>(*rules.comments)] = Role::Comment;
}

void Scanner::skipComment() {
    const QChar open = QLatin1Char(rules.comments[0]), close = QLatin1Char(rules.comments[1]);
    int depth = 0;
    for (; position < text.size(); ++position) {
        if (text[position] == open && (depth == 0 || rules.commentsInWords)) ++depth;
        if (text[position] == close) --depth;
        if (depth > 0) continue;
        ++position;
        return;
    }
}

QString Scanner::quoted() {
    const QChar quote = QLatin1Char(rules.quote);
    QString token("");
    for (++position; position < text.size(); ++position) {
        if (text[position] == quote) {
            ++position;
            if (position == text.size() || text[position] != quote) break;
        }
        token += text[position];
    }
    return token;
}

Token Scanner::next() {
    for (; position < text.size(); ++position) {
        while (position < text.size() && role(text[position]) == Role::Comment) skipComment();
        if (position == text.size() || role(text[position]) != Role::Separator) break;
    }
    if (position == text.size()) return {};
    if (role(text[position]) == Role::Quote) return {Token::Kind::Quoted, quoted()};
    if (role(text[position]) == Role::Mark) return {Token::Kind::Mark, text[position++]};

    Token word{Token::Kind::Word, {}};
    while (position < text.size()) {
        const qsizetype start = position;
        while (position < text.size()) {
            const Role found = role(text[position]);
            if (found != Role::Text && found != Role::Quote) break;
            ++position;
        }
        word.text += text.sliced(start, position - start);
        if (position == text.size() || role(text[position]) != Role::Comment || !rules.commentsInWords) break;
        skipComment();
    }
    return word;
}

QChar Scanner::character() {
    while (position < text.size() && role(text[position]) == Role::Comment) skipComment();
    return position < text.size() ? text[position] : QChar();
}

QStringView Scanner::restOfLine() {
    const qsizetype start = position;
    while (position < text.size() && text[position] != u'\n' && text[position] != u'\r') ++position;
    return text.sliced(start, position - start);
}
