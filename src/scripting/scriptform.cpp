/*
 * Lets the user write, open, save and run scripts in one window. A run executes the editor's text
 * while events are still served, and marks the line at which it failed. Opening and saving both
 * end in `setSaved`, which fixes the text that later edits are compared with. Trouble with files
 * is thrown as `Refusal`, and the buttons call their actions through `guarded`.
 */
#include "scripting/scriptform.h"

#include "dialogs/dialogs.h"
#include "document/decodetext.h"
#include "document/savefiles.h"
#include "scripting/inputlock.h"
#include "scripting/scriptrun.h"
#include "windows/controls.h"

#include <QBoxLayout>
#include <QFile>
#include <QScopeGuard>

namespace scripting {

TscriptForm::TscriptForm() : Window("Scripting[*]", Closing::Hides), editor(new ScriptEditor) {
    auto *buttons = new QHBoxLayout;
    const auto addButton = [&](const QString &caption, const std::function<void()> &action) {
        auto *button = new QPushButton(caption);
        button->setFocusPolicy(Qt::TabFocus); // a click leaves the keyboard with the editor
        // The action is captured by copy, as the parameter is gone by the time of a click.
        connect(button, &QPushButton::clicked, this, [action] { guarded(action); });
        buttons->addWidget(button);
        return button;
    };
    runButton = addButton("Run", [this] { run(); });
    ignoreSecondClick(*runButton); // a script may change the sheet
    buttons->addStretch();
    addButton("Open", [this] { open(); });
    addButton("Save", [this] { save(); });
    addButton("Copy", [this] { editor->copy(); });
    addButton("Paste", [this] { editor->paste(); });
    addButton("Undo", [this] { editor->undo(); });
    addButton("Redo", [this] { editor->redo(); });
    buttons->addStretch();
    closeButton = addButton("Close", [this] { close(); });
    connect(editor, &QPlainTextEdit::textChanged, this, [this] {
        // Comparing the texts clears the mark again when the user undoes back to the saved state.
        // An empty editor counts as unmodified, whatever was saved.
        setWindowModified(!editor->document()->isEmpty() && editor->toPlainText() != savedText);
    });

    auto *layout = new QVBoxLayout(this);
    layout->addWidget(editor);
    layout->addLayout(buttons);
    resize(780, 560);
}

void TscriptForm::run() {
    runButton->setEnabled(false);
    // The button comes back however the run ends, by an exception too. Until then it is disabled,
    // because events served during the run could otherwise start a second one inside it.
    const auto ready = qScopeGuard([this] { runButton->setEnabled(true); });
    editor->markLine(0);
    auto &output = getform<TscriptoutputForm>(*this);
    output.execute();

    const InputLock lock(*this, *closeButton);
    const auto error = runScript(editor->toPlainText(), output, [&] { return lock.isCloseAsked(); });
    if (!error) return;
    editor->markLine(error->line);
    constexpr qsizetype longestMessage = 2000;
    // Only the message is cut, so the line number is shown even after a very long one.
    dialogs().error(error->message.left(longestMessage) + "; Line " + QString::number(error->line));
}

void TscriptForm::open() {
    const QString chosen = dialogs().openFile("Open script", path, {});
    if (chosen.isEmpty()) return;
    QFile file(chosen);
    if (!file.open(QFile::ReadOnly)) throw Refusal{"Could not open file: " + file.errorString()};
    constexpr qint64 largest = 10'000'000;
    // One byte more than allowed is asked for, which tells a file that is too large from one of
    // just the limit without reading all of it.
    const QByteArray bytes = file.read(largest + 1);
    if (file.error() != QFile::NoError) throw Refusal{"Could not read file: " + file.errorString()};
    if (bytes.size() > largest) throw Refusal{"The file is too large for a script"};
    editor->replaceText(decodeText(bytes));
    // This must follow `replaceText`, whose change signal compares the new text with the old
    // `savedText` and may set the modified mark.
    setSaved(chosen);
}

void TscriptForm::save() {
    const QString chosen = chooseOutput("Save script", path);
    if (chosen.isEmpty()) return;
    const QString failure = saveFiles(chosen, {{"", editor->toPlainText().toUtf8()}});
    if (!failure.isEmpty()) throw Refusal{"Could not save file: " + failure};
    setSaved(chosen);
}

void TscriptForm::setSaved(const QString &file) {
    path = file;
    // Taken from the editor and not from the file's bytes, since `textChanged` compares with
    // `toPlainText` and decoding may have changed the text.
    savedText = editor->toPlainText();
    setWindowModified(false);
}

} // namespace scripting
