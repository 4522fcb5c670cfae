// The grid as the user sees it: rows and columns are numbered from 0, row 0 and column 0 are headers
// that show the names, then come the attributes, then the data. Every cell is a text.
#pragma once

#include <QList>
#include <QString>
#include <QStringList>

#include <functional>

inline constexpr int typeRow = 1;
inline constexpr int nameRow = 2;
inline constexpr int firstDataRow = 3;

inline constexpr int colorColumn = 1;
inline constexpr int symbolColumn = 2;
inline constexpr int rowNameColumn = 3;
inline constexpr int firstDataColumn = 4;

const QStringList &columnTypes(); // "-", "Group", ...
const QStringList &rowSymbols();  // "Dot", "Plus", ...
QString validsymbol(const QString &symbol);

// Copies share their columns until one of them is written, so a copy costs next to nothing.
class Sheet {
public:
    // Names new rows and columns; gets the grid row or column.
    using Naming = std::function<QString(int)>;

    static constexpr qint64 maximumCells = 20'000'000;
    static bool fits(qint64 rowCount, qint64 columnCount);
    static constexpr auto tooLarge = "A sheet holds at most 20 million cells"; // for who wants more

    explicit Sheet(int dataRows = 99, int dataColumns = 26);

    int rowCount() const { return rows; }
    int columnCount() const { return static_cast<int>(columns.size()) + 1; }

    const QString &cell(int row, int column) const { return columns[column - 1][row - 1]; }
    void setCell(int row, int column, QString text); // a TAB or line break becomes a blank

    // A whole column: item r - 1 is grid row r.
    const QList<QString> &column(int column) const { return columns[column - 1]; }

    // New rows and columns get the default attributes and the name that `naming` gives them.
    void growRows(int rowCount, const Naming &naming);
    void growColumns(int columnCount, const Naming &naming);
    void insertRows(int before, int count, const Naming &naming);
    void insertColumns(int before, int count, const Naming &naming);
    void removeRows(int first, int count);
    void moveRow(int from, int to);
    void moveColumn(int from, int to);

    // These grid rows or columns, in this order, become the sheet's data rows or columns.
    void arrangeRows(const QList<int> &order);
    void arrangeColumns(const QList<int> &order);

    // Empties the data cells for other data: the rows and columns are not those they were.
    void clearData();

    // A row or column keeps its key wherever it moves.
    using Key = quint64;
    Key rowKey(int row) const { return rowKeys[row - 1]; }
    Key columnKey(int column) const { return columnKeys[column - 1]; }
    bool hasRowsOf(const Sheet &other) const { return rowKeys == other.rowKeys; }     // in the same order
    int findRow(Key key) const { return static_cast<int>(rowKeys.indexOf(key)) + 1; } // 0: it is gone
    int findColumn(Key key) const { return static_cast<int>(columnKeys.indexOf(key)) + 1; }

    const QString &type(int column) const { return cell(typeRow, column); }
    const QString &columnName(int column) const { return cell(nameRow, column); }
    const QString &rowName(int row) const { return cell(row, rowNameColumn); }
    bool isNumeric(int column) const;

    // The last row and the last column with a data cell that is not empty; 0 without one.
    struct Extent {
        int row = 0;
        int column = 0;
    };
    Extent used() const;

    bool operator==(const Sheet &other) const { return rows == other.rows && columns == other.columns; }

private:
    int rows = 0;
    QList<QList<QString>> columns; // from grid column 1, each from grid row 1
    QList<Key> rowKeys, columnKeys;
};

QString defaultRowName(int row);       // "1" for the first data row
QString defaultColumnName(int column); // "A" for the first data column, "AA" after "Z"
QString gridIndex(int index);          // "4" for the first data column, as commands call new ones
