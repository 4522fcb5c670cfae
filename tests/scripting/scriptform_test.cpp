/*
 * Drives the scripting window and its output as a user would: it types, presses buttons and reads
 * back text, table, sheet and messages. A run blocks until the script ends, so what has to happen
 * during it is put on a timer beforehand and fires while the script lets events through. Answers
 * to dialogs are queued before the button that opens them and are used up in order. OutputTable
 * and OutputText are also tested on their own.
 */
#include "scripting.h"

#include "scripting/engine/error.h"
#include "scripting/outputtable.h"
#include "scripting/outputtext.h"

#include <QClipboard>
#include <QCompleter>
#include <QDialog>
#include <QMimeData>
#include <QTemporaryDir>
#include <QTest>
#include <QTextBlock>

using namespace scripting;

namespace {

QPushButton *buttonOf(const OpenWindow &window, const QString &caption) {
    for (auto *button : window->findChildren<QPushButton *>())
        if (button->text() == caption) return button;
    return nullptr;
}

bool isBusy() {
    // The first test is needed because there is no cursor to ask for its shape when none is set.
    return QApplication::overrideCursor() && QApplication::overrideCursor()->shape() == Qt::BusyCursor;
}

} // namespace

TEST_F(Scripting, MarksTheLineOfAnErrorUntilTheNextRun) {
    EXPECT_EQ(errorOf("\n\n\n\nx := 1 / 0"), "Division by zero; Line 5");
    EXPECT_EQ(editor->markedLine(), 5);
    // The cursor starts at the top, so the marked line moves down: the mark belongs to the text,
    // not to the number 5.
    QTextCursor(editor->document()).insertText("exit;\n");
    EXPECT_EQ(editor->markedLine(), 6);
    window.press("Run");
    EXPECT_EQ(editor->markedLine(), 0);
}

TEST_F(Scripting, KeepsScriptAndOutputWhenClosed) {
    // A return ending one write and a line feed starting the next make one break. Pressing Run,
    // unlike run(), does not put cleartext in front, so the second run adds to the first.
    editor->setPlainText("var b: TButton; write('a'#13); write(#10'b'); textout('<c>'); tableout(1, 2, 'x')");
    window.press("Run");
    output().close();
    window.close();
    darv.choose("Script", "Open scripting").press("Run");
    EXPECT_EQ(output().text(), "a\nb\n<c>\na\nb\n<c>\n");
    EXPECT_EQ(output().copy(), output().text());

    output().tab("Table");
    EXPECT_EQ(output().copy(), "\t\t\r\n\t\tx\r\n");
    // Shrinking to one row drops the x, and growing again does not bring it back.
    run("tableout(0, 0, 1.5); tablesize(1, 2); tablesize(2, 3)");
    EXPECT_EQ(output().copy(), "1.5\t\t\r\n\t\t\r\n");
}

TEST_F(Scripting, TabIndentsTheSelectedLines) {
    editor->setPlainText("begin\na;\n  b;\nend");
    editor->moveCursor(QTextCursor::Start);
    editor->moveCursor(QTextCursor::Down);
    // The selection ends at the start of the last line, which therefore stays as it is.
    for (int line = 0; line < 2; ++line) editor->moveCursor(QTextCursor::Down, QTextCursor::KeepAnchor);
    QTest::keyClick(editor, Qt::Key_Tab);
    QTest::keyClick(editor, Qt::Key_Tab);
    EXPECT_EQ(editor->toPlainText(), "begin\n\t\ta;\n\t\t  b;\nend");
    // The third step removes both spaces before b at once and finds nothing left before a.
    for (int i = 0; i < 3; ++i) QTest::keyClick(editor, Qt::Key_Backtab, Qt::ShiftModifier);
    EXPECT_EQ(editor->toPlainText(), "begin\na;\nb;\nend");
}

TEST_F(Scripting, RunsWithoutAMouse) {
    editor->setPlainText("write('a')");
    editor->setFocus();
    // Tab alone indents, so Ctrl+Tab has to leave the editor, and the focus must land on Run.
    QTest::keyClick(editor, Qt::Key_Tab, Qt::ControlModifier);
    QTest::keyClick(window->focusWidget(), Qt::Key_Space);
    EXPECT_EQ(output().text(), "a");
}

TEST(OutputTable, MarksANumberThatItsEdgeCuts) {
    const auto picture = [](const char *number) {
        OutputTable table;
        table.write(0, 0, number);
        table.flush();
        // Too narrow for the exponent, without which 7.695E-7 would read as 7.695.
        table.setFixedSize(table.fontMetrics().horizontalAdvance("7.695") + 4, 100);
        table.setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
        return table.grab().toImage();
    };
    EXPECT_EQ(picture("7.695E-7"), picture("7.611E-7")); // both end in the mark before they differ
}

TEST(OutputText, HoldsAMillionLines) {
    OutputText text;
    text.write(QString(1'000'000, u'\n'));
    EXPECT_THROW(text.write(u"\n"), Error);
    text.erase();
    // One character more than a block takes, so the line is split in two.
    text.write(QString(100'001, u'x'));
    text.flush();
    EXPECT_EQ(text.blockCount(), 2);
}

TEST_F(Scripting, AnEndlessScriptTakesNoInputButClose) {
    const QString endless = "spreadsheet_set(1, 1, 'kept'); textout('so far'); while true do";
    // Queued before run() blocks. The typing must not reach the editor, and the output window must
    // refuse to close. The click on Close in the script's window ends the script, but that window
    // stays until the run is over.
    QTimer::singleShot(0, [&] {
        QTest::keyClicks(editor, "typed");
        QTest::keyClick(editor->window()->windowHandle(), 'x');
        QTest::mouseClick(buttonOf(output(), "Close"), Qt::LeftButton);
        output()->close();
        QTest::mouseClick(buttonOf(window, "Close"), Qt::LeftButton);
        EXPECT_TRUE(window.isShown());
        EXPECT_FALSE(buttonOf(window, "Run")->isEnabled());
        EXPECT_TRUE(isBusy());
        {
            // The busy cursor has to give way while a modal dialog is shown and come back after
            // it.
            QDialog question(editor);
            question.setModal(true);
            question.show();
            EXPECT_FALSE(isBusy());
            question.hide();
        }
        EXPECT_TRUE(isBusy());
    });
    EXPECT_EQ(run(endless), QStringList{"so far"});
    EXPECT_TRUE(buttonOf(window, "Run")->isEnabled());
    EXPECT_EQ(QApplication::overrideCursor(), nullptr);
    EXPECT_FALSE(window.isShown());
    EXPECT_TRUE(output().isShown());
    EXPECT_EQ(editor->toPlainText(), "cleartext; " + endless);
    EXPECT_EQ(darv.cell(firstDataRow, firstDataColumn), "kept");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(Scripting, ClosingTheMainWindowEndsTheRunAndThenAsks) {
    // The close stops the script and then asks; the question, left unanswered, keeps the program
    // open. The last run shows that the stop does not outlast its script.
    QTimer::singleShot(0, [&] { darv.mainForm().close(); });
    EXPECT_EQ(errorOf("spreadsheet_set(1, 1, 'kept'); while true do"),
              "There are unsaved changes. Do you really want to quit?");
    EXPECT_TRUE(darv.mainForm().isVisible());
    EXPECT_EQ(run("textout(1)"), QStringList{"1"});
}

TEST_F(Scripting, ALineWithoutEndCanBeStopped) {
    // By then ReadLn is inside a line that never ends, so it has to let events through while it
    // reads.
    QTimer::singleShot(200, [&] { window->close(); });
    EXPECT_EQ(errorOf("AssignFile(f, '/dev/zero'); Reset(f); ReadLn(f, s)"), "");
    EXPECT_FALSE(window.isShown());
}

TEST_F(Scripting, SavesAndOpensScripts) {
    const QTemporaryDir folder;
    const QString script = "// Ærø\ntextout(1)";
    editor->setPlainText(script);
    // For Save a folder that does not exist, then a good path; for Open a file that does not
    // exist, then the saved one.
    darv.dialogs.answers = {folder.filePath("no/script"), folder.filePath("script"), folder.filePath("none"),
                            folder.filePath("script")};
    window.press("Save");
    window.press("Save");
    editor->setPlainText("unsaved");
    window.press("Open");
    EXPECT_EQ(darv.messages().filter("Could not").size(), 2);
    EXPECT_EQ(editor->toPlainText(), "unsaved");

    window.press("Open");
    EXPECT_EQ(editor->toPlainText(), script);
    // Opening is an undoable edit, so the replaced text can come back.
    window.press("Undo");
    EXPECT_EQ(editor->toPlainText(), "unsaved");
}

TEST_F(Scripting, AskBeforeAScriptIsReplaced) {
    const QTemporaryDir folder;
    const auto saved = [&](const char *script, const QStringList &answers) {
        editor->setPlainText(script);
        // The first answer names the file; the second goes to the question about replacing it,
        // which comes only when the file exists.
        darv.dialogs.answers = QStringList(folder.filePath("script")) + answers;
        window.press("Save");
        QFile file(folder.filePath("script"));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    };
    EXPECT_EQ(saved("first", {}), "first");
    EXPECT_EQ(darv.messages(), QStringList());
    EXPECT_EQ(saved("second", {"Cancel"}), "first");
    EXPECT_EQ(saved("third", {"OK"}), "third");
    EXPECT_EQ(darv.messages().size(), 2);
}

TEST_F(Scripting, PastesNothingFromAnEmptyClipboard) {
    editor->setPlainText("x");
    // The clipboard takes ownership of the data.
    QGuiApplication::clipboard()->setMimeData(new QMimeData);
    window.press("Paste");
    EXPECT_EQ(editor->toPlainText(), "x");
    QGuiApplication::clipboard()->setText("y := ");
    window.press("Paste");
    EXPECT_EQ(editor->toPlainText(), "y := x");
}

TEST_F(Scripting, QuittingAsksAboutAScriptThatIsNotSaved) {
    const QTemporaryDir folder;
    // Typed, because setPlainText() would leave the document unmodified.
    QTest::keyClicks(editor, "x := 1");
    darv.answer(folder.filePath("no/script"));
    // A failed save must leave the script unsaved, and closing its window must not hide that from
    // the main window.
    window.press("Save");
    darv.messages();
    window.close();
    EXPECT_FALSE(darv.mainForm().close());
    EXPECT_EQ(
        darv.messages(),
        QStringList{"There are unsaved changes in the window \"Scripting\". Do you really want to quit?"});

    // Save comes first, since it writes the file that Open reads in the second round.
    for (const char *button : {"Save", "Open"}) {
        darv.mainForm().show();
        darv.choose("Script", "Open scripting");
        QTest::keyClicks(editor, "0");
        darv.answer(folder.filePath("script"));
        window.press(button);
        EXPECT_TRUE(darv.mainForm().close()) << button;
    }
}

TEST_F(Scripting, ColoursWhatTheEngineTakesForAComment) {
    // The brace in quotes opens nothing, and a comment opened by (* is not ended by }. Its empty
    // middle line has no range to list.
    editor->setPlainText("a := '{'; (* one\n\ntwo } *) b // three\nc");
    QApplication::processEvents();
    QStringList comments;
    for (QTextBlock block = editor->document()->begin(); block.isValid(); block = block.next())
        for (const auto &range : block.layout()->formats())
            if (range.format.fontItalic()) comments.append(block.text().mid(range.start, range.length));
    EXPECT_EQ(comments, (QStringList{"(* one", "two } *)", "// three"}));
}

TEST_F(Scripting, CompletesAfterAPoint) {
    QWidget *popup = editor->findChild<QCompleter *>()->popup();
    QTest::keyClicks(editor, "x := 1.");
    EXPECT_FALSE(popup->isVisible());
    QTest::keyClicks(editor, " End.");
    EXPECT_FALSE(popup->isVisible()); // it would take the click on "Run"
    QTest::keyClicks(editor, " a.");
    ASSERT_TRUE(popup->isVisible());
    // With nothing chosen, Return ends up as a line break in the text. After the next point, "me"
    // narrows the list, Down picks MessageDlg and Return puts it with its brackets in place of
    // "me".
    QTest::keyClick(popup, Qt::Key_Return);
    QTest::keyClicks(editor, ".");
    QTest::keyClicks(popup, "me");
    QTest::keyClick(popup, Qt::Key_Down);
    QTest::keyClick(popup, Qt::Key_Return);
    EXPECT_EQ(editor->toPlainText(), "x := 1. End. a.\n.MessageDlg()");
}
