// The headings of a table, which also share out its width. When the columns don't fit they give up first
// their spare room, then their headings wrap, then names and headings are shortened; numbers stay whole.
#pragma once

#include <QHeaderView>
#include <QTimer>

#include <array>
#include <map>

class QTableView;

inline constexpr int widestName = 250; // in pixels; longer ones appear in full when pointed at

class FittingHeader : public QHeaderView {
public:
    explicit FittingHeader(QTableView *table); // which has its model

    void fitSoon(); // once the table is filled and visible

    QSize sizeHint() const override;

private:
    // What a column can have room for. Each takes at least the width of the one before.
    enum Room { Numbers, Words, Heading, Ease };
    using Needs = std::array<int, Ease + 1>;

    void fit();
    QRect cellsInView() const;
    void measure();
    int total(Room room) const;
    void shareOut(int width);
    QStringList lines(int section) const;

    bool eventFilter(QObject *watched, QEvent *event) override;
    void initStyleOptionForIndex(QStyleOptionHeader *option, int section) const override;

    QTableView *table;
    QTimer timer;
    std::map<int, Needs> needs; // of the columns that have been in or near view
    std::map<int, int> chosen;  // widths that the user has set
    QRect measured;             // the cells that were measured last
    int lineCount = 1;
    bool fitting = false;
};
