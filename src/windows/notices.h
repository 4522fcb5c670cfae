// Short lines beside the results of a window: what they rest on. They stay as long as those do.
#pragma once

#include <QTextEdit>

#include <functional>

struct ColumnRoles;

// Adds a line to the window that reads the selection or shows its results at this moment; an empty one says
// nothing. Where there is no such window, as in a command that only changes the sheet, it is a message.
// Computations have `notice` of their task.
void notice(const QString &line);

// Takes the lines that `notice` and `showRoles` add, for as long as it exists.
class NoticeTaker {
public:
    using Take = std::function<void(const QString &)>;
    using TakeRoles = std::function<void(const ColumnRoles &)>;
    explicit NoticeTaker(Take take, TakeRoles takeRoles = {});
    ~NoticeTaker();
    NoticeTaker(const NoticeTaker &) = delete;

    static NoticeTaker *current(); // null where nobody takes them

    const Take take;
    const TakeRoles takeRoles;
    bool hasRefusal = false; // `refuse` sets it
    int groupColumns = 0;    // that are used, as the readers of the selection say

private:
    NoticeTaker *outer;
};

// Shows the notices. It takes no room when there are none; of many, the first are seen and the others
// scrolled to.
class NoticesView : public QTextEdit {
    Q_OBJECT

public:
    NoticesView();

    void setLines(const QStringList &lines);
    const QStringList &lines() const { return shown; }

private:
    void resizeEvent(QResizeEvent *event) override;
    void fitHeight();

    QStringList shown;
};
