#include "sheet/mainform.h"
#include "sheet/sheetview.h"

#include <QtTest/QtTest>
#include <gtest/gtest.h>

namespace {

class MainForm : public testing::Test {
protected:
    MainForm() {
        form.show();
        form.activateWindow();
        EXPECT_TRUE(QTest::qWaitForWindowActive(&form));
    }

    void type(const QString &keys) {
        for (const QChar key : keys) QTest::keyClick(QApplication::focusWidget(), key.toLatin1());
    }
    void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
        QTest::keyClick(QApplication::focusWidget(), key, modifiers);
    }

    Document document;
    TmainForm form{document, {}};
};

TEST_F(MainForm, TypingFillsCellsAndMovesOn) {
    type("5.1");
    press(Qt::Key_Tab);
    type("3.5");
    press(Qt::Key_Return);
    type("7");
    press(Qt::Key_Up);
    EXPECT_EQ(document.sheet().cell(3, 4), "5.1");
    EXPECT_EQ(document.sheet().cell(3, 5), "3.5");
    EXPECT_EQ(document.sheet().cell(4, 5), "7");
    EXPECT_EQ(document.selection(), Selection::cells(3, 5, 3, 5));
    EXPECT_TRUE(document.isChanged());
}

} // namespace
