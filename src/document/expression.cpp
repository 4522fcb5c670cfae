#include "document/expression.h"

#include "document/handover.h"

#include <charconv>
#include <cmath>

namespace {

using Operation = Expression::Operation;

struct UnknownColumn {
    QString name;
};

struct SyntaxError { // a null message: the user sees only that the cell has no value
    QString message;
};

enum class Token { Plus, Minus, Times, Divide, Expo, OParen, CParen, Num, Func, EOL, Bad, ERR, Modu };

// Deeper nesting is refused, so that no expression outgrows the recursion below or the stack of `evaluate`.
constexpr int mostPending = 15;

// Unary minus binds tighter than "^", and "mod" tighter than "*", before which alone it may stand.
class Parser {
public:
    Parser(const QString &text, const Sheet &sheet) : text(text), sheet(sheet) {}

    std::vector<Expression::Step> parse() {
        nextToken();
        expression();
        if (token != Token::EOL) throw SyntaxError{"Expected operator"};
        return std::move(steps);
    }

private:
    // ---- Grammar ----

    void expression() {
        term();
        while (token == Token::Plus || token == Token::Minus) {
            const Operation operation = token == Token::Plus ? Operation::Add : Operation::Subtract;
            shift();
            term();
            complete({operation}, 3);
        }
    }

    void term() {
        factor();
        while (token == Token::Modu) {
            shift();
            factor();
            complete({Operation::Modulo}, 3);
        }
        while (token == Token::Times || token == Token::Divide) {
            const Operation operation = token == Token::Times ? Operation::Multiply : Operation::Divide;
            shift();
            factor();
            complete({operation}, 3);
        }
    }

    void factor() {
        if (token == Token::Minus) {
            shift();
            if (token == Token::ERR) throw SyntaxError{"Expected expression"};
            primary();
            complete({Operation::Negate}, 2);
        } else {
            primary();
        }
        if (token != Token::Expo) return;
        shift();
        factor();
        complete({Operation::Power}, 3);
    }

    void primary() {
        const Expression::Step step = operand;
        switch (token) {
        case Token::Num:
            shift();
            return complete(step, 1);
        case Token::Func:
            shift();
            if (token != Token::OParen) throw SyntaxError{"Expected opening parenthesis"};
            parentheses();
            return complete(step, 2);
        case Token::OParen:
            return parentheses();
        case Token::ERR:
            throw SyntaxError{};
        default:
            throw SyntaxError{"Expected expression"};
        }
    }

    void parentheses() {
        shift();
        expression();
        if (token != Token::CParen) throw SyntaxError{"Expected operator or closing parenthesis."};
        shift();
        pending -= 2; // the value remains
    }

    void shift() {
        if (pending == mostPending) throw SyntaxError{"Parser stack overflow"};
        ++pending;
        nextToken();
    }

    // The step's symbols, of which there are so many, now count as one value.
    void complete(const Expression::Step &step, int symbols) {
        steps.push_back(step);
        pending -= symbols - 1;
    }

    // ---- Tokens ----

    void skipBlanks() {
        while (position < text.size() && text[position] == u' ') ++position;
    }

    void nextToken() {
        skipBlanks();
        if (position == text.size()) {
            token = Token::EOL;
            return;
        }
        const QChar c = text[position];
        if ((c >= u'0' && c <= u'9') || c == u'.') return number();
        if (c == u'%') return column();
        if (c.isLetter()) return name();
        static const QString characters("+-*/^()!");
        static constexpr Token tokens[] = {Token::Plus, Token::Minus,  Token::Times,  Token::Divide,
                                           Token::Expo, Token::OParen, Token::CParen, Token::ERR};
        const qsizetype known = characters.indexOf(c);
        token = known < 0 ? Token::Bad : tokens[known];
        ++position;
    }

    void digits(qsizetype most) {
        for (; most > 0 && position < text.size() && text[position] >= u'0' && text[position] <= u'9'; --most)
            ++position;
    }

    void number() {
        const qsizetype start = position;
        digits(text.size());
        if (position < text.size() && text[position] == u'.') ++position;
        digits(text.size());
        if (position < text.size() && text[position].toUpper() == u'E') {
            ++position;
            if (position < text.size() && (text[position] == u'+' || text[position] == u'-')) ++position;
            digits(4);
        }
        const std::string content = "0" + text.sliced(start, position - start).toStdString();
        const char *const end = content.data() + content.size();
        token = Token::Num;
        operand = {Operation::Number};
        const auto result = std::from_chars(content.data(), end, operand.number);
        if (result.ec != std::errc() || result.ptr != end) throw SyntaxError{"Invalid number"};
    }

    bool isInWord(qsizetype at) const {
        return at < text.size() && (text[at].isLetterOrNumber() || text[at] == u'_' || text[at] == u'%');
    }

    QString word() {
        const qsizetype start = position;
        while (isInWord(position)) ++position;
        return text.sliced(start, position - start).toUpper();
    }

    void name() {
        static const QStringList functions{"ABS",   "ATAN", "ASIN", "COS", "EXP",  "LN",
                                           "ROUND", "SIN",  "SQRT", "SQR", "TRUNC"};
        static const QStringList variables{"X",        "L",   "R",      "U",     "D",   "I",
                                           "J",        "N",   "MEAN",   "STDEV", "MIN", "MAX",
                                           "INTEGRAL", "SUM", "RANDOM", "NORMAL"};
        const QString word = this->word();
        if (const qsizetype function = functions.indexOf(word); function >= 0) {
            token = Token::Func;
            operand = {Operation(int(Operation::Abs) + function)};
        } else if (word == "MOD") {
            token = Token::Modu;
        } else {
            const qsizetype variable = variables.indexOf(word);
            token = variable < 0 ? Token::Bad : Token::Num;
            operand = {Operation::Variable, 0, static_cast<int>(variable)};
        }
    }

    // Names may hold blanks and signs: the longest that stands here is meant, of two the one with data, and
    // of those the one written alike.
    void column() {
        ++position;
        skipBlanks(); // a name may begin with them
        const qsizetype start = position;
        word();
        token = Token::Num;
        operand = {Operation::Column};
        using Rank = std::tuple<qsizetype, bool, bool>;
        Rank best;
        for (int column = firstDataColumn; column < sheet.columnCount(); ++column) {
            const QString name = sheet.columnName(column).trimmed().replace(u',', u'.');
            const qsizetype end = start + name.size();
            const QStringView here = QStringView(text).sliced(start);
            if (name.isEmpty() || isInWord(end) || !here.startsWith(name, Qt::CaseInsensitive)) continue;
            const bool hasData = !Selection::ofColumns(sheet, {column}).bounds(sheet).columns.isEmpty();
            const Rank rank{name.size(), hasData, here.startsWith(name)};
            if (rank <= best) continue;
            best = rank;
            operand.index = column;
            position = end;
        }
        if (best == Rank()) throw UnknownColumn{text.sliced(start, position - start)};
    }

    const QString text;
    const Sheet &sheet;
    qsizetype position = 0;
    Token token = Token::EOL;
    Expression::Step operand{Operation::Number}; // of Num and Func
    std::vector<Expression::Step> steps;
    int pending = 1; // the start, and the symbols and values that aren't yet part of a value
};

// ---- Evaluation: what has no result is not a number ----

constexpr long double noResult = std::numeric_limits<long double>::quiet_NaN();

bool isMissing(long double x) { return x == num::missing; }

long double modulo(long double a, long double b) {
    constexpr long double largest = 9e18L; // of a 64-bit integer
    if (!(std::abs(a) < largest && std::abs(b) < largest)) return noResult;
    const long long divisor = std::llrint(b);
    return divisor == 0 ? noResult : static_cast<long double>(std::llrint(a) % divisor);
}

long double apply(Operation operation, long double a, long double b) {
    if (isMissing(a) || isMissing(b)) return num::missing;
    switch (operation) {
    case Operation::Add:
        return a + b;
    case Operation::Subtract:
        return a - b;
    case Operation::Multiply:
        return a * b;
    case Operation::Divide:
        return b == 0 ? noResult : a / b;
    case Operation::Power:
        return std::pow(a, b);
    default:
        return modulo(a, b);
    }
}

long double apply(Operation operation, long double x) {
    if (isMissing(x)) return num::missing;
    const auto within = [x](long double limit, auto function) {
        return std::abs(x) <= limit ? function(x) : noResult;
    };
    switch (operation) {
    case Operation::Negate:
        return -x;
    case Operation::Abs:
        return std::abs(x);
    case Operation::Atan:
        return std::atan(x);
    case Operation::Asin:
        return std::asin(x);
    case Operation::Cos:
        return within(9e18L, [](long double x) { return std::cos(x); });
    case Operation::Exp:
        return std::exp(x);
    case Operation::Ln:
        return x > 0 ? std::log(x) : noResult;
    case Operation::Round:
        return within(1e9L, [](long double x) { return std::nearbyint(x); });
    case Operation::Sin:
        return within(9e18L, [](long double x) { return std::sin(x); });
    case Operation::Sqrt:
        return std::sqrt(x);
    case Operation::Sqr:
        return x * x;
    default:
        return within(1e9L, [](long double x) { return std::trunc(x); });
    }
}

} // namespace

Expression::Expression(const QString &text, const Sheet &sheet) : sheet(sheet) {
    try {
        steps = Parser(QString(text).replace(u',', u'.'), sheet).parse();
        valid = true;
    } catch (const SyntaxError &fault) {
        if (!fault.message.isNull()) error = fault.message + " - aborting";
    } catch (const UnknownColumn &fault) {
        unknown = fault.name;
    }
}

std::optional<double> Expression::evaluate(const Cell &cell, num::Generators &generators) const {
    std::array<long double, mostPending> stack;
    std::size_t size = 0;
    const auto variable = [&](int name) {
        if (name == Random) return generators.clock.uniform();
        if (name == Normal) return generators.random.gasdev();
        return cell.variables[static_cast<std::size_t>(name)];
    };
    const auto column = [&](int index) { return index == 0 ? 0 : cellValue(sheet.cell(cell.row, index)); };
    for (const Step &step : steps) {
        switch (step.operation) {
        case Operation::Number:
            stack[size++] = step.number;
            break;
        case Operation::Variable:
            stack[size++] = variable(step.index);
            break;
        case Operation::Column: {
            const std::optional<double> value = column(step.index);
            if (!value) return std::nullopt;
            stack[size++] = *value;
            break;
        }
        case Operation::Add:
        case Operation::Subtract:
        case Operation::Multiply:
        case Operation::Divide:
        case Operation::Power:
        case Operation::Modulo:
            --size;
            stack[size - 1] = apply(step.operation, stack[size - 1], stack[size]);
            break;
        default:
            stack[size - 1] = apply(step.operation, stack[size - 1]);
        }
        if (!std::isfinite(stack[size - 1])) return std::nullopt;
    }
    const auto value = static_cast<double>(stack[0]);
    return std::isfinite(value) ? std::optional(value) : std::nullopt;
}
