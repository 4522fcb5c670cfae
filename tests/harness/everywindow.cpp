// Every window that the menu opens, used the way an impatient user does.
#include "harness/darv.h"

#include "sheet/menu.h"
#include "windows/analysiswindow.h"

#include <QSlider>

#include <gtest/gtest.h>

namespace {

// Typical selections; a window is tried on the first that it accepts.
const char *const sheets[] = {
    // two samples of measurements
    "Length\tWidth\n5.1\t3.5\n4.9\t3\n4.7\t3.2\n4.6\t3.1\n5\t3.6\n5.4\t3.9\n4.6\t3.4\n5\t3.4\n",
    // counts of species in grouped samples
    "Site:Group\tAbra\tBalanus\tCardium\tDonax\n"
    "N\t5\t0\t3\t11\nN\t4\t1\t2\t9\nN\t6\t0\t5\t12\n"
    "S\t0\t7\t1\t2\nS\t1\t9\t0\t3\nS\t0\t8\t2\t1\n",
    // one grouped column
    "Species:Group\tLength\na\t5.1\na\t4.9\na\t4.7\na\t4.6\nb\t6.2\nb\t6.4\nb\t5.9\nb\t6.1\n",
    // three landmarks
    "x1\ty1\tx2\ty2\tx3\ty3\n0\t0\t1\t0\t0.5\t0.9\n0\t0.1\t1.1\t0\t0.4\t1\n"
    "0.1\t0\t1\t0.1\t0.5\t1.1\n0\t0\t1.2\t0.1\t0.6\t1\n",
    // places with a value
    "x\ty\tz\n1\t2\t3\n2\t5\t1\n4\t4\t2\n3\t1\t5\n",
    // two rows of counts
    "a\tb\n12\t7\n5\t9\n",
};

QStringList pathOf(const MenuCommand &command) {
    QStringList path{command.menu};
    if (*command.submenu) path.append(command.submenu);
    path.append(command.caption);
    return path;
}

void toggleEverything(OpenWindow &window) {
    for (auto *button : window->findChildren<QAbstractButton *>()) {
        const bool option = qobject_cast<QCheckBox *>(button) || qobject_cast<QRadioButton *>(button);
        if (!option || !button->isEnabled()) continue;
        button->click();
        window.wait();
    }
    for (auto *spin : window->findChildren<QSpinBox *>()) spin->stepUp();
    for (auto *slider : window->findChildren<QSlider *>())
        slider->triggerAction(QAbstractSlider::SliderPageStepAdd);
    window.wait();
    for (auto *list : window->findChildren<QComboBox *>())
        for (int item = list->count() - 1; item >= 0 && list->isEnabled(); --item) {
            list->setCurrentIndex(item);
            emit list->activated(item);
            window.wait();
        }
    for (auto *slider : window->findChildren<QSlider *>())
        for (const int end : {slider->minimum(), slider->maximum()}) {
            slider->setValue(end);
            window.wait();
        }
}

void copyEverything(OpenWindow &window) {
    const bool hasCopy = dynamic_cast<AnalysisWindow *>(window.operator->());
    if (hasCopy && window.tabs().isEmpty()) window.press("Copy");
    for (const QString &tab : window.tabs()) {
        window.tab(tab);
        window.press("Copy");
    }
}

class EveryWindow : public testing::TestWithParam<MenuCommand> {};

TEST_P(EveryWindow, SurvivesItsUser) {
    const MenuCommand &command = GetParam();
    Darv darv;
    const auto selectCell = [&darv] {
        darv.selectCells(firstDataRow, firstDataColumn, firstDataRow, firstDataColumn);
    };
    const auto windows = Window::all().size();
    OpenWindow window(nullptr);
    for (const char *sheet : sheets) {
        darv.type(sheet);
        window = darv.choose(pathOf(command));
        if (window.isShown()) break;
    }
    if (!window.isShown()) {
        selectCell();
        window = darv.choose(pathOf(command));
    }
    if (!window.isShown() && Window::all().size() == windows) return; // a command that has none
    ASSERT_TRUE(window.isShown()) << "refused every selection: " << darv.messages().join(" | ").toStdString();

    toggleEverything(window);
    selectCell();
    darv.choose(pathOf(command)); // one cell: most windows refuse it and stay as they were
    if (!window.isShown()) return;
    toggleEverything(window);
    copyEverything(window);
    window.close();
    EXPECT_FALSE(window.isShown());
}

// The folder's analyses; without any, the commands of the sheet itself.
QList<MenuCommand> commandsToTry() {
    QList<MenuCommand> commands = menuCommands({});
    const WindowCommands analyses = commandsUnderTest();
    commands.removeIf([&](const MenuCommand &command) {
        if (analyses.isEmpty()) return !command.action;
        return std::ranges::count(analyses, command.name, &WindowCommand::name) == 0;
    });
    return commands;
}

INSTANTIATE_TEST_SUITE_P(Menu, EveryWindow, testing::ValuesIn(commandsToTry()),
                         [](const auto &info) { return std::string(info.param.name); });

} // namespace
