#include "ordination/calibration/cabfacfile.h"

#include "document/numbertext.h"

#include <QStringList>

namespace ordination {

namespace {

QString linesOf(const num::TarrayDD &values) {
    QString text;
    for (int i = 1; i <= values.rows(); ++i) {
        for (const double value : values[i]) text += generalNumber(value) + '\t';
        text += "\r\n";
    }
    return text;
}

// The coefficient as " 1.50000000000000E+0000".
QString coefficientText(double value) {
    const QStringList parts = QString::number(std::abs(value), 'E', 14).split('E');
    const QString exponent = parts.value(1, "+0");
    return (value < 0 ? '-' : ' ') + parts[0] + 'E' + exponent[0] + exponent.mid(1).rightJustified(4, '0');
}

struct BadLine {
    qsizetype number;
};

class Lines {
public:
    explicit Lines(const QByteArray &file) : lines(file.split('\n')), bytes(file.size()) {}

    int count(qsizetype lowest, qsizetype highest) {
        const std::optional<int> value = readInteger(next().value(0));
        if (!value || *value < lowest || *value > highest) throw BadLine{read};
        return *value;
    }
    int mostLines() const { return static_cast<int>(lines.size()); }

    num::TarrayDD values(int rows, int columns) {
        if (qsizetype(rows) * columns > bytes) throw BadLine{read + 1};
        num::TarrayDD result(rows, columns);
        for (int i = 1; i <= rows; ++i) {
            const QStringList words = next();
            if (words.size() != columns) throw BadLine{read};
            for (int j = 1; j <= columns; ++j) {
                const std::optional<double> value = readNumber(words[j - 1]);
                if (!value) throw BadLine{read};
                result[i][j] = *value;
            }
        }
        return result;
    }

private:
    QStringList next() {
        return QString::fromLatin1(lines.value(read++)).simplified().split(' ', Qt::SkipEmptyParts);
    }

    QList<QByteArray> lines;
    qsizetype bytes, read = 0;
};

} // namespace

QByteArray writeTransferFunction(const SpeciesComponents &components, const TransferFunction &function) {
    const auto line = [](int count) { return QString::number(count) + "\r\n"; };
    QString text = line(components.abund.columns()) + line(components.abund.rows())
                 + line(components.Fpca.columns()) + line(function.scores.columns());
    text += linesOf(components.Fpca) + linesOf(components.abund) + line(function.b.size());
    for (const double coefficient : function.b) text += coefficientText(coefficient) + "\r\n";
    return text.toLatin1();
}

TransferFunction readTransferFunction(const QByteArray &file, num::Context &context) {
    try {
        Lines lines(file);
        const int species = lines.count(1, lines.mostLines());
        const int samples = lines.count(1, lines.mostLines() - species);
        const int retained = lines.count(1, std::min(species, mostFactors));
        const int factors = lines.count(1, retained);
        SpeciesComponents components;
        components.Fpca = lines.values(species, retained);
        components.abund = lines.values(samples, species);
        const int coefficients = lines.count(coefficientCount(factors), coefficientCount(factors));
        const num::TarrayD b = lines.values(coefficients, 1).column(1);
        if (!file.endsWith('\n'))
            context.notice("The transfer function ends within a line: its last coefficient may be wrong");
        return {varimaxScores(components, factors), b};
    } catch (const BadLine &line) {
        context.fail("Not a valid transfer function: error in line " + std::to_string(line.number));
        return {};
    }
}

} // namespace ordination
