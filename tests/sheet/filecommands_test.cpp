// The File menu: documents and their files as the user meets them.
#include "harness/darv.h"

#include <QApplication>
#include <QCheckBox>
#include <QDir>
#include <QDropEvent>
#include <QFile>
#include <QFileDialog>
#include <QKeyEvent>
#include <QLayout>
#include <QMimeData>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>
#include <QTimer>

#include <gtest/gtest.h>

namespace {

class FileMenu : public testing::Test {
protected:
    QString path(const QString &name) const { return folder.filePath(name); }

    void put(const QString &name, const QByteArray &bytes) {
        QFile file(path(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(bytes);
    }

    QByteArray content(const QString &name) {
        QFile file(path(name));
        return file.open(QFile::ReadOnly) ? file.readAll() : QByteArray();
    }

    OpenWindow open(const QString &name) {
        darv.answer(path(name));
        const bool asks = changed() && darv.document().sheet() != Sheet();
        if (asks) darv.answer("OK");
        const OpenWindow window = darv.choose("File", "Open ...");
        if (asks)
            darv.dialogs.messages.removeOne("There are unsaved changes. Do you really want to delete all?");
        return window;
    }

    QString caption() { return darv.document().identity().caption; }
    bool changed() { return darv.document().isChanged(); }

    QTemporaryDir folder;
    Darv darv;
};

} // namespace

TEST_F(FileMenu, SavesAndOpensADocument) {
    darv.type("Length\tSite:Group\n1.5\tA\n2\tB");
    darv.answer(path("shells 2.1.txt"));
    darv.choose("File", "Save"); // has no name yet
    EXPECT_EQ(caption(), "shells 2.1.dat");
    EXPECT_FALSE(changed());

    darv.document().editCell(3, 4, "7");
    darv.choose("File", "Save");
    EXPECT_FALSE(changed());

    darv.choose("File", "New");
    EXPECT_EQ(caption(), "Untitled");
    EXPECT_TRUE(changed());
    EXPECT_EQ(darv.cell(3, 4), "");

    open("shells 2.1.dat");
    EXPECT_EQ(caption(), "shells 2.1.dat");
    EXPECT_EQ(darv.cell(3, 4), "7");
    EXPECT_EQ(darv.cell(typeRow, 5), "Group");
    EXPECT_FALSE(changed());
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(FileMenu, NewAsksBeforeChangesAreLost) {
    darv.type("Length\n1.5");
    darv.choose("File", "New");
    EXPECT_EQ(darv.messages(), QStringList{"There are unsaved changes. Do you really want to delete all?"});
    EXPECT_EQ(darv.cell(3, 4), "1.5");
}

TEST_F(FileMenu, EnterChoosesTheAnswerThatKeepsTheWork) {
    darv.type("Length\n1.5");
    replaceDialogs(nullptr);
    QTimer::singleShot(0, [] { QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Return); });
    darv.mainForm().files.newDocument();
    EXPECT_EQ(darv.cell(3, 4), "1.5");
}

TEST_F(FileMenu, OpenAsksBeforeChangesAreLost) {
    put("x.fas", ">first\nACGT\n");
    const auto openAnswering = [this](const QStringList &answers) {
        darv.dialogs.answers = QStringList(path("x.fas")) + answers;
        darv.choose("File", "Open ...");
        return darv.messages().size();
    };
    darv.choose("File", "New");
    EXPECT_EQ(openAnswering({}), 0); // nobody has touched it
    darv.document().editCell(3, 4, "7");
    EXPECT_EQ(openAnswering({"Cancel"}), 1);
    EXPECT_EQ(darv.cell(3, 4), "7");
    EXPECT_EQ(openAnswering({"OK"}), 1);
    EXPECT_EQ(darv.cell(3, 4), "A");
}

TEST_F(FileMenu, FailedSaveKeepsNameAndChanges) {
    put("kept.dat", ":\t\t\t-\t\r\n\t\t\tA\t\r\nBlack\tDot\t1\t5\t\r\n");
    open("kept.dat");
    darv.document().editCell(3, 4, "6");
    darv.answer("/proc/nowhere/other");
    darv.choose("File", "Save as ...");
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(caption(), "kept.dat");
    EXPECT_TRUE(changed());
    darv.choose("File", "Save");
    EXPECT_TRUE(content("kept.dat").contains("\t6\t"));
}

TEST_F(FileMenu, SaveAsksBeforeReplacingWhatOthersChanged) {
    darv.type("Length\n1.5");
    darv.answer(path("shared.dat"));
    darv.choose("File", "Save");
    put("shared.dat", "newer");
    QFile file(path("shared.dat"));
    ASSERT_TRUE(file.open(QFile::ReadWrite));
    ASSERT_TRUE(file.setFileTime(QDateTime::currentDateTime().addSecs(60), QFile::FileModificationTime));
    darv.choose("File", "Save");
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(content("shared.dat"), "newer");

    darv.answer("OK");
    darv.choose("File", "Save");
    EXPECT_TRUE(content("shared.dat").startsWith(":"));
    EXPECT_EQ(darv.messages().size(), 1);
    darv.choose("File", "Save");
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(FileMenu, OtherFormatsAreNeverReplacedByDarvs) {
    const QByteArray sequences = ">first\nACGT\n";
    put("x.fas", sequences);
    put("x.dat", "old");
    open("x.fas");
    darv.document().editCell(3, 4, "T");

    darv.answer(path("x")); // the save dialog, then Cancel at the question about x.dat
    darv.choose("File", "Save");
    EXPECT_EQ(darv.messages().size(), 1);
    EXPECT_EQ(content("x.fas"), sequences);
    EXPECT_EQ(content("x.dat"), "old");
    EXPECT_EQ(caption(), "x.fas");

    darv.answer(path("x"));
    darv.answer("OK");
    darv.choose("File", "Save");
    EXPECT_TRUE(content("x.dat").startsWith(":"));
    EXPECT_EQ(caption(), "x.dat");
}

// GNOME's dialog keeps the ending when another format is chosen.
TEST_F(FileMenu, SaveAsAsksAboutTheFilesThatItWrites) {
    put("x.dat", ":\t\t\t-\t\r\n\t\t\tA\t\r\nBlack\tDot\t1\t5\t\r\n");
    put("x.txt", "old");
    open("x.dat");
    const QStringList question{"Do you want to replace x.txt? There is such a file already."};
    darv.dialogs.filter = "Text";
    darv.dialogs.answers = {path("x.dat"), "Cancel", path("y.dat")}; // the file dialog comes again
    darv.choose("File", "Save as ...");
    EXPECT_EQ(darv.messages(), question);
    EXPECT_EQ(content("x.txt"), "old");
    EXPECT_NE(content("y.txt"), "");

    darv.dialogs.answers = {path("x.txt"), "OK"};
    darv.choose("File", "Save as ...");
    EXPECT_EQ(darv.messages(), question);
    EXPECT_NE(content("x.txt"), "old");
}

TEST_F(FileMenu, SaveAsProposesTheDocumentsOwnFolder) {
    put("x.dat", ":\t\t\t-\t\r\n\t\t\tA\t\r\nBlack\tDot\t1\t5\t\r\n");
    open("x.dat");
    const QTemporaryDir reports;
    darv.dialogs.filter = "Text";
    darv.answer(reports.filePath("x"));
    darv.choose("File", "Save as ...");

    replaceDialogs(nullptr);
    QString proposed;
    QTimer::singleShot(0, [&proposed] {
        auto *dialog = qobject_cast<QFileDialog *>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        proposed = dialog->selectedFiles().value(0);
        dialog->reject();
    });
    darv.mainForm().files.saveAs();
    EXPECT_EQ(proposed, path("x.dat"));
}

TEST_F(FileMenu, TheFileDialogItselfDoesntAsk) {
    replaceDialogs(nullptr);
    bool asks = true;
    QTimer::singleShot(0, [&asks] {
        auto *dialog = qobject_cast<QFileDialog *>(QApplication::activeModalWidget());
        asks = !dialog || !dialog->testOption(QFileDialog::DontConfirmOverwrite);
        if (dialog) dialog->reject();
    });
    EXPECT_EQ(chooseOutput("Save script"), "");
    EXPECT_FALSE(asks);
}

TEST_F(FileMenu, WhoKeepsAFileIsAskedForAnotherNameInTheSameFormat) {
    put("x.txt", "old");
    darv.type("Length\n1.5");
    replaceDialogs(nullptr);
    const auto fileDialog = [] { return qobject_cast<QFileDialog *>(QApplication::activeModalWidget()); };
    QString format, name;
    const auto look = [&] {
        ASSERT_TRUE(fileDialog());
        format = fileDialog()->selectedNameFilter();
        name = fileDialog()->selectedFiles().value(0);
        fileDialog()->reject();
    };
    const auto keep = [&] {
        QTimer::singleShot(0, look);
        QTest::keyClick(QApplication::activeModalWidget(), Qt::Key_Return);
    };
    QTimer::singleShot(0, [&] {
        fileDialog()->selectNameFilter("Text (*.txt)");
        fileDialog()->selectFile(path("x.txt"));
        QTimer::singleShot(0, keep);
        QTest::keyClick(fileDialog(), Qt::Key_Return);
    });
    darv.mainForm().files.saveAs();
    EXPECT_EQ(format, "Text (*.txt)");
    EXPECT_EQ(name, path("x.txt"));
    EXPECT_EQ(content("x.txt"), "old");
}

TEST_F(FileMenu, ExportsLeaveTheDocumentAsItIs) {
    darv.type("X\tY\n1\t2\n3\t4");
    darv.selectAll();
    darv.document().setChart({.panels = {StratPanel()}});
    for (const char *filter : {"TPS", "NTSYS", "Text", "Rich", "Nexus", "FASTA", "RASC", "Excel"}) {
        darv.dialogs.filter = filter;
        darv.answer(path("export"));
        darv.choose("File", "Save as ...");
    }
    EXPECT_EQ(caption(), "Untitled");
    EXPECT_TRUE(changed());
    EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files),
              QStringList({"export.dat", "export.dep", "export.dic", "export.fas", "export.nex", "export.nts",
                           "export.rtf", "export.tps", "export.txt", "export.xls"}));
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST_F(FileMenu, AnExportOverTheDocumentsFileLeavesItUnsaved) {
    darv.type("Taxon\n1.234");
    darv.answer(path("wells.dat"));
    darv.choose("File", "Save");
    darv.dialogs.filter = "RASC";
    darv.answer(path("wells.dat"));
    darv.answer("OK");
    darv.choose("File", "Save as ...");
    EXPECT_TRUE(changed());
}

TEST_F(FileMenu, ImportsTextTables) {
    put("table.csv", "name,length,width\nshell A,12.5,3\nshell B,,4\n");
    darv.type("Length\n1.5");
    OpenWindow window = open("table.csv");
    ASSERT_TRUE(window.isShown());
    EXPECT_EQ(darv.cell(3, 4), "");
    window.press("Import");
    EXPECT_EQ(darv.cell(4, 3), "shell B");
    EXPECT_EQ(darv.cell(4, 5), "4");
    EXPECT_EQ(caption(), "table.csv");

    put("instrument.xls", "name\tlength\nA\t3\n"); // a text all the same
    open("table.csv");
    open("instrument.xls").press("Import");
    EXPECT_EQ(darv.cell(3, 4), "3");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(darv.cell(3, 4), "12.5");

    open("table.csv").press("Cancel");
    EXPECT_EQ(darv.cell(3, 4), "");
    EXPECT_EQ(caption(), "Untitled");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(darv.cell(3, 4), "12.5");
    EXPECT_EQ(caption(), "table.csv");
}

TEST_F(FileMenu, ImportTellsAtOnceWhatIsAmiss) {
    put("table.csv", "name,length\na,\"1,234\"\nb,5,6\n");
    OpenWindow window = open("table.csv");
    window.press("Import");
    const QStringList messages = darv.messages();
    ASSERT_EQ(messages.size(), 1) << messages.join("; ").toStdString();
    EXPECT_TRUE(messages.first().contains("line 3: b,5,6\n")) << messages.first().toStdString();
    EXPECT_TRUE(messages.first().contains("1,234 is 1.234")) << messages.first().toStdString();
}

TEST_F(FileMenu, ImportCanBeTriedWithAnotherSeparator) {
    put("table.txt", "name length\nA 3\n");
    OpenWindow window = open("table.txt");
    window.press("Import");
    EXPECT_TRUE(darv.messages().value(0).contains("Try another separator"));
    window.set("Whitespace", true);
    window.press("Import");
    EXPECT_EQ(darv.cell(3, 4), "3");
}

TEST_F(FileMenu, ImportAsksAboutWhatWasTypedMeanwhile) {
    put("table.txt", "name\tlength\nA\t3\n");
    OpenWindow window = open("table.txt");
    darv.document().editCell(3, 4, "7");
    window.press("Import");
    ASSERT_EQ(darv.cell(3, 4), "7");
    darv.answer("OK");
    window.press("Import");
    EXPECT_EQ(darv.cell(3, 4), "3");
    darv.choose("Edit", "Undo");
    EXPECT_EQ(darv.cell(3, 4), "7");
}

TEST_F(FileMenu, WorkbookComesBackAsItWas) {
    darv.type("Length\tSite:Group\n1.5\t01\n2\tB");
    const Sheet sheet = darv.document().sheet();
    darv.dialogs.filter = "Excel";
    darv.answer(path("book"));
    darv.choose("File", "Save as ...");
    EXPECT_FALSE(changed());
    open("book.xls").press("OK");
    for (int row = typeRow; row < sheet.rowCount(); ++row)
        for (int column = colorColumn; column < sheet.columnCount(); ++column)
            EXPECT_EQ(darv.cell(row, column), sheet.cell(row, column));

    OpenWindow import = open("book.xls");
    import.press("Cancel");
    EXPECT_EQ(Window::all().last()->windowTitle(), "Import text file");
}

TEST_F(FileMenu, EnterImportsUnlessCancelHasTheKeyboard) {
    put("shells.txt", "A\tB\n1\t2\n");
    for (const bool cancels : {true, false}) {
        OpenWindow import = open("shells.txt");
        import->activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(import.operator->()));
        for (auto *button : import->findChildren<QPushButton *>())
            if (cancels && button->text() == "Cancel") button->setFocus();
        QTest::keyClick(import->windowHandle(), Qt::Key_Return);
        EXPECT_FALSE(import.isShown());
        EXPECT_EQ(darv.document().sheet() == Sheet(), cancels);
    }
}

TEST_F(FileMenu, EnterImportsAlsoFromAnOptionOnGnome) {
    struct GnomeOption : QCheckBox { // Enter sets it, as Space does everywhere
        void keyPressEvent(QKeyEvent *event) override {
            event->key() == Qt::Key_Return ? click() : QCheckBox::keyPressEvent(event);
        }
    };
    put("shells.txt", "A\tB\n1\t2\n");
    OpenWindow import = open("shells.txt");
    auto *option = new GnomeOption;
    import->layout()->addWidget(option);
    int changes = 0;
    QObject::connect(option, &QCheckBox::toggled, [&changes] { ++changes; });
    QTest::keyClick(option, Qt::Key_Return);
    EXPECT_FALSE(import.isShown());
    EXPECT_EQ(changes, 0);

    GnomeOption alone; // no button waits for Enter
    QTest::keyClick(&alone, Qt::Key_Return);
    EXPECT_TRUE(alone.isChecked());
}

TEST_F(FileMenu, DamagedOrMissingFileLeavesTheDocument) {
    put("bad.nex", "#NEXUS begin data; dimensions ntax=x nchar=3; end;");
    darv.type("Length\n1.5");
    open("bad.nex");
    open("missing.dat");
    put("film.xls", "");
    ASSERT_TRUE(QFile::resize(path("film.xls"), qint64(1) << 30));
    open("film.xls");
    EXPECT_EQ(darv.messages(),
              QStringList({"\"x\" is not a valid integer", "Could not open file", "The file is too large"}));
    EXPECT_EQ(darv.cell(3, 4), "1.5");
    EXPECT_TRUE(changed());
}

TEST_F(FileMenu, DroppedFileIsOpenedAsACopy) {
    put("x.fas", ">first\nACGT\n");
    QMimeData files;
    files.setUrls({QUrl::fromLocalFile(path("x.fas"))});
    const auto drag = [&]<class Event>(std::type_identity<Event>) {
        Event event(QPoint(300, 300), Qt::CopyAction | Qt::MoveAction, &files, Qt::LeftButton,
                    Qt::NoModifier);
        event.setDropAction(Qt::MoveAction);
        QCoreApplication::sendEvent(&darv.mainForm(), &event);
        EXPECT_TRUE(event.isAccepted());
        EXPECT_EQ(event.dropAction(), Qt::CopyAction);
    };
    drag(std::type_identity<QDragEnterEvent>());
    drag(std::type_identity<QDropEvent>());
    EXPECT_EQ(darv.cell(3, 5), "C");
}
