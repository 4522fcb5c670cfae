// Every message, question and file dialog of the program goes through here, so that tests can answer them.
#pragma once

#include <QPointer>
#include <QString>
#include <QStringList>

#include <functional>
#include <optional>

class QPrinter;
class QWidget;

enum class Answer { Yes, No, Cancel };

class Dialogs {
public:
    virtual ~Dialogs() = default;

    virtual void error(const QString &text) = 0;
    virtual void warning(const QString &text) = 0;
    virtual void information(const QString &text) = 0;
    virtual bool confirm(const QString &text) = 0; // OK or Cancel, which Enter chooses
    virtual Answer ask(const QString &text) = 0;   // Yes, No or Cancel

    // A one-line question; nothing when cancelled.
    virtual std::optional<QString> input(const QString &title, const QString &label, const QString &text) = 0;

    // Filters as in "Text file (*.txt)". An empty path: cancelled.
    virtual QString openFile(const QString &title, const QString &folder, const QStringList &filters) = 0;
    struct SaveChoice {
        QString path;
        int filter = 0; // position in `filters`
    };
    // Asks nothing about a file that exists, as the choice may stand for others: see mayReplace.
    virtual SaveChoice saveFile(const QString &title, const QString &path, const QStringList &filters) = 0;

    virtual bool print(QPrinter &printer) = 0;
};

// The dialogs in force: real windows unless a test has put its own in place.
Dialogs &dialogs();
void replaceDialogs(Dialogs *replacement); // null: the real ones again

// While it exists, messages and questions belong to this window, and it comes to the front with them. One
// that isn't shown has none: they belong to the active window then, as all others do.
class DialogOwner {
public:
    explicit DialogOwner(QWidget &window);
    ~DialogOwner();
    DialogOwner(const DialogOwner &) = delete;

private:
    QPointer<QWidget> outer;
};

// "Fig. 2" and "Fig. 2.1" have no extension, "Fig. 2.svg" has one.
QString withoutExtension(QString path);

// Asks when there are such files already.
bool mayReplace(const QStringList &paths);

// The file to write, after these questions; empty when cancelled. `written` gives the path that a typed one
// stands for.
QString chooseOutput(const QString &title, const QString &path = {}, const QStringList &filters = {},
                     const std::function<QString(const QString &)> &written = {});

// For `written`: a name without an extension gets this one.
std::function<QString(const QString &)> withExtension(const QString &extension);
