// The open document: its sheet, what the native file stores beside it, where it came from, and its history.
#pragma once

#include "document/selection.h"
#include "document/stratchart.h"

#include <QDateTime>
#include <QImage>
#include <QObject>

#include <array>
#include <memory>
#include <variant>

struct SymbolImage { // shown for the row symbols "Image 1" to "Image 8"
    QImage image;
    QString path;

    bool operator==(const SymbolImage &) const = default;
};

// Without path and image when the file can't be read.
SymbolImage loadSymbolImage(const QString &path);

struct TaxonName { // of the dictionary that may come with a range-chart datum file
    QString code, name;

    bool operator==(const TaxonName &) const = default;
};

// Shared by all states of one document, so that "Save as" holds for its whole history.
struct DocumentIdentity {
    QString path;
    QString caption = "Untitled";
    bool native = true;      // the file at `path` is in Darv's own format
    QDateTime modified = {}; // the file, as this document was last read or saved
};

struct CellPosition {
    int row = firstDataRow, column = firstDataColumn;

    bool operator==(const CellPosition &) const = default;
};

// Copies share their data until they are written.
struct DocumentState {
    Sheet sheet;
    std::shared_ptr<DocumentIdentity> identity = std::make_shared<DocumentIdentity>();
    std::array<SymbolImage, 8> images;
    int decimals = 0; // position in "Decimals:"; 0 shows numbers as typed
    StratChart chart;
    QStringList unreadLines; // of the native file: what they say is unknown, so they are written back
    QList<TaxonName> dictionary;
    CellPosition firstVisible; // where the grid is scrolled to
    Selection selection;
};

// An empty, untitled document. Of the one that was open it keeps what a sheet alone doesn't tell: symbol
// images, decimals and dictionary.
DocumentState blankAfter(const DocumentState &open);

class Document : public QObject {
    Q_OBJECT

public:
    const DocumentState &state() const { return current; }
    const Sheet &sheet() const { return current.sheet; }
    const DocumentIdentity &identity() const { return *current.identity; }

    // Changes the document in one step that "Undo" takes back: copy state() or sheet(), write, commit.
    void commit(DocumentState next);
    void commit(Sheet next);
    void editCell(int row, int column, const QString &text);
    // What was written into this block. A single cell counts as typed: "Undo" reaches back over many of them.
    void commitBlock(Sheet next, const Selection &block);
    // Lets the sheet reach up to this cell. No step for "Undo".
    void makeRoom(int row, int column);

    // Changes the chart without a step for "Undo", which changes it only when it leads to another document.
    void setChart(const StratChart &chart);

    bool undo(); // false: there is nothing to undo
    bool redo();

    // Where the sheet was last changed, by "Undo" and "Redo", too.
    struct Place {
        Selection selected;
        bool isCell = false; // one that was typed, pasted or emptied alone
        bool isBack = false; // by "Undo" or "Redo"
    };
    const Place &changedPlace() const { return place; }

    bool isChanged() const { return changed; }
    void setChanged(bool unsaved);
    // The document, its earlier and later states included, now belongs to this file.
    void setIdentity(const DocumentIdentity &identity);

    // Has everyone who holds back what is to go into the sheet write it now: a cell being typed, counts.
    void endEdits() { emit editsEnding(); }

    const Selection &selection() const { return current.selection; }
    void select(const Selection &selection);
    void selectChanged(const Selection &selection); // by the last commit: "Undo" takes that back, too

    // How the sheet is looked at: kept with the document, but no change of it.
    void setFirstVisible(CellPosition cell) { current.firstVisible = cell; }
    void setDecimals(int position) { current.decimals = position; }

signals:
    void editsEnding();
    void replaced(); // anything may have changed
    void grown();    // by empty rows and columns
    void opened();   // by another document, a new one included
    void cellEdited(int row, int column);
    void selectionChanged();
    void identityChanged(); // caption, path or the mark of unsaved changes

private:
    struct CellChange {
        int row, column;
        QString before, after;
    };
    struct Step {
        DocumentState state;
        Selection selected; // by the change itself, whatever was selected since
    };
    struct WholeChange {
        Step before, after;
    };
    using Change = std::variant<CellChange, WholeChange>;

    void remember(Change change);
    double rememberedBytes() const;
    void restore(Step &next, Step &last);
    void show(const DocumentState &state);
    void writeCell(int row, int column, const QString &text);

    DocumentState current;
    Place place;
    QList<Change> history;
    qsizetype position = 0; // changes before it are done, those from it on undone
    bool changed = false;
};
