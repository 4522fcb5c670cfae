#include "formats/nexus.h"

#include "document/refusals.h"
#include "formats/reading.h"
#include "formats/scanner.h"
#include "formats/writing.h"

#include <QHash>

#include <algorithm>
#include <optional>

static constexpr TokenRules rules{
    .separators = " \t\r\n,", .marks = "();=", .quote = '\'', .comments = "[]", .commentsInWords = true};

bool isNexus(QStringView text) { return Scanner(text, rules).next().is("#NEXUS"); }

// ---- Reading ----

namespace {

class NexusReader {
public:
    explicit NexusReader(QStringView text) : scanner(text, rules) {}

    void read() {
        for (Token token = scanner.next(); token; token = scanner.next())
            if (token.is("BEGIN")) readBlock();
    }

    Sheet sheet() const {
        const qsizetype taxa = std::max(taxonNames.size(), matrix.size());
        qsizetype characters = characterNames.size();
        for (const QStringList &states : matrix) characters = std::max(characters, states.size());

        Sheet sheet;
        makeRoom(sheet, taxa, characters, columnNumber);
        for (int j = 1; j <= characterNames.size(); ++j)
            sheet.setCell(nameRow, dataColumn(j), characterNames[j - 1]);
        for (int i = 1; i <= taxonNames.size(); ++i)
            sheet.setCell(dataRow(i), rowNameColumn, taxonNames[i - 1]);
        for (int i = 1; i <= matrix.size(); ++i)
            for (int j = 1; j <= matrix[i - 1].size(); ++j)
                sheet.setCell(dataRow(i), dataColumn(j), matrix[i - 1][j - 1]);
        markUnknownNucleotides(sheet, u"Nn"); // the file itself names its gaps
        return sheet;
    }

    int matrices = 0; // in the file; the sheet holds the last
    bool polymorphic = false;
    bool asDeclared = true; // the matrix has NTAX rows of NCHAR states

private:
    void readBlock() {
        const Token name = scanner.next();
        const bool holdsCharacters = name.is("DATA") || name.is("CHARACTERS");
        if (!holdsCharacters && !name.is("TAXA")) return;
        if (holdsCharacters) characterNames.clear();
        skipCommand();
        for (;;) {
            const Token command = scanner.next();
            if (!command || command.is("END") || command.is("ENDBLOCK")) return;
            if (command.is("DIMENSIONS"))
                readDimensions();
            else if (command.is("FORMAT"))
                readFormat();
            else if (command.is("CHARLABELS"))
                characterNames = labels();
            else if (command.is("TAXLABELS"))
                readTaxonLabels();
            else if (command.is("MATRIX"))
                readMatrix();
            else if (!command.is(';'))
                skipCommand();
        }
    }

    void skipCommand() {
        for (Token token = scanner.next(); token && !token.is(';');) token = scanner.next();
    }

    // A command's settings: KEY=value, or KEY alone with a null value.
    QList<std::pair<QString, QString>> settings() {
        QList<std::pair<QString, QString>> result;
        for (Token token = scanner.next(); token && !token.is(';'); token = scanner.next()) {
            if (!token.is('=')) {
                result.append({token.text.toUpper(), QString()});
                continue;
            }
            const Token value = scanner.next();
            if (!value || value.is(';')) break;
            if (!result.isEmpty()) result.last().second = value.text;
        }
        return result;
    }

    void readDimensions() {
        for (const auto &[key, value] : settings()) {
            if (value.isNull()) continue;
            if (key == "NTAX") taxa = toInteger(value);
            if (key == "NCHAR") characters = toInteger(value);
        }
    }

    void readFormat() {
        missing = gap = match = QChar();
        interleaved = continuous = false;
        for (const auto &[key, value] : settings()) {
            const bool no = value.compare("NO", Qt::CaseInsensitive) == 0;
            if (key == "INTERLEAVE") interleaved = !no;
            if (key == "TRANSPOSE" && !no) throw Unreadable{"NEXUS files with TRANSPOSE are not supported"};
            if (key == "NOLABELS" || (key == "LABELS" && no))
                throw Unreadable{"NEXUS files with NOLABELS are not supported"};
            if (value.isEmpty()) continue;
            if (key == "MISSING") missing = value.front();
            if (key == "GAP") gap = value.front();
            if (key == "MATCHCHAR") match = value.front();
            if (key == "DATATYPE") continuous = value.compare("CONTINUOUS", Qt::CaseInsensitive) == 0;
        }
    }

    QStringList labels() {
        QStringList result;
        for (Token label = scanner.next(); label && !label.is(';'); label = scanner.next())
            result.append(label.text.replace(u' ', u'_'));
        return result;
    }

    // Labels behind a matrix belong to a tree or a further matrix, and may have another order.
    void readTaxonLabels() {
        taxonLabels = labels();
        if (matrix.isEmpty()) taxonNames = taxonLabels;
    }

    void readMatrix() {
        if (characters < 1 || (interleaved && taxa < 1))
            throw Unreadable{"The numbers of taxa and characters are missing"};
        ++matrices;
        const Scanner start = scanner;
        const bool wholeRows = interleaved ? readLines() : readSequences();
        asDeclared = wholeRows && (taxa < 1 || matrix.size() == taxa);
        if (wholeRows || interleaved) return;

        // A row that is too short or too long has taken the others along; each line is a taxon, unless the
        // sequences take several.
        scanner = start;
        readLines();
        if (taxa < 1 || matrix.size() < 2 * qsizetype(taxa)) return;
        scanner = start;
        readSequences();
    }

    // The name of the next taxon; nothing at the end of the matrix.
    std::optional<QString> nextName() {
        Token name = scanner.next();
        if (name.kind == Token::Kind::Word && name.text.front() == match) name = scanner.next();
        return !name || name.is(';') ? std::nullopt : std::optional(name.text);
    }

    void startMatrix() {
        matrix.clear();
        cells = 0;
        taxonNames = taxonLabels;
        polymorphic = false;
    }

    QStringList &addTaxon(const QString &name) {
        if (matrix.size() == taxonNames.size()) taxonNames.append(QString());
        taxonNames[matrix.size()] = name;
        return matrix.emplaceBack();
    }

    bool hasWholeRows() const {
        return std::ranges::all_of(matrix,
                                   [this](const QStringList &states) { return states.size() == characters; });
    }

    // Reads whole sequences, on as many lines as they take. Both readers tell whether each has NCHAR states.
    bool readSequences() {
        startMatrix();
        bool endsWithWords = true;
        while (const auto name = nextName()) {
            QStringList &states = addTaxon(*name);
            while (states.size() < characters && readState(states)) {}
            const QChar next = scanner.character();
            endsWithWords &= next.isNull() || next.isSpace() || next == u';' || next == u',';
        }
        return endsWithWords && hasWholeRows();
    }

    // Reads a name and some states from each line. After the first block of an interleaved matrix they go on
    // a sequence.
    bool readLines() {
        startMatrix();
        QHash<QString, qsizetype> places;
        for (qsizetype place = 0; const auto name = nextName(); ++place) {
            const QString key = name->toUpper().replace(u'_', u' ');
            const bool goesOn =
                interleaved && places.contains(key) && (matrix.size() >= taxa || places[key] == 0);
            if (!goesOn) {
                place = matrix.size();
                places.insert(key, places.value(key, place));
                addTaxon(*name);
            } else if (place >= matrix.size() || taxonNames[place] != *name) { // two may have one name
                place = places[key];
            }
            while (scanner.character() != u'\n' && scanner.character() != u'\r' && readState(matrix[place])) {
            }
        }
        return hasWholeRows();
    }

    // Reads a state or passes a blank. False at the end of the matrix.
    bool readState(QStringList &states) {
        const QChar c = scanner.character();
        if (c.isNull() || c == u';') return false;
        const bool isBlank = c.isSpace() || c == u',';
        if (!isBlank && ++cells > Sheet::maximumCells) throw Unreadable{Sheet::tooLarge};
        if (continuous && !isBlank) {
            const QString number = scanner.next().text;
            states.append(number == missing || number == gap ? "?" : number);
            return true;
        }
        scanner.skip();
        if (!isBlank) states.append(state(c, states.size()));
        return true;
    }

    QString state(QChar c, qsizetype character) {
        if (c == missing || c == gap) return characterCell(u'?');
        if (c == match) return matrix.first().value(character);
        if (c != u'(' && c != u'{') return characterCell(c);
        polymorphic = true;
        QString states = c;
        while (!states.endsWith(u')') && !states.endsWith(u'}') && !scanner.character().isNull()) {
            states += scanner.character();
            scanner.skip();
        }
        return states;
    }

    Scanner scanner;
    QStringList taxonLabels, taxonNames, characterNames;
    QList<QStringList> matrix; // of states, a list for each taxon
    qint64 cells = 0;          // in it
    int taxa = 0, characters = 0;
    QChar missing, gap, match; // null: none
    bool interleaved = false, continuous = false;
};

} // namespace

Sheet readNexus(QStringView text, Notices &notices) {
    NexusReader reader(text);
    reader.read();
    if (reader.matrices > 1)
        notices.append(
            {Notice::Kind::Warning, "The file holds several matrices. Only the last has been read."});
    if (!reader.asDeclared) notices.append(notAsStated("taxa and characters"));
    if (reader.polymorphic) notices.append({Notice::Kind::Error, "Polymorphisms not supported"});
    return reader.sheet();
}

// ---- Writing ----

static QString writtenName(const QString &name) {
    static const QString punctuation = "()[]{}/\\,;:=*'\"`<>";
    const auto special = [](QChar c) { return c.isSpace() || punctuation.contains(c); };
    if (!name.isEmpty() && std::none_of(name.begin(), name.end(), special)) return name;
    return u'\'' + QString(name).replace(u'\'', QLatin1String("''")) + u'\'';
}

static QString writtenState(const Sheet &sheet, int row, int column) {
    static const QString special = "()[]{};";
    const QString &cell = sheet.cell(row, column);
    if (cell.isEmpty()) return "?";
    const QChar first = cell.front(), last = cell.back();
    const bool set = cell.size() > 2 && ((first == u'(' && last == u')') || (first == u'{' && last == u'}'));
    const QString states = set ? cell.mid(1, cell.size() - 2) : cell;
    const auto isState = [set](QChar c) { return (set || !c.isSpace()) && !special.contains(c); };
    if ((set || cell.size() == 1) && std::all_of(states.begin(), states.end(), isState)) return cell;
    throw Unwritable{"NEXUS files hold one character or a set in brackets in each cell, not \"" + cell
                     + "\" in " + cellPlace(sheet, row, column)};
}

QByteArray writeNexus(const Sheet &sheet) {
    const Sheet::Extent extent = dataExtent(sheet);
    const int taxa = extent.row - firstDataRow + 1, characters = extent.column - firstDataColumn + 1;
    QStringList lines{"#NEXUS", "begin data;",
                      "  dimensions ntax=" + QString::number(taxa) + " nchar=" + QString::number(characters)
                          + ";",
                      "  format missing=?;", "  matrix"};
    for (int row = firstDataRow; row <= extent.row; ++row) {
        QString line = writtenName(sheet.rowName(row)) + ' ';
        for (int j = 1; j <= characters; ++j) line += writtenState(sheet, row, dataColumn(j));
        lines.append(line);
    }
    return joinLines(lines << ";"
                           << "end;");
}
