#include "harness/darv.h"

#include "sheet/menu.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace {

TEST(Menu, HasEveryCommandOnce) {
    std::map<std::string, int> counts;
    std::set<std::string> names, paths;
    for (const MenuCommand &command : menuCommands({})) {
        ++counts[command.menu];
        EXPECT_TRUE(names.insert(command.name).second) << command.name;
        EXPECT_TRUE(paths.insert(std::string(command.menu) + command.submenu + command.caption).second)
            << command.caption;
    }
    const std::map<std::string, int> expected{
        {"File", 6},          {"Edit", 22},  {"Transform", 13}, {"Plot", 17},       {"Univariate", 21},
        {"Multivariate", 28}, {"Model", 14}, {"Diversity", 10}, {"Timeseries", 21}, {"Geometry", 25},
        {"Stratigraphy", 6},  {"Script", 1}, {"Help", 1}};
    EXPECT_EQ(counts, expected);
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
