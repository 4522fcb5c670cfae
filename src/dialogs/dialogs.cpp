/*
 * Shows the program's messages, questions and file dialogs and holds the logic around them.
 * Callers go through dialogs(), which gives the real windows or a replacement, so mayReplace() and
 * chooseOutput() work with either. The real dialogs take their parent from `owner`, which
 * DialogOwner objects set and restore.
 */
#include "dialogs/dialogs.h"

#include <QApplication>
#include <QFileDialog>
#include <QFileInfo>
#include <QInputDialog>
#include <QLabel>
#include <QMessageBox>
#include <QPrintDialog>
#include <QRegularExpression>

#include <utility>

// Turns null by itself when the window is destroyed, so it can't dangle.
static QPointer<QWidget> owner;

// Each object keeps the owner before it and puts it back at its end, so they nest like calls: with
// A, then B inside it, B owns the dialogs until it ends, then A again. They must end in reverse
// order, as local variables do.
DialogOwner::DialogOwner(QWidget &window) : outer(std::exchange(owner, &window)) {}
DialogOwner::~DialogOwner() { owner = outer; }

namespace {

class RealDialogs : public Dialogs {
public:
    void error(const QString &text) override { box(QMessageBox::Critical, text, QMessageBox::Ok); }
    void warning(const QString &text) override { box(QMessageBox::Warning, text, QMessageBox::Ok); }
    void information(const QString &text) override { box(QMessageBox::Information, text, QMessageBox::Ok); }

    // "OK" gives something up, so Enter doesn't choose it.
    bool confirm(const QString &text) override {
        // Escape and the close button count as Cancel too.
        return box(QMessageBox::Warning, text, QMessageBox::Ok | QMessageBox::Cancel, QMessageBox::Cancel)
            == QMessageBox::Ok;
    }

    Answer ask(const QString &text) override {
        switch (box(QMessageBox::Question, text, QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel)) {
        case QMessageBox::Yes:
            return Answer::Yes;
        case QMessageBox::No:
            return Answer::No;
        // Also reached when the box is closed without an answer.
        default:
            return Answer::Cancel;
        }
    }

    std::optional<QString> input(const QString &title, const QString &label, const QString &text) override {
        QInputDialog dialog(parent());
        dialog.setWindowTitle(title);
        dialog.setLabelText(QString(label).replace(u'&', "&&")); // else it would underline the next letter
        // The label exists once its text is set, so this must come after setLabelText(). As plain
        // text, a "<" in a name isn't taken for markup.
        dialog.findChild<QLabel *>()->setTextFormat(Qt::PlainText);
        dialog.setTextValue(text);
        return dialog.exec() == QDialog::Accepted ? std::optional(dialog.textValue()) : std::nullopt;
    }

    QString openFile(const QString &title, const QString &folder, const QStringList &filters) override {
        return QFileDialog::getOpenFileName(parent(), title, folder, filters.join(";;"));
    }

    // For "plot.svg" the first filter with "(*.svg)" is preselected; without a match `chosen`
    // stays empty and the choice is left to Qt.
    SaveChoice saveFile(const QString &title, const QString &path, const QStringList &filters) override {
        // The format of the name that is proposed, if it has one.
        QString chosen = filters.filter("(*." + QFileInfo(path).suffix() + ')').value(0);
        // `chosen` goes in as the proposed filter and comes out as the one the user left. Qt's own
        // question about replacing is off, as chooseOutput() asks through mayReplace().
        const QString file = QFileDialog::getSaveFileName(parent(), title, path, filters.join(";;"), &chosen,
                                                          QFileDialog::DontConfirmOverwrite);
        // indexOf() gives -1 for a filter that isn't in the list; position 0 then stands in.
        return {file, static_cast<int>(std::max<qsizetype>(0, filters.indexOf(chosen)))};
    }

    bool print(QPrinter &printer) override {
        return QPrintDialog(&printer, parent()).exec() == QDialog::Accepted;
    }

private:
    // Finds the window that a dialog belongs to. Without a visible owner it is the active one,
    // which may be null. If the active window is the owner or lies within it, the focus stays
    // there; otherwise the owner is brought to the front first.
    static QWidget *parent() {
        QWidget *active = QApplication::activeWindow();
        if (!owner || !owner->isVisible()) return active;
        for (const QWidget *window = active; window; window = window->parentWidget())
            if (window == owner) return active; // it or a part of it, such as a detached tab
        if (owner->isMinimized()) owner->showNormal();
        owner->raise();
        owner->activateWindow();
        return owner;
    }

    // All messages run through here. Plain text shows names with "<" or "&" as they are. With
    // NoButton, Qt picks the default button itself. The result is the StandardButton that was
    // pressed, as an int.
    static int box(QMessageBox::Icon icon, const QString &text, QMessageBox::StandardButtons buttons,
                   QMessageBox::StandardButton onEnter = QMessageBox::NoButton) {
        QMessageBox message(icon, QStringLiteral("Darv"), text, buttons, parent());
        message.setTextFormat(Qt::PlainText);
        message.setDefaultButton(onEnter);
        return message.exec();
    }
};

RealDialogs real;
// Points to the dialogs in force but doesn't own them: a replacement must live until it is
// replaced in turn.
Dialogs *current = &real;

} // namespace

Dialogs &dialogs() { return *current; }
void replaceDialogs(Dialogs *replacement) { current = replacement ? replacement : &real; }

QString withoutExtension(QString path) {
    // A dot and one to four letters at the very end. Digits don't count, so "song.mp3" stays
    // whole, and just the last part goes: "a.tar.gz" becomes "a.tar".
    static const QRegularExpression extension("\\.[A-Za-z]{1,4}$");
    return path.remove(extension);
}

// True without a question if none of the files exists. One question covers all that do, by name
// without folder: "a.csv and b.csv".
bool mayReplace(const QStringList &paths) {
    QStringList names;
    for (const QString &path : paths)
        if (QFileInfo::exists(path)) names.append(QFileInfo(path).fileName());
    return names.isEmpty()
        || dialogs().confirm("Do you want to replace " + names.join(" and ")
                             + "? There is such a file already.");
}

QString chooseOutput(const QString &title, const QString &path, const QStringList &filters,
                     const std::function<QString(const QString &)> &written) {
    // Goes round until a path is accepted or the dialog is cancelled. The question is about the
    // file that will really be written: with withExtension(".csv"), "table" is checked and
    // returned as "table.csv". After a refusal the dialog opens again with the path as it was
    // typed.
    for (QString typed = path;;) {
        typed = dialogs().saveFile(title, typed, filters).path;
        const QString output = typed.isEmpty() || !written ? typed : written(typed);
        if (typed.isEmpty() || mayReplace({output})) return output;
    }
}

// A path that withoutExtension() leaves as it is has none. With ".svg", "Fig. 2" becomes "Fig.
// 2.svg", while "Fig.png" keeps its own extension.
std::function<QString(const QString &)> withExtension(const QString &extension) {
    return
        [extension](const QString &path) { return withoutExtension(path) == path ? path + extension : path; };
}
