#include "harness/darv.h"

#include "sheet/menu.h"

#include <gtest/gtest.h>

#include <set>

namespace {

TEST(Menu, CommandsHaveNamesAndPathsOfTheirOwn) {
    std::set<std::string> names, paths;
    for (const MenuCommand &command : menuCommands({})) {
        EXPECT_TRUE(names.insert(command.name).second) << command.name;
        EXPECT_TRUE(paths.insert(std::string(command.menu) + command.submenu + command.caption).second)
            << command.caption;
    }
}

TEST(Menu, HasALineForEveryAnalysis) {
    const auto commands = menuCommands({});
    for (const WindowCommand &analysis : commandsUnderTest())
        EXPECT_TRUE(std::ranges::any_of(commands, [&](const MenuCommand &command) {
            return analysis.name == command.name && !command.action;
        })) << analysis.name;
}

TEST(Menu, CommandWithoutAnythingToDoIsGreyed) {
    const Darv darv;
    const QString group = "Elliptic Fourier (2D outlines)";
    const QAction *command = darv.command({"Geometry", group, "EFA linear regression, 1 indep."});
    ASSERT_TRUE(command);
    EXPECT_FALSE(command->isEnabled());
}

} // namespace
