#include <gtest/gtest.h>

#include <QApplication>
#include <QFileInfo>

#include <sanitizer/asan_interface.h>

// An index out of range ends with abort(); this tells where it came from.
const char *__asan_default_options() { return "handle_abort=1"; }

int main(int argc, char **argv) {
    // The platform's own screen is so small that most windows would shrink to it.
    if (qEnvironmentVariable("QT_QPA_PLATFORM", "offscreen") == "offscreen")
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" TEST_DATA "/laptop.json");
    // A desktop may have fonts that change widths and pictures, also in the programs that the tests start.
    qputenv("FONTCONFIG_FILE", QFileInfo(TEST_DATA "/fonts.conf").absoluteFilePath().toLocal8Bit());
    QApplication application(argc, argv);
    application.setQuitOnLastWindowClosed(false);
    QLocale::setDefault(QLocale::c());
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
