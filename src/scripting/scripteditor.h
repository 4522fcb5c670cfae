// The editor for scripts: line numbers, the mark of an error, colours and completion.
#pragma once

#include <QPlainTextEdit>

#include <optional>

class QCompleter;

namespace scripting {

class ScriptEditor : public QPlainTextEdit {
public:
    ScriptEditor();

    void replaceText(const QString &text); // as one step that can be undone

    // Counted from 1; 0 is none. The mark moves with its line.
    void markLine(int line);
    int markedLine() const;

private:
    void keyPressEvent(QKeyEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;
    void insertFromMimeData(const QMimeData *source) override;

    void indentLines(bool back); // those of the selection, or that of the cursor

    void fitGutter();
    void paintGutter();

    std::optional<QString> typedAfterPoint() const;
    void offerCompletions();
    void complete(const QString &entry);

    QWidget *gutter;
    QCompleter *completer = nullptr;
};

} // namespace scripting
