/*
 * Plays random edits on a Document and checks its undo history against a second one that keeps
 * every state as a full copy. RandomUser makes each change in the document and reports it to
 * FullCopies, and after each action the two must agree on texts, decimals, path and the changed
 * flag. A change made in only one of them shows up as a failure, so each new kind of action needs
 * both halves. The last test checks with very large texts how much the history holds.
 */
#include "document/block.h"
#include "document/document.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// The history done the plain way: a full copy of the texts for every state.
class FullCopies {
public:
    struct State {
        QList<QStringList> texts;
        int decimals = 0;
        int file = 0; // position in `paths`
        bool whole = true;

        bool operator==(const State &) const = default;
    };

    explicit FullCopies(const DocumentState &state) : states{copy(state, 0, true)} {}

    // Index 0 of rows and columns is skipped, since the sheet counts from 1. The attribute rows
    // and columns are compared too.
    static QList<QStringList> texts(const Sheet &sheet) {
        QList<QStringList> result;
        for (int row = 1; row < sheet.rowCount(); ++row) {
            result.append(QStringList());
            for (int column = 1; column < sheet.columnCount(); ++column)
                result.last().append(sheet.cell(row, column));
        }
        return result;
    }

    // Call this after the document has changed. The file of the present state is read first, then
    // the states ahead are cut off: at position 2 of five states, three stay and the new one
    // becomes the fourth.
    void add(const DocumentState &state, bool whole, bool otherFile = false) {
        if (otherFile) paths.append(state.identity->path);
        const int file = otherFile ? static_cast<int>(paths.size()) - 1 : states[position].file;
        states.resize(position + 1);
        states.append(copy(state, file, whole));
        // Ten states of the whole sheet are kept.
        const auto isWhole = [](const State &s) { return s.whole; };
        if (std::count_if(states.begin(), states.end(), isWhole) > 10) {
            // Edits of single cells depend on the whole state before them, so they leave with it
            // and the first state is whole again. Ten whole ones remain at this point, so the loop
            // ends.
            states.removeFirst();
            while (!states.first().whole) states.removeFirst();
        }
        // Set last, as removing states from the front shifts the others.
        position = states.size() - 1;
        changed = true;
    }
    // At either end nothing happens, and `changed` stays as it is.
    bool step(int by) {
        if (position + by < 0 || position + by >= states.size()) return false;
        position += by;
        changed = true;
        return true;
    }
    void save(const QString &path) {
        // The path belongs to the file, so all states of that file show the new one after undo and
        // redo.
        paths[states[position].file] = path;
        changed = false;
    }

    void compare(const Document &document) const {
        EXPECT_EQ(texts(document.sheet()), states[position].texts);
        EXPECT_EQ(document.state().decimals, states[position].decimals);
        EXPECT_EQ(document.identity().path, paths[states[position].file]);
        EXPECT_EQ(document.isChanged(), changed);
    }

private:
    static State copy(const DocumentState &state, int file, bool whole) {
        return {texts(state.sheet), state.decimals, file, whole};
    }

    QList<State> states;
    qsizetype position = 0;
    QStringList paths{""};
    bool changed = false;
};

class RandomUser {
public:
    explicit RandomUser(unsigned seed) : random(seed) {}

    // Of 14 equally likely numbers, four edit a cell and two undo. Cases that leave the switch by
    // `break` have altered the copied sheet, which is committed below; the others return, having
    // done their own recording.
    void act() {
        Sheet sheet = document.sheet();
        const int rows = sheet.rowCount(), columns = sheet.columnCount();
        switch (upTo(14)) {
        case 1:
        case 2:
        case 3:
        case 4:
            document.editCell(upTo(rows - 1), upTo(columns - 1), text());
            copies.add(document.state(), false);
            return;
        case 5:
            sheet.insertRows(firstDataRow, upTo(3), defaultRowName);
            break;
        case 6:
            // With fewer than two data rows nothing is done on either side.
            if (rows < firstDataRow + 2) return;
            sheet.removeRows(rows - 2, 2);
            break;
        case 7:
            sheet.growColumns(columns + 1, defaultColumnName);
            // The column just added has the index `columns`, the old count.
            sheet.moveColumn(columns, firstDataColumn);
            break;
        case 8:
            sheet = pasted(sheet, "1\t2\n" + text() + "\t4", upTo(rows - 1), upTo(columns - 1))->sheet;
            break;
        case 9:
            sheet = emptied(sheet, Selection::cells(1, 1, upTo(rows - 1), upTo(columns - 1)));
            break;
        case 10: {
            DocumentState opened;
            // Zero rows or columns are possible here, so empty sheets are opened as well.
            opened.sheet = Sheet(upTo(5) - 1, upTo(4) - 1);
            opened.identity->path = text();
            opened.decimals = upTo(5);
            document.commit(opened);
            copies.add(document.state(), true, true);
            return;
        }
        case 11: {
            const QString path = text();
            document.setIdentity({path, path, true});
            document.setChanged(false);
            copies.save(path);
            return;
        }
        case 12:
            EXPECT_EQ(document.redo(), copies.step(1));
            return;
        default:
            EXPECT_EQ(document.undo(), copies.step(-1));
            return;
        }
        document.commit(sheet);
        copies.add(document.state(), true);
    }

    void compare() const { copies.compare(document); }

private:
    // From 1 to n, both included; n must be at least 1.
    int upTo(int n) { return std::uniform_int_distribution(1, n)(random); }
    QString text() { return QString::number(upTo(1000)); }

    std::mt19937 random;
    Document document;
    // Must stay below `document`, because members are initialized in the order of their
    // declaration.
    FullCopies copies{document.state()};
};

TEST(History, EqualsFullCopiesOfEveryState) {
    for (unsigned seed = 1; seed <= 20; ++seed) {
        RandomUser user(seed);
        for (int i = 0; i < 150; ++i) {
            user.act();
            user.compare();
            // Stops at the first difference, since later ones would only follow from it.
            ASSERT_FALSE(testing::Test::HasFailure()) << "seed " << seed << ", action " << i;
        }
    }
}

TEST(History, HoldsAGigabyte) {
    Document document;
    // Leaves the document at its oldest state, from which the next commit goes on.
    const auto steps = [&] {
        int count = 0;
        while (document.undo()) ++count;
        return count;
    };
    const auto large = [](QChar letter) {
        QString text(letter);
        text.reserve(260'000'000); // 520 MB, of which hardly any is touched
        Sheet sheet(1, 2);
        sheet.setCell(firstDataRow, firstDataColumn, text);
        return sheet;
    };
    Sheet sheet = large(u'a');
    for (int i = 0; i < 9; ++i) { // they share the text
        sheet.setCell(firstDataRow, firstDataColumn + 1, QString::number(i));
        document.commit(sheet);
    }
    // Nine steps remain only if the shared text is counted once.
    EXPECT_EQ(steps(), 9);
    for (const QChar letter : {u'b', u'c'}) document.commit(large(letter));
    // With the state before them, b and c would allow two steps. Their texts reserve 1.04 GB
    // together, and the oldest state has gone.
    EXPECT_EQ(steps(), 1);
}

} // namespace
