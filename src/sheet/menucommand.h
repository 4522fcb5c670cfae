// A command of the menu bar, one row of the program's menu table.
#pragma once

#include <functional>

class TmainForm;

using MenuAction = std::function<void(TmainForm &)>;

struct MenuCommand {
    const char *menu, *submenu, *caption, *shortcut, *name;
    MenuAction action = nullptr; // without one the command is greyed
};
