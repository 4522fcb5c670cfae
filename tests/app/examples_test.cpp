// What README.md and examples/README.md tell a newcomer to do. The numbers are R's.
#include "document/readfile.h"
#include "formats/native.h"
#include "harness/darv.h"

#include <QDir>

#include <gtest/gtest.h>

namespace {

QString textOf(const QString &path) { return QString::fromUtf8(readFile(path).value()); }

void openAndSelectAll(Darv &darv, const QString &name) {
    darv.answer("examples/" + name);
    darv.choose("File", "Open ...");
    ASSERT_EQ(darv.document().identity().caption, name);
    darv.selectAll();
}

// A command as the documents write it: "Model > Linear > Bivariate".
OpenWindow choose(Darv &darv, const QString &path) { return darv.choose(path.split(" > ")); }

TEST(Examples, FirstAnalysisGoesAsTheReadmeSays) {
    const QString command = "Multivariate > Ordination > Principal components (PCA)";
    for (const QString &words : {QString("examples/shells.dat"), command, QString("74.6%")})
        EXPECT_TRUE(textOf("README.md").contains(words)) << words.toStdString();

    Darv darv;
    openAndSelectAll(darv, "shells.dat");
    OpenWindow pca = choose(darv, command);
    EXPECT_NEAR(pca.cell("1", "% variance").toDouble(), 74.61541, 1e-3);
    pca.tab("Scatter plot");
    pca.set("Convex hulls", true);
    pca.set("Group labels", true);
    EXPECT_EQ(darv.messages(), QStringList());
}

TEST(Examples, FilesAreAsDarvWritesThem) {
    const QStringList names = QDir("examples").entryList({"*.dat"});
    ASSERT_FALSE(names.isEmpty());
    Darv darv;
    for (const QString &name : names) {
        SCOPED_TRACE(name.toStdString());
        openAndSelectAll(darv, name);
        EXPECT_EQ(darv.messages(), QStringList());
        EXPECT_EQ(writeNative(darv.document().state()), readFile("examples/" + name));
    }
}

// A row has a file, its columns, and steps: commands, and buttons of the window that the last one opened.
TEST(Examples, EveryRowOfTheirTableWorks) {
    QStringList untried = QDir("examples").entryList({"*.dat"});
    for (const QString &row : textOf("examples/README.md").split(u'\n')) {
        if (!row.startsWith("| `")) continue;
        SCOPED_TRACE(row.toStdString());
        const QString name = row.section(u'`', 1, 1), columns = row.section(" | ", 1, 1);
        untried.removeAll(name);

        Darv darv;
        openAndSelectAll(darv, name);
        if (columns != "all") darv.selectColumns(columns.split(", "));
        OpenWindow window(nullptr);
        for (const QString &step : row.section(" | ", 2, 2).split("; "))
            if (step.contains(" > "))
                window = choose(darv, step);
            else
                window.press(step);
        EXPECT_TRUE(window.isShown());
        EXPECT_EQ(darv.messages(), QStringList());
    }
    EXPECT_EQ(untried, QStringList());
}

TEST(Examples, ScriptFitsALineForEachHabitat) {
    Darv darv;
    openAndSelectAll(darv, "shells.dat");
    OpenWindow editor = darv.choose("Script", "Open scripting");
    darv.answer("examples/allometry.pas");
    editor.press("Open");
    editor.press("Run");
    EXPECT_EQ(darv.messages(), QStringList());
    EXPECT_EQ(OpenWindow(Window::all().last()).text().trimmed(),
              "Habitat 1: slope 1.322, standard error 0.077\n"
              "Habitat 2: slope 1.407, standard error 0.055\n"
              "Habitat 3: slope 1.198, standard error 0.120");
}

} // namespace
