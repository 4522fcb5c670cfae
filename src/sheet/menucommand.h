// A command of the menu bar, one row of the program's menu table.
#pragma once

#include <functional>

class TmainForm;

struct MenuCommand {
    const char *menu, *submenu, *caption, *shortcut, *name;
    std::function<void(TmainForm &)> action = nullptr; // without one the command is greyed
};
